/*
 * Decides what a hit or other harm does to a fighter. doHurtEx() is the way of a blow: shield and
 * guards may stop it, then rules and buffs are settled, life is lost, the striker gets his share
 * or his punishment, and it ends in killedBy() or react(). subtractLife() is the short way for
 * harm without a blow, with no shield, no rules and nothing given back. On both ways rescue()
 * follows loseLife() directly, before anyone asks whether he is dead, and decreaseHp() moves the
 * bars and keeps the totals.
 */
#include "game/battle/fighter/damage.h"

#include <algorithm>

#include "engine/base/random.h"
#include "game/battle/fighter/character.h"
#include "game/core/audio.h"
#include "game/core/switches.h"
#include "game/player/achieve.h"
#include "game/player/competition.h"
#include "game/player/deeds.h"
#include "game/player/profile.h"
#include "game/player/session.h"

namespace game {
using namespace engine;
namespace {

constexpr double kJuggle = 16;                             // pixels a frame: who is thrown up bounces
constexpr double kHitStopDelay = 0.2;                      // on the ground the blow is seen first
constexpr double kOneSound = 0.04;                         // a blow that meets three is heard once
constexpr double kBlast[] = {1, 0.3, 0.4, 0.5, 0.6, 0.8};  // by the combo's step; 0: a skill

}  // namespace

// --- the hit, in its order

void Damage::doHurtEx(Attacker& attacker, const SkillRef& skill, bool judgefly, bool flyright) {
  if (me.isDead() || !skill) return;
  // The shield takes the whole blow, and is asked before isCanHurt(), so it can be struck even
  // while its owner is held. Skills with isqte or noeffect go past it.
  if (me.mDun && !skill->isqte && !skill->noeffect && isZhengmian(attacker))
    return me.mDun->doHurtEx(attacker, skill);
  if (!isCanHurt() && !skill->isqte) return;
  // One charge swallows one blow entirely: no rule runs, no life is lost and nothing is given
  // back.
  if (me.eq && me.eq->shouhuCur > 0) {
    --me.eq->shouhuCur;
    return me.look.showSkillName("抵挡");
  }

  EQSkill::hurtFun(attacker, me, *skill);
  // A copy, since a rule may add or remove rules while they are walked.
  const auto rules = me.whenStruck;
  for (const auto& rule : rules) rule(attacker);
  if (me.isDead()) return;  // of those already
  // Only now, because the rules above may have changed buffs on either side and getHurtLife()
  // reads both sums.
  attacker.updateBuffInfoIfNeeded();
  me.updateBuffInfoIfNeeded();

  CharacterBase* fighter = asFighter(&attacker);
  const bool byPlayer = fighter && fighter->isPlayer();
  HurtLife hurt = getHurtLife(attacker, me, *skill, skill->per);
  if (me.buffInfo()[buff::onehurt] > 0 || EQSkill::isJiangu(attacker, me)) hurt.life = 1;
  if (skill->nohurt) {
    hurt.life = 0;
  } else {
    // Magic pays first, so the stolen life, the number shown and the bars all count just what life
    // itself has paid.
    hurt.life = payByMagic(hurt.life);
    loseLife(hurt.life);
    rescue(attacker);
    damageNumber(hurt.life, hurt.type, hurt.restriction);
  }

  if (hurt.type == HURT_CRITICAL) {
    if (byPlayer) did(Deed::CriticalHit);
    EQSkill::clearQingling(attacker);
  } else {
    EQSkill::checkqingling(attacker);
  }
  // Before life is tested below, as a hurt that heals (ht2hp) may still change it.
  if (fighter && !skill->noeffect) takeBack(*fighter, *skill, hurt.life);

  AudioUtil::playSoundListWidthGap(skill->hitsd, kOneSound);
  me.motion.haveGavity = true;
  if (me.stats.mLife <= 0)
    killedBy(attacker, skill, flyright);
  else
    react(attacker, skill, hurt.life, judgefly, flyright);
  decreaseHp(-hurt.life);
  if (me.isPlayer()) hud().setCurHP(me.stats.mLife);  // more than it thinks, when she was rescued

  if (me.isPlayer()) GameDataMgr::addGrandCollectKeyData("c2", 1);
  if (byPlayer) {
    const Counters& counted = GameDataMgr::getGrandCollectData();
    // The counter keeps the best single hit by adding the difference: at 500, a hit of 620 adds
    // 120.
    if (const auto best = counted.find("d3"); best != counted.end() && hurt.life > double(best->second))
      GameDataMgr::addGrandCollectKeyData("d3", int64_t(hurt.life) - best->second);
    field().addHurtTotal(hurt.life);
  }

  // The first one struck raises the flag, so others met by the same blow don't set off its effects
  // again.
  if (!attacker.ShowSkillHitEffect) {
    attacker.ShowSkillHitEffect = true;
    for (const HitEffect* effect : skill->hitEffects) (*effect)(attacker, me, *skill);
  }
  // Friends other than the player are left alone for half a second after each hit they survive.
  if (me.getCamp() == CAMP_FRIEND && !me.isPlayer() && !me.isDead()) me.status.openInvincible(0.5, true);
  me.status.stopSlowAct();
  if (skill->stoptime > 0 && !me.mModel.bosspa && me.buffInfo()[buff::spa] <= 0) stopFor(skill->stoptime);
  if (skill->shaketime > 0) field().shakeScene(skill->shaketime, float(skill->shakerange));
  if (byPlayer && !skill->isqte) fighter->addGas(1 + EQSkill::getyinu(attacker));
}

void Damage::loseLife(double life) {
  // The callers still move the bars by the full amount; beginCalcDmg() later turns what is left
  // there into life.
  if (me.isBoss() && !GameDataMgr::isCalcDamage()) return;
  if (me.getCamp() == CAMP_FRIEND && switches().DEBUG_INVINCIBLE) return;
  me.stats.mLife -= life;
}

double Damage::payByMagic(double life) {
  // Magic pays its share but never more than there is: of a hurt of 100 with h2mp 0.3 and 20
  // magic, 20 is paid and 80 goes to life.
  const double paid = std::min(wholePart(me.buffInfo()[buff::h2mp] * life), me.stats.mMagic);
  if (paid <= 0) return life;
  me.addMp(-paid);
  return life - paid;
}

void Damage::rescue(Attacker& attacker) {
  if (me.stats.mLife > 0) return;
  // The first way is asked first and leaves him 1 life and three seconds unhurt; the second leaves
  // 1 and adds a share of his full life.
  if (EQSkill::isCanWanran(attacker, me)) {
    me.stats.mLife = 1;
    me.status.openInvincible(3, true);
  } else if (EQSkill::checkGuhun(attacker, me)) {
    me.stats.mLife = 1;
    if (me.eq) addLife(wholePart(me.getMaxLife() * me.eq->guhunHP), true);
  } else {
    return;
  }
  me.doNextFrame([this] {  // no wound takes what is left, nor one of this very hit
    me.status.die();
    me.endAilment();
    hud().setCurHP(me.stats.mLife);
  });
}

// What a hit gives to whoever struck, and what it costs him.
void Damage::takeBack(CharacterBase& attacker, const SkillRecord& skill, double life) {
  const BuffSum &his = attacker.buffInfo(), &own = me.buffInfo();
  if (!attacker.isDead()) {
    // The shares are summed before the flat amount: 0.05 of his own and xhp 0.1 on a hurt of 200
    // give 30, and xh 5 makes it 35.
    const double share = attacker.stats.mSuckBlood + his[buff::xhp] + skill.suckblood;
    if (const double healed = wholePart(share * life + his[buff::xh]); healed > 0)
      attacker.damage.addLife(healed);
    if (const double magic = wholePart(his[buff::xmpp] * life + his[buff::xmp]); magic > 0)
      attacker.addMp(magic);
  }
  const double back = wholePart((me.stats.mHurtBack + own[buff::fsp]) * life + own[buff::fs]);
  // The player suffers returned damage only for skills of kind 2. It goes through subtractLife()
  // or the shield, never doHurtEx(), so two fighters who both return damage can't throw it back
  // and forth.
  if (back > 0 && !attacker.isInvincible() && (!attacker.isPlayer() || skill.kind == 2)) {
    if (attacker.mDun && !attacker.mDun->mBroken)
      attacker.mDun->subHP(back);
    else
      attacker.damage.subtractLife(back);
  }
  EQSkill::suffered(me, life);
  // At least 1 is healed, even where the share comes to nothing.
  if (own[buff::ht2hp] > 0) addLife(std::max(1.0, wholePart(own[buff::ht2hp] * life)));
}

void Damage::killedBy(Attacker& attacker, const SkillRef& skill, bool flyright) {
  if (me.isPlayer()) hud().setEnabled(false);
  CharacterBase* fighter = asFighter(&attacker);
  const bool byPlayer = fighter && fighter->isPlayer();
  if (byPlayer && !me.isBoss()) {
    // The chance stands last, so it is tried only when all the rest holds: a model that can rise,
    // nobody's callee, and a killer with fewer than three of his own.
    if (me.mModel.canrelive && !me.mCaller && fighter->callees().size() < 3 &&
        happens(fighter->mReliveEnemyRate))
      mCanRelive = true;
    EQSkill::checkHuanling(attacker, me);
  }
  // Only the player's combo lowers the chance: her second step gives 0.4, a skill or anyone else's
  // blow gives 1.
  mCanBlast = happens(byPlayer ? kBlast[std::clamp(fighter->mCurAttackIndex, 0, 5)] : 1);
  EQSkill::killed(attacker, me);

  me.setRight(!flyright);
  me.status.hurtEffect(attacker, skill, std::nullopt);
  // Both chances above must be settled before this begins his death.
  me.states.doEvent(Do::kill);
  if (mCanRelive && fighter) {
    // From here on he fills one of the killer's three places.
    me.mCaller = fighter;
    fighter->mCallees.push_back(me);
  }
}

// --- what a hit does to whoever survives it

void Damage::react(Attacker& attacker, const SkillRef& skill, double life, bool judgefly, bool flyright) {
  cry();
  const HurtLevel level = getHurtLevel(attacker, me, *skill, judgefly);
  me.mDecision->onHurt(life, attacker, level);

  // Already thrown, he is bounced up again by any lesser hit instead of being interrupted; another
  // throw starts the flight anew.
  if (me.motion.mHutrFly && level != HURT_LEVEL_HITFLY)
    me.motion.vg0 = kJuggle;
  else if (level == HURT_LEVEL_INTERRUPT)
    interrupt(attacker, *skill);
  else if (level == HURT_LEVEL_HITFLY)
    throwUp(*skill, flyright);

  // While a skill cast runs, the hit takes life but leaves neither its effect nor its buff.
  if (!me.mIsSkillAttack) {
    me.status.hurtEffect(attacker, skill, level);
    if (skill->tBuff && globalDefend() != &me) {
      // A refused buff comes back as a blank one, so setting its time needs no check.
      HeldBuff& buff = me.buffs.addBuff(std::to_string(skill->tBuff));
      if (skill->tBuffTime > 0) buff.last(skill->tBuffTime);
    }
  }
  if (CharacterBase* fighter = asFighter(&attacker); fighter && fighter->isPlayer()) addSkill(*fighter);
}

void Damage::interrupt(const Attacker& attacker, const SkillRecord& skill) {
  const bool breaks = attacker.buffInfo()[buff::jt] > 0;
  // Holding the attack button keeps the blow from breaking his action, and the player is also
  // spared while mHurtCD runs. The attacker's jt overrides both.
  const bool minds = !me.mAutoAttack && (!me.isPlayer() || mHurtCD <= 0);
  if (breaks || minds) {
    me.states.doEvent(Do::hurt);
    me.look.playAnimation(me.look.mAniName.Hurt, false);
  }
  // Movetypes 2 and 3 are never pushed, though the hurt animation above may have played.
  if (me.mModel.movetype == 2 || me.mModel.movetype == 3 || !me.status.isCanMove()) return;
  if (breaks)
    me.motion.setKeepMove(0.02, {800 * attacker.facing(), 0});
  else if (skill.hmvt > 0)
    me.motion.setKeepMove(skill.hmvt, {float(skill.hmvx) * attacker.facing(), float(skill.hmvy)});
}

void Damage::throwUp(const SkillRecord& skill, bool flyright) {
  me.states.doEvent(Do::hurt);
  me.look.stopTalk();
  me.look.playAnimation(me.look.mAniName.HurtFly, false);
  me.look.addAnimation(me.look.mAniName.HurtFall, true);
  // flyx is written for a flight to the right: 300 becomes -300 to the left. Further down he is
  // turned to look back against the flight.
  Vec2 speed{float(flyright ? skill.flyx : -skill.flyx), float(skill.flyy)};
  if (me.isPlayer()) {
    me.resetControlState();
    me.status.openInvincible(2.5, true);
    me.moveJianqi();
    // In mid-jump she isn't thrown higher: a vertical speed of 12 drops to 4, and the throw keeps
    // only its sideways part.
    if (me.motion.isJump) me.motion.vg0 /= 3, speed.y = 0;
  }
  me.setRight(!flyright);
  me.motion.mMoving = false;
  me.motion.setKeepMove(0, speed);
  me.motion.mHutrFly = true;
  // Asks the skill and not the speed above, so a player whose speed.y was cut to 0 still counts as
  // in the air.
  if (skill.flyy <= 0) return;
  me.look.setShadowVisible(false);
  me.motion.mInAir = true;
}

// The extra blow that the hits of a combo may bring.
void Damage::addSkill(CharacterBase& attacker) {
  const SkillRef extra = attacker.mAttackAddSkill.skill;
  if (!extra || !attacker.mCurAttackIndex || !happens(attacker.mAttackAddSkill.rate)) return;
  // Type 1 strikes around through rangeAttack(), if one is set; type 2 hurts only this fighter.
  if (extra->type == 1 && rangeAttack()) rangeAttack()(attacker, extra);
  if (extra->type != 2) return;
  // The hurt is worked out once and repeated: htime 3, hdelay 0.1 and hgap 0.2 take it at 0.1, 0.3
  // and 0.5 seconds. subtractLife() ignores those that come after his death, and as it never
  // reaches react(), an extra blow can't bring another.
  const HurtLife hurt = getHurtLife(attacker, me, *extra, extra->per);
  for (int i = 0; i < extra->htime; i++)
    me.after(extra->hdelay + i * extra->hgap,
             [this, hurt] { subtractLife(hurt.life, hurt.type, hurt.restriction); });
}

void Damage::stopFor(double seconds) {
  me.after(me.motion.isJump ? 0 : kHitStopDelay, [this, seconds] {
    // Asked again here, since he may have died during the delay.
    if (!me.isDead()) me.status.slowAct(0, seconds);
  });
}

void Damage::cry() {
  // At most one cry in half a second, shared by blows and traps.
  if (mHurtSoundCount > 0) return;
  mHurtSoundCount = 0.5;
  AudioUtil::playSoundList(me.mModel.sdhurt);
}

void Damage::update(double seconds) {
  if (mHurtSoundCount > 0) mHurtSoundCount -= seconds;
  if (mHurtCD > 0) mHurtCD -= seconds;
}

// --- hurt without a blow

void Damage::hurtedByTrap() {
  // Takes no life, only shows the hurt; the loss is a separate call. In the middle of an attack he
  // shows nothing.
  if (me.isDead() || !isCanHurt() || me.states.is(State::attacking) || me.stats.mLife <= 0) return;
  cry();
  me.look.flashRed();
  if (me.mAutoAttack || (me.isPlayer() && mHurtCD > 0)) return;
  me.states.doEvent(Do::hurt);
  me.look.playAnimation(me.look.mAniName.Hurt, false);
}

void Damage::quickHurt() {
  CharacterBase* role = globalRole();
  if (hasQuickHurt || !role || me.isDead()) return;
  hasQuickHurt = true;
  // Emptied before the blow, so that a hit that gets through leads to killedBy() with its usual
  // effects, unless rescue() steps in.
  me.stats.mLife = 0;
  if (role->mStandAttackList.size() >= 5) me.doHurtEx(*role, role->mStandAttackList[4], true, true);
  if (me.stats.mLife <= 0) me.death.doDie();  // a shield took the blow, or he can't be hurt
}

void Damage::subtractLife(double life, HurtType type, Restriction restriction) {
  if (me.isDead()) return;
  loseLife(life);
  // Nobody struck, so he stands as his own attacker.
  rescue(me);
  decreaseHp(-life);
  damageNumber(life, type, restriction);
  if (me.stats.mLife <= 0) me.states.doEvent(Do::kill);
}

void Damage::subtractLifeByPercent(double share) {
  // The share is made whole before xjp applies: 0.05 of 1000 is 50, and xjp -0.2 leaves 40.
  const double life = wholePart(me.getMaxLife() * share) * (1 + me.buffInfo()[buff::xjp]);
  subtractLife(life, HURT_NORMAL, RESTRICT_DEFENDER);
}

void Damage::moveBars(double change) {
  hud().updateFriendHpView(me, change);
  hud().updateBossHpView(me, change);
  if (me.isPlayer()) hud().changeHp(change);
  if (BossBloodBar* bar = me.hpView.get()) {
    bar->changeHp(change);
    // That model's bar was hidden in showRank() and has to stay so.
    if (me.mModel.id != "12027") bar->setVisible(me.stats.mLife > 0);
  }
}

void Damage::decreaseHp(double change) {
  moveBars(change);
  // Change is negative for a loss, and life has already been lowered: a hit of 30 that leaves him
  // at -10 counts as 20.
  mDecreaseHpCount += std::min(0.0, me.stats.mLife) - change;  // what he didn't have isn't lost
  // In this mode the score is the damage done to the boss; each hit drops its fraction, so 12.7
  // adds 12.
  if (me.isBoss() && field().mBattleType == BattleType::Arena && GameDataMgr::getCompetitionMode() == 3)
    GameDataMgr::setCompetitionScore(GameDataMgr::getCompetitionScore() + int64_t(std::abs(change)));
}

// --- what he asks

// Whoever stands behind the line may still stand 80 inside the other.
bool Damage::isZhengmian(const Actor& attacker) const {
  // This kind of shield covers him from every side.
  if (me.mDun && me.mDun->isHPDun) return true;
  if (attacker.isRight() == me.isRight()) return false;
  const float ahead = (attacker.getPosition().x - me.getPositionX()) * me.facing();
  // Measured along his own view: looking right at x 100, an attacker at 30 is at -70 and still in
  // front, one at 10 is at -90 and behind.
  return ahead > -80;
}

bool Damage::isCanHurt() const { return mCanForceHurt || me.isActive(); }

}  // namespace game
