// Fighters on an open field, with the game's own content, played frame by frame.
#pragma once
#include "engine/base/clock.h"
#include "engine/base/random.h"
#include "engine/system/files.h"
#include "game/battle/fighter/character.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/player/session.h"
#include "game/player/store.h"
#include "tests/battle/owncontent.h"
#include "tests/engine/stage.h"

namespace game {

class OnField : public ::Stage {
 protected:
  struct Ground : engine::Node, Field {
    Ground() { setUpdates(true); }
    void update(double seconds) override { engine::world().step(seconds); }
    engine::Node* mainLayer() override { return this; }
    engine::Node* enemyLayer() override { return this; }
    void onEnemyKill(Actor&) override { ++kills; }
    void combo(int) override { ++combos; }
    void addHurtTotal(double life) override { hurtTotal += life; }
    void shakeScene(double, float) override { ++shakes; }
    engine::Vec2 camera() const override { return seen; }
    void gameOver(bool win, bool) override { lost += !win; }
    int kills = 0, combos = 0, shakes = 0, lost = 0;
    double hurtTotal = 0;
    engine::Vec2 seen;  // the lower left corner of the picture
  };

  void SetUp() override {
    GameDataMgr::setCalcDamage(true);
    ::Stage::SetUp();
    ground = &scene->add<Ground>();
    useField(ground);
    if (!OwnContent::isBuilt()) GTEST_SKIP() << "the content is not built";
  }
  void TearDown() override {
    useField(nullptr);
    ::Stage::TearDown();
  }

  // Life 10,000, attack 100, no defence, and no will of his own.
  static Enemy row(const char* model = "12001") {
    Enemy data;
    data.id = model;
    data.model = model;
    data.hp = 10000;
    data.ak = 100;
    return data;
  }
  CharacterBase& add(Enemy data, Camp camp, float x = 300) {
    return ground->add<CharacterBase>(Placement{.pos = {x, 100}, .camp = camp, .isWood = true},
                                      std::move(data));
  }
  CharacterBase& enemy(float x = 400) { return add(row(), CAMP_ENEMY, x); }
  CharacterBase& hero(float x = 300) {
    CharacterBase& c = add(row("0"), CAMP_FRIEND, x);
    c.setRight(true);
    ground->role = &c;
    return c;
  }
  // A blow that takes the whole attack, and does nothing else.
  static SkillRef blow() {
    auto skill = std::make_shared<SkillRecord>();
    skill->per = 1;
    return skill;
  }
  // The spread of a hit is its last draw. From now on the one after `before` others is `value`, or a bit
  // more.
  static void load(double value, int before = 0) {
    for (uint64_t seed = 1;; seed++) {
      engine::Random tried(seed);
      for (int i = 0; i < before; i++) tried.real();
      if (const double r = tried.real(); r < value || r > value + 2e-4) continue;
      return engine::dice().reseed(seed);
    }
  }

  Ground* ground = nullptr;
  OwnContent content_;
};

}  // namespace game
