/*
 * Moves a fighter between states by a table of events and plays the animations that go with them.
 * doEvent looks up the transition, enter makes the switch and ends a cast that is left behind, and
 * the functions for entering a state choose what the skeleton plays. The skeleton's reports come
 * back here: a completed animation raises the next event or advances the attack, and a named key
 * strikes, moves or protects. doAttack fills in skill, target and rounds before it raises its
 * event, because entering the attack reads them. What a cast changes for its duration is
 * registered with cast_ and undone at its end.
 */
#include "game/battle/fighter/states.h"

#include <cmath>

#include "engine/base/clock.h"
#include "game/battle/fighter/character.h"
#include "game/battle/fighter/effects.h"
#include "game/core/audio.h"

namespace game {
using namespace engine;
namespace {

// One bit for each state, so a set of states fits in an unsigned and is tested with a single AND.
// State::jumpup has the value 2 and gives 4.
constexpr unsigned of(State s) { return 1u << unsigned(s); }
template <class... S>
constexpr unsigned of(State s, S... more) {
  return of(s) | of(more...);
}

// from is the set of states that accept the event, to is where it leads; an empty set is refused
// everywhere.
struct Transition {
  unsigned from;
  State to;
};

// A state missing from the set ignores the event. For stay the set is jumpup, jumpdown, running,
// attacking and hurting, so its mask is 4 + 8 + 16 + 32 + 64 = 124, and a fighter who is idle, in
// prejump, dead or changing doesn't react to it.
constexpr Transition transition(Do event) {
  using enum State;
  switch (event) {
    case Do::stay:
      return {of(jumpup, jumpdown, running, attacking, hurting), idle};
    case Do::jump:
      return {of(idle, running, jumpup, jumpdown), prejump};
    case Do::up:
      return {of(prejump), jumpup};
    case Do::down:
      return {of(idle, jumpup, running, attacking), jumpdown};
    case Do::run:
      return {of(idle), running};
    case Do::attack:
      return {of(idle, jumpup, jumpdown, running), attacking};
    case Do::landrun:
      return {of(jumpup, jumpdown), running};
    case Do::hurt:
      // Hurting itself isn't in the set, so a second hurt event during a hurt is refused and
      // doesn't enter the state anew.
      return {of(idle, prejump, jumpup, jumpdown, attacking, running), hurting};
    case Do::kill:
      return {of(idle, prejump, jumpup, jumpdown, hurting, attacking, running, changing), dead};
    case Do::relive:
      return {of(dead), idle};
    case Do::change:
      return {of(idle, running, jumpup, jumpdown, attacking), changing};
    case Do::changeover:
      return {of(changing), idle};
  }
  return {0, idle};
}

void playSounds(const std::vector<std::string>& sounds, double gap) {
  gap > 0 ? AudioUtil::playSoundListWidthGap(sounds, gap) : AudioUtil::playSoundList(sounds);
}

}  // namespace

void Cast::end() {
  skillcount = 0;
  // The list is moved out before the first undo runs, so an undo that ends the cast again finds
  // nothing left to repeat. They run from last to first, which takes back layered changes in
  // reverse order.
  for (auto undo = std::exchange(undo_, {}); !undo.empty(); undo.pop_back()) undo.back()();
}

// --- from state to state

bool States::doEvent(Do event) {
  const Transition t = transition(event);
  if (!(t.from & of(state_))) return false;
  enter(t.to);
  return true;
}

// The state is switched before anything else, so undo functions and entry hooks already see the
// new one, and a hook may raise a further event, as onIdle does with run. The table isn't
// consulted here; forceStay relies on that to leave prejump and changing, which Do::stay doesn't
// cover.
void States::enter(State to) {
  const State from = std::exchange(state_, to);
  mEventRunnig = true;  // the animation that forbade it is over
  // Whatever leaves an attack passes here, hurt and death included, so protection, suspended
  // gravity and tracing don't outlast it.
  if (from == State::attacking) endCast();
  switch (to) {
    case State::idle:
      return me.onIdle(from);
    case State::prejump:
      return me.onPreJump();
    case State::jumpup:
      return me.onJumpUp();
    case State::jumpdown:
      return onJumpDown();
    case State::running:
      return onRunning(from);
    case State::attacking:
      return onAttacking();
    case State::hurting:
      return;  // the hurt itself chooses how it looks
    case State::dead:
      return me.onDead();
    case State::changing:
      return onChanging();
  }
}

void States::forceStay() {
  if (is(State::dead)) return;
  // Cleared before idle is entered, because onIdle starts a run again while mMoving is set.
  me.motion.mMoving = me.motion.mHutrFly = false;
  if (!is(State::idle)) enter(State::idle);
}

// Raises by hand the event that the end of the missing animation would have brought, so he doesn't
// stay stuck in a state that waits for it.
void States::skipAnimation() {
  switch (state_) {
    case State::prejump:
      doEvent(Do::up);
      break;
    case State::attacking: {
      // Whoever waits for the last animation of the cast hears of it.
      const SkillRef skill = me.mSkill;
      // The attack ends first: once the state has changed, onAnimComplete no longer takes the name
      // for a part of the cast and can't end it twice.
      attackEnded();
      me.onAnimComplete(SkillBook::lastAnimation(*skill));
      break;
    }
    case State::changing:
      doEvent(Do::changeover);
      break;
    case State::hurting:
      // While he is thrown through the air the hurt goes on; one without a flight is cut short.
      if (!me.motion.mHutrFly) doEvent(Do::stay);
      break;
    case State::dead:
      me.destroy();
      break;
    default:
      break;
  }
}

void States::onIdle(State from) {
  const AniNames& names = me.look.mAniName;
  bool quickStop = false;
  std::string first;  // before he stands
  switch (from) {
    case State::jumpdown:
      first = names.JumpStand;
      break;
    case State::running:
      // Under 0.7 seconds it is a quick stop: after a run of 0.5 the RunToStay animation is
      // skipped and he is halted below, while after 2 seconds that animation plays, if he has one,
      // and no halt is made here.
      quickStop = mRunTime < 0.7;
      if (quickStop || names.RunToStay.empty()) break;
      first = names.RunToStay;
      if (me.isPlayer() && !me.motion.mStandPlatform) Effect::onStopDust(me);
      break;
    case State::dead:
      me.death.mDie = false;
      me.motion.mHurtFlyInvincible = false;
      first = names.HurtStand;
      break;
    case State::changing:
      // The function waits for the next frame, so it doesn't run in the middle of this transition.
      // Emptying the record while taking it keeps the function from running twice. A change broken
      // off by forceStay comes through here as well.
      me.doNextFrame([f = std::exchange(mChange, {}).fun] {
        if (f) f();
      });
      break;
    default:
      break;
  }

  // With mMoving still set he runs on. state_ is already idle, so the run event is accepted, and
  // returning here leaves the animation to onRunning.
  if (me.motion.mMoving && !me.motion.mInAir && me.status.isCanMove()) {
    doEvent(Do::run);
    return;
  }
  if (me.look.has(first)) {
    me.look.playAnimation(first, false);
    me.look.addAnimation(names.Stay, true);
  } else {
    me.look.playAnimation(names.Stay, true);
  }
  if (from != State::hurting && from != State::attacking && (names.RunToStay.empty() || quickStop))
    me.motion.halt();
}

void States::onPreJump() {
  const AniNames& names = me.look.mAniName;
  const bool running = me.motion.mMoving && !names.RunPrepareJump.empty();
  me.look.playAnimation(running ? names.RunPrepareJump : names.PrepareJump, false);
}

void States::onJumpUp() {
  if (!me.motion.mStandPlatform) Effect::onJumpUpDust(me);
  me.motion.setJump();
  me.motion.mInAir = true;
  me.look.playAnimation(me.look.mAniName.JumpUp, true);
  me.look.setShadowVisible(false);
  AudioUtil::playSoundList(me.mModel.sdjump);
}

void States::onJumpDown() { me.look.playAnimation(me.look.mAniName.JumpDown, true); }

void States::onRunning(State from) {
  const AniNames& names = me.look.mAniName;
  mRunTime = 0;
  // JumpRun is used on the way from jumpdown; landing straight out of jumpup plays Run at once.
  const std::string& first = from == State::idle ? names.StayToRun : names.JumpRun;
  if ((from == State::idle || from == State::jumpdown) && me.look.has(first)) {
    me.look.playAnimation(first, false);
    me.look.addAnimation(names.Run, true);
  } else {
    me.look.playAnimation(names.Run, true);
  }
}

void States::doChange(std::string animation, std::function<void()> then) {
  // Filled before the event, because entering the state plays mChange.ani immediately.
  // onAnimComplete later compares the finished animation with it, and onIdle takes the function.
  mChange = {std::move(animation), std::move(then)};
  doEvent(Do::change);
}

void States::onChanging() { me.look.playAnimation(mChange.ani, false); }

// --- attacks

bool States::doAttack(SkillRef skill, CharacterBase* target) {
  if (!skill || me.isDead() || is(State::attacking) || !me.status.isCanAttack()) return false;
  // A skill with neither preani nor ani needs no attacking state, so it can also be cast during
  // prejump, a hurt or a change.
  const bool shown = !skill->preani.empty() || !skill->ani.empty();
  // Asked before anything is changed, so a refused cast leaves the last skill, its target and the
  // cast times as they were.
  if (shown && !(transition(Do::attack).from & of(state_))) return false;

  // Takes back what the previous cast still holds, which may be one without animations whose
  // delayed end hasn't come yet.
  endCast();
  mSkillTime[skill->id] = engine::clock().monotonic();
  SkillBook::played(*skill);
  playSounds(skill->anisd, skill->sdgap);
  me.ShowSkillHitEffect = false;
  me.mSkill = skill;
  mTarget = target;
  if (skill->isJY && !me.isPlayer()) me.look.showSkillName(skill->name);
  if (shown) {
    mMultipleAttack = !skill->preani.empty();
    mAttackTime = mMultipleAttack ? skill->loops : 0;
    doEvent(Do::attack);
    return true;
  }
  if (me.hasBody()) strike();
  // Without an animation nothing reports the end, so a delayed call ends the cast. It keeps off
  // when another skill has taken over or an attack is under way, since those have an end of their
  // own.
  me.doNextFrame(
      [this, skill] {
        if (me.mSkill == skill && !is(State::attacking)) endCast();
        if (skill->isJY) me.mDecision->applySkillEnd();
      },
      0.1);
  return true;
}

void States::endCast() { cast_.end(); }

void States::onAttacking() {
  const SkillRecord& skill = *me.mSkill;
  if (!mMultipleAttack) return me.look.playAnimation(skill.ani, skill.loop);
  // Both counters start afresh for stageEnded. preani plays once; behind it queues the first
  // stage, looped until stageEnded moves on, or else ani, looped when it has more than one round.
  mMutiAttackTag = 0, mMutiTimes = 0;
  me.look.playAnimation(skill.preani, false);
  if (!skill.mutiani.empty())
    me.look.addAnimation(skill.mutiani[0], true);
  else
    me.look.addAnimation(skill.ani, skill.loops > 1);
}

void States::strike() {
  const SkillRef skill = me.mSkill;  // a function may begin another one
  for (const AttackFunction* f : skill->functions) (*f)(me, mTarget.get());
  if (skill->type == 1 && rangeAttack()) rangeAttack()(me, skill);
  playSounds(skill->sd, skill->sdgap);
}

// A vg0 of -3 leads to jumpdown, one of -1 or 0 to idle. Both events accept the attacking state,
// so the attack ends either way.
void States::attackEnded() { doEvent(me.motion.vg0 < -2 ? Do::down : Do::stay); }

// Every stage plays as often as the record says.
void States::stageEnded() {
  const SkillRecord& skill = *me.mSkill;
  // With loops 3 and two stages, completions 1 and 2 return here, the 3rd starts the second stage,
  // and the 6th finds no further one, so endani or the end of the attack follows. Loops of 0 or 1
  // play a stage once.
  if (++mMutiTimes < skill.loops) return;
  mMutiTimes = 0;
  if (++mMutiAttackTag < skill.mutiani.size()) {
    me.look.playAnimation(skill.mutiani[mMutiAttackTag], true);
    if (skill.mutiTurn == 1) me.setRight(!me.isRight());
  } else if (!skill.endani.empty()) {
    me.look.playAnimation(skill.endani, false);
  } else {
    me.look.setToSetupPose();
    attackEnded();
  }
}

// --- what the skeleton tells

void States::onAnimStart(const std::string& animation) {
  // Set afresh for every animation that starts, because a slowdown applies to the run and not to
  // the others. It comes before the activity check, so an inactive fighter gets his pace too.
  me.look.setTimeScale(me.status.animationRate(animation));
  if (!me.isActive()) return;
  if (me.isBoss()) hud().updateBossHpView(me, 0);
  me.mDecision->onAnimStart(animation);
}

void States::onAnimComplete(const std::string& animation) {
  const AniNames& names = me.look.mAniName;
  // Null outside an attack, so a cast's animation that completes late matches none of the skill's
  // branches.
  const SkillRef skill = is(State::attacking) ? me.mSkill : nullptr;
  const auto backToFight = [this] {
    mHurtToAttack = me.mAutoAttack;
    doEvent(Do::stay);
  };

  if (animation == names.Run) {
    AudioUtil::playSoundList(me.mModel.sdmove);
  } else if (animation == names.PrepareJump || animation == names.RunPrepareJump) {
    doEvent(Do::up);
  } else if (animation == names.HurtFly) {
    if (me.isDead() && (me.motion.mFlyMode || me.mModel.movetype == 2 || names.HurtFall.empty()))
      me.destroy();
  } else if (skill && mMultipleAttack && mMutiAttackTag < skill->mutiani.size() &&
             animation == skill->mutiani[mMutiAttackTag]) {
    stageEnded();
  } else if (skill && animation == skill->ani) {
    // mAttackTime counts down from loops: with 3, the first two completions leave 2 and 1 and the
    // loop goes on, and the third leaves 0 and passes to endani or the end.
    if (mMultipleAttack && --mAttackTime > 0) {
      // Once more.
    } else if (!skill->endani.empty()) {
      me.look.playAnimation(skill->endani, false);
    } else if (mMultipleAttack || !skill->loop) {
      // A looping attack without preani and endani isn't ended by its own completions; it lasts
      // until another event leaves the state.
      attackEnded();
    }
  } else if (skill && animation == skill->endani) {
    attackEnded();
  } else if (animation == names.Hurt) {
    me.damage.mHurtCD = 1.5;
    backToFight();
  } else if (animation == names.HurtLand) {
    if (needStayDie) {
      // A story goes on with him.
    } else if (me.isDead()) {
      me.destroy();
    } else {
      me.look.playAnimation(names.HurtStand, false);
    }
  } else if (animation == names.HurtStand) {
    me.mCurAttackIndex = 0;
    me.motion.mHurtFlyInvincible = false;
    backToFight();
  } else if (is(State::changing) && animation == mChange.ani) {
    doEvent(Do::changeover);
  } else if (animation == names.LvlUp) {
    me.onLvlUpAnimationOver();
  } else if (animation == "souji-2" && me.mDun) {
    me.mDun->dunBroken();
    me.damage.mHurtCD = 1.5;
    backToFight();
  }

  // Told last, when the state has already moved on, so the decision judges by the new one.
  if (me.isActive()) me.mDecision->onAnimComplete(animation);
}

void States::onAnimEvent(const std::string& event) {
  if (event == "yidong") mEventRunnig = true;
  if (event == "tingzhi") mEventRunnig = false;
  // A copy is called, so the listener may replace or clear eventfun while it runs. The state is
  // tested afterwards, because the listener may end the attack.
  if (const auto f = eventfun) f(event);
  if (is(State::attacking)) castEvent(event);
}

void States::castEvent(const std::string& event) {
  const SkillRef skill = me.mSkill;
  // A strike can end the attack or begin another skill, so state and record are both compared
  // before the rest of the key is carried out. The tests that follow are independent: one key may
  // trace, protect and move at once.
  const auto goesOn = [&] { return is(State::attacking) && me.mSkill == skill; };

  if (event == skill->evt) strike();
  if (!goesOn()) return;
  if (event == skill->sktevt) {
    me.motion.startTrace(mTarget.get(), skill->tracetime, skill->tracespeed);
    cast_.atEnd([this] { me.motion.stopTrace(); });
  }
  if (skill->invevt.size() == 2) {
    const bool begins = event == skill->invevt[0];
    if (begins || event == skill->invevt[1]) {
      const auto protect = [this, hides = skill->invheft](bool on) {
        me.status.mSkillInvincible = on;
        if (hides) me.status.setEffectVisible(!on);
      };
      protect(begins);
      // The closing key doesn't come when the cast is broken off; the undo lifts the protection
      // then. If it did come, the undo sets the same values again.
      if (begins) cast_.atEnd([protect] { protect(false); });
    }
  }
  if (event == skill->flickerevt) flicker();
  if (mSkillDemo) return;
  if (const auto move = skill->mvevt.find(event); move != skill->mvevt.end()) {
    const SkillMove& m = move->second;
    // An mvd of 1 suspends gravity and clears vg0. A later move of the same cast with another mvd
    // brings gravity back, and otherwise the end of the cast does.
    me.motion.haveGavity = m.mvd != 1;
    if (m.mvd == 1) {
      me.motion.vg0 = 0;
      cast_.atEnd([this] { me.motion.haveGavity = true; });
    }
    me.motion.setKeepMove(m.mvt, {float(me.facing() * m.mvx), float(m.mvy)});
    if (m.mvy > 0 && me.motion.isJump) me.look.setShadowVisible(false);
  }
  if (skill->sktevt.empty()) return;
  me.look.showTraceShadow();
  cast_.atEnd([this] {  // in the air it goes when he lands
    if (!me.motion.isJump) me.look.removeTraceShadow();
  });
}

// He stands beside his target all of a sudden: before its face, or behind it where the field ends there.
void States::flicker() {
  CharacterBase* target = mTarget.get();
  if (!target) return;
  const float at = target->getPositionX(), way = target->facing() * float(me.mSkill->fpos);
  // With the target at 300, facing() 1 and fpos 60, the point tested is 370, ten further than the
  // place he wants. Inside the field he lands at 360; if the field ends before 370, he lands at
  // 240 on the other side.
  const float beyond = at + way + std::copysign(10.f, way);
  const bool outside = field().nearest({beyond, 0}).x != beyond;
  Effect::onFlicker(me, true);
  me.putAt({outside ? at - way : at + way, me.getPositionY()});
  Effect::onFlicker(me, false);
  // Read after putAt, so he turns toward the target from whichever side he came out on.
  me.setRight(target->getPositionX() > me.getPositionX());
}

}  // namespace game
