/*
 * Decides which features the player's progress in the story has opened, remembers which of them
 * were announced, and counts days since registration and last login. getJhUnlockInfo finds a tag's
 * row in the unlock table and compares its stage with the last one cleared; checkJnUnLockShow uses
 * that to announce new modes.
 */
#include "game/player/unlocks.h"

#include <algorithm>
#include <cmath>

#include "game/core/gametime.h"
#include "game/core/switches.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/stages.h"
#include "game/player/ports.h"
#include "game/player/stages.h"

namespace game::GameDataMgr {
namespace {

struct Feature {
  std::string_view tag;
  int row;
};

constexpr Feature kFeatures[] = {
    {"JIUGUAN", 14},      {"WDH", 26},          {"XUANSHANG", 22},  {"QHT", 23},         {"QHT_SD", 24},
    {"CBG", 25},          {"sl_jinyan", 21},    {"sl_jinyan2", 28}, {"sl_jinyan3", 34},  {"sl_tongqian", 20},
    {"sl_tongqian2", 30}, {"sl_tongqian3", 33}, {"sl_cailiao", 19}, {"sl_cailiao2", 29}, {"sl_cailiao3", 32},
    {"sl_qihun", 27},     {"sl_qihun2", 31},    {"sl_qihun3", 35},
};

// A time that was never set starts now and is saved at once, which is why it is taken by
// reference; the first call then gives 0.
int64_t daysSince(double& since) {
  const double now = Util::getCurTime();
  if (since <= 0) {
    since = std::floor(now);
    save();
  }
  return Util::getDayCounts(now) - Util::getDayCounts(since);
}

}  // namespace

JhUnlock getJhUnlockInfo(std::string_view tag) {
  const auto* feature = std::ranges::find(kFeatures, tag, &Feature::tag);
  // A tag that is not in the list above is treated as row 1.
  const Unlock* row = CfgMgr::getUnlockCfg().find(feature == std::end(kFeatures) ? 1 : feature->row);
  const bool isOpen = switches().DEBUG_USER || !row;
  const int main = isOpen ? 0 : row->main, sub = isOpen ? 0 : row->sub;
  // Features open with the story, whichever mode is being played.
  const std::string newest = StageMgr::getNewestStage(true);
  // The newest stage is still to be cleared, hence the 1 taken off: newest 3-5 means cleared up to
  // 3-4, so a feature at 3-4 is open and one at 3-5 is locked.
  const int clearedMain = StageMgr::getMainByKey(newest), clearedSub = StageMgr::getSubByKey(newest) - 1;
  return {clearedMain < main || (clearedMain == main && clearedSub < sub),
          "通关" + std::to_string(main) + "-" + std::to_string(sub) + "解锁"};
}

const Unlock* getUnlockInfoByLvl(int main, int sub) {
  for (const Unlock& row : CfgMgr::getUnlockCfg())
    if (row.main == main && row.sub == sub && !row.icon.empty()) return &row;
  return nullptr;
}

void setJhUnlockHasShow(std::string_view tag, int state) {
  record().JhUnlockShowData[std::string(tag)] = state;
  save();
}

bool getJhUnlockHasShow(std::string_view tag) {
  const auto found = record().JhUnlockShowData.find(tag);
  return found != record().JhUnlockShowData.end() && found->second == 1;
}

// A mode that is still locked gets no mark, so a later call can announce it once it opens.
void checkJnUnLockShow() {
  for (const char* tag : {"WDH", "XUANSHANG", "QHT"}) {
    if (getJhUnlockInfo(tag).isLock || getJhUnlockHasShow(tag)) continue;
    engine::Value data;
    data.set("jhTag", tag);
    ports().ui->pushLvlUpDialog(kNewMode, data);
    setJhUnlockHasShow(tag);
  }
}

// The lower bounds also catch a clock that stands before the saved time, where the difference is
// negative.
int getLoginDays() { return int(std::max<int64_t>(daysSince(record().registTime), 1)); }
int getLoginElapseDays() { return int(std::max<int64_t>(daysSince(record().lastLoginTime), 0)); }

}  // namespace game::GameDataMgr
