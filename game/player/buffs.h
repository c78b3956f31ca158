// Buffs that the player carries from battle to battle. One that ran out still counts until it is removed.
#pragma once
#include "game/player/store.h"

namespace game {
struct Buff;
}

namespace game::PlayerBuffManager {

bool addBuff(std::string_view id);  // false when a better one refuses it
bool canAddBuff(std::string_view id);
bool removeBuff(std::string_view id);
void removeAllBuff();
const std::map<std::string, BuffPart::Timed, std::less<>>& getPlayerBuffData();
std::optional<double> getPlayerBuffStartTime(std::string_view id);
std::optional<int64_t> getPlayerBuffRemainsTime(std::string_view id);  // below 0 once it ran out
const Buff* getBuffCfg(std::string_view id);
bool isVitFree();
int getVitLimtPlus();
int getDropRatioPlus();
int getOfferPrizePlus();
int getSMDbyVit();

}  // namespace game::PlayerBuffManager
