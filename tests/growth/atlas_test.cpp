// The atlas tells where each piece is found: whoever goes there must be able to find it.
#include <map>
#include <set>

#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/items.h"
#include "game/core/tables/rewards.h"
#include "tests/ui/fixture.h"

namespace game {
namespace {

// The table of pieces names one source per row, and the drop tables of that source must really
// hold the piece.
TEST_F(UiTest, TheAtlasNamesPlacesThatHaveThePiece) {
  CfgMgr::clear();
  // The values run from 2 to 6 and are compared directly with dropfromid, so their order is part
  // of the check.
  enum Source { kStory = 2, kTower, kArena, kMaps, kTrials };
  std::map<int, std::set<ItemId>> found;
  // A row with a chance of zero is no find, so it is left out.
  const auto note = [&](Source source, const Table<DropList>& table) {
    for (const DropList& list : table)
      for (const Drop& drop : list.rows)
        if (drop.id.isPiece() && drop.per > 0) found[source].insert(drop.id.base());
  };
  note(kStory, CfgMgr::getRewardStoryModeMonster1());
  note(kStory, CfgMgr::getRewardStoryModeMonster2());
  note(kTower, CfgMgr::getRewardTower());
  note(kArena, CfgMgr::getRewardJJC());
  note(kMaps, CfgMgr::getRewardTreasureMap());
  note(kTrials, CfgMgr::getRewardTimeLimitMap());
  int told = 0;
  for (const Equip& row : CfgMgr::getEquipInfo()) {
    if (row.dropfromid < kStory || row.dropfromid > kTrials) continue;
    ++told;
    EXPECT_TRUE(found[row.dropfromid].contains(ItemId(row.id).base())) << row.name << " " << row.dropfromid;
  }
  // Without this a table that came out empty would pass, as the loop would have checked nothing.
  EXPECT_GT(told, 40);
  CfgMgr::clear();
}

}  // namespace
}  // namespace game
