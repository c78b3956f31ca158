/*
 * Carries a hidden weapon from the throw to its end. The function from onUserProp hangs a Prop
 * beside its user; the constructor takes the values of its level from the row, and onCreateBody
 * sends it off. Contacts lead to useSkill, a trap first has to land, and a charm acts only when it
 * bursts. update counts the life, and when that is over destroy removes body and node. mActive is
 * off while a change waits for the next frame, so nothing strikes in between.
 */
#include "game/battle/role/prop.h"

#include "game/battle/skill/spawn.h"
#include "game/battle/world/oneshot.h"
#include "game/core/audio.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/player/weapons.h"

namespace game {
using namespace engine;
namespace {

// Speeds are written in pixels but the body wants metres: 1500 becomes 46.875.
constexpr float kPixelsPerMetre = 32;

struct Flight {
  float radius;
  Vec2 speed;  // pixels a second, for one thrown to the right
  float gravity;
  double life;
};
constexpr Flight kFlights[] = {
    {}, {30, {1500, 0}, 0, 4}, {30, {400, 500}, 0, 0.5}, {10, {1000, 0}, 10, 10}};  // by use

// What a charm shows, by its element.
struct Burst {
  const char* frames;
  int count;
  double each;
  Vec2 anchor;
  double hold;
};
constexpr Burst kBursts[] = {{},
                             {"ice_charm_%02d.png", 6, 0.07, {0.554f, 0.354f}, 1.2},
                             {"fire_charm_%02d.png", 10, 0.06, {0.417f, 0.236f}, 0.8},
                             {"ele_charm_%02d.png", 5, 0.05, {0.494f, 0.465f}, 1}};

}  // namespace

// Level 0 reads entry 1 of each list, and at() throws if a list is too short. The use is clamped
// to 1 to 3 to stay inside kFlights. place_, mUseType and mLife build on each other, so the header
// must go on declaring them in this order. Side and direction are copied: the user may turn
// without turning the missile.
Prop::Prop(CharacterBase& user, const HiddenWeaponInfo& row, int level)
    : mData(row),
      place_(level + 1),
      mUseType(UseType(std::clamp(row.usetype.at(place_), 1, 3))),
      camp_(user.getCamp()),
      mRight(user.isRight()),
      mLife(kFlights[mUseType].life) {
  mTag = TAG_PROP;
  mUpdateMode = UPDATE_MODE_BODY_TO_NODE;
  mSkill = SkillBook::loadSkill(row.skill.at(place_));
  stats.mDamage = row.gj.at(place_);
  stats.mAttr = row.attr;
  setPosition(user.ahead(user.getHiddenWeaponPosition()));
  setGroundPos(user.getGroundPos());
}

void Prop::init() {
  // Kept across Attacker::init, since a trap compares its height with this line to know that it
  // has landed.
  const float ground = getGroundPos();
  Attacker::init();
  setGroundPos(ground);
  if (mSkill) AudioUtil::playSoundList(mSkill->anisd);
  const auto show = [&](const std::string& picture, Vec2 anchor, int z) -> Sprite& {
    auto& part = add<Sprite>(picture);
    part.setAnchor(anchor.x, anchor.y);
    part.setScaleX(facing());
    part.setZ(z);
    return part;
  };
  mIco = show("icons/" + mData.id + ".png", {0.518f, 0.553f}, 10);
  if (mUseType == TYPE_THROW) show("weapon/tail.png", {0.926f, 0.596f}, 9);
}

BodyRef Prop::circle(float radius) const {
  FixtureOptions options = kind::prop.options();
  // A bullet is checked along its whole way; without that a fast body could pass through another
  // between two steps.
  options.dynamic = options.bullet = true;
  return world().circle(position(), radius, options);
}

BodyRef Prop::onCreateBody() {
  const Flight& flight = kFlights[mUseType];
  BodyRef body = circle(flight.radius);
  body->setGravityScale(flight.gravity);
  body->setVelocity(Vec2{flight.speed.x * facing(), flight.speed.y} * (1 / kPixelsPerMetre));
  return body;
}

void Prop::update(double seconds) {
  if (!mActive) return;
  Attacker::update(seconds);
  // Catches a trap that reaches its line without touching a ground body; mInTrap keeps the two
  // ways from landing it twice.
  if (mUseType == TYPE_TRAP && !mInTrap && y() <= getGroundPos()) return land();
  mLifeCount += seconds;
  if (!isDead()) return;
  mActive = false;
  doNextFrame([this] { destroy(); });
}

void Prop::onContactBegin(Contact&, CollisionBaseEx* other) {
  if (!mActive || !other || mHurtSet.contains(other)) return;
  if (other->mTag == TAG_GROUND && mUseType == TYPE_TRAP && !mInTrap) return land();
  auto* fighter = other->mTag == TAG_CHARACTER ? dynamic_cast<CharacterBase*>(other) : nullptr;
  if (!fighter || fighter->getCamp() == camp_) return;
  // A charm, or a trap still falling, passes through enemies without effect.
  if (mUseType != TYPE_THROW && !mInTrap) return;
  mHurtSet.insert(other);
  useSkill(fighter);
  // Only marks the life as used up. The next update ends it, so the body isn't destroyed in the
  // middle of a contact.
  if (mData.oncehit.at(place_) == 1) mLifeCount = mLife;
}

// It lies where it fell, and whoever comes near sets it off.
void Prop::land() {
  mInTrap = true;
  mActive = false;
  // A contact may have called this, and bodies can't be exchanged while the physics world is
  // stepping. The new circle has the trigger's radius and no gravity, and the time in the air
  // doesn't count towards the trap's life.
  doNextFrame([this] {
    setBody(circle(float(mData.triggerrange.at(place_))));
    if (hasBody()) mBody->setGravityScale(0);
    mActive = true;
    mLife = mData.life.at(place_);
    mLifeCount = 0;
  });
}

void Prop::useSkill(CharacterBase* target) {
  if (!mSkill) return;
  AudioUtil::playSoundList(mSkill->sd);
  if (mSkill->type == 1) SkillBook::onRangeSkillAttack(*this, mSkill);
  // Needs someone to hit, so a burst, which passes null, does nothing here; the functions below
  // run either way.
  if (mSkill->type == 2 && target) target->doHurtEx(*this, mSkill, true, mRight);
  for (const AttackFunction* f : mSkill->functions) (*f)(*this, nullptr);
}

void Prop::burst() {
  double hold = 0;
  // Any other element shows no burst, but the skill still works and the icon fades at once.
  if (mData.attr >= 1 && mData.attr <= 3) {
    const Burst& look = kBursts[mData.attr];
    hold = look.hold;
    play(*this, {}, 0,
         {.frames = look.frames,
          .count = look.count,
          .each = look.each,
          .anchor = look.anchor,
          .scale = {facing(), 1},
          .loop = true,
          .sheet = "animateframes/spells"})
        .run(sequence(delay(hold), fadeOut(1)));
  }
  if (mIco) mIco->run(sequence(delay(hold), fadeOut(1)));
  // The fades take 1 second after the hold, so ice, at 1.2, is hidden after 2.2 seconds, well
  // before destroy removes the node at 5.
  after(hold + 1, [this] { setVisible(false); });
  useSkill(nullptr);
}

void Prop::destroy() {
  mUseType == TYPE_CHARM ? burst() : setVisible(false);
  destroyBody();
  after(5, [this] { removeFromParent(); });  // its last hits are still under way
}

// The weapon is looked up at the moment of the throw. Without a user, a row or a parent to hang it
// on, nothing is thrown.
const AttackFunction& onUserProp() {
  static const AttackFunction f = [](Attacker& attacker, CharacterBase*) {
    auto* user = dynamic_cast<CharacterBase*>(&attacker);
    const ItemId id = GameDataMgr::getCurHiddenWeapon();
    const HiddenWeaponInfo* row = CfgMgr::getHiddenWeapon().find(id);
    if (user && row && user->parent())
      user->parent()->addChild(Node::make<Prop>(*user, *row, GameDataMgr::getHiddenWeaponLv(id)));
  };
  return f;
}

}  // namespace game
