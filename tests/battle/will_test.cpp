// The wills of those whom nobody plays, each against a target that stands, flees, hides or dies.
#include <cstdio>

#include "game/battle/fighter/enemy.h"
#include "game/battle/role/rolebuilder.h"
#include "game/battle/skill/spawn.h"
#include "tests/battle/onfield.h"

namespace game {
namespace {

class WillTest : public OnField {
 protected:
  void SetUp() override {
    OnField::SetUp();
    if (IsSkipped()) return;
    SkillBook::addSkills();
    addRoles();
    ground->sceneWidth = 2400;
  }
  CharacterBase& born(std::string_view id, float x, float y = 100) {
    auto made = RoleBuilder::createEnemy(id, {.pos = {x, y}, .camp = CAMP_ENEMY});
    CharacterBase& c = ground->addChild(std::move(made));
    ground->enemys.push_back(&c);
    return c;
  }
  void run(double seconds) {
    for (int i = int(std::lround(seconds * 60)); i > 0; --i) {
      engine::clock().advance(1.0 / 60);
      engine::director().frame();
    }
  }
};

TEST_F(WillTest, Survey) {
  for (const char* id : {"12001010", "12002010", "12003010", "12004010", "12005010", "12006010", "12007010", "12008010", "13001010", "13002010","13003010","13004010","14001010","14002010","14003010","14004010","14005010","14006010","14007010","12009010","12010010","12016010","12023010","12025010","12031010","12032010","12033010"}) {
    CharacterBase& role = hero(1000);
    role.stats.mLife = 300;
    CharacterBase& c = born(id, 1500);
    int attacks = 0, idle = 0, run_ = 0; State last = State::idle; double t = 0;
    float first = 0;
    for (; t < 40 && !role.isDead(); t += 1.0 / 60) {
      run(1.0 / 60);
      const State s = c.states.getMoveState();
      if (s == State::attacking && last != s) { ++attacks; if (!first) first = t; }
      idle += s == State::idle, run_ += s == State::running;
      last = s;
    }
    printf("%s %-10s t=%5.1f dead=%d life=%5.0f attacks=%d first=%.1f idle=%4.1f run=%4.1f x=%.0f g=%.0f\n", id, c.mModel.name.c_str(), t, role.isDead(), role.stats.mLife, attacks, first, idle/60., run_/60., c.getPositionX(), c.getGroundPos());
    c.removeFromParent();
    role.removeFromParent();
    run(0.1);
  }
}

TEST_F(WillTest, Lull) {
  for (const Enemy& row : CfgMgr::getEnemyInfo()) {
    if (!row.id.ends_with("030") && !row.id.ends_with("010")) continue;
    for (int seed = 1; seed < 6; seed++) {
      engine::dice().reseed(seed);
      CharacterBase& role = hero(1000);
      role.stats.mLife = 1e9;
      CharacterBase& c = born(row.id, 1500);
      double lull = 0, worst = 0, at = 0; float wx = 0, wr = 0; 
      for (double t = 0; t < 60; t += 0.1) {
        run(0.1);
        lull = c.states.is(State::attacking) ? 0 : lull + 0.1;
        if (lull > worst) worst = lull, at = t, wx = c.getPositionX(), wr = role.getPositionX();
      }
      if (worst > 5) printf("%s %s seed %d: no blow for %.1f until %.1f x=%.0f role=%.0f\n", row.id.c_str(), row.name.c_str(), seed, worst, at, wx, wr);
      c.removeFromParent(), role.removeFromParent();
      run(0.1);
    }
  }
}

TEST_F(WillTest, Fear) {
  CharacterBase& role = hero(1000);
  role.buffs.addBuff("2007");
  for (int i = 0; i < 50; i++) {
    run(0.1);
    printf("%4.1f x=%5.0f y=%4.0f %d %s kj=%.0f\n", i * 0.1, role.getPositionX() - 1000, role.getPositionY()-100, int(role.states.getMoveState()), role.look.current().c_str(), role.buffs.info[buff::kj]);
  }
}

TEST_F(WillTest, Trace) {
  const char* id = getenv("WHO") ? getenv("WHO") : "12003010";
  if (getenv("SEED")) engine::dice().reseed(atoi(getenv("SEED")));
  CharacterBase& role = hero(1000);
  role.stats.mLife = 1e9;
  CharacterBase& c = born(id, 1500);
  for (int i = 0; i < 600; i++) {
    run(0.1);
    static const char* names[] = {"idle", "prejump", "jumpup", "jumpdown", "run", "ATTACK", "hurt", "dead", "chg"};
    printf("%4.1f x=%5.0f y=%4.0f %s %s %s\n", i * 0.1, c.getPositionX(), c.getPositionY(), c.isRight() ? ">" : "<", names[int(c.states.getMoveState())], c.look.current().c_str()), printf("            role %.0f %.0f %s\n", role.getPositionX(), role.getPositionY(), role.look.current().c_str());
  }
}

}  // namespace
}  // namespace game
