// The only way in which an attack finds its targets: a short-lived sensor that carries an attacker and a
// record, moves on its path, and hands each fighter that it touches to his hurt entry, once.
//
//   HurtAreaConfig blow = HurtArea::line({80, 50}, {170, 50}, attacker, 0.1, 60);
//   blow.hitback = true;
//   SkillBook::spawn(blow);
//
// Points of a bound area are given for an attacker who looks right; for one who looks left the path is
// mirrored when the record is made.
#pragma once
#include <functional>

#include "game/battle/fighter/character.h"

namespace game {

class HurtIndepArea;

struct HurtAreaConfig {
  engine::Weak<Attacker> attacker;
  SkillRef skill;             // none: the attacker's present one
  bool bindattacker = false;  // the path goes with him
  enum Move { Line, Bezier, Physics, Follow, Circle, GroundFollow } movetype = Line;
  engine::Vec2 startpos, endpos, control1, control2;
  float radius = 10;
  std::optional<engine::Size> rect = {};  // in place of the circle
  double mLife = 1;                       // seconds
  engine::Vec2 speed;                     // of a projectile, pixels a second
  bool keepspeed = false;                 // whatever the world does to it
  engine::Weak<CharacterBase> target;
  double flyspeed = 0, angle = 0, followtime = 0, cangle = 0, stay = 0;  // what homes in
  float R = 0;
  double startAngle = 0, endAngle = 0;
  engine::Vec2 offset;       // of the circle's middle
  bool sensor = false;       // hurts no fighter
  bool selfhurtdir = false;  // throws away from itself
  bool hitback = false;      // strikes missiles of enemies down, or back
  bool hitfly = false;       // may be struck back
  bool hitdie = false;       // may be struck down
  bool oncehurt = false;     // ends at its first hit
  bool judgefly = true;      // may throw into the air
};

class HurtArea : public CollisionBaseEx, public HurtAreaConfig {
 public:
  static HurtAreaConfig line(engine::Vec2 from, engine::Vec2 to, Attacker& attacker, double life,
                             float radius, bool nobind = false);
  static HurtAreaConfig bezier(engine::Vec2 from, engine::Vec2 control1, engine::Vec2 control2,
                               engine::Vec2 to, Attacker& attacker, double life, float radius,
                               bool nobind = false);
  static HurtAreaConfig circle(float R, double startAngle, double endAngle, engine::Vec2 offset,
                               Attacker& attacker, double life, float radius, bool nobind = false);
  static HurtAreaConfig physics(engine::Vec2 pos, engine::Vec2 speed, Attacker& attacker, float radius,
                                double life = 10);
  static HurtAreaConfig follow(engine::Vec2 pos, double speed, double angle, Attacker& attacker,
                               CharacterBase& target, float radius, double followtime, double cangle);
  static HurtAreaConfig groundFollow(engine::Vec2 pos, double speed, Attacker& attacker,
                                     CharacterBase& target, float radius, double followtime);

  explicit HurtArea(HurtAreaConfig config);
  void init() override;
  void update(double seconds) override;
  engine::BodyRef onCreateBody() override;
  void onContactBegin(engine::Contact&, CollisionBaseEx* other) override;
  Camp getCamp() const override;
  bool isDead() const override { return mLifeCount >= mLife; }
  void die() { mLifeCount = mLife; }  // ends with the next frame
  void onCreateHurtIndep();           // can be struck down from further away
  // Of an area that flies: pixels a second, up is positive; none for one without a body.
  void setVelocity(engine::Vec2 speed);
  engine::Vec2 velocity() const;
  void setGravityScale(float scale);  // 5 for what is thrown in a curve

  static double AdjustRot0To360(double degrees);
  static double getAngle(engine::Vec2 from, engine::Vec2 to);  // a sprite's turn, between -90 and 90
  static double correctAngle(engine::Vec2 at, double heading, engine::Vec2 to, double most);
  static bool isOwnerDead(const Attacker* owner);  // gone counts as dead; a thing lives until it is removed

  // Set by whoever makes it.
  engine::Weak<engine::Node> mWeapon, mTail;  // with both it turns along its path
  double angleOffset = 0;
  bool checkGPoint = false;  // ends on the ground
  bool fantan = false;       // bounces there, twice
  std::function<void()> groundCall;
  bool mUpdateGpos = false;  // its depth goes with its height
  bool noHurt = false, flyNoHurt = false, canhurtfly = false;
  bool isCatch = false;  // holds whom it touches before its attacker
  std::function<void()> updateBack;
  double uTotalCount = 0;  // seconds between two calls of it
  float followSpeedX = 3, followSpeedY = 2;
  bool needHurtGround = true;
  std::function<void(HurtArea&)> flip;      // struck back: looks the other way already
  std::function<void(HurtArea&)> mDieCall;  // once, at its end
  bool mActive = true;                      // off: waits, neither ageing nor hurting
  double mLifeCount = 0;
  std::vector<engine::Weak<CollisionBaseEx>> mHurtSet;  // hit already

  bool mHitTarget = false, mIsHitDie = false;  // how it ended
  engine::Weak<engine::Node> area;             // a mark on the ground that is removed with it

 private:
  bool wasHurt(const CollisionBaseEx& other) const;
  bool canHurt(CharacterBase& other) const;
  bool isFlyRight(const CharacterBase& other) const;
  void strike(CharacterBase& other);
  void strike(Shield& shield);
  void turnBack(HurtArea& missile);
  void strikeDown();
  void showHitFlyEffect();
  void move(double seconds);
  void moveAlong(double share);
  bool isAfter(double seconds);
  void follow(double seconds);
  void followOnGround(double seconds);
  void turnTo(engine::Vec2 from, engine::Vec2 to);
  void holdCaught();
  bool checkGround();
  void end();
  void destroy();
  int attackid_;
  bool hasHit = false, mReturn = false, ended_ = false;
  double mCorrectCount = 0.2, uCount = 0;
  int fantanTimes = 0;
  engine::Weak<CharacterBase> catchTarget;
  engine::Weak<HurtIndepArea> mHurtIndepArea;
};

// A larger body about a missile, by which a friend's blow can strike it down.
class HurtIndepArea : public CollisionBaseEx {
 public:
  explicit HurtIndepArea(HurtArea& owner);
  engine::BodyRef onCreateBody() override;
  void update(double seconds) override;  // keeps to its missile
  Camp getCamp() const override { return owner.getCamp(); }
  HurtArea& owner;  // its parent

 private:
  void keepDepth();
};

}  // namespace game
