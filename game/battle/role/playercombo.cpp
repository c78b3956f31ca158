// The blows of her weapon's school. On the ground each press leads to the next step, and a held button goes
// on for ever. In the air two blows hang, then she plunges until she lands, and lands with a blow.
#include <algorithm>

#include "engine/base/clock.h"
#include "game/battle/role/eqskill.h"
#include "game/battle/role/player.h"
#include "game/core/schools.h"

namespace game {
using namespace engine;
namespace {

constexpr int kHangingSteps = 2;  // of those in the air
constexpr const char* kRecover = "attack_recover";

int stepOf(const std::vector<SkillRef>& steps, const std::string& animation) {  // from 1; 0: none of them
  for (size_t i = 0; i < steps.size(); ++i)
    if (steps[i]->ani == animation) return int(i) + 1;
  return 0;
}

}  // namespace

void Player::initCombos() {
  const School& school = schoolOf(pID + 1);
  for (int i = 0; i < school.ground; ++i)
    mStandAttackList.push_back(SkillBook::loadSkill(school.firstStep + i));
  for (int i = 0; i < school.air; ++i)
    mAirAttackList.push_back(SkillBook::loadSkill(school.firstStep + 10 + i));
  mAirAttackList[size_t(school.plunge) - 1]->loop = true;
}

bool Player::isNormalAttck(const SkillRecord& skill) const {
  const auto same = [&](const SkillRef& step) { return step->id == skill.id; };
  return std::ranges::any_of(mStandAttackList, same) || std::ranges::any_of(mAirAttackList, same);
}

void Player::applyAttack(bool held) {
  mAutoAttack = held;
  if (mIsHideWeaponAttack || mIsSkillAttack || !status.isCanAttack()) return;
  if (mCurAttackIndex > 0 || states.is(State::prejump))
    mWantNextAttack = true;
  else
    startCombo(true);
}

// `waits`: the first blow in the air has a pause of its own.
void Player::startCombo(bool waits) {
  const auto& steps = motion.isJump ? mAirAttackList : mStandAttackList;
  if (motion.isJump && waits) {
    auto last = states.mSkillTime.find(steps.front()->id);
    if (last != states.mSkillTime.end() && engine::clock().monotonic() - last->second < steps.front()->cd)
      return;
  }
  startStep(steps, 1);
}

void Player::startStep(const std::vector<SkillRef>& steps, int index) {
  mWantNextAttack = false;
  mCurAttackIndex = index;
  if (!states.doAttack(steps[size_t(index) - 1], nullptr)) endCombo();
}

void Player::endCombo() {
  mCurAttackIndex = 0;
  mWantNextAttack = false;
}

void Player::attackLoopEnd() {
  endCombo();
  if (mAutoAttack) startCombo(false);
}

void Player::comboStepEnded(const std::string& animation) {
  if (animation == kRecover) return attackLoopEnd();
  if (mCurAttackIndex == 0) return;
  const bool goesOn = mWantNextAttack || mAutoAttack;
  mWantNextAttack = false;

  if (const int step = stepOf(mStandAttackList, animation)) {
    const bool last = step == int(mStandAttackList.size());
    if (goesOn && !last) {
      startStep(mStandAttackList, step + 1);
      if (pID != kBow && mCurAttackIndex == 5) EQSkill::fiveAttackComplte(*this);
    } else if (last && pID == kBow) {
      endCombo();
      look.playAnimation(kRecover, false);
      look.addAnimation(states.is(State::running) ? look.mAniName.Run : look.mAniName.Stay, true);
    } else if (last) {
      attackLoopEnd();
    } else {
      endCombo();
    }
  } else if (const int step = stepOf(mAirAttackList, animation)) {
    const School& school = schoolOf(pID + 1);
    if (step == kHangingSteps) motion.mZKAttack = false;
    if (step > school.plunge) {
      attackLoopEnd();
    } else if (step <= kHangingSteps) {
      goesOn ? startStep(mAirAttackList, step + 1) : endCombo();
    } else {  // she comes down, and glides no more in this jump
      motion.mFly = false;
      motion.mUseFly = true;
      if (step < school.plunge) startStep(mAirAttackList, step + 1);
    }
  }
}

void Player::contactWithGround(bool isPlatform) {
  const int step = states.is(State::attacking) && mSkill ? stepOf(mAirAttackList, mSkill->ani) : 0;
  if (step > 0) {
    states.doEvent(Do::stay);
    if (step > kHangingSteps) startStep(mAirAttackList, schoolOf(pID + 1).plunge + 1);
  }
  CharacterBase::contactWithGround(isPlatform);
  if (step > 0 && states.is(State::idle) && motion.mMoving) states.doEvent(Do::run);
}

// A stun, a talk or a landing made her let go of what is still held: it goes on by itself.
// What was pressed as she crouched for a leap comes once she is off the ground.
void Player::goOn() {
  const AniNames& names = look.mAniName;
  const std::string& now = look.current();
  if (states.is(State::jumpup) && mWantNextAttack && mCurAttackIndex == 0) startCombo(true);
  if (motion.isJump || (now != names.Stay && now != names.Run && now != names.RunToStay)) return;
  if (mAutoAttack && mCurAttackIndex == 0) applyAttack(true);
  if (states.is(State::idle)) runOn();
}

}  // namespace game
