// The player's role on an open field, moved by the codes that the controls send.
#pragma once
#include "game/battle/role/inputdecision.h"
#include "game/core/constants.h"
#include "tests/battle/infight.h"

namespace game {

// SetUp builds the field and puts a first role on it; a test may call come again for another
// weapon or place. Opponents go both into the field's children and into its list of enemies.
class RoleTest : public InFight {
 protected:
  struct Place : Ground {
    // Without this update wouldn't be called, and it is update that moves the physics world on
    // with each frame.
    Place() { setUpdates(true); }
    void update(double seconds) override { engine::world().step(seconds); }
    // Ends are collected instead of acted upon, so a test can see how often the battle ended and
    // how.
    void gameOver(bool win, bool) override { ends.push_back(win); }
    bool hasVictoryTime() const override { return timeToCollect; }
    std::vector<engine::Vec2> getRelivePositions() const override { return risePoints; }
    void roleRose() override { ++risen; }
    std::vector<bool> ends;
    std::vector<engine::Vec2> risePoints;
    int risen = 0;
    bool timeToCollect = true;
  };

  void SetUp() override {
    InFight::SetUp();
    if (IsSkipped()) return;
    place = &scene->add<Place>();
    // The field has to be in use before the role comes, since she is added to it and run for a
    // moment.
    useField(place);
    come();
  }
  // The newest one is the player's role.
  Player& come(const char* weapon = "211050111-1", Placement placement = {.pos = {400, 100}}) {
    // Written before the role is built, so that she is created with this weapon.
    GameDataMgr::record().curWeapons = weapon;
    role = &place->addChild(RoleBuilder::createPlayer(std::move(placement)));
    place->role = role;
    run(0.1);
    return *role;
  }
  // The steps that she goes through, and 0 whenever no blow runs.
  std::vector<int> steps(double seconds) {
    std::vector<int> seen;
    // Looks once a frame, at 60 frames a second, and notes changes only: 0, 1, 1, 2, 0 becomes 0,
    // 1, 2, 0.
    for (long left = std::lround(seconds * 60); left > 0; --left) {
      if (seen.empty() || seen.back() != role->mCurAttackIndex) seen.push_back(role->mCurAttackIndex);
      step();
    }
    return seen;
  }
  bool press(int code, int skill = 0) { return InputDecision::current()->onButtonPressed(code, skill); }
  void release(int code) { InputDecision::current()->onButtonRelease(code); }
  void tap(int code) { press(code), release(code); }
  CharacterBase& foe(float x) {
    CharacterBase& c =
        place->add<CharacterBase>(Placement{.pos = {x, 100}, .camp = CAMP_ENEMY, .isWood = true}, row());
    place->enemys.push_back(&c);
    return c;
  }

  // As the tables have him, and facing her; without a will of his own unless he fights.
  CharacterBase& monster(const std::string& id, float x = 700, bool fights = false) {
    CharacterBase& c = place->addChild(RoleBuilder::createEnemy(id, {.pos = {x, 100}, .isWood = !fights}));
    place->enemys.push_back(&c);
    // Whoever stands to her left has to look right, and the other way round.
    c.setRight(x < role->getPositionX());
    run(0.1);
    return c;
  }
  static void strike(CharacterBase& c, const char* function, CharacterBase* target) {
    // Lets an attack function run without the fighter having begun a blow; it gets an empty record
    // if he has none. The name must be one that the table knows.
    if (!c.mSkill) c.mSkill = std::make_shared<SkillRecord>();
    (*attackFunctions().find(function))(c, target);
  }
  std::vector<HurtArea*> areas() const {
    std::vector<HurtArea*> all;
    // Pointers to what is on the field at this moment. An area may end with the next frame, so ask
    // again after each run.
    for (engine::Node* node : place->children())
      if (auto* area = dynamic_cast<HurtArea*>(node)) all.push_back(area);
    return all;
  }
  static int held(const CharacterBase& c, std::string_view buff) {  // so many times
    const HeldBuff* found = c.buffs.getBuff(buff);
    // A buff that is about to go counts as gone, even while its entry is still in the list.
    return found && !found->isDie ? found->cnums : 0;
  }

  // Both belong to the scene tree; these are just ways to reach them.
  Place* place = nullptr;
  Player* role = nullptr;
};

}  // namespace game
