// Experience, levels and what they bring; the first seven days; likes, invitations, packs bought once.
#pragma once
#include <optional>

#include "game/player/store.h"

namespace game::PlayerDataManager {

int getPlayerLvl(const SaveRecord& userdata = GameDataMgr::record());
void setPlayerLvl(int lvl);
int64_t getPlayerExp();
void setPlayerExp(int64_t exp);
void addPlayerExp(int64_t exp);
double getLvlExp(int level);  // fills that level
bool isLvlUp(int64_t more);
void addExp(int64_t num);
void onExpAdd(int64_t num, int source = 1);
void lvlUp(int level);
double getMaxLife();
double getMaxMagic();
int64_t getMaxPower();
double getMaxEquip();

inline constexpr int Gift_STATE_UNREACH = 0, Gift_STATE_REACHED = 1, Gift_STATE_GOTTED = 2;
int getNewBieLoginGiftState(int day);
void setNewBieLoginGiftState(int day, int state);
std::optional<Rewards> takeNewBieLoginGift(int day);  // once, when the day is reached
int getNewBieLoginDays();
void addNewBieLoginDays(int num = 1);
void resetNewBieLoginDays();
void init();  // once for each entry into the game

const Texts& getThumbsUpData(std::string_view ranking);
void setThumbsUpData(std::string_view user, std::string_view ranking);
bool isInThumbsData(std::string_view user, std::string_view ranking);
bool isCanThumb(std::string_view ranking);
void resetThumbData();
void recordInviteStatusData(std::string_view user, int level);
int getInviteStatus(std::string_view user, int level);
void recordOnsaleStatus(std::string_view pack);
bool getOnsaleStatus(std::string_view pack);

}  // namespace game::PlayerDataManager
