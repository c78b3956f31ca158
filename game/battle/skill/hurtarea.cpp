/*
 * Moves the areas that hurt, from a weapon's sweep to a homing missile, and decides whom they
 * touch. Static makers such as line() and follow() fill a HurtAreaConfig, which the caller may
 * still change before a HurtArea is built from it; init() then settles skill, place and depth.
 * Each frame update() counts the life, moves the area and holds whom it caught, while contacts
 * come in through onContactBegin() and go by tag to strike() or turnBack(). A contact only marks
 * the area with die(); the next update() calls end(), and destroy() removes it later.
 */
#include "game/battle/skill/hurtarea.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "game/battle/world/oneshot.h"

namespace game {

using namespace engine;

namespace {

// Speeds are kept in pixels per second and handed to the body in metres: 320 becomes 10.
constexpr float kPixelsPerMetre = 32;
constexpr double kReaimEvery = 0.2;  // seconds between two turns of what homes in
constexpr double kDegree = M_PI / 180;

int lastAttack = 0;

Vec2 mirrored(Vec2 p) { return {-p.x, p.y}; }
Vec2 pointAt(double degrees, double distance) {
  return {float(distance * std::cos(degrees * kDegree)), float(distance * std::sin(degrees * kDegree))};
}
double headingTo(Vec2 way) { return HurtArea::AdjustRot0To360(std::atan2(way.y, way.x) / kDegree); }

HurtAreaConfig made(HurtAreaConfig::Move movetype, Attacker& attacker, double life, float radius) {
  HurtAreaConfig c;
  c.attacker = &attacker;
  c.movetype = movetype;
  c.mLife = life;
  c.radius = radius;
  return c;
}

}  // namespace

// --- construction records

HurtAreaConfig HurtArea::line(Vec2 from, Vec2 to, Attacker& attacker, double life, float radius,
                              bool nobind) {
  // Bound points are offsets from the attacker and turn with his look; with nobind they are points
  // of the field and stay as given.
  HurtAreaConfig c = made(Line, attacker, life, radius);
  const bool mirror = !nobind && !attacker.isRight();
  c.startpos = mirror ? mirrored(from) : from;
  c.endpos = mirror ? mirrored(to) : to;
  c.bindattacker = !nobind;
  return c;
}

HurtAreaConfig HurtArea::bezier(Vec2 from, Vec2 control1, Vec2 control2, Vec2 to, Attacker& attacker,
                                double life, float radius, bool nobind) {
  HurtAreaConfig c = line(from, to, attacker, life, radius, nobind);
  const bool mirror = !nobind && !attacker.isRight();
  c.movetype = Bezier;
  c.control1 = mirror ? mirrored(control1) : control1;
  c.control2 = mirror ? mirrored(control2) : control2;
  return c;
}

HurtAreaConfig HurtArea::circle(float R, double startAngle, double endAngle, Vec2 offset, Attacker& attacker,
                                double life, float radius, bool nobind) {
  HurtAreaConfig c = made(Circle, attacker, life, radius);
  const bool mirror = !nobind && !attacker.isRight();
  c.R = R;
  // An angle is mirrored by taking it from 180, which keeps the height: 60 becomes 120, -30
  // becomes 210. The sweep turns the other way with it.
  c.startAngle = mirror ? 180 - startAngle : startAngle;
  c.endAngle = mirror ? 180 - endAngle : endAngle;
  c.offset = offset;  // never mirrored
  c.bindattacker = !nobind;
  return c;
}

HurtAreaConfig HurtArea::physics(Vec2 pos, Vec2 speed, Attacker& attacker, float radius, double life) {
  HurtAreaConfig c = made(Physics, attacker, life, radius);
  c.startpos = attacker.ahead(pos);
  c.speed = attacker.isRight() ? speed : mirrored(speed);
  return c;
}

HurtAreaConfig HurtArea::follow(Vec2 pos, double speed, double angle, Attacker& attacker,
                                CharacterBase& target, float radius, double followtime, double cangle) {
  // The life outlasts the chase by 3 seconds, in which it flies straight on. A wait in stay uses
  // up the same life: with a chase of 2 and a wait of 1, 2 of the 5 seconds remain.
  HurtAreaConfig c = made(Follow, attacker, followtime + 3, radius);
  c.startpos = pos;
  c.target = &target;
  c.flyspeed = speed;
  c.angle = angle;
  c.followtime = followtime;
  c.cangle = cangle;
  return c;
}

HurtAreaConfig HurtArea::groundFollow(Vec2 pos, double speed, Attacker& attacker, CharacterBase& target,
                                      float radius, double followtime) {
  HurtAreaConfig c = follow(pos, speed, 0, attacker, target, radius, followtime, 0);
  c.movetype = GroundFollow;
  c.mLife = followtime + 1;
  return c;
}

HurtArea::HurtArea(HurtAreaConfig config) : HurtAreaConfig(std::move(config)), attackid_(++lastAttack) {
  mTag = TAG_HURTAREA;
}

void HurtArea::init() {
  // The skill is pinned here, so a later skill of the attacker doesn't change a missile in flight.
  // The place is set before the base's init(), since onCreateBody() puts the body at position().
  if (!skill && attacker) skill = attacker->mSkill;
  setPosition(bindattacker && attacker ? attacker->getPosition() + startpos : startpos);
  CollisionBaseEx::init();
  // Physics and Follow are moved by the velocity of their body, and the node copies it; the rest
  // are moved by setPosition(), and the body copies that.
  const bool flies = movetype == Physics || movetype == Follow;
  SetUpdateMode(flies ? UPDATE_MODE_BODY_TO_NODE : UPDATE_MODE_NODE_TO_BODY);
  if (movetype == Follow) setRotation(float(360 - angle));
  setGroundArea(skill ? float(skill->groundArea) : 30);
  setGroundPos(attacker ? attacker->getGroundPos() : 0);
}

BodyRef HurtArea::onCreateBody() {
  const auto* fighter = dynamic_cast<const CharacterBase*>(attacker.get());
  if (fighter && fighter->placement.nobody) return nullptr;  // only shown: his blows touch nobody
  FixtureOptions options = kind::hurtArea.options();
  options.dynamic = true;
  options.bullet = movetype == Physics;
  BodyRef made = rect ? world().box(position(), *rect, options) : world().circle(position(), radius, options);
  // Gravity stays off until somebody calls setGravityScale(), which does nothing when there is no
  // body.
  made->setGravityScale(0);
  if (movetype == Physics) made->setVelocity(speed * (1 / kPixelsPerMetre));
  return made;
}

void HurtArea::setVelocity(Vec2 pixels) {
  if (hasBody()) body()->setVelocity(pixels * (1 / kPixelsPerMetre));
}
Vec2 HurtArea::velocity() const { return hasBody() ? body()->velocity() * kPixelsPerMetre : Vec2{}; }
void HurtArea::setGravityScale(float scale) {
  if (hasBody()) body()->setGravityScale(scale);
}

Camp HurtArea::getCamp() const { return attacker ? attacker->getCamp() : CAMP_ENEMY; }

void HurtArea::onCreateHurtIndep() { mHurtIndepArea = &add<HurtIndepArea>(*this); }

// --- each frame

void HurtArea::update(double seconds) {
  if (!mActive) return;
  CollisionBaseEx::update(seconds);
  mLifeCount += seconds;
  // Checked before move(), which uses the attacker without asking whether there is one.
  if (isDead() || isOwnerDead(attacker.get())) return end();
  move(seconds);
  if (mUpdateGpos && std::isfinite(y())) setGroundPos(y());
  holdCaught();
  if (updateBack && uTotalCount > 0 && (uCount += seconds) >= uTotalCount) {
    uCount = 0;
    const auto call = updateBack;  // it may set another one in its place
    call();
  }
  if (isDead() || checkGround()) end();
}

void HurtArea::move(double seconds) {
  switch (movetype) {
    case Line:
    case Bezier:
    case Circle:
      return moveAlong(mLifeCount / mLife);
    case Physics:
      if (!keepspeed) return;
      setVelocity(speed);
      return turnTo({}, speed);
    case Follow:
      return follow(seconds);
    case GroundFollow:
      return followOnGround(seconds);
  }
}

void HurtArea::moveAlong(double share) {
  // The place is computed from the share of life, not added up, so a bound area keeps to an
  // attacker who moves. Halfway, the four points of a curve weigh 1/8, 3/8, 3/8 and 1/8.
  const float r = float(share), s = 1 - r;
  Vec2 p;
  if (movetype == Line)
    p = startpos + (endpos - startpos) * r;
  else if (movetype == Bezier)
    p = startpos * (s * s * s) + control1 * (3 * r * s * s) + control2 * (3 * r * r * s) +
        endpos * (r * r * r);
  else
    p = pointAt(startAngle + (endAngle - startAngle) * share, R);
  if (bindattacker) p += attacker->getPosition() + offset;
  // Must come before setPosition(), since it needs the old place for the direction.
  turnTo(position(), p);
  setPosition(p);
}

// Missiles with a tail look along their path; one that stands still keeps its turn.
void HurtArea::turnTo(Vec2 from, Vec2 to) {
  if (mWeapon && mTail && !(from == to)) setRotation(float(getAngle(from, to) + angleOffset));
}

// Whether it goes after its target now: it may wait first, and gives up in the end.
bool HurtArea::isAfter(double seconds) {
  if (isOwnerDead(target.get())) return die(), false;
  // While it waits no speed is set, and the time of the chase doesn't run. Once that time is up
  // the last speed stays, and it flies straight on.
  if (stay > 0) return stay -= seconds, false;
  if (followtime <= 0) return false;
  followtime -= seconds;
  return true;
}

void HurtArea::follow(double seconds) {
  if (!isAfter(seconds)) return;
  // It turns by at most cangle about five times a second, so a cangle of 20 allows some 100
  // degrees a second. Between turns the heading stays.
  if ((mCorrectCount -= seconds) <= 0) {
    mCorrectCount = kReaimEvery;
    const Vec2 aim = target->getPosition() + Vec2{0, target->mHeight / 2};
    angle = correctAngle(position(), angle, aim, cangle);
    setRotation(float(360 - angle));
  }
  setVelocity(pointAt(angle, flyspeed));
}

void HurtArea::followOnGround(double seconds) {
  if (!isAfter(seconds)) return;
  const float dx = target->getPosition().x - x(), dg = target->getGroundPos() - getGroundPos();
  if (std::abs(dx) <= 3 && std::abs(dg) <= 3) return;
  // The steps are per call, not per second. update() carries the new y back into the ground
  // position when mUpdateGpos is set, and the next step starts from there.
  setPosition(x() + std::clamp(dx, -followSpeedX, followSpeedX),
              getGroundPos() + std::clamp(dg, -followSpeedY, followSpeedY));
}

void HurtArea::holdCaught() {
  if (!catchTarget || catchTarget->isDead()) return;
  catchTarget->putAt({attacker->getPosition().x + attacker->facing() * 100, attacker->getGroundPos()});
}

// True when the ground ends it.
bool HurtArea::checkGround() {
  if (!checkGPoint || y() >= getGroundPos() - 5) return false;
  if (movetype == Physics && fantan) {
    const Vec2 fall = velocity();
    // Only a falling one bounces, so frames spent below the line on the way up don't count. A fall
    // of {200, -400} becomes {100, 200}; the third bounce ends it, without groundCall.
    if (fall.y < 0) {
      setVelocity({fall.x / 2, -fall.y / 2});
      ++fantanTimes;
    }
    return fantanTimes >= 3;
  }
  if (groundCall) groundCall();
  return true;
}

void HurtArea::end() {
  // Runs its course once, however often it is called. The removal is put off, because end() runs
  // inside the update of the very node that goes.
  if (std::exchange(ended_, true)) return;
  mActive = false;
  die();
  setUpdates(false);
  doNextFrame([this] { destroy(); });
}

void HurtArea::destroy() {
  if (const auto call = std::exchange(mDieCall, nullptr)) call(*this);
  if (area) area->removeFromParent();
  removeFromParent();
}

// --- whom it touches

void HurtArea::onContactBegin(Contact&, CollisionBaseEx* other) {
  if (!mActive || isDead() || noHurt || !other || wasHurt(*other)) return;
  if (isOwnerDead(attacker.get())) return;
  if (other->mTag == TAG_GROUND) {
    if (movetype == Physics && needHurtGround) die();
    return;
  }
  const Camp mine = getCamp(), theirs = other->getCamp();
  const bool opposed =
      (mine == CAMP_FRIEND && theirs == CAMP_ENEMY) || (mine == CAMP_ENEMY && theirs == CAMP_FRIEND);
  if (opposed && !isDepthContact(*this, *other)) return;

  switch (other->mTag) {
    case TAG_CHARACTER:
      return strike(static_cast<CharacterBase&>(*other));
    case TAG_HURTAREA:
      return turnBack(static_cast<HurtArea&>(*other));
    case TAG_BEHURTAREA: {
      HurtArea& missile = static_cast<HurtIndepArea&>(*other).owner;
      // The wider body lets a blow knock down a missile it doesn't quite reach; turning one back
      // takes touching the missile itself.
      if (hitback && mine == CAMP_FRIEND && theirs == CAMP_ENEMY && missile.hitdie) missile.strikeDown();
      return;
    }
    case TAG_SHIELD:
      return strike(static_cast<Shield&>(*other));
    case TAG_MONSTERSPEAR:
      if (mine != CAMP_FRIEND) return;
      mHitTarget = true;
      return other->struck();
    case TAG_OBSTACLE_HURT:
      if (attacker.get() == field().role.get()) other->struck();
      return;
    default:
      return;
  }
}

bool HurtArea::wasHurt(const CollisionBaseEx& other) const {
  return std::any_of(mHurtSet.begin(), mHurtSet.end(), [&](const auto& hit) { return hit.get() == &other; });
}

bool HurtArea::canHurt(CharacterBase& other) const {
  // The order matters: a returned missile hurts its thrower alone and a homing one its target
  // alone, so the tests of camp, screen and flight below don't apply to them.
  if (movetype == Follow && mReturn) return &other == attacker.get();
  if (movetype == Follow || movetype == GroundFollow) return &other == target.get() && !other.isInvincible();
  if (flyNoHurt && other.isJumping()) return false;
  // Who hovers is out of reach from the ground.
  if (!canhurtfly && other.mModel.movetype == 3 &&
      !(attacker->isJumping() && attacker->getPosition().y > attacker->getGroundPos() + 220))
    return false;
  if (sensor || other.isInvincible() || !other.isInScreen() || other.getCamp() == getCamp()) return false;
  if (!skill || skill->fallhit) return true;
  const std::string& doing = other.look.current();
  return doing.empty() || (doing != other.look.mAniName.HurtStand && doing != other.look.mAniName.HurtLand);
}

bool HurtArea::isFlyRight(const CharacterBase& other) const {
  return selfhurtdir ? x() <= other.getPositionX() : attacker->isRight();
}

void HurtArea::strike(CharacterBase& other) {
  if (other.isDead()) return;  // the fallen stop nothing
  if (isCatch && getCamp() == CAMP_ENEMY && other.getCamp() == CAMP_FRIEND) catchTarget = &other;
  const bool foe = getCamp() != other.getCamp();
  if (!hasHit && canHurt(other)) {
    mHurtSet.push_back(&other);
    attacker->attackid = attackid_;
    other.doHurtEx(*attacker, skill, judgefly, isFlyRight(other));
    if (oncehurt || other.mDun) {
      die();
      mHitTarget = true;
    }
  }
  if (oncehurt && foe) die();  // it breaks on who can't be hurt, too
}

void HurtArea::strike(Shield& shield) {
  if (&shield.owner == attacker.get() || shield.getCamp() == getCamp()) return;
  if (skill && (skill->isqte || skill->noeffect)) return;  // goes on to whom it covers
  if (shield.owner.isDead() || !shield.owner.damage.isZhengmian(*attacker)) return;
  shield.doHurtEx(*attacker, skill);
  die();
  // hasHit keeps strike() from still hurting a fighter who is touched after the shield.
  mHitTarget = hasHit = true;
}

void HurtArea::strikeDown() {
  mIsHitDie = true;
  die();
}

// A friend's blow meets an enemy's missile.
void HurtArea::turnBack(HurtArea& missile) {
  if (!hitback || getCamp() != CAMP_FRIEND || missile.getCamp() != CAMP_ENEMY) return;
  if (!missile.hitfly) {
    if (missile.hitdie) missile.strikeDown();
    return;
  }
  if (missile.movetype == Follow) {
    // Back to whom it came from, who stays its attacker.
    if (missile.stay > 0 || !missile.attacker) return;
    Attacker& thrower = *missile.attacker;
    // With no chase left, follow() sets no new speed, and the one given below, five times as fast,
    // stands. mReturn makes canHurt() accept the thrower, although he is of the missile's own
    // camp.
    missile.followtime = 0;
    missile.angle =
        headingTo(thrower.getPosition() + Vec2{0, thrower.bodySize().height / 2} - missile.position());
    missile.setRotation(float(360 - missile.angle));
    missile.mReturn = true;
    missile.showHitFlyEffect();
    missile.setVelocity(pointAt(missile.angle, missile.flyspeed * 5));
    missile.mLifeCount = 0;
    missile.mLife = 3;
    return;
  }
  if (missile.movetype == Line) {
    // The same way is laid in the opposite direction from here: thrown from 800 to 200 and met at
    // 500, it now ends at 1100. With its life counted from 0 again it keeps its pace.
    const Vec2 way = missile.endpos - missile.startpos;
    missile.startpos = missile.position();
    missile.endpos = missile.startpos - way;
  } else if (missile.movetype == Physics) {
    missile.speed = missile.speed * -2;
    missile.setVelocity(missile.speed);
  }
  // The new attacker changes the camp, so it can now hurt the thrower's side. The binding is
  // dropped because startpos is a point of the field by now, and hitfly so that it isn't turned
  // again.
  missile.attacker = attacker;
  missile.bindattacker = missile.hitback = missile.hitfly = false;
  missile.mLifeCount = 0;
  missile.mHurtSet.clear();
  // getAngle() can't tell a way from its opposite, so the half turn must be kept in the offset for
  // turnTo().
  missile.angleOffset += 180;
  missile.setRotation(missile.rotation() + 180);
  if (missile.flip) missile.flip(missile);
  missile.showHitFlyEffect();
}

void HurtArea::showHitFlyEffect() {
  if (parent())
    play(*parent(), position(), z(),
         {.frames = "hiddenweapon_hitfly_%02d.png",
          .count = 12,
          .each = 0.04,
          .anchor = {44.f / 163, 0.5f},
          .rotation = rotation()});
  field().slowAct(0, 0.1);
}

// --- angles

double HurtArea::AdjustRot0To360(double degrees) {
  const double turn = std::fmod(degrees, 360);
  return turn < 0 ? turn + 360 : turn;
}

double HurtArea::getAngle(Vec2 from, Vec2 to) {
  const Vec2 way = to - from;
  if (way.x == 0) return way.y == 0 ? 0 : way.y > 0 ? -90 : 90;
  // Clockwise degrees, as the node's rotation has them: up is -90, up to the right -45. atan stays
  // between -90 and 90 and gives the same for a way and its opposite.
  return -std::atan(double(way.y) / way.x) / kDegree;
}

double HurtArea::correctAngle(Vec2 at, double heading, Vec2 to, double most) {
  const double now = AdjustRot0To360(heading), wanted = headingTo(to - at);
  double turn = wanted - now;
  // Takes the shorter way round: from 350 to 10 the difference of -340 becomes 20, and with most
  // at 15 the heading ends at 5. most must not be negative, or clamp has no valid range.
  if (turn > 180) turn -= 360;
  if (turn < -180) turn += 360;
  return AdjustRot0To360(now + std::clamp(turn, -most, most));
}

bool HurtArea::isOwnerDead(const Attacker* owner) {
  return !owner || (owner->mTag == TAG_CHARACTER && owner->isDead());
}

// --- the body about a missile

HurtIndepArea::HurtIndepArea(HurtArea& owner) : owner(owner) {
  mTag = TAG_BEHURTAREA;
  keepDepth();
}

BodyRef HurtIndepArea::onCreateBody() {
  // An owner without a body gets none here either, so its body has to be made first.
  if (!owner.hasBody()) return nullptr;
  FixtureOptions options = kind::hurtIndepArea.options();
  options.dynamic = true;
  BodyRef body = world().circle(owner.position(), 2 * owner.radius, options);
  body->setGravityScale(0);
  return body;
}

void HurtIndepArea::update(double) {
  // Carried along by hand, as it is given no speed of its own; the depth goes with it for the
  // owner that moves through the field.
  setBodyPosition(owner.position());
  keepDepth();
}

void HurtIndepArea::keepDepth() {
  setGroundPos(owner.getGroundPos());
  setGroundArea(owner.getGroundArea());
}

}  // namespace game
