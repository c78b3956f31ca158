/*
 * These are deeds that a buff repeats while it lasts: changing life or magic, burning, running in
 * fear and waking a chest. The life, magic and burning ones work out their amount anew on every
 * call, from the numbers held in the buff and the fighter's or player's present values.
 * addBuffPeriods puts them into the registry under fixed names, so it has to run before a buff
 * looks one up.
 */
#include "game/battle/role/buffperiods.h"

#include <algorithm>
#include <cmath>

#include "engine/base/random.h"
#include "game/battle/fighter/character.h"
#include "game/player/fighting.h"
#include "game/player/weapons.h"

namespace game {

using namespace engine;

namespace {

// --- life and magic

void onHPEffect(CharacterBase& c, HeldBuff& buff) {
  // A share of the greatest life plus a flat amount: with hpp -0.05, hp -20 and a greatest life of
  // 1000 the change is -70.
  const double change = wholePart(buff.values[buff::hpp] * c.getMaxLife() + buff.values[buff::hp]);
  if (change < 0) {
    c.look.flashRed(0.3);
    // The sign is turned because subtractLife takes the loss as a positive amount.
    c.damage.subtractLife(-change);
  } else if (change > 0 && c.stats.mLife < c.getMaxLife()) {
    c.damage.addLife(change);
  }
}

void onMPEffect(CharacterBase& c, HeldBuff& buff) {
  const double change = wholePart(buff.values[buff::mpp] * c.getMaxMP() + buff.values[buff::mp]);
  if (change != 0) c.addMp(change);
}

void onBothEffect(CharacterBase& c, HeldBuff& buff) {
  onMPEffect(c, buff);
  onHPEffect(c, buff);
}

// Burns as hot as the player's weapon is good.
void onXinhuo(CharacterBase& c, HeldBuff& buff) {
  const double weapon = GameDataMgr::getEquipAttr(GameDataMgr::getFirstWeaponId()).damage;
  // Rounds down before the sign is dropped, so -7.5 burns 8 but 7.5 burns 7; the loss is at least
  // 1.
  c.damage.subtractLife(std::max(1.0, std::abs(std::floor(buff.values[buff::xinh] * weapon))));
}

void onKongju(CharacterBase& c, HeldBuff&) { runInFear(c); }

// A chest that walks and fights: opens its eyes when the player comes near.
void onBaoxiang(CharacterBase& c, HeldBuff&) {
  const CharacterBase* role = globalRole();
  if (!c.look.mAni || !role) return;
  const bool near = std::abs(role->getPositionX() - c.getPositionX()) < 300;
  std::string& idle = c.look.mAniName.Stay;
  // The idle animation's name doubles as the chest's memory: "daiji" means open and "daiji2" shut.
  // Unless it is the opposite of what is wanted, nothing changes, so "dakai" plays once per
  // approach.
  if (idle != (near ? "daiji2" : "daiji")) return;
  idle = near ? "daiji" : "daiji2";
  if (near) {
    c.look.playAnimation("dakai", false);
    c.look.addAnimation(idle, true);
  } else {
    c.look.playAnimation(idle, true);
  }
  c.states.doEvent(Do::stay);
}

}  // namespace

void runInFear(CharacterBase& c) {
  const auto half = [] { return dice().whole(0, 100) > 50; };
  const bool left = half();
  c.motion.moveLRTag = left ? Way::left : Way::right;
  c.motion.moveUDTag = half() ? Way::up : Way::down;
  c.doRun(!left);
}

void addBuffPeriods() {
  const std::pair<std::string_view, BuffPeriod> all[] = {
      {"onHPEffect", onHPEffect}, {"onMPEffect", onMPEffect}, {"onBothEffect", onBothEffect},
      {"onKongju", onKongju},     {"onXinhuo", onXinhuo},     {"onBaoxiang", onBaoxiang}};
  for (const auto& [name, period] : all) buffPeriods().add(name, period);
}

}  // namespace game
