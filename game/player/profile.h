// Titles, records and marks of the player, and what one battle collects.
#pragma once
#include "engine/base/geometry.h"
#include "game/player/store.h"

namespace game::GameDataMgr {

// The default argument reads the player's own record; the same call can read another one.
const std::vector<TitlePart::Title>& getFlags(const SaveRecord& userdata = record());
void addFlag(std::string_view name, int level = 1);
std::string getFlagText(const SaveRecord& userdata = record());  // for reading: says so when there is none
std::string getCurFlag(const SaveRecord& userdata = record());
int getCurFlagLevel(const SaveRecord& userdata = record());
void setCurFlag(std::string_view name, int level = 0);
engine::Color getFlagColorByLevel(int level);

double getTimeStamp();
void setTimeStamp(double seconds = 0);  // the service's time; 0 when it told none

const std::array<int, 7>& getStatusFightLevel();
void setStatusFightLevelSure(int index);  // from 1
// Has at least as many entries as the reward table has rows. Reading may lengthen the list in the
// record, so don't keep iterators across calls.
const std::vector<int>& getStatusAchieveValue();
void setStatusAchieveValueSure(int index);
int getRemainsReSign();
void setRemainsReSign(int count);

const Counters& getGrandCollectData();
void addGrandCollectKeyData(std::string_view key, int64_t num);
// Sets the counters back to zero and returns the live map, not a copy.
Counters& resetGrandCollectData();

int64_t getPlayerScoreHigiestByLvl(int main, int sub);
void setPlayerScoreHigiestByLvl(int main, int sub, int64_t score);

// Changes made through this reference stay until the value is replaced.
engine::Value& getCurBulletData();
void setCurBulletData(engine::Value comments);
std::string getCurBulletScreenId();
void setCurBulletScreenId(std::string_view id);
// What is added through the reference stays until the reset below, so one battle's rewards run
// into the next without it.
Rewards& getTreasureMapResultReward();
void resetTreasureMapResultReward();
Rewards& getTimeLimitResultReward();
void resetTimeLimitResultReward();

bool isRename();
void sureRename();
int getRenameTimes();
void addRenameTimes();
// Holds at a count of 0 or 1; isRename has no part in it.
bool canRename();
// Not a plain read: it saves the record too.
int getVipLevel();
bool isMusicOn();
void setMusicOn(bool on);

}  // namespace game::GameDataMgr
