// Giving what was won, and drawing it from the reward tables.
#pragma once
#include "game/player/store.h"

namespace game::GameDataMgr {

struct GrantInfo {
  std::string source = "unkown", from = {};
  double price = 1;
  std::string currencyType = "铜钱";
};
// Each entry goes to the store that owns its kind: timed buffs, the bag, stamina, or the counts. Answers what
// was given, pieces under their full ids.
Rewards handleRewards(const Rewards& items, bool isbuy = false, const GrantInfo& info = {});

// The general table: 6 treasure box, 7 tower floor (`k` for another key), 8 random part of a gift pack, 9 gem
// bag.
Rewards getRewards(int type, std::string_view k = "");

struct DropRequest {
  // 1 monsters and 2 bosses of the story, 3 tower, 4 tournament, 5 bounty, 6 treasure map, 7 time-limited
  // map, 8 thief, 9 mystery merchant
  int index = 0;
  int main = 0, sub = 0;          // 1, 2
  int floor = 0;                  // 3
  int wintype = 0, winindex = 0;  // 4
  int rank = 0;                   // 4; drawn when it is open
  std::string id = {};            // 5 to 9
  int isboss = 0;                 // 6
};
Rewards getRewardsAll(const DropRequest& request);
// One draw of a row of such a table, by the same index.
Rewards drawRow(int index, std::string_view key, int isboss = 0);
// A floor of the tower gives more to whoever has paid for privileges.
Rewards withTowerBonus(Rewards rewards);

// Rolls against a chance in percent, as every reward table does.
bool chanceHits(double percent);

}  // namespace game::GameDataMgr
