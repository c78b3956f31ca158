/*
 * Draws prizes by weight from the lottery's tables, and fortunes from another. strike draws first
 * and then puts cost, room and prizes into one transaction, so a refusal gives nothing of what was
 * drawn. drawPrize rolls once for the zone and once for the prize in it.
 */
#include "game/player/lottery.h"

#include <algorithm>

#include "engine/base/random.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/rewards.h"
#include "game/player/playerlevel.h"

namespace game::Lottery {
namespace {

constexpr int kJump = 1, kGoldenPrizes = 10;

struct Zone {
  bool exists = false;
  double jump = 0, total = 0;
  std::vector<const LotteryRow*> prizes;
};

Zone zoneOf(const LotteryPool& pool, int number) {
  Zone zone;
  for (const LotteryRow& entry : pool.rows) {
    if (entry.zone != number) continue;
    zone.exists = true;
    if (entry.type == kJump) {
      zone.jump = entry.per;
    } else if (entry.per > 0) {
      zone.prizes.push_back(&entry);
      zone.total += entry.per;
    }
  }
  return zone;
}

}  // namespace

// Level 19 uses table 1, level 20 table 2, and from 80 on it stays at 5.
int table() { return std::min(5, PlayerDataManager::getPlayerLvl() / 20 + 1); }

Rewards drawPrize(int table, std::string_view pool) {
  const LotteryPool* row = CfgMgr::getLotteryConfig(table).find(pool);
  if (!row) return {};
  const double luck = engine::dice().real() * 100;
  Zone chosen;
  // Zones must be numbered from 1 without a gap, for the first missing number ends the search.
  for (int number = 1;; ++number) {
    Zone zone = zoneOf(*row, number);
    if (!zone.exists) break;
    if (zone.prizes.empty()) continue;
    chosen = std::move(zone);
    // jump is the chance in percent to pass the zone over, with one roll for all zones: luck 50
    // passes a zone with 90 and stops at one with 30.
    if (luck >= chosen.jump) break;  // else it is passed over, unless it is the last one
  }
  double point = engine::dice().real() * chosen.total;
  for (const LotteryRow* prize : chosen.prizes) {
    // With weights 20, 30 and 50, a point of 35 leaves 15 after the first and takes the second.
    // The last prize catches what rounding leaves over.
    if (point < prize->per || prize == chosen.prizes.back()) return {{prize->itemid, prize->itemnum}};
    point -= prize->per;
  }
  return {};
}

Transaction::Outcome strike(bool golden) {
  Rewards prizes;
  for (int i = 0; i < (golden ? kGoldenPrizes : 1); ++i)
    for (const Reward& prize : drawPrize(table(), golden && i == 0 ? "2" : "1")) prizes.push_back(prize);
  return Transaction("lottery")
      .need(!prizes.empty(), "没有奖品")
      .room(golden ? kGoldenPrizes : 1)
      .cost(golden ? GameDataMgr::ID_JC : GameDataMgr::ID_MC, 1)
      .count(Deed::Drawn)
      .give(prizes)
      .commit();
}

Reward fortune(std::string_view kind) {
  const Divination* row = CfgMgr::getDivinationConfig().find(kind);
  if (!row || row->rows.empty()) return {};
  double point =
      double(engine::dice().whole(1, std::max<int64_t>(1, int64_t(row->rows.front().totoalweight))));
  for (const DivinationRow& entry : row->rows) {
    // The point starts at 1, hence <= here where drawPrize has <: with weights 3 and 5, a point of
    // 3 still takes the first.
    if (point <= entry.weight) return {entry.itemid, entry.itemnum};
    point -= entry.weight;
  }
  return {};
}

}  // namespace game::Lottery
