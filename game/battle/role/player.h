// The fighter whom the user controls: combos of her weapon's school, skills, the thrown weapon, gas, revival,
// victory. How she looks stands in appearance.h.
#pragma once
#include <map>

#include "game/battle/fighter/character.h"
#include "game/battle/role/appearance.h"
#include "game/player/clothes.h"

namespace game {

class Player : public CharacterBase, public Finder {
 public:
  explicit Player(Placement placement);  // dressed and armed as the record says
  void init() override;
  void update(double seconds) override;

  // --- what the controls ask for
  void applyMove(Way way);
  void stopMove(Way way);
  void applyAttack(bool held);
  void stopAttack();
  void doJump(bool fly) override;
  bool applySkillAttack(bool demo, int skill);  // true when the cast has begun
  bool applyHiddenWeapon();
  bool applySwitchWeapon();
  void stopAllOperation();
  void resetControlState() override;
  bool canUseSkill() const;
  bool isNormalAttck(const SkillRecord& skill) const;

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
  void lvlUp();
  void talkWithNPC(const std::string& dlgid);

  // --- Finder
  int64_t withBonus(const ItemId& id, int64_t num) const override;
  bool takesFromAfar() const override;
  bool tellsFullBag() override;
  void collectAnimation(const ItemId& id, int64_t num) override;
  void onCopperTaken(int64_t num) override;
  void addGrass(std::string_view) override {}
  Finder* finder() override { return this; }
  bool isBusy() const override { return mIsSkillAttack; }

  // --- hooks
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
  void moveJianqi() override;
  void backBloodAnimate() override;

  int pID = 0;  // school: 0 sword, 1 double blades, 2 spear, 3 bow
  int killCount = 0;
  bool firstWin = false;         // the stage was the newest one
  bool npcLayerVisible = false;  // a talk is open, or about to be
  ItemId weaponId, clothesId;
  Appearance appearance{*this};

 private:
  void initTrinketAdd();
  void initTrinketSkill();
  void initHiddenWeaponSkill();
  void installEquipment();
  void startStep(int index);
  void comboStepEnded(const std::string& animation);
  void attackLoopEnd();
  void endCombo();
  void castEnded();
  void updateData4relive();
  void doLvlUp();
  std::optional<engine::Vec2> getRelivePosition() const;
  std::vector<SkillRef> mAirAttackList;
  SkillRef mHideWeaponSkill;
  bool mWantNextAttack = false, mIsHideWeaponAttack = false;
  bool mWantMoveRight = true, mOnTouchMove = false;
  bool mGameWin = false, wasDestroy = false, _needDoLvlup = false;
  int mCanReliveTime = 0;
  engine::Vec2 deadPos;
};

}  // namespace game
