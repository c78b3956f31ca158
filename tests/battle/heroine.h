// The player's role on an open field, moved by the codes that the controls send.
#pragma once
#include "game/battle/role/inputdecision.h"
#include "game/core/constants.h"
#include "tests/battle/infight.h"

namespace game {

class RoleTest : public InFight {
 protected:
  struct Place : Ground {
    Place() { setUpdates(true); }
    void update(double seconds) override { engine::world().step(seconds); }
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
    useField(place);
    come();
  }
  // The newest one is the player's role.
  Player& come(const char* weapon = "211050111-1", Placement placement = {.pos = {400, 100}}) {
    GameDataMgr::record().curWeapons = weapon;
    role = &place->addChild(RoleBuilder::createPlayer(std::move(placement)));
    place->role = role;
    run(0.1);
    return *role;
  }
  // The steps that she goes through, and 0 whenever no blow runs.
  std::vector<int> steps(double seconds) {
    std::vector<int> seen;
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

  Place* place = nullptr;
  Player* role = nullptr;
};

}  // namespace game
