// Death, revival, victory, and a level gained in the middle of it all.
#include "game/battle/fighter/hud.h"
#include "game/battle/role/player.h"
#include "game/battle/world/portal.h"
#include "game/core/tables/items.h"
#include "game/online/dataeye.h"
#include "game/player/achieve.h"
#include "game/player/deeds.h"
#include "game/player/playerlevel.h"
#include "game/ui/util/drops.h"

namespace game {
using namespace engine;
namespace {

// onDead() switches the NPCs off under this name, and updateData4relive() switches them on again
// under the same one.
constexpr const char* kReason = "fallen";
constexpr double kVictoryTime = 10;  // seconds in which she picks up what lies there

}  // namespace

// --- death

void Player::onDead() {
  // The place is kept before anything else happens, as updateData4relive() looks for the revival
  // point nearest to it.
  deadPos = getPosition();
  CharacterBase::onDead();
  if (mDun) mDun->dunBroken();
  appearance.showJianqi();
  appearance.setAuraVisible(false);
  // A button still held must not count for the dead: with mAutoAttack set, goOn() and
  // attackLoopEnd() would begin a new combo.
  mAutoAttack = mOnTouchMove = false;
  mWantLR = mWantUD = Way::none;
  field().setNPCActive(false, kReason);
  did(Deed::Fell);
}

// The flag lets one death count once, however often this is called; updateData4relive() clears it
// for the next. A spare revival is used up here at once, and the game is over only when none is
// left.
void Player::destroy() {
  if (std::exchange(wasDestroy, true)) return;
  if (mCanReliveTime > 0) {
    --mCanReliveTime;
    updateData4relive();
    return;
  }
  // Whether she has lost is asked when the time is up, not when it starts, so a revival or a
  // victory in between prevents the defeat.
  after(1.5, [this] {
    if (isDead() && !mGameWin) field().gameOver(false);
  });
}

// --- revival

void Player::updateData4relive() {
  wasDestroy = false;
  stats.mLife = getMaxLife();
  stats.mMagic = getMaxMP();
  death.doRelive();
  endAilment();
  status.openInvincible(3, true);
  initTrinketSkill();
  hud().reset();
  updateSkillBtn();
  hud().setEnabled(false);  // off and on: what is still held counts anew
  hud().setEnabled(true);
  field().setNPCActive(true, kReason);

  // The search starts from an infinite distance, so the first point is taken whatever it is, and
  // of two equally near the earlier stays. With no points at all she rises where she lies.
  Vec2 at = getPosition();
  float nearest = INFINITY;
  for (const Vec2 point : field().getRelivePositions())
    if (const float far = (point - deadPos).length(); far < nearest) nearest = far, at = point;
  setBodyPosition(at);
  if (mBody) {
    mBody->setActive(true);
    mBody->setVelocity({});
  }
  field().roleRose();
}

void Player::relive() {
  updateData4relive();
  did(Deed::Rose);
  // The set's spare revivals are added to those left, so a later death may again be undone in
  // destroy().
  if (const DecorationSet* set = GameDataMgr::fullDecorationSet()) mCanReliveTime += set->re_self;
  UIUtil::showBigSwordAnimation();
  after(0.3, [this] {
    const SkillRef wave = shockWave({260, 800});
    wave->hitEffects.clear();
    for (CharacterBase* enemy : enemysOfField())
      if (enemy->isInScreen()) enemy->doHurtEx(*this, wave, true, !enemy->isRight());
  });
  DataEye::eventStat("复活", field().getMissionName());
}

// The first blow of her combo, made to throw whomever it meets.
SkillRef Player::shockWave(Vec2 fly) const {
  // The changes are made on a copy, so the first step of the combo keeps its own numbers.
  SkillRef wave = SkillBook::copyOf(*mStandAttackList.front());
  wave->crit = false;
  wave->suckblood = wave->fixed = 0;
  wave->per = wave->flyrate = 1;
  wave->flyx = fly.x;
  wave->flyy = fly.y;
  return wave;
}

// --- victory

void Player::victory() {
  if (mGameWin || isDead()) return;  // the field asks again when she rises
  mGameWin = true;
  outlive();
  hud().setEnabled(true);
  field().setFreeCamera();
  if (Node* layer = field().enemyLayer())
    for (Node* thing : layer->children())
      if (auto* portal = dynamic_cast<Portal*>(thing)) portal->close();
  if (!field().hasVictoryTime()) return victoryDelay();
  // Twice the time, 20 seconds for 10, so that she is still protected during the pause in
  // victoryDelay().
  status.openInvincible(2 * kVictoryTime);
  hud().showVictoryTime(kVictoryTime);
  after(kVictoryTime, [this] {
    if (hud().hasClickOver()) return;
    hud().setEnabled(false);
    victoryDelay();
  });
}

void Player::victoryDelay(bool nodelay) {
  // The timer of victory() and a direct call may both come here; only the first of them ends the
  // game.
  if (std::exchange(mWon, true)) return;
  // Set again for a call that didn't pass through victory(), so that the timer in destroy()
  // reports no defeat.
  mGameWin = true;
  stopAllOperation();
  resetControlState();
  after(nodelay ? 0 : 0.8, [] { field().gameOver(true); });
}

void Player::fightOn() {
  // Both flags must go, or victory() and victoryDelay() would return at once the next time.
  mGameWin = mWon = false;
  if (isDead()) updateData4relive();  // she fell after the last of them
  appearance.showJianqi();
  doStay(true);
}

// --- a level gained

void Player::lvlUp() {
  _needDoLvlup = true;  // shown when she has a moment
  resetHp();
  // The new maximum is stored before resetMp(), which fills her magic up to the maximum.
  stats.mMaxMagic = PlayerDataManager::getMaxMagic();
  resetMp();
}

void Player::doLvlUp() {
  _needDoLvlup = false;
  resetHp();
  status.openInvincible(1);
  appearance.levelUpLook([this] {
    const SkillRef wave = shockWave({200, 900});
    wave->nohurt = true;
    for (CharacterBase* enemy : enemysOfField()) {
      // Signed, so it tells both distance and side: with her at 350 and an enemy at 500 it is 150,
      // which is within 300 and to her right.
      const float away = enemy->getPositionX() - getPositionX();
      if (enemy->isInScreen() && std::abs(away) <= 300) enemy->doHurtEx(*this, wave, true, away > 0);
    }
  });
}

}  // namespace game
