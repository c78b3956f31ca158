#include "game/player/lottery.h"

#include <algorithm>

#include "engine/base/random.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/rewards.h"
#include "game/player/playerlevel.h"

namespace game::Lottery {
namespace {

constexpr int kJump = 1, kGoldenPrizes = 10, kDrawn = 10017;

}  // namespace

int table() { return std::min(5, PlayerDataManager::getPlayerLvl() / 20 + 1); }

Rewards drawPrize(int table, std::string_view pool) {
  const LotteryPool* row = CfgMgr::getLotteryConfig(table).find(pool);
  if (!row) return {};
  const double luck = engine::dice().real() * 100;
  for (int zone = 1;; ++zone) {
    std::vector<const LotteryRow*> prizes;
    double jump = 0, total = 0;
    bool exists = false;
    for (const LotteryRow& entry : row->rows) {
      if (entry.zone != zone) continue;
      exists = true;
      if (entry.type == kJump) {
        jump = entry.per;
      } else {
        prizes.push_back(&entry);
        total += entry.per;
      }
    }
    if (!exists) return {};
    if (luck < jump) continue;
    double point = engine::dice().real() * total;
    for (const LotteryRow* prize : prizes) {
      if (point < prize->per) return {{prize->itemid, prize->itemnum}};
      point -= prize->per;
    }
  }
}

Transaction::Outcome strike(bool golden) {
  Rewards prizes;
  for (int i = 0; i < (golden ? kGoldenPrizes : 1); ++i)
    for (const Reward& prize : drawPrize(table(), golden && i == 0 ? "2" : "1")) prizes.push_back(prize);
  return Transaction("lottery")
      .room(golden ? kGoldenPrizes : 1)
      .cost(golden ? GameDataMgr::ID_JC : GameDataMgr::ID_MC, 1)
      .count(kDrawn)
      .give(prizes)
      .commit();
}

Reward fortune(std::string_view kind) {
  const Divination* row = CfgMgr::getDivinationConfig().find(kind);
  if (!row || row->rows.empty()) return {};
  double point =
      double(engine::dice().whole(1, std::max<int64_t>(1, int64_t(row->rows.front().totoalweight))));
  for (const DivinationRow& entry : row->rows) {
    if (point <= entry.weight) return {entry.itemid, entry.itemnum};
    point -= entry.weight;
  }
  return {};
}

}  // namespace game::Lottery
