// Skills and their price, the thrown weapon, and taking another weapon in hand.
#include "game/battle/fighter/hud.h"
#include "game/battle/role/eqskill.h"
#include "game/battle/role/player.h"
#include "game/battle/role/prop.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/items.h"
#include "game/player/profile.h"
#include "game/player/weapons.h"
#include "game/ui/util/toasts.h"

namespace game {
using namespace engine;

// One sum above zero is enough to forbid skills. The thrown weapon and the change of weapon don't
// ask this.
bool Player::canUseSkill() const {
  const BuffSum& b = buffInfo();
  return b[buff::xy] <= 0 && b[buff::dj] <= 0 && b[buff::sh] <= 0 && b[buff::ds] <= 0;
}

// Another deed begins and breaks the running blow off. Whoever holds the button strikes on after it.
void Player::leaveCombo() {
  // Callers come here after their own checks, so that a press refused there leaves the combo
  // running.
  if (mCurAttackIndex > 0) states.doEvent(Do::stay);
  endCombo();
}

// --- skills

bool Player::applySkillAttack(bool demo, int id) {
  if (mIsHideWeaponAttack || mIsSkillAttack || !canUseSkill()) return false;
  if (states.is(State::hurting) || states.is(State::changing) || states.is(State::prejump)) return false;
  const SkillRef skill = SkillBook::loadSkill(id);
  if (!skill || (motion.isJump && !skill->jumpuse)) return false;

  const double cost = placement.nobody ? 0 : skill->nlcost;
  const Powers::Ranling pays =
      cost > stats.mMagic ? Powers::checkRanling(*this, cost) : Powers::Ranling{true, 0};
  // Missing magic may be paid with life, rounded down: 12.7 costs 12. She must keep some, so with
  // exactly 12 left the cast is refused.
  const double life = std::floor(pays.life);
  if (!pays.can || (life > 0 && life >= stats.mLife)) {
    UIUtil::toast("内力不足");
    return false;
  }

  leaveCombo();
  motion.vg0 = 0;
  motion.mZKAttack = false;
  motion.stopKeepMove();
  states.mSkillDemo = demo;
  mWeaponSkill = skill;
  if (!states.doAttack(skill, nullptr)) return false;
  // Read from the state and not assumed, as onIdle may already have run inside doAttack.
  mIsSkillAttack = states.is(State::attacking);  // without an animation it is over already

  if (!demo) {
    appearance.castFlash();
    GameDataMgr::addGrandCollectKeyData("d6", 1);
    hud().showSkillName(id);
  }
  // Paid only after doAttack has accepted. With a cost of 50 and 30 magic, 30 goes here and life
  // covers the rest.
  addMp(-std::min(cost, stats.mMagic));
  if (life > 0) damage.subtractLife(life);
  EQSkill::shUseSkill(*this);
  if (!mIsSkillAttack) castEnded();
  return true;
}

void Player::castEnded() {
  // Must be cleared before runOn, because doRun refuses to run during a cast unless the skill
  // itself moves her.
  mIsSkillAttack = false;
  if (mAutoAttack) startCombo(true);
  runOn();
  if (mWeaponSkill && !isNormalAttck(*mWeaponSkill)) EQSkill::skillEnded(*this);
}

// --- the thrown weapon

// One movement, which lets go of it at the event of its own name.
void Player::initHiddenWeaponSkill() {
  constexpr const char* kThrows[] = {"throw_attack_front", "throw_attack_up", "throw_attack_down"};
  const ItemId id = GameDataMgr::getCurHiddenWeapon();
  const HiddenWeaponInfo* row = CfgMgr::getHiddenWeapon().find(id);
  const int use = row ? row->usetype.at(GameDataMgr::getHiddenWeaponLv(id) + 1) : 0;
  // Without a known weapon or a use from 1 to 3 no skill is made, and applyHiddenWeapon refuses
  // while there is none. Use 2 takes throw_attack_up.
  if (use < 1 || use > 3) return;
  mHideWeaponSkill = std::make_shared<SkillRecord>();
  mHideWeaponSkill->ani = mHideWeaponSkill->evt = kThrows[use - 1];
  mHideWeaponSkill->functions = {&onUserProp()};
}

bool Player::applyHiddenWeapon() {
  if (!mHideWeaponSkill || motion.isJump || mIsSkillAttack || mIsHideWeaponAttack) return false;
  if (states.is(State::changing) || states.is(State::hurting) || states.is(State::prejump)) return false;
  leaveCombo();
  // The flag follows what doAttack answers; onAnimComplete clears it when the throw is through.
  mIsHideWeaponAttack = states.doAttack(mHideWeaponSkill, nullptr);
  return mIsHideWeaponAttack;
}

// --- another weapon

bool Player::applySwitchWeapon() {
  if (motion.isJump || mIsHideWeaponAttack || mIsSkillAttack) return false;
  if (states.is(State::hurting) || states.is(State::prejump)) return false;
  // Called without an id, so weaponId stays as it is and changeShow gets it unchanged if the
  // schools differ.
  changeWeapon();
  return true;
}

void Player::changeWeapon(const ItemId& id, bool animate) {
  // Another school needs another look, which changeShow brings about. Within the same school the
  // change is immediate: the running combo and cast end first, then the skills are taken from the
  // new weapon.
  if (id.school() != weaponId.school()) {
    if (!id.empty()) weaponId = id;
    return appearance.changeShow(clothesId, animate, weaponId);
  }
  weaponId = id;
  endCombo();
  mIsHideWeaponAttack = mIsSkillAttack = false;
  initWeaponSkill();
  appearance.changeWeaponEnd();
}

}  // namespace game
