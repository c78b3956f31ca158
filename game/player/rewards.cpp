/*
 * Draws rewards from the configured tables and grants them through a Transaction. There are two
 * ways to draw: getRewards reads the general table with its fixed keys, while getRewardsAll builds
 * a key from the request and passes it to drawRow, which reads the table of that index. In both,
 * rows of type 1 are certain, those of type 2 compete by weight and those of type 3 roll on their
 * own. Drawing gives the player nothing yet; that happens in handleRewards, so a draw can be shown
 * or merged first.
 */
#include "game/player/rewards.h"

#include <algorithm>
#include <cmath>
#include <cstdio>

#include "engine/base/log.h"
#include "engine/base/random.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/items.h"
#include "game/core/tables/rewards.h"
#include "game/core/texts.h"
#include "game/player/bag.h"
#include "game/player/buffs.h"
#include "game/player/clothes.h"
#include "game/player/competition.h"
#include "game/player/tower.h"
#include "game/player/transaction.h"
#include "game/player/vip.h"

namespace game::GameDataMgr {
namespace {

// Bounds the redraws in pick(). A single row of weight 1 can only roll 0 or 1, both edges, and
// would otherwise loop forever.
constexpr int kMostTries = 1000;

std::string format(const char* pattern, int a, int b = 0) {
  char text[32];
  std::snprintf(text, sizeof text, pattern, a, b);
  return text;
}

// Bag entries are compared by their drop id, because pieces are kept under fuller ids than the
// tables use.
bool ownsPieceOf(const ItemId& drop) {
  return std::ranges::any_of(PackageDataManager::getPackge(),
                             [&](const auto& entry) { return entry.first.drop() == drop; });
}

// Any kind of equipment that the player lacks; nothing when it hit one that he has.
std::optional<Reward> randomEquipment() {
  static constexpr std::string_view excluded = "1001";
  // Candidates are gathered first and one is rolled afterwards, so each has the same chance.
  std::vector<ItemId> choice;
  for (const EquipStart& row : CfgMgr::getEquipSoulIdsInfo())
    if (ItemId id(row.id); id.isEquip() && !getIsDecorationSet(id, excluded)) choice.push_back(std::move(id));
  if (choice.empty()) return std::nullopt;
  const ItemId& id = choice[size_t(engine::dice().whole(0, int64_t(choice.size()) - 1))];
  // The callers treat this differently: pick() rolls again, while merge() gives nothing for that
  // row.
  if (ownsPieceOf(id)) return std::nullopt;
  return Reward{id, 1};
}

// One row's stretch on a line of summed weights, both ends excluded. Weights 30 and 70 give 0 to
// 30 and 30 to 100, so rolls 1 to 29 hit the first and 31 to 99 the second. The pointer leads into
// the table's rows and is used only during the draw.
struct Weighted {
  double start = 0, end = 0;
  const Drop* drop = nullptr;
};

// Picks from the weighted rows of the general table. A hit on an edge counts for nobody and is drawn again.
void pick(const std::vector<Weighted>& zone, int picks, Rewards& result) {
  if (zone.empty()) return;
  const int64_t total = int64_t(zone.back().end);
  for (int tries = 0; tries < kMostTries && picks > 0; ++tries) {
    const double r = double(engine::dice().whole(0, total));
    const auto hit = std::ranges::find_if(zone, [&](const Weighted& w) { return r > w.start && r < w.end; });
    // A miss costs a try but no pick; the same holds for equipment that came to nothing.
    if (hit == zone.end()) continue;
    std::optional<Reward> item = Reward{hit->drop->id, hit->drop->num.low};
    if (item->id == ItemId("-2")) item = randomEquipment();
    if (!item) continue;
    result.push_back(*item);
    --picks;
  }
  if (picks > 0) engine::logWarning("a draw ended before its last pick");
}

// An unknown index yields null, which drawRow answers with no rewards.
const Table<DropList>* tableOf(int index) {
  switch (index) {
    case 1:
      return &CfgMgr::getRewardStoryModeMonster1();
    case 2:
      return &CfgMgr::getRewardStoryModeMonster2();
    case 3:
      return &CfgMgr::getRewardTower();
    case 4:
      return &CfgMgr::getRewardJJC();
    case 5:
      return &CfgMgr::getRewardOffer();
    case 6:
      return &CfgMgr::getRewardTreasureMap();
    case 7:
      return &CfgMgr::getRewardTimeLimitMap();
    case 8:
      return &CfgMgr::getShentouDrop();
    case 9:
      return &CfgMgr::getRewardShenmi();
    default:
      return nullptr;
  }
}

// An empty key means no reward for this result. Examples: wintype 2 with winindex 2 gives
// "810012", and wintype 3 with rank 3 gives "81003".
std::string arenaKey(const DropRequest& request) {
  if (request.wintype == 1) return "810010";
  if (request.wintype == 2 && request.winindex >= 1 && request.winindex <= 3)
    return format("81001%d", request.winindex);
  if (request.wintype != 3) return "";
  if (getCompetitionMode() == 3) return "810010";
  const int rank = request.rank ? request.rank : getRank();
  // Building the key has this side effect, so ask for a rank 1 standing once per championship.
  if (rank == 1) addChampionCount();
  return format("8100%d", rank);
}

// Stage 2-7 becomes "50207" and floor 12 becomes "100012". The other tables take the id as it is,
// and an empty id draws nothing.
std::string keyOf(const DropRequest& request) {
  switch (request.index) {
    case 1:
    case 2:
      return format("5%02d%02d", request.main, request.sub);
    case 3:
      return std::to_string(100000 + request.floor);
    case 4:
      return arenaKey(request);
    default:
      return request.id;
  }
}

void merge(Rewards& result, const Drop& drop, int64_t bonus) {
  // The bonus is added after the roll: a roll of 10 with a bonus of 5 gives 15.
  int64_t num = engine::dice().whole(drop.num.low, drop.num.high) + bonus;
  if (num <= 0 || drop.id.empty()) return;
  std::optional<Reward> item = Reward{drop.id, num};
  // Random equipment replaces the whole reward, so it counts 1 whatever number was rolled.
  if (drop.id == ItemId("-2")) item = randomEquipment();
  if (item) combineRewards(result, {*item});
}

}  // namespace

Rewards handleRewards(const Rewards& items, bool isbuy, const GrantInfo& info) {
  Transaction grant(info.source, info.from);
  grant.give(items);
  // Price and currency matter only for a purchase; otherwise those fields of info are ignored.
  if (isbuy) grant.bought(info.price, info.currencyType);
  return grant.commit().got;
}

bool chanceHits(double percent) {
  const int64_t scale = Util::getFloat2IntRate(percent);
  // The percentage is scaled up so that its fraction survives a whole-number roll. With a scale of
  // 10, 12.5 percent rolls 0 to 1000 and hits below 125. A chance of 0 never hits.
  return scale > 0 && double(engine::dice().whole(0, 100 * scale)) < percent * double(scale);
}

Rewards getRewards(int type, std::string_view k) {
  std::string key(k);
  // Types 6, 8 and 9 overrule whatever key was passed; type 7 falls back to the current floor only
  // when none was.
  if (type == 6) key = "10000";
  if (type == 7 && key.empty()) key = format("100%03d", getTowerLevel());
  if (type == 8) key = "604009";
  if (type == 9) key = "704010";

  Rewards result;
  const DropList* list = CfgMgr::getReward().find(key);
  if (!list) return result;
  std::vector<Weighted> zone;
  for (const Drop& drop : list->rows) {
    if (drop.type == 1) {
      result.push_back({drop.id, drop.num.low});
    } else if (drop.type == 2 && drop.zone == 0) {
      const double start = zone.empty() ? 0 : zone.back().end;
      // Each stretch begins where the last one ended, which pick() needs to take the last end as
      // the total.
      zone.push_back({start, start + drop.per, &drop});
    } else if (drop.type == 3 && chanceHits(drop.per) && !(type == 7 && getItem(drop.id) > 0)) {
      result.push_back({drop.id, drop.num.low});
    }
  }
  pick(zone, type == 8 ? 3 : 1, result);
  return type == 7 ? withTowerBonus(std::move(result)) : result;
}

Rewards getRewardsAll(const DropRequest& request) {
  const std::string key = keyOf(request);
  return key.empty() ? Rewards{} : drawRow(request.index, key, request.isboss);
}

Rewards withTowerBonus(Rewards rewards) {
  // Multiplied before the division to keep the precision of whole numbers: 5 with a bonus of 20
  // gives 600 / 100 = 6, while 3 gives 360 / 100 and stays 3.
  for (Reward& item : rewards) item.num = item.num * (100 + VipManager::getTowerDrop()) / 100;
  return rewards;
}

Rewards drawRow(int index, std::string_view key, int isboss) {
  Rewards result;
  const Table<DropList>* table = tableOf(index);
  const DropList* list = table ? table->find(key) : nullptr;
  if (!list) return result;

  const bool hasZones = index == 1 || index == 2 || index == 8;
  // Tables 1, 2 and 8 make a separate draw in each of zones 1 to 3, so they can yield up to three
  // weighted drops; the others draw once, in zone 0.
  const int firstZone = hasZones ? 1 : 0, lastZone = hasZones ? 3 : 0;
  // Only treasure maps split their rows by the boss flag; elsewhere it is ignored.
  const auto counts = [&](const Drop& drop) { return index != 6 || drop.boss == isboss; };
  const auto take = [&](const Drop& drop) {
    const bool isHonour = index == 5 && drop.id == ItemId(ID_GX);
    merge(result, drop, isHonour ? PlayerBuffManager::getOfferPrizePlus() : 0);
  };

  for (const Drop& drop : list->rows)
    if (drop.type == 1 && counts(drop)) take(drop);
  for (int zone = firstZone; zone <= lastZone; ++zone) {
    std::vector<const Drop*> drops;
    double total = 0;
    for (const Drop& drop : list->rows)
      if (drop.type == 2 && drop.zone == zone && counts(drop)) {
        drops.push_back(&drop);
        total += drop.per;
      }
    double r = double(engine::dice().whole(0, int64_t(total)));  // the total itself hits nothing
    for (const Drop* drop : drops) {
      // Walks down the weights: with 30 and 70, a roll of 30 fails the first row, becomes 0 and
      // hits the second. Unlike in pick(), an inner edge belongs to the next row.
      if (r < drop->per) {
        take(*drop);
        break;
      }
      r -= drop->per;
    }
  }
  for (const Drop& drop : list->rows)
    if (drop.type == 3 && counts(drop) && chanceHits(drop.per)) take(drop);
  return result;
}

}  // namespace game::GameDataMgr
