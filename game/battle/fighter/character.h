// Whoever fights: the player's role, enemies, partners, the thief. A façade over parts with one job each.
//
//   c.motion.setKeepMove(0.1, {800, 0});
//   c.look.playAnimation("daiji", true);
//   c.buffs.addBuff("2022");
//   c.states.doAttack(skill, target);
//
// Kinds of fighters override the hooks below; a part calls the hook, whose base does the part's own work.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "game/battle/fighter/attacker.h"
#include "game/battle/fighter/buff.h"
#include "game/battle/fighter/damage.h"
#include "game/battle/fighter/death.h"
#include "game/battle/fighter/decision.h"
#include "game/battle/fighter/hud.h"
#include "game/battle/fighter/look.h"
#include "game/battle/fighter/motion.h"
#include "game/battle/fighter/shield.h"
#include "game/battle/fighter/states.h"
#include "game/battle/fighter/status.h"
#include "game/battle/world/reasons.h"
#include "game/core/tables/fighters.h"
#include "game/ui/bossbloodbar.h"

namespace game {

// Where and how he comes onto the field.
struct Placement {
  engine::Vec2 pos{100, 50};  // y is the depth at which he stands
  Camp camp = CAMP_FRIEND;
  bool nobuff = false;           // takes no buffs
  bool isnpc = false;            // a figure that doesn't fight
  bool isWood = false;           // only shown: has no will
  bool nobody = false;           // only shown: has no body
  bool flat = false;             // only his feet meet things: where one walks between areas on the floor
  std::optional<int> attr = {};  // element
  engine::Weak<CharacterBase> caller = {};
  SkeletonFiles skeleton = {};  // in place of his model's
};

// A timer that acts for a fighter by itself (see skill/runtime.h).
struct SkillTimer {
  virtual ~SkillTimer() = default;
  virtual bool update(double seconds) = 0;  // false when it is over
};

inline constexpr const char* EVENT_DEAD = "event_dead";

class CharacterBase : public Attacker {
 public:
  CharacterBase(Placement placement, Enemy data);  // the row's copy: a life may change it
  ~CharacterBase() override;
  void init() override;
  void update(double seconds) override;
  void onExit() override;

  // --- hooks, in the order of construction
  engine::BodyRef onCreateBody() override;
  virtual std::vector<SkillRef> onGetSkillList();
  virtual std::unique_ptr<Decision> onGetDecision();
  virtual void initShow();
  virtual void onEnterStage() { look.onEnterStage(); }

  // --- hooks of his states
  virtual void onIdle(State from) { states.onIdle(from); }
  virtual void onPreJump() { states.onPreJump(); }
  virtual void onJumpUp() { states.onJumpUp(); }
  virtual void onDead() { death.onDead(); }
  virtual void onAnimStart(const std::string& animation) { states.onAnimStart(animation); }
  virtual void onAnimComplete(const std::string& animation) { states.onAnimComplete(animation); }
  virtual void onAnimEnd(const std::string&) {}
  virtual void onAnimEvent(const std::string& event) { states.onAnimEvent(event); }
  virtual void onLvlUpAnimationOver() {}

  // --- hooks of his deeds
  virtual void onHeld();  // he may not act any more
  virtual void doRun(bool right) { motion.doRun(right); }
  virtual void doStay(bool right) { motion.doStay(right); }
  virtual void doJump(bool fly) { motion.doJump(fly); }
  virtual void updateJump() { motion.updateJump(); }
  virtual void contactWithGround(bool isPlatform) { motion.contactWithGround(isPlatform); }
  virtual void doHurtEx(Attacker& attacker, const SkillRef& skill, bool judgefly, bool flyright) {
    damage.doHurtEx(attacker, skill, judgefly, flyright);
  }
  virtual void addMp(double) {}
  virtual void addGas(double) {}
  virtual void backBloodAnimate() { damage.backBloodAnimate(); }
  virtual void destroy() { death.destroy(); }
  virtual void dropItem() { death.dropItem(); }
  virtual void updateBuffInfo() { buffs.updateBuffInfo(); }
  virtual void resetControlState() {}
  virtual void moveJianqi() {}
  virtual void addKill(const std::string& /*enemy*/, double /*exp*/) {}

  void onContactBegin(engine::Contact&, CollisionBaseEx* other) override;
  void onContactEnd(engine::Contact&, CollisionBaseEx* other) override;
  void onPreSolve(engine::Contact&, CollisionBaseEx* other) override;

