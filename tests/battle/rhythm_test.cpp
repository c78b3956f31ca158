// How a fight feels in the hand: what she does lands at once, what is done to her can be seen coming.
#include "game/battle/role/player.h"
#include "tests/battle/infight.h"

namespace game {
namespace {

class Rhythm : public InFight {
 protected:
  // Seconds until it has happened; a long time where it never does.
  double until(const std::function<bool()>& happened) {
    int frames = 0;
    while (!happened() && frames < 300) step(), ++frames;
    return frames / 60.0;
  }
};

TEST_F(Rhythm, HerFirstBlowLandsAtOnce) {
  const std::pair<const char*, int> schools[] = {{"0", 1001}, {"1", 2001}, {"2", 3001}, {"3", 5001}};
  for (const auto& [model, skill] : schools) {
    CharacterBase& she = add(row(model), CAMP_FRIEND, 300);
    CharacterBase& he = enemy(410);
    she.setRight(true);
    for (int i = 0; i < 30; i++) step();
    she.mCurAttackIndex = 1;
    ASSERT_TRUE(she.states.doAttack(SkillBook::loadSkill(skill), &he));
    EXPECT_LE(until([&] { return he.stats.mLife < 10000; }), 0.15) << "school " << model;
    she.removeFromParent(), he.removeFromParent();
    step();
  }
}

TEST_F(Rhythm, AnEnemysBlowIsSeenBeforeItFalls) {
  bool struck = false;
  const AttackFunction blow = [&](Attacker&, CharacterBase*) { struck = true; };
  std::set<int> seen;
  for (const Enemy& row : CfgMgr::getEnemyInfo()) {
    if (row.ally) continue;
    std::vector<int> all = row.attack;
    all.insert(all.end(), row.skill.begin(), row.skill.end());
    if (row.standattack) all.push_back(row.standattack);
    for (const int id : all) {
      auto skill = std::make_shared<SkillRecord>(*SkillBook::loadSkill(id));
      // What comes in stages shows itself by its first.
      if (skill->ani.empty() || !skill->preani.empty() || skill->per <= 0 || !seen.insert(id).second)
        continue;
      skill->functions = {&blow};
      skill->type = 0;
      CharacterBase& he = ground->addChild(
          RoleBuilder::createEnemy(row.id, {.pos = {600, 100}, .camp = CAMP_ENEMY, .isWood = true}));
      step();
      struck = false;
      ASSERT_TRUE(he.states.doAttack(skill, nullptr)) << id;
      EXPECT_GE(until([&] { return struck; }), 0.35) << row.name << ' ' << id << ' ' << skill->ani;
      he.removeFromParent();
      step();
    }
  }
  EXPECT_GT(seen.size(), 50u);
}

}  // namespace
}  // namespace game
