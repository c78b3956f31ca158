// The game's own tables, as the builder left them in build/res.
#include <algorithm>
#include <map>

#include "engine/base/log.h"
#include "game/core/tables/fighters.h"
#include "game/core/tables/growth.h"
#include "game/core/tables/items.h"
#include "game/core/tables/maps.h"
#include "game/core/tables/novelcfg.h"
#include "game/core/tables/rewards.h"
#include "game/core/tables/shops.h"
#include "game/core/tables/stages.h"
#include "game/core/tables/tasks.h"
#include "game/core/tables/tavern.h"
#include "tests/core/builtcontent.h"

namespace game {
namespace {

using Content = BuiltContent;

TEST_F(Content, AllTablesLoad) {
  // The last complaint in the log is shown on a mismatch, which tells more than two numbers.
  EXPECT_EQ(CfgMgr::loadAll(), CfgMgr::allConfig().size()) << engine::lastComplaint();
}

TEST_F(Content, NumbersGrowSoThatAnUpgradeIsNeverWorse) {
  // Places in gj count from 1, so the first pair compared is 1 and 2. For players, life must rise
  // with each level, while the experience needed may stay the same.
  for (const Equip& e : CfgMgr::getEquipInfo())
    for (size_t i = 2; i <= e.gj.size(); i++) ASSERT_GT(e.gj.at(int64_t(i)), e.gj.at(int64_t(i - 1))) << e.id;
  const auto& levels = CfgMgr::getPlayerLvlInfo();
  for (int lv = 2; lv <= 100; lv++) {
    ASSERT_GT(levels.find(lv)->life, levels.find(lv - 1)->life) << lv;
    ASSERT_GE(levels.find(lv)->lvlexp, levels.find(lv - 1)->lvlexp) << lv;
  }
  double begins = 0;
  int grade = 0;
  for (const EquipLevel& l : CfgMgr::getEquipLevelUpInfo()) {
    // expall is the sum of exp over the earlier rows of the same jjlv, and starts at 0 for each.
    // Rows with exp 10, 20 and 30 must have expall 0, 10 and 30. This needs the rows of one jjlv
    // to stand together and in order.
    if (l.jjlv != grade) begins = 0;
    grade = l.jjlv;
    ASSERT_EQ(l.expall, begins) << l.id;
    begins = l.expall + l.exp;
  }
}

// So that the forge gains by eating it, and its level is the one that a shop shows.
TEST_F(Content, FreshPiecesBringExperienceOfTheFirstLevel) {
  for (const EquipStart& piece : CfgMgr::getEquipSoulIdsInfo()) {
    if (ItemId(piece.id).isSoul()) continue;
    // The id of a level's row is grade * 100 + level, so a piece of grade 3 is held against row
    // 301. Its experience must be above 0, and even the highest draw must stay below what that
    // level needs.
    const EquipLevel* first = CfgMgr::getEquipLevelUpInfo().find(piece.grade.low * 100 + 1);
    ASSERT_TRUE(first) << piece.id;
    ASSERT_GT(piece.exp.low, 0) << piece.id;
    ASSERT_LT(double(piece.exp.high), first->exp) << piece.id;
  }
}

TEST_F(Content, TheNovelHasATextForEachTitle) {
  const auto titles = NovelCfg::t_chapterName();
  ASSERT_EQ(titles.size(), 27u);
  // The title before the wide colon must count as the last of 27, so the list is in step with the
  // chapters, which are numbered from 1.
  EXPECT_EQ(titles[26].substr(0, titles[26].find("：")), "第二十七章");
  for (int n = 1; n <= 27; n++) EXPECT_GT(NovelCfg::chapter(n).size(), 2u) << n;
}

TEST_F(Content, TheTavernOpensTheThirdChapterAndPaysInMoneyOnce) {
  constexpr int kStoryWaits = 6;
  bool isOpened = false;
  for (const PubEventOptions& event : CfgMgr::getPubEventDescInfo()) {
    const PubEvent* row = CfgMgr::getPubEventInfo().find(event.id);
    ASSERT_TRUE(row) << event.id;
    bool waits = false;
    // A condition has the shape of a reward, but its id is a key into the table of conditions,
    // where the type is found.
    for (const Reward& c : row->condition) {
      const PubEventCondition* condition = CfgMgr::getPubEventConditionInfo().find(c.id);
      waits |= condition && condition->type == kStoryWaits;
    }
    for (const PubEventOption& option : event.options) {
      // One option in the whole table is enough, but it must belong to an event with the waiting
      // condition and unlock stage 1 of chapter 3.
      for (const Reward& stage : option.unlock_lvl)
        isOpened |= waits && stage.id.text() == "3" && stage.num == 1;
      // An option that gives 92000 must name a condition to lose; other gifts are free of this
      // rule.
      for (const Reward& gift : option.gift)
        EXPECT_TRUE(gift.id.text() != "92000" || option.lose_condition_id != 0) << event.id;
    }
  }
  EXPECT_TRUE(isOpened);
}

TEST_F(Content, EveryRewardForFameCanBeEarned) {
  // Adds up the points of all deeds: a reward that asks for more than this sum could not be
  // reached even by someone who has done everything.
  double points = 0;
  for (const AchievementInfo& deed : CfgMgr::getAchievement()) points += deed.value;
  for (const AchievementReward& reward : CfgMgr::getAchievementReward()) EXPECT_LE(reward.value, points);
}

TEST_F(Content, StagesCanBeWon) {
  for (const Stage& stage : CfgMgr::getStage()) {
    // The first two digits are the chapter and the rest the number: "0312" is stage 12 of chapter
    // 3.
    const int chapter = std::stoi(stage.id.substr(0, 2)), number = std::stoi(stage.id.substr(2));
    const auto map = CfgMgr::getScene(chapter, number);
    ASSERT_TRUE(map) << stage.id;
    int foes = 0;
    for (const MapArea& area : map->enemy) {
      const EnemyNode* node = CfgMgr::getEnemyNodeInfo().find(area.id);
      // An area whose id isn't in the table of enemy nodes brings no foes, and its place isn't
      // checked either.
      if (!node) continue;
      for (const auto& wave : node->data)
        for (const auto& group : wave) foes += group.count;
      EXPECT_LT(area.pos.x, map->size.width - 400) << stage.id << ": a trigger too near to the end";
    }
    EXPECT_GT(foes, 0) << stage.id;
  }
}

// The atlas says how high each can rise. What only the first steps give isn't enough: she may have melted it.
TEST_F(Content, EveryPieceOfTheAtlasCanBeFound) {
  std::map<ItemId, int> found;  // model to the highest grade of its pieces
  // Keeps for each model the highest pjlimit among its pieces. Things that aren't equipment, or
  // aren't in the table, are passed over.
  const auto note = [&](const ItemId& id) {
    const EquipStart* piece = id.isEquip() ? CfgMgr::getEquipSoulIdsInfo().find(id.text()) : nullptr;
    if (piece) found[id.base()] = std::max(found[id.base()], piece->pjlimit);
  };
  // Compared as text, not as a number: "50612" comes before "507", while "50701" comes after it
  // and is left out. Lists that don't start with 5 aren't bound to a chapter and count in full.
  const std::string closed = "507";  // the chapters from here on
  for (const auto* drops : {&CfgMgr::getRewardStoryModeMonster1(), &CfgMgr::getRewardStoryModeMonster2(),
                            &CfgMgr::getRewardTower(), &CfgMgr::getRewardJJC(),
                            &CfgMgr::getRewardTreasureMap(), &CfgMgr::getRewardTimeLimitMap()})
    for (const DropList& list : *drops)
      for (const Drop& drop : list.rows)
        if (!list.id.starts_with('5') || list.id < closed) note(drop.id);
  for (int level = 1; level <= 5; ++level)
    for (const LotteryPool& pool : CfgMgr::getLotteryConfig(level))
      for (const LotteryRow& prize : pool.rows) note(prize.itemid);
  for (const Goods& goods : CfgMgr::getShopPage(2, 6)->goods)
    for (const Reward& item : goods.items) note(item.id);
  for (const Goods& sale : CfgMgr::getShopPage(1, 22)->goods)
    for (const Reward& item : sale.gift_perday_data) note(item.id);
  for (const LoginPrize& day : CfgMgr::getLoginprizecfg())
    for (const Reward& item : day.gift_content) note(item.id);
  for (const Equip& model : CfgMgr::getEquipInfo()) {
    if (model.id[0] == '3') continue;  // souls
    const EquipModel* row = CfgMgr::getEquipModelAttr().find(model.id);
    // Must match exactly: a model that nothing gives stands at 0 and fails, and so does one that
    // can be found higher than the atlas says. Models without a row of their own are held to 7.
    EXPECT_EQ(found[model.id], row ? row->jpmax : 7) << model.name;
  }
}

// A stage's page shows what its foes drop, and what its boss does.
TEST_F(Content, SpoilsOfABossArePromisedWhereOneComes) {
  for (const Stage& stage : CfgMgr::getStage()) {
    const auto map = CfgMgr::getScene(std::stoi(stage.id.substr(0, 2)), std::stoi(stage.id.substr(2)));
    ASSERT_TRUE(map) << stage.id;
    bool hasBoss = false;
    for (const MapArea& area : map->enemy)
      if (const EnemyNode* node = CfgMgr::getEnemyNodeInfo().find(area.id))
        for (const auto& wave : node->data)
          for (const auto& group : wave) {
            const Enemy* foe = CfgMgr::getEnemyInfo().find(group.id);
            // Type 3 marks a boss; one in any wave of any area is enough.
            hasBoss |= foe && foe->type == 3;
          }
    // Holds both ways: a boss without a list of spoils fails, and so does a list for a stage
    // without a boss. The list's id is a 5 before the stage's, so "0312" has "50312".
    EXPECT_EQ(hasBoss, CfgMgr::getRewardStoryModeMonster2().find("5" + stage.id) != nullptr) << stage.id;
  }
}

}  // namespace
}  // namespace game
