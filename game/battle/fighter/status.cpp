/*
 * Keeps the timed conditions of a fighter and turns them into animation speed, sprites, opacity
 * and loss of life. hurtEffect rolls the side effects of a hit and starts them; updateEffect and
 * updateInvincible count the times down and call the matching stop function when one runs out.
 * Starting a condition again keeps the longer time but takes the newest rate or strength. The pace
 * multiplies the run's slowdown with the slowing of the whole fighter, is zero for one who is
 * still, and has to be set again when a part of it changes.
 */
#include "game/battle/fighter/status.h"

#include <algorithm>

#include "game/battle/fighter/character.h"
#include "game/battle/world/oneshot.h"
#include "game/core/nodeeffects.h"

namespace game {
using namespace engine;
namespace {

struct LookShow {
  const char* frames;  // none: the skeleton itself changes
  Vec2 anchor;
};
// Indexed by Look, so the rows have to keep the order Frozen, Burn, Ice, Electric. Frozen has no
// frames, as show gives it a shader instead.
constexpr LookShow kShows[] = {{nullptr, {}},
                               {"hurt_burn_%02d.png", {38 / 69.f, 29 / 124.f}},
                               {"hurt_ice_%02d.png", {0.5f, 0.5f}},
                               {"hurt_ele_%02d.png", {0.5f, 0.5f}}};

// Repeatedly subtracting a sixtieth can leave a tiny remainder where zero is due; without this
// tolerance a time would last one step longer.
constexpr double kRounding = 1e-6;  // sixty sixtieths are a second

}  // namespace

// --- what a hit leaves

void Status::hurtEffect(Attacker& attacker, const SkillRef& skill, std::optional<HurtLevel> level) {
  constexpr std::string_view kSlow = "2050";
  if (happens(skill->slowdownrate))
    if (HeldBuff& slow = me.buffs.addBuff(kSlow); slow.id == kSlow) {  // whom nothing slows gets a blank one
      // A slowdown of 0.3 leaves the run at 0.7 of its pace and stands in the buff as -0.3.
      slowdown(skill->slowdowntime, 1 - skill->slowdown);
      if (skill->slowdownFunction) (*skill->slowdownFunction)(me, attacker, skill->slowdowntime);
      slow.last(skill->slowdowntime);
      slow.values[buff::asp] = -skill->slowdown;
      me.updateBuffInfo();
    }
  if (globalDefend() != &me && happens(skill->dizzyrate)) me.buffs.addBuff("1005").last(skill->dizzy);
  // An empty level is unequal to HURT_LEVEL_HITFLY, so a killing blow passes this test too.
  if (level != HURT_LEVEL_HITFLY && happens(attacker.stats.dizzRate)) me.buffs.addBuff("4003");
  if (happens(skill->bleedrate)) {
    // The loss is worked out once, at the moment of the hit, and that amount then goes at every
    // tick.
    bleed(skill->bleedtime, getHurtLife(attacker, me, *skill, skill->bleed).life);
    if (skill->bleedFunction) (*skill->bleedFunction)(me, attacker, skill->bleedtime);
  }

  if (me.getCamp() == CAMP_ENEMY) {
    if (!has(Frozen)) me.look.flashRed();
    if (const CharacterBase* role = globalRole(); role && role == &attacker) field().combo(attacker.attackid);
  }
  for (const std::string& name : me.mModel.hurteffect)
    if (const HitEffect* effect = hitEffects().find(name)) (*effect)(attacker, me, *skill);
  for (const HitEffect* effect : skill->hurtEffects) (*effect)(attacker, me, *skill);
}

void Status::slowdown(double seconds, double rate) {
  // With 3 seconds left at 0.5, a new slowdown of 1 second at 0.8 gives 3 seconds at 0.8.
  mSlowndownTime = std::max(mSlowndownTime, seconds);
  mSlowndownRate = rate;
  // Another animation keeps its pace for now; a run that starts later gets the rate through
  // animationRate.
  if (mSlowndownTime > 0 && me.look.current() == me.look.mAniName.Run) setPace(rate * getActRate());
}

void Status::stopSlowdown() {
  mSlowndownTime = mSlowndownRate = 0;
  setPace(getActRate());
}

// Both slowings multiply: a run slowed to 0.5 under an act rate of 0.4 plays at 0.2, any other
// animation at 0.4.
double Status::animationRate(const std::string& animation) const {
  if (isStill()) return 0;
  const bool slowed = mSlowndownTime > 0 && animation == me.look.mAniName.Run;
  return (slowed ? mSlowndownRate : 1) * getActRate();
}

void Status::setPace(double rate) { me.look.setTimeScale(isStill() ? 0 : rate); }

void Status::showPace() { me.look.setTimeScale(animationRate(me.look.current())); }

void Status::slowAct(double rate, double seconds) {
  mSlowActTime = std::max(mSlowActTime, seconds);
  mSlowActRate = rate;
  setPace((mSlowndownTime > 0 ? mSlowndownRate : 1) * getActRate());
}

void Status::stopSlowAct() {
  mSlowActTime = mSlowActRate = 0;
  setPace(mSlowndownTime > 0 ? mSlowndownRate : 1);
}

// Jumping, hurting and dead fighters merely lose the wish to move; the four states named here are
// broken off into idle.
void Status::breakOff() {
  me.motion.mMoving = false;
  if (me.states.is(State::running) || me.states.is(State::attacking) || me.states.is(State::prejump) ||
      me.states.is(State::changing)) {
    me.motion.stopKeepMove();
    me.states.forceStay();
  }
}

void Status::dizzy() {
  // Has to come before the reeling animation, because going idle plays one of its own that would
  // replace it.
  breakOff();
  const std::string& reels = me.look.mAniName.Dizzy;
  if (!me.motion.mHutrFly && me.look.has(reels))
    me.look.playAnimation(reels, true);  // nobody reels in the air
  if (me.motion.mFlyMode && me.mDecision->isChanging()) {
    me.mDecision->stopChanging();
    showOpacity();
  }
}

void Status::bleed(double seconds, double life) {
  mBleedTime = std::max(mBleedTime, seconds);
  // The count starts again, so the first loss comes a full second after the latest wound.
  mBleedCount = 0;
  mBleedDamge = life;
}

void Status::stopBleed() { mBleedTime = mBleedCount = mBleedDamge = 0; }

// --- looks

void Status::show(Look look, double seconds) {
  times_[look] = std::max(times_[look], seconds);
  // The time is kept even when there is no picture to show it on, so has() answers true all the
  // same.
  if (times_[look] <= 0 || !me.look.mAni) return;
  if (look == Frozen) return Util::frozenShader(me.look.mAni);
  // A sprite that is still there goes on playing; the longer time is all it needs.
  if (sprites_[look]) return;
  sprites_[look] = play(me.look.at("hit"), {}, 1,
                        {.frames = kShows[look].frames,
                         .count = 10,
                         .each = 1 / 15.0,
                         .anchor = kShows[look].anchor,
                         .loop = true,
                         .sheet = "animateframes/UnderAttackFire"});
}

void Status::stop(Look look) {
  times_[look] = 0;
  if (look == Frozen) {
    // A buff's ice or stone lies on the same picture, and goes with the buff.
    if (!isStill()) me.look.showHue();
    return;
  }
  if (sprites_[look]) sprites_[look]->removeFromParent();
}

void Status::setEffectVisible(bool on) {
  for (const auto& sprite : sprites_)
    if (sprite) sprite->setVisible(on);
}

// --- can't be hurt, can't be seen

void Status::openInvincible(double seconds, bool hide) {
  mInvincibleTime = std::max(mInvincibleTime, seconds);
  // Unlike the time, the newest call decides about hiding, so a call without it ends the half
  // transparency of an earlier one.
  mInvincibleHide = hide;
  showOpacity();
}

// Leaves mSkillInvincible alone, so a fighter protected by his cast stays invincible until the
// cast lifts it.
void Status::closeInvincible() {
  mInvincibleTime = 0;
  mInvincibleHide = false;
  showOpacity();
  if (me.look.wdEffect) me.look.wdEffect->removeFromParent();
}

void Status::setQianxing() {
  mQianxing = true;
  showOpacity();
}

void Status::removeQianxing() {
  mQianxing = false;
  showOpacity();
}

// Worked out from both flags each time, so when stealth ends during a hiding invincibility, or the
// reverse, he stays half transparent.
void Status::showOpacity() { me.look.setAlpha(mQianxing ? 127.5 : mInvincibleHide ? 128 : 255); }

// --- what he can do

bool Status::isYichang() const {
  const BuffSum& sum = me.buffInfo();
  return sum[buff::xy] > 0 || sum[buff::hl] > 0 || sum[buff::sm] > 0 || mSlowndownTime > 0 || mBleedTime > 0;
}

bool Status::isStill() const { return me.buffInfo()[buff::dj] > 0 || me.buffInfo()[buff::sh] > 0; }

bool Status::isCanMove() const { return me.buffInfo()[buff::xy] <= 0 && !isStill(); }

bool Status::isCanAttack() const { return isCanMove(); }

// --- time

void Status::updateEffect(double seconds) {
  // True in the one step in which a running time ends. A time that is already zero gives false, so
  // the stop functions aren't called again on later updates.
  const auto runsOut = [&](double& time) { return time > 0 && (time -= seconds) <= kRounding; };
  if (runsOut(mSlowndownTime)) stopSlowdown();
  if (mBleedTime > 0) {
    // Kept until the tick below is done, so a bleeding of 3 seconds takes its third loss before
    // stopBleed clears the amount.
    const bool over = runsOut(mBleedTime);
    mBleedCount += seconds;
    if (mBleedCount >= 1 - kRounding) {
      // The remainder carries over to the next second. One call takes one loss at most, however
      // long the step.
      mBleedCount -= 1;
      if (me.isActive()) me.damage.subtractLife(mBleedDamge);
    }
    if (over) stopBleed();
  }
  for (int look = 0; look < kLooks; look++)
    if (runsOut(times_[look])) stop(Look(look));
  if (runsOut(mSlowActTime)) stopSlowAct();
}

void Status::updateInvincible(double seconds) {
  if (mInvincibleTime > 0 && (mInvincibleTime -= seconds) <= kRounding) closeInvincible();
}

// Slowdown, Ice and Frozen aren't touched here. Ending the slowed act also sets the pace again, so
// that slowing doesn't drag on into death.
void Status::die() {
  stop(Burn);
  stop(Electric);
  stopBleed();
  stopSlowAct();
}

}  // namespace game
