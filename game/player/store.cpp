/*
 * Holds the one save record and the counts of items in its bag, and adds up statistics such as
 * money paid. Items are read and changed by id through the functions here; a count that was used
 * up stays in the bag as 0.
 */
#include "game/player/store.h"

#include <algorithm>

#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/items.h"
#include "game/player/activities.h"
#include "game/player/rewards.h"

namespace game::GameDataMgr {

SaveRecord& record() {
  static SaveRecord record;
  return record;
}

void load() {
  // Spent items keep their entry at 0, so a player who has used up everything doesn't get the
  // starting items again.
  if (!record().asset.empty()) return;
  for (const StartItem& start : CfgMgr::getInitData()) addItem(ItemId(start.id), start.num);
}

int64_t getItem(const ItemId& id, const SaveRecord& userdata) {
  const auto found = userdata.asset.find(id);
  return found == userdata.asset.end() ? 0 : found->second;
}

int64_t setItem(const ItemId& id, int64_t num) { return record().asset[id] = num; }

int64_t addItem(const ItemId& id, int64_t num) {
  const auto [held, isFirst] = record().asset.try_emplace(id, num);
  // A first entry of 1200 stays 1200, while 990 and 20 more of an equipment end at 999.
  if (isFirst) return num;  // the cap below holds for additions only
  held->second += num;
  if (id.isEquip()) held->second = std::min<int64_t>(held->second, 999);
  return held->second;
}

bool consumeItem(const ItemId& id, int64_t num) {
  const auto held = record().asset.find(id);
  // A negative number would add items and is refused. An id without an entry fails even for 0.
  if (held == record().asset.end() || num < 0 || num > held->second) return false;
  held->second -= num;
  return true;
}

void tongji(std::string_view key, int64_t num) {
  record().tongji[std::string(key)] += num;
  if (key == "rmb") {
    addAcvityTongji("acvityCharge", num);
    addAcvityTongji("DayCharge", num);
  }
  save();
}

int64_t getRmb(const SaveRecord& userdata) {
  const auto found = userdata.tongji.find("rmb");
  return found == userdata.tongji.end() ? 0 : found->second;
}

Rewards getBaoshiDai(const Rewards& items) {
  Rewards opened;
  for (const Reward& item : items) {
    if (item.id != ItemId("704010")) {
      opened.push_back(item);
      continue;
    }
    std::map<ItemId, int64_t> gems;
    // Each bag is drawn by itself and equal gems are joined: five bags may end as 3 of one and 2
    // of another.
    for (int64_t i = 0; i < item.num; ++i)
      if (const Rewards drawn = getRewards(9); !drawn.empty()) ++gems[drawn.front().id];
    for (const auto& [id, num] : gems) opened.push_back({id, num});
  }
  return opened;
}

}  // namespace game::GameDataMgr
