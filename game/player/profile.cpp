/*
 * Reads and changes titles, prize marks, best scores and rename counts in the save record, and
 * keeps what one battle collects in a static beside it. Setters such as setCurFlag change the
 * record in memory and leave saving to others, while sureRename, addRenameTimes and getVipLevel
 * save at once. The music switch is kept in the engine's store, apart from the record.
 */
#include "game/player/profile.h"

#include <algorithm>

#include "engine/base/clock.h"
#include "engine/system/store.h"
#include "game/core/gametime.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/stages.h"
#include "game/core/tables/tasks.h"
#include "game/player/vip.h"

namespace game::GameDataMgr {
namespace {

// What one run or one battle collects; nothing of it is saved with the record.
struct Collected {
  Counters grand;
  engine::Value bullets = engine::Value::list();
  std::string bulletScreen = "mainenter";
  Rewards treasureMap, timeLimit;
};

Collected& collected() {
  static Collected collected;
  return collected;
}

// The index counts from 1. With seven flags, 7 marks the last one, while 0 and 8 change nothing.
void claim(auto& flags, int index) {
  if (index >= 1 && size_t(index) <= flags.size()) flags[size_t(index - 1)] = 1;
}

}  // namespace

const std::vector<TitlePart::Title>& getFlags(const SaveRecord& userdata) { return userdata.flagInfo; }

void addFlag(std::string_view name, int level) {
  auto& titles = record().flagInfo;
  // The name alone tells titles apart, so adding a known title with another level keeps the old
  // level.
  if (std::ranges::find(titles, name, &TitlePart::Title::name) == titles.end())
    titles.push_back({level, std::string(name)});
}

std::string getCurFlag(const SaveRecord& userdata) { return userdata.curFlagName; }
std::string getFlagText(const SaveRecord& userdata) {
  const std::string& title = userdata.curFlagName;
  // A new record's title counts as none, just like an empty one.
  return title.empty() || title == SaveRecord().curFlagName ? "暂无称号" : title;
}
int getCurFlagLevel(const SaveRecord& userdata) { return userdata.curFlagLevel; }

void setCurFlag(std::string_view name, int level) {
  record().curFlagName = name;
  record().curFlagLevel = level;
}

engine::Color getFlagColorByLevel(int level) {
  static constexpr engine::Color colors[] = {{60, 60, 60},   {0, 255, 0},   {0, 0, 255}, {169, 23, 210},
                                             {241, 100, 14}, {251, 221, 0}, {255, 0, 0}};
  // Seven colours serve levels 1 to 7; level 0, which setCurFlag sets by default, gives black.
  return level >= 1 && level <= 7 ? colors[level - 1] : engine::Color{0, 0, 0};
}

double getTimeStamp() { return Util::getCurTime(); }

void setTimeStamp(double seconds) {
  constexpr double kLatest = 4e9;  // more is no time in seconds
  // The default of 0 falls outside this range, so a call without a time leaves the clock alone.
  if (seconds > 0 && seconds < kLatest) engine::clock().correct(seconds);
}

const std::array<int, 7>& getStatusFightLevel() { return record().statusFightLevel; }
void setStatusFightLevelSure(int index) { claim(record().statusFightLevel, index); }

const std::vector<int>& getStatusAchieveValue() {
  auto& flags = record().statusAchieveValue;
  // The saved list follows the table as it grows and never shrinks: five saved flags and eight
  // rows give three new zeros.
  flags.resize(std::max(flags.size(), CfgMgr::getAchievementReward().size()));
  return flags;
}

void setStatusAchieveValueSure(int index) {
  // Called for its resizing: without it, claim would ignore an index beyond the saved flags.
  getStatusAchieveValue();
  claim(record().statusAchieveValue, index);
}

int getRemainsReSign() { return record().remainsReSign; }
void setRemainsReSign(int count) { record().remainsReSign = count; }

const Counters& getGrandCollectData() {
  // An empty map means that counting hasn't begun. Without row "101" it stays empty, and nothing
  // is counted.
  if (collected().grand.empty()) resetGrandCollectData();
  return collected().grand;
}

void addGrandCollectKeyData(std::string_view key, int64_t num) {
  getGrandCollectData();
  // Only keys named by the columns of row "101" are counted; others are dropped.
  if (const auto found = collected().grand.find(key); found != collected().grand.end()) found->second += num;
}

Counters& resetGrandCollectData() {
  collected().grand.clear();
  if (const StageGrade* row = CfgMgr::getGrandCfgInfo().find("101"))
    for (const std::string& key : row->columns) collected().grand[key] = 0;
  return collected().grand;
}

int64_t getPlayerScoreHigiestByLvl(int main, int sub) {
  // Chapter 2, stage 3 is kept under "23". The setter must build the same key, or scores are never
  // found.
  const auto found = record().scoreRecord.find(std::to_string(main * 10 + sub));
  return found == record().scoreRecord.end() ? 0 : found->second;
}

void setPlayerScoreHigiestByLvl(int main, int sub, int64_t score) {
  const auto [best, isFirst] = record().scoreRecord.try_emplace(std::to_string(main * 10 + sub), score);
  // A first score is stored as it is, and later ones can only raise it: 300 after 500 leaves 500.
  best->second = std::max(best->second, score);
}

engine::Value& getCurBulletData() { return collected().bullets; }
void setCurBulletData(engine::Value comments) { collected().bullets = std::move(comments); }
std::string getCurBulletScreenId() { return collected().bulletScreen; }
void setCurBulletScreenId(std::string_view id) { collected().bulletScreen = id; }
Rewards& getTreasureMapResultReward() { return collected().treasureMap; }
void resetTreasureMapResultReward() { collected().treasureMap.clear(); }
Rewards& getTimeLimitResultReward() { return collected().timeLimit; }
void resetTimeLimitResultReward() { collected().timeLimit.clear(); }

bool isRename() { return record().isRename; }

void sureRename() {
  record().isRename = true;
  save();
}

int getRenameTimes() { return record().renameTimes; }

void addRenameTimes() {
  ++record().renameTimes;
  save();
}

bool canRename() { return record().renameTimes < 2; }

int getVipLevel() {
  const int level = VipManager::getVipLv();  // keeps a copy in the record
  save();
  return level;
}

// A missing entry reads as "TRUE", so music plays until it is turned off.
bool isMusicOn() { return engine::store().text("GLOBALMUSIC", "TRUE") == "TRUE"; }

void setMusicOn(bool on) { engine::store().set("GLOBALMUSIC", on ? "TRUE" : "FALSE"); }

}  // namespace game::GameDataMgr
