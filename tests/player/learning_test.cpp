// What she learns and what her deeds bring: schools, skills in use, chests for points.
#include "game/player/achieve.h"
#include "game/player/bag.h"
#include "game/player/bagdeeds.h"
#include "game/player/currency.h"
#include "game/player/forgework.h"
#include "game/player/skills.h"
#include "game/player/wearing.h"
#include "tests/player/fixture.h"

using namespace game;
using namespace game::GameDataMgr;
namespace Bag = game::PackageDataManager;

class LearningTest : public PlayingTest {};

TEST_F(LearningTest, ASchoolIsLearntOnceAndTheSecondBookStays) {
  EXPECT_FALSE(BagDeeds::study("41001"));  // there is none
  EXPECT_FALSE(getSkill("42001"));
  Bag::addItem("41001", 2);
  ASSERT_TRUE(BagDeeds::study("41001"));
  EXPECT_TRUE(getSkill("42001"));
  EXPECT_FALSE(BagDeeds::study("41001"));
  EXPECT_EQ(Bag::getItemNum("41001"), 1);
}

TEST_F(LearningTest, OnlyAnOwnedSkillOfTheWornSchoolTakesAPlace) {
  addSkill("42001");
  EXPECT_FALSE(Wearing::wearSkill("41004", 2));  // not learnt yet
  EXPECT_FALSE(Wearing::wearSkill("42001", 2));  // for twin blades
  EXPECT_FALSE(Wearing::wearSkill("41001", 2));  // worn already
  addSkill("41004");
  EXPECT_FALSE(Wearing::wearSkill("41004", 4));
  EXPECT_EQ(record().curSkills, WornPart().curSkills);
  ASSERT_TRUE(Wearing::wearSkill("41004", 2));
  const std::array<std::string, 3> now = {"41001", "41004", "41003"};
  EXPECT_EQ(record().curSkills, now);
  EXPECT_EQ(record().useSkills1, now);  // also when she comes back to this school
}

TEST_F(LearningTest, OnlyAnOwnedSkillRises) {
  ASSERT_TRUE(CfgMgr::install("skill.txt", R"({"41002":{"type":0,"top":2,"unlock":2,
      "data":[{"cost":91000,"num":5},{"cost":91000,"num":400}]}})"));
  EXPECT_FALSE(Forge::raiseSkill("41002"));
  EXPECT_EQ(getCoin(), 1000);
  addSkill("41002");
  ASSERT_TRUE(Forge::raiseSkill("41002"));
  EXPECT_FALSE(Forge::raiseSkill("41002"));  // the top
  EXPECT_EQ(getSkillLv("41002"), 2);
  EXPECT_EQ(getCoin(), 600);
}

TEST_F(LearningTest, EachChestOfPointsIsOpenedOnce) {
  ASSERT_TRUE(CfgMgr::install("achieve_reward.txt", R"({"1":{"value":5,"reward":"91000*7"},
      "2":{"value":50,"reward":"91000*70"}})"));
  EXPECT_EQ(getAchieveRewardToTake(), 0);
  addAchieveValue(5);
  EXPECT_EQ(getAchieveRewardToTake(), 1);
  EXPECT_FALSE(takeAchieveReward(2));
  EXPECT_TRUE(takeAchieveReward(1));
  EXPECT_FALSE(takeAchieveReward(1));
  EXPECT_FALSE(takeAchieveReward(3));
  EXPECT_EQ(getCoin(), 1007);
  EXPECT_EQ(getAchieveRewardToTake(), 0);
  // A chest that came with an update is there for older records, too.
  ASSERT_TRUE(CfgMgr::install("achieve_reward.txt", R"({"1":{"value":5,"reward":"91000*7"},
      "2":{"value":50,"reward":"91000*70"},"3":{"value":1,"reward":"91000*1"}})"));
  EXPECT_EQ(getAchieveRewardToTake(), 3);
}
