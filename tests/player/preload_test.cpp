/*
 * Checks which files are named for loading before a fight: skeletons, sheets of skill frames and
 * music. The paths are built from a few small table rows that the suite installs itself. A missing
 * row or an empty name adds nothing to the lists.
 */
#include "game/player/preload.h"

#include <gtest/gtest.h>

#include "game/core/tables/cfg_mgr.h"
#include "game/player/store.h"

using namespace game;

class Preload : public testing::Test {
 protected:
  void SetUp() override {
    // Tables and record are shared by the whole process, so both are reset. The new record wears
    // 41001, 41002 and 41003, and only the first has a row here.
    CfgMgr::clear();
    GameDataMgr::setRecord({});
    CfgMgr::install(
        "character.txt",
        R"({"0":{"eftspinedata":"hero/sword/eft"},"12036":{"spine":"spine/boss","eftspinedata":""}})");
    CfgMgr::install("enemy_attr.txt", R"({"7":{"id":"12036","attack":["50001"],"standattack":"50002"}})");
    CfgMgr::install(
        "skill.txt",
        R"({"50001":{"res":["slash",""]},"50002":{"res":["dust"]},"41001":{"spine":"spine/arc"}})");
    CfgMgr::install("stage.txt", R"({"0101":{"nsd":"village"},"0102":{}})");
  }
  void TearDown() override { CfgMgr::clear(); }
};

TEST_F(Preload, IdsWithoutARowAreLeftOut) {
  const auto skeletons = Util::getEnemySpineFiles({"7", "404"});
  ASSERT_EQ(skeletons.size(), 1u);
  EXPECT_EQ(skeletons[0], (SkeletonFiles{"spine/boss.json", "spine/boss.atlas", "", "spine/boss_1.atlas"}));
  const auto sheets = Util::getEnemySkillFiles({"404", "7"});
  // The attacks come first, then the standing one. The empty name in 50001 makes no path.
  EXPECT_EQ(sheets, (std::vector<std::string>{"animateframes/slash.plist", "animateframes/dust.plist"}));
}

TEST_F(Preload, ThePlayerBringsClothesWeaponAndSkills) {
  const auto skeletons = Util::getPlayerSpineFiles();
  ASSERT_EQ(skeletons.size(), 3u);
  EXPECT_EQ(skeletons[0].weapon, "hero/sword/wuqi.atlas");
  EXPECT_EQ(skeletons[1].json, "hero/sword/eft.json");
  EXPECT_EQ(skeletons[2].json, "spine/arc.json");
  EXPECT_EQ(Util::getNeedFrames().size(), 24u);
}

TEST_F(Preload, MusicOfStagesAndModes) {
  EXPECT_EQ(Util::backMusic(1, 1), "sound/bg/village");
  // Numbers are padded to two digits each, so 1 and 1 find row 0101. Row 0102 has no music and
  // 0000 doesn't exist; both give an empty path.
  EXPECT_EQ(Util::backMusic(1, 2), "");
  EXPECT_EQ(Util::backMusic(0, 0), "");
  EXPECT_EQ(Util::backMusic(0, 0, Util::BattleType::Tower), "sound/bg/QHT_tower");
  EXPECT_EQ(Util::backMusic(0, 0, Util::BattleType::Bounty), "sound/bg/ShanCun_Day");
}
