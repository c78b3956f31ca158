/*
 * Runs a passer-by who darts about during a fight and, once his visit is over, either robs the
 * player or leaves loot behind. Steal is his body: it takes the throws and holds the single flag
 * that stops him from paying out or stealing twice. StealDecision is his mind: update() keeps two
 * clocks and moves him from phase to phase, while arrival callbacks, hurt() and onAnimComplete()
 * change the phase from outside. A blow enters through doHurtEx(), which passes it on to be
 * counted. When the visit ends, that count decides how he leaves.
 */
#include "game/battle/role/thief.h"

#include <algorithm>

#include "engine/base/random.h"
#include "game/battle/fighter/hud.h"
#include "game/battle/role/ai.h"
#include "game/core/audio.h"
#include "game/player/currency.h"
#include "game/player/offers.h"
#include "game/player/rewards.h"
#include "game/ui/util/drops.h"
#include "game/ui/util/toasts.h"

namespace game {

using namespace engine;

namespace {

constexpr double kVisit = 16, kStay = 2;  // seconds
constexpr int kBeaten = 5;                // hits
constexpr float kMiddle = kScreen.width / 2;

Placement asBystander(Placement placement) {  // nothing holds him on the field
  placement.isnpc = true;
  return placement;
}

float random(int low, int high) { return float(dice().whole(low, high)); }
float screenX(const Actor& who) { return field().toScreen(who.getPosition()).x; }
float fieldX(float screen) { return field().fromScreen({screen, 0}).x; }

// What he takes and what he leaves grows with the player, every twenty levels.
GameDataMgr::DropRequest rewardRow(int first) {
  // Levels 1 to 20 fall in band 0, 21 to 40 in band 1, and from 81 upwards it stays 4. Level 45
  // with first 1001 gives (45 - 1) / 20 = 2, so row 1003.
  const int band = std::clamp((GameDataMgr::getPlayerLvl() - 1) / 20, 0, 4);
  return {.index = 8, .id = std::to_string(first + band)};
}

}  // namespace

Steal::Steal(Placement placement, Enemy data)
    : CharacterBase(asBystander(std::move(placement)), std::move(data)) {
  qteHide = true;
}

void Steal::init() {
  CharacterBase::init();
  setRight(true);
}

std::unique_ptr<Decision> Steal::onGetDecision() { return std::make_unique<StealDecision>(*this); }

void Steal::onIdle(State) {
  if (motion.mMoving && !motion.mInAir && status.isCanMove()) return void(states.doEvent(Do::run));
  const char* stands = dice().real() < 0.5 ? "daiji1" : "daiji2";
  look.flowInto(stands);
  look.playAnimation(stands, true);
}

void Steal::doHurtEx(Attacker& attacker, const SkillRef& skill, bool, bool flyright) {
  // A blow turned away here neither throws him nor reaches the decision, so it does not count
  // towards the five.
  if (isDead() || !skill || isInvincible()) return;
  motion.stopMoveTo();
  states.doEvent(Do::hurt);
  look.stopTalk();
  look.playAnimation(look.mAniName.HurtFly, false);
  // Queued as a loop behind the throw, since nothing here knows how long he will be in the air.
  look.addAnimation(look.mAniName.HurtFall, true);
  setRight(!flyright);
  motion.mMoving = false;
  motion.setKeepMove(0, {flyright ? 100.f : -100.f, 800});
  motion.mHutrFly = motion.mHurtFlyInvincible = motion.mInAir = true;
  look.setShadowVisible(false);

  AudioUtil::playSoundList(skill->hitsd);
  // The flag sits on the attacker and not on him, so while it is set no further victim shows the
  // effects again.
  if (!attacker.ShowSkillHitEffect) {
    attacker.ShowSkillHitEffect = true;
    for (const HitEffect* effect : skill->hitEffects) (*effect)(attacker, *this, *skill);
  }
  mDecision->hurt();
}

void Steal::dropItem() {
  // The flag is set before anything else is looked at, so a second call, or tou() after this one,
  // does nothing. It stays set even when he has no parent and nothing drops.
  if (std::exchange(hasDrop, true) || !parent()) return;
  UIUtil::addDropItem(rewardRow(2001), {getPositionX(), getGroundPos()}, *parent());
}

void Steal::tou() {
  if (std::exchange(hasDrop, true) || field().isGameOver() || field().isWon()) return;
  const Rewards taken = GameDataMgr::getRewardsAll(rewardRow(1001));
  // Without a reward row he takes 100, but no more than the player has. With 30 coins left he
  // takes 30; with none the toast says 0 and nothing is consumed.
  const int64_t amount = std::min(taken.empty() ? 100 : taken.front().num, GameDataMgr::getCoin());
  UIUtil::toast("神偷燕阿九偷走" + std::to_string(amount) + "铜钱");
  if (amount > 0) GameDataMgr::consumeCoin(amount, {.source = "xiaotou"});
  hud().showMoneyFrame();
}

// --- where he goes

const CharacterBase& StealDecision::her() const {
  const CharacterBase* role = globalRole();
  return role ? *role : mTarget;
}

void StealDecision::update(double seconds) {
  // Comes before the isEnd test, because listen() may clear isEnd and call him back. Neither clock
  // runs during talk.
  if (field().isTalking()) return listen();
  if (isEnd || field().isGameOver()) return;
  mStateTime += seconds;
  stealTime += seconds;
  // listen() does not reset stealTime, so when talk breaks off his leaving, the first update
  // afterwards comes here again.
  if (stealTime > kVisit) {
    isEnd = true;
    mTarget.status.mSkillInvincible = true;
    return hitTimes < kBeaten ? loseLeft() : winLeft();
  }
  if (mState == Phase::enter) {
    enter(Phase::move);
    const CharacterBase& to = her();
    // The phase is already move when the walk is ordered, so arriving, however soon, has the last
    // word on it.
    mTarget.motion.wantMoveTo(to.getPositionX() + random(-100, 100), to.getGroundPos(),
                              [this] { enter(Phase::xunluo); });
  } else if (mState == Phase::xunluo) {
    nextSpot();
  } else if (mState == Phase::stay) {
    mTarget.status.mSkillInvincible = false;
    if (mStateTime > kStay) enter(Phase::xunluo);
  }
}

// While she reads he neither runs about nor robs her.
void StealDecision::listen() {
  mTarget.look.stopTalk();
  // Once he has robbed or paid he is left to go his way. One who is in the air or standing still
  // needs no stopping.
  if (thief_.isDone() || !mTarget.states.is(State::running)) return;
  isEnd = false;
  mTarget.motion.stopMoveTo();
  enter(Phase::xunluo);
}

void StealDecision::nextSpot() {  // on the other half of the screen
  enter(Phase::move);
  mTarget.status.mSkillInvincible = true;
  // Drawn in screen units and then turned into a place on the field, so the goal lies in view
  // wherever the field has scrolled to.
  const float x = screenX(mTarget) > kMiddle ? random(80, 630) : random(650, 1200);
  const Vec2 spot = field().nearest({fieldX(x), random(50, 250)});
  mTarget.motion.wantMoveTo(spot.x, spot.y, [this] { enter(Phase::stay); });
}

void StealDecision::hurt() {
  // update() has no branch for this phase. He waits until the animation of getting up ends and
  // onAnimComplete() sends him on, while the visit clock keeps running.
  enter(Phase::hurt);
  mTarget.status.mSkillInvincible = true;
  ++hitTimes;
}

void StealDecision::onAnimComplete(const std::string& animation) {
  if (animation == mTarget.look.mAniName.HurtStand) {
    enter(Phase::xunluo);
  } else if (animation == "tou") {
    field().afterTalk(guarded(mTarget, [this] {
      mTarget.motion.wantMoveTo(-200, mTarget.getGroundPos(), [this] { mTarget.destroy(); });
      thief_.tou();
    }));
  }
}

void StealDecision::loseLeft() {
  if (field().isWon()) return flee(screenX(her()) <= kMiddle);  // what she picks up now is hers
  const CharacterBase& to = her();
  // Her place is read once, as he sets off. He does not follow her if she moves on.
  mTarget.motion.wantMoveTo(to.getPositionX(), to.getGroundPos(), [this] {
    // The end of this clip is what onAnimComplete() waits for; without it he would neither steal
    // nor leave.
    mTarget.doNextFrame([this] { mTarget.look.playAnimation("tou", false); }, 0.1);
    // Now: on his way out nobody could read it.
    remark(mTarget, mTarget.mModel.runtalk, mTarget.mModel.runtalkrate);
  });
}

void StealDecision::winLeft() {
  OfferManager::addHitSteal();
  mTarget.doNextFrame([this] { thief_.dropItem(); }, 0.1);
  UIUtil::toast("神偷燕阿九留下很多财宝");
  // With her on the left half he flees to the right, and the other way round.
  flee(screenX(her()) <= kMiddle);
}

// She may run after him, and the screen with her.
void StealDecision::flee(bool right) {
  // The goal is a screen place turned into a field place at the start of the run. If the screen
  // has moved with him and he is still in view on arrival, he runs again towards a newly reckoned
  // goal.
  mTarget.motion.wantMoveTo(fieldX(right ? 1580 : -300), her().getGroundPos(),
                            [this, right] { mTarget.isInScreen() ? flee(right) : mTarget.destroy(); });
}

}  // namespace game