  // --- what he is
  bool isBoss() const { return data.type == 3; }
  bool isElite() const { return data.type == 2; }
  bool isPlayer() const { return field().role.get() == this; }
  bool isPartner() const { return field().convoy.get() == this || field().defend.get() == this; }
  Camp getCamp() const override { return mCamp; }
  void setCamp(Camp camp) { mCamp = camp; }
  bool isDead() const override { return death.mDie; }
  bool isActive() const override { return !held_.any(); }
  // Off, he neither acts nor is hurt. Each reason holds by itself, and those he called with him.
  void setActive(bool on, std::string_view reason = "told");
  bool isRight() const override { return mIsRight; }
  void setRight(bool right);
  engine::Vec2 getPosition() const override { return motion.getPosition(); }
  float getPositionX() const { return getPosition().x; }
  float getPositionY() const { return getPosition().y; }
  void setBodyPosition(engine::Vec2 point) override { motion.setBodyPosition(point); }
  void putAt(engine::Vec2 point);  // body and node at once
  engine::Size bodySize() const override { return {mWidth, mHeight}; }
  engine::Rect getBodyRect() const;
  bool isCollision(const engine::Rect& rect) const { return getBodyRect().intersects(rect); }
  engine::Rect getWorldRect() const;  // on the screen
  bool isInScreen(bool isQte = false) const;

  double getDamage() const;
  double getMaxLife() const;
  double getMaxMP() const;
  double getCrit() const { return stats.mCrit + buffInfo()[buff::bjv]; }
  double getCritPer() const { return stats.mCritPer + buffInfo()[buff::bjp]; }

  // --- those he called; they fall with him
  CharacterBase* callEnemy(std::string_view enemy, engine::Vec2 pos, double life = 0);
  void onCalleeDead(CharacterBase& callee);
  void removeAllCallees();
  std::vector<CharacterBase*> callees() const;  // a copy
  engine::Weak<CharacterBase> mCaller;
  std::vector<engine::Weak<CharacterBase>> mCallees;

  void addSkillRuntime(std::unique_ptr<SkillTimer> timer) { timers_.push_back(std::move(timer)); }
  void clearSkillRuntime() { timers_.clear(), ++timersCleared_; }

  // --- from Actor and Attacker
  const BuffSum& buffInfo() const override { return buffs.info; }
  void updateBuffInfoIfNeeded() override;
  bool isJumping() const override { return motion.isJump; }
  bool isInvincible() const override { return status.isInvincible(); }
  void hurtedByTrap() override { damage.hurtedByTrap(); }
  void subtractLifeByPercent(double share) override { damage.subtractLifeByPercent(share); }
  void showAilment(Ailment ailment, double seconds) override;
  void endAilment();  // what a trap has left on him, harm and look
  void outlive();     // the last enemy has been felled
  void passBy(const Barrier& barrier) override { motion.passBy(barrier); }
  float getHueAngle() const override;
  engine::Vec2 getHiddenWeaponPosition() const override;

  Enemy data;  // his own copy of his row
  const Character& mModel;
  const Placement placement;
  const float mWidth, mHeight;

  Look look{*this};
  States states{*this};
  Motion motion{*this};
  Damage damage{*this};
  Status status{*this};
  Buffs buffs{*this};
  Death death{*this};

  std::vector<SkillRef> mSkillList;
  SkillRef mStandUpSkill;
  std::unique_ptr<Decision> mDecision;  // never none after init()
  Shield* mDun = nullptr;
  engine::Weak<BossBloodBar> hpView;  // over a boss's head
  engine::Weak<engine::Node> jyView;  // the icons of his special skills, while he lives
  engine::Dispatcher dispatcher{this};

  // What only the player's role has, and the rules of every fight ask for.
  bool mAutoAttack = false;     // the attack button is held
  bool mIsSkillAttack = false;  // a skill cast runs
  int mCurAttackIndex = 0;      // step of the combo, 0 none
  double mReliveEnemyRate = 0;  // chance that a fallen enemy rises on her side
  struct AddSkill {
    SkillRef skill;
    double rate = 0;
  } mAttackAddSkill;  // an extra one that a combo's hits may bring
  std::vector<SkillRef> mStandAttackList;
  SkillRef mWeaponSkill;

  // Rules that a skill installs.
  std::vector<std::function<void(Attacker&)>> whenStruck;  // by each hit that gets through to him
  std::optional<bool> powerReady;                          // his strong blows wait for something
  bool hasKuangbao = false;                                // the fall of others drives his side wild

 protected:
  void createShield();
  void applyModel();  // what single models have besides
  Camp mCamp;
  bool mIsRight = false;

 private:
  void initStats();
  void showRank();  // what bosses and elites have over their heads
  void beginCalcDmg();
  void updateSkillTimers(double seconds);
  Reasons held_;
  engine::Weak<engine::Node> ailment_;
  std::vector<std::unique_ptr<SkillTimer>> timers_;
  int timersCleared_ = 0;
};

// The fight's people as fighters; none when there is nobody.
CharacterBase* asFighter(Actor* actor);
CharacterBase* globalRole();
CharacterBase* globalConvoy();
CharacterBase* globalDefend();
std::vector<CharacterBase*> enemysOfField();
std::vector<CharacterBase*> friendsOfField();

// Of all that makes a fight go on as it does: places, lives, states, the dice. The same run, the same number.
uint64_t fightHash();

}  // namespace game
