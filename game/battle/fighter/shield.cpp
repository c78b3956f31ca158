/*
 * Stands in for its owner when hits arrive: doHurtEx works out the damage as if the owner were
 * struck but takes it from mHP. A ward (isHPDun) that runs out goes straight to dunBroken. A guard
 * first goes through breakGuard, which sets mBroken and starts the stagger; update, which also
 * keeps the body at its owner's place, calls dunBroken once another animation plays. That lets go
 * of owner.mDun at once and leaves destroy to the next frame.
 */
#include "game/battle/fighter/shield.h"

#include "game/battle/fighter/character.h"
#include "game/battle/world/oneshot.h"

namespace game {
using namespace engine;
namespace {

constexpr const char* kStagger = "souji-2";  // the owner as his guard breaks
constexpr int kShieldless = 1201603;         // all that he can do from then on

}  // namespace

Shield::Shield(CharacterBase& owner, const Settings& settings)
    : owner(owner), isHPDun(settings.isHP), settings_(settings), mHP(settings.maxHP) {
  mTag = TAG_SHIELD;
}

void Shield::init() {
  CollisionBaseEx::init();
  update(0);
  if (isHPDun)
    play(*this, {0, settings_.height / 2 + 60}, 0,
         {.frames = "wudi%d.png",
          .first = 1,
          .count = 5,
          .each = 0.08,
          .scale = {1.2f, 1.2f},
          .loop = true,
          .hue = 1.2f,
          .sheet = "animateframes/wudi"});
}

BodyRef Shield::onCreateBody() {
  return floatingBox({0, settings_.height}, {settings_.width, settings_.height}, kind::enemy, {});
}

void Shield::update(double) {
  setBodyPosition(owner.getPosition() + Vec2{settings_.offsetx * owner.facing(), settings_.offsety});
  groundPos = owner.getGroundPos();  // not by setGroundPos: it keeps its layer on the owner
  groundArea = owner.getGroundArea();
  // It goes with the stagger, whether that ended or something else took its place.
  if (mBroken && owner.mDun == this && owner.look.current() != kStagger) dunBroken();
}

Camp Shield::getCamp() const { return owner.getCamp(); }

void Shield::doHurtEx(Attacker& attacker, const SkillRef& skill) {
  if (owner.isDead() || mBroken || !owner.damage.isZhengmian(attacker)) return;
  if (!skill || !owner.damage.isCanHurt() || skill->isqte || skill->noeffect) return;

  EQSkill::hurtFun(attacker, owner, *skill);
  // Both sides are refreshed between hurtFun and getHurtLife, so the damage counts buffs that this
  // very hit may have changed.
  attacker.updateBuffInfoIfNeeded();
  owner.updateBuffInfoIfNeeded();
  const HurtLife hurt = getHurtLife(attacker, owner, *skill, skill->per);
  if (!skill->nohurt) {
    mHP -= hurt.life;
    owner.damage.damageNumber(hurt.life, hurt.type, RESTRICT_ATTACKER);
  }
  if (isHPDun) {
    if (mHP <= 0) dunBroken();
    return;
  }

  // A tenth comes back to the striking fighter, whole part only: 57 returns 5, and 9 returns
  // nothing. Players are spared unless the skill's kind is 2.
  CharacterBase* fighter = asFighter(&attacker);
  if (fighter && !fighter->isInvincible() && (!fighter->isPlayer() || skill->kind == 2))
    if (const double back = wholePart(0.1 * hurt.life); back > 0) fighter->damage.subtractLife(back);

  if (mHP <= 0)
    breakGuard();
  else
    showHitFlyEffect();
  // Time 0 makes this an impulse that dies away; 500 along x is 500 / 32, about 15.6 pixels a
  // frame.
  owner.motion.setKeepMove(0, {500 * attacker.facing(), 0});
}

// A guard brought to 0 here stands until the next hit that doHurtEx lets through.
void Shield::subHP(double life) {
  if (mBroken) return;
  mHP -= life;
  owner.damage.damageNumber(life, HURT_NORMAL, RESTRICT_ATTACKER);
  if (isHPDun && mHP <= 0) dunBroken();
}

void Shield::breakGuard() {
  mBroken = true;
  owner.status.openInvincible(1);
  // The event comes before the stagger, so that an animation it starts is replaced; update would
  // take any other for the stagger's end and drop the shield.
  owner.states.doEvent(Do::hurt);
  owner.look.playAnimation(kStagger, false);
  AniNames& names = owner.look.mAniName;
  names.Stay = "daiji2";
  names.Run = "yidong2";
  names.Hurt = "souji-3";
  names.Dizzy = "xuanyun2";
  names.HurtFly = "jifei_2-1";
  names.HurtFall = "jifei_2-2";
  names.HurtLand = "daodi2";
  names.HurtStand = "paqi2";
  for (const std::string* to : {&names.Stay, &names.Run, &names.Dizzy}) owner.look.flowInto(*to);
  owner.mDecision->setSkills({SkillBook::loadSkill(kShieldless)});
}

void Shield::showHitFlyEffect() {
  play(*this, {(settings_.width + 40) * owner.facing(), settings_.height}, 10,
       {.frames = "hiddenweapon_hitfly_%02d.png",
        .count = 12,
        .each = 0.04,
        .scale = {owner.facing(), 1},
        .sheet = "animateframes/hiddenweapon_hitfly"});
}

void Shield::dunBroken() {
  mBroken = true;
  if (owner.mDun == this) owner.mDun = nullptr;
  if (owner.look.mEftAni) owner.look.mEftAni->setToSetupPose();
  if (!isHPDun && owner.look.mAni) owner.look.mAni->setSlotVisible("weapon-far", false);  // for good
  // Put off because update and doHurtEx get here from inside the shield, and must return before it
  // goes.
  doNextFrame([this] { destroy(); });
}

void Shield::destroy() {
  if (owner.mDun == this) owner.mDun = nullptr;
  destroyBody();
  removeFromParent();
}

}  // namespace game
