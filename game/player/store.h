// The one record of the run, the counts that it holds outside the bag, and how it reaches the disk.
#pragma once
#include "game/player/record.h"

namespace game::GameDataMgr {

// There is one record object for the whole run. Loading replaces what is in it, so a reference to the record
// stays good; references to its parts do not.
SaveRecord& record();
void setRecord(SaveRecord loaded);

inline constexpr const char* ID_TQ = "91000";  // copper
inline constexpr const char* ID_YB = "92000";  // premium money
inline constexpr const char* ID_TL = "93000";  // stamina
inline constexpr const char* ID_DB = "94000";  // shop coin
inline constexpr const char* ID_HYD = "95000";
inline constexpr const char* ID_GX = "96000";  // honour
inline constexpr const char* ID_MC = "98001";  // wooden hammer
inline constexpr const char* ID_JC = "98002";  // golden hammer
inline constexpr const char* ID_FRIEND_GIFT = "99001";
inline constexpr const char* ID_FAMILY_GIFT = "99002";
inline constexpr const char* ID_LEVEL = "10001";
inline constexpr const char* ID_EXP = "10002";

// Puts the starting items into a record that has none.
void load();

// Counts never save by themselves; whoever changes them calls save once when all is done.
int64_t getItem(const ItemId& id, const SaveRecord& userdata = record());
int64_t setItem(const ItemId& id, int64_t num);
int64_t addItem(const ItemId& id, int64_t num = 1);
bool consumeItem(const ItemId& id, int64_t num = 1);  // all of it or nothing

// Marks the record as changed, which costs next to nothing. Does nothing before the tutorial is over: a
// player who leaves within it starts it again.
void save();
// Uploads the record at once; within the tutorial only when told so.
void saveNow(bool guidesave = false);
// For what was paid, redeemed, or won within the tutorial, and for a login: written before it returns and on
// its way to the service, whatever the tutorial says.
void savePaid();
// Called at the end of each frame: writes a marked record, at most once a second.
void writeWhenDue();
// Writes a marked record and the settings now: on going to the background and at exit.
void writeNow();

void tongji(std::string_view key, int64_t num);  // "rmb" also counts for the activities
int64_t getRmb(const SaveRecord& userdata = record());
Rewards getBaoshiDai(const Rewards& items);  // gem bags opened

}  // namespace game::GameDataMgr

namespace game::SaveManager {

// Loads the file of whoever has logged in (Util::setDataFileName). Without a good one the record stays.
bool initData();
// Makes a fresh or loaded record ready for play.
void upgradeData();

}  // namespace game::SaveManager
