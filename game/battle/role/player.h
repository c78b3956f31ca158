// The fighter whom the user controls. What she does stands in files of its own, each with one job:
//
//   player.cpp        how she is built, and what she does in each of her states
//   playervalues.cpp  what her things are worth in a fight; life, magic, gas
//   playercombo.cpp   the blows of her weapon's school
//   playercast.cpp    skills, the thrown weapon, another weapon
//   playerfate.cpp    death, revival, victory, a level gained
//   appearance.h      how she looks
#pragma once
#include "game/battle/fighter/character.h"
#include "game/battle/role/appearance.h"
#include "game/player/clothes.h"

namespace game {

class NPC;

inline constexpr const char *EVENT_CHANGE_WEAPON_ANIM_ENDED = "EVENT_CHANGE_WEAPON_ANIM_ENDED",
                            *EVENT_ON_ANIM_ENDED = "EVENT_ON_ANIM_ENDED";  // with its name as a text

class Player : public CharacterBase, public Finder {
 public:
  explicit Player(Placement placement);  // dressed and armed as the record says
  void init() override;
  void update(double seconds) override;

  // --- what the controls ask for
  void applyMove(Way way);
  void stopMove(Way way);
  void applyAttack(bool held);
  void stopAttack() { mAutoAttack = false; }
  void doJump(bool fly) override;
  bool applySkillAttack(bool demo, int skill);  // true when the cast has begun
  bool applyHiddenWeapon();
  bool applySwitchWeapon();
  void goOn();  // with what is still held
  void stopAllOperation();
  void resetControlState() override;
  bool canUseSkill() const;
  bool isNormalAttck(const SkillRecord& skill) const;  // a blow of her combos

  // --- values
  void initWeaponSkill();  // from what she wears
  void addMp(double change) override;
  void resetMp();
  void resetHp();
  void addHP();  // the food button
  void addGas(double quantity) override;
  void addKill(const std::string& enemy, double exp) override;
  void updateBuffInfo() override;
  void updateSkillBtn();
  void updateHpView();
  void changeWeapon(const ItemId& id = {}, bool animate = true);

  // --- her fate
  void relive();  // paid for
  void victory();
  void victoryDelay(bool nodelay = false);
  void fightOn();                       // after a victory, on the same field
  bool hasWon() const { return mWon; }  // the battle is over for her
  void lvlUp();
  void talkWithNPC(const std::string& dlgid);

  // --- Finder
  int64_t withBonus(const ItemId& id, int64_t num) const override;
  bool takesFromAfar() const override;
  bool tellsFullBag() override;
  void collectAnimation(const ItemId& id, int64_t num) override { appearance.collectAnimation(id, num); }
  void onCopperTaken(int64_t num) override;
  void addGrass(std::string_view) override {}
  Finder* finder() override { return this; }
  bool isBusy() const override { return mIsSkillAttack || !isActive(); }

  // --- hooks
  void initShow() override;
  void doHurtEx(Attacker& attacker, const SkillRef& skill, bool judgefly, bool flyright) override;
  engine::BodyRef onCreateBody() override;
  void onEnterStage() override {}
  void onIdle(State from) override;
  void onPreJump() override;
  void onDead() override;
  void destroy() override;
  void onAnimStart(const std::string& animation) override;
  void onAnimComplete(const std::string& animation) override;
  void onAnimEnd(const std::string& animation) override;
  void onAnimEvent(const std::string& event) override;
  void onContactBegin(engine::Contact&, CollisionBaseEx* other) override;
  void contactWithGround(bool isPlatform) override;
  void doRun(bool right) override;
  void moveJianqi() override { appearance.moveJianqi(); }
  void backBloodAnimate() override { appearance.backBloodAnimate(); }

  static constexpr int kBow = 3;
  const int pID;  // school: 0 sword, 1 double blades, 2 spear, 3 bow
  int killCount = 0;
  bool npcLayerVisible = false;  // a talk is open, or about to be
  ItemId weaponId, clothesId;
  Appearance appearance{*this};

 private:
  // playervalues.cpp
  void initTrinketAdd();
  void initTrinketSkill();
  void installEquipment();
  void carryStrengths();

  // playercombo.cpp
  void initCombos();
  void startCombo(bool waits);
  void startStep(const std::vector<SkillRef>& steps, int index);
  void comboStepEnded(const std::string& animation);
  void attackLoopEnd();
  void endCombo();

  // playercast.cpp
  void initHiddenWeaponSkill();
  void leaveCombo();
  void castEnded();

  // playerfate.cpp
  void updateData4relive();
  SkillRef shockWave(engine::Vec2 fly) const;
  void doLvlUp();

  void applyRun(bool right);
  void runOn();
  void meet(NPC& npc);

  std::vector<SkillRef> mAirAttackList;
  SkillRef mHideWeaponSkill;
  bool mWantNextAttack = false;  // a press came while a step ran
  bool mStepOver = false;        // its animation is through, so that the next one may follow
  bool mIsHideWeaponAttack = false;
  bool mWantMoveRight = true, mOnTouchMove = false;
  Way mWantLR = Way::none, mWantUD = Way::none;  // held
  bool mGameWin = false;                         // a victory has begun: no defeat any more
  bool mWon = false;
  bool wasDestroy = false, _needDoLvlup = false;
  bool mLittleLife = false;  // as the food button tells it
  int mCanReliveTime = 0;
  engine::Vec2 deadPos;
};

}  // namespace game
