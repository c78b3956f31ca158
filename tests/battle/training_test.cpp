// The training ground: whoever was chosen is there, and nothing ends it but leaving.
#include "tests/battle/onstage.h"

using namespace game;

class TrainingTest : public OnStage {
 protected:
  BaseScene& train(std::vector<std::string> enemies) {
    BattleConfig config;
    config.emids = std::move(enemies);
    return enter(config);
  }
};

TEST_F(TrainingTest, TheSameEnemyMayComeTwiceAndNeverFalls) {
  train({"12001001", "12001001", "14001001"});
  EXPECT_EQ(battle->limitAreaEndY, 300);
  ASSERT_EQ(standing().size(), 3u);
  for (const CharacterBase* enemy : standing()) {
    EXPECT_EQ(enemy->placement.pos, (engine::Vec2{800, 70}));
    EXPECT_EQ(enemy->getMaxLife(), 1e6);
  }
  run(5);
  EXPECT_EQ(battle->phase(), BattlePhase::Playing);
  EXPECT_TRUE(battle->steal);
  // Even if all did, the field isn't cleared.
  for (CharacterBase* enemy : standing()) fell(*enemy);
  run(5);
  EXPECT_EQ(battle->outcome(), Outcome::Open);
}

TEST_F(TrainingTest, NobodyTrainsAgainstNobody) {
  EXPECT_FALSE(Screens::make("app.scenes.TrainScene"));
  EXPECT_TRUE(Screens::make("app.scenes.TrainScene", {{"emids", "12001001#12002001"}}));
}
