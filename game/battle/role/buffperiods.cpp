#include "game/battle/role/buffperiods.h"

#include <algorithm>
#include <cmath>

#include "engine/base/random.h"
#include "game/battle/fighter/character.h"
#include "game/battle/role/powers.h"
#include "game/player/fighting.h"
#include "game/player/weapons.h"

namespace game {

using namespace engine;

namespace {

// --- life and magic

void onHPEffect(CharacterBase& c, HeldBuff& buff) {
  const double change = std::floor(buff.values[buff::hpp] * c.getMaxLife() + buff.values[buff::hp]);
  if (change < 0) {
    c.look.flashRed(0.3);
    c.damage.subtractLife(-change);
  } else if (change > 0 && c.stats.mLife < c.getMaxLife()) {
    c.damage.addLife(change);
  }
}

void onMPEffect(CharacterBase& c, HeldBuff& buff) {
  const double change = std::floor(buff.values[buff::mpp] * c.getMaxMP() + buff.values[buff::mp]);
  if (change != 0) c.addMp(change);
}

void onBothEffect(CharacterBase& c, HeldBuff& buff) {
  onMPEffect(c, buff);
  onHPEffect(c, buff);
}

// Burns as hot as the player's weapon is good.
void onXinhuo(CharacterBase& c, HeldBuff& buff) {
  const double weapon = GameDataMgr::getEquipAttr(GameDataMgr::getFirstWeaponId()).damage;
  c.damage.subtractLife(std::max(1.0, std::abs(std::floor(buff.values[buff::xinh] * weapon))));
}

void onKongju(CharacterBase& c, HeldBuff&) { runInFear(c); }

// A chest that walks and fights: opens its eyes when the player comes near.
void onBaoxiang(CharacterBase& c, HeldBuff&) {
  const CharacterBase* role = globalRole();
  if (!c.look.mAni || !role) return;
  const bool near = std::abs(role->getPositionX() - c.getPositionX()) < 300;
  std::string& idle = c.look.mAniName.Stay;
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

// --- powers that work around their wearer

WornPowers* powersOf(CharacterBase& c) { return dynamic_cast<WornPowers*>(c.eq.get()); }

struct Gap {
  double x, ground;
};
bool isNear(const CharacterBase& c, const CharacterBase& other, Gap most) {
  return std::abs(other.getPositionX() - c.getPositionX()) < most.x &&
         std::abs(other.getGroundPos() - c.getGroundPos()) < most.ground;
}

bool areFaceToFace(const CharacterBase& c, const CharacterBase& enemy) {
  const float dx = enemy.getPositionX() - c.getPositionX();
  return c.isRight() != enemy.isRight() && (c.isRight() ? dx > 10 : dx < -10);
}

// Life that enemies so near lose; who is hurt by one life a hit alone is spared.
void hurtAround(CharacterBase& c, Gap most, double life, std::string_view buff = {}) {
  for (CharacterBase* enemy : enemysOfField()) {
    if (!isNear(c, *enemy, most) || enemy->buffs.info[buff::onehurt] > 0) continue;
    enemy->damage.subtractLife(life);
    if (!buff.empty()) enemy->buffs.addBuff(buff);
  }
}

void onLFAttack(CharacterBase& c, HeldBuff&) {
  const WornPowers* worn = powersOf(c);
  if (worn && worn->lf) hurtAround(c, {worn->lf->lfArea, worn->lf->lfArea}, worn->lf->lfValue, "2087");
}

void onBurning(CharacterBase& c, HeldBuff&) {
  const WornPowers* worn = powersOf(c);
  if (worn && worn->yuque) hurtAround(c, {300, 150}, worn->yuque->yuqueHurt);
}

void onQingguo(CharacterBase& c, HeldBuff&) {
  const WornPowers* worn = powersOf(c);
  if (!worn || !worn->qguo) return;
  for (CharacterBase* enemy : enemysOfField()) {
    if (!areFaceToFace(c, *enemy) || !isNear(c, *enemy, {worn->qguo->qguoArea, 150})) continue;
    enemy->buffs.addBuff("2015").values[buff::msp] = worn->qguo->qguoValue;
    enemy->updateBuffInfo();
  }
}

void onQingcheng(CharacterBase& c, HeldBuff&) {
  WornPowers* worn = powersOf(c);
  if (!worn || !worn->qcheng) return;
  WornPowers::Qcheng& power = *worn->qcheng;
  const std::vector<WornPowers::Qcheng::Face> before = std::move(power.faces);
  power.faces.clear();  // who looks away begins anew
  for (CharacterBase* enemy : enemysOfField()) {
    if (!areFaceToFace(c, *enemy) || !isNear(c, *enemy, {600, 100}) || enemy->buffs.info[buff::sh] > 0)
      continue;
    const auto seen = std::find_if(before.begin(), before.end(),
                                   [enemy](const auto& face) { return face.enemy.get() == enemy; });
    const int times = seen == before.end() ? 0 : seen->fTime;
    if (times < power.qchengFaceTime) {
      power.faces.push_back({*enemy, times + 1});
    } else {
      enemy->buffs.addBuff("2017").totalTime = power.qchengStoneTime;
    }
  }
}

void onChongneng(CharacterBase& c, HeldBuff&) {
  WornPowers* worn = powersOf(c);
  if (worn && worn->shouhu)
    worn->shouhuCur = std::min(worn->shouhuCur + worn->shouhu->shouhuNums, worn->shouhu->shouhuMax);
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
      {"onHPEffect", onHPEffect},   {"onMPEffect", onMPEffect},   {"onBothEffect", onBothEffect},
      {"onKongju", onKongju},       {"onXinhuo", onXinhuo},       {"onLFAttack", onLFAttack},
      {"onQingguo", onQingguo},     {"onQingcheng", onQingcheng}, {"onBaoxiang", onBaoxiang},
      {"onChongneng", onChongneng}, {"onBurning", onBurning}};
  for (const auto& [name, period] : all) buffPeriods().add(name, period);
}

}  // namespace game
