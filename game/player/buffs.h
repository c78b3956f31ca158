// Buffs that the player carries from battle to battle, each for its own time. One that is over counts
// nowhere, whether or not somebody has let go of it yet.
#pragma once
#include "game/player/store.h"

namespace game {
struct Buff;
}

namespace game::PlayerBuffManager {

bool addBuff(std::string_view id);  // false when a better one refuses it
bool canAddBuff(std::string_view id);
bool removeBuff(std::string_view id);  // false when it didn't run
void removeAllBuff();
bool letGoOfEnded();  // true when there were any; whoever shows buffs asks once a second
std::map<std::string, BuffPart::Timed, std::less<>> getPlayerBuffData();  // those that run
std::optional<double> getPlayerBuffStartTime(std::string_view id);
std::optional<int64_t> getPlayerBuffRemainsTime(std::string_view id);  // whole seconds; 0 or less: it is over
const Buff* getBuffCfg(std::string_view id);
bool isVitFree();
int getVitLimtPlus();
int getDropRatioPlus();
int getOfferPrizePlus();
int getSMDbyVit();

}  // namespace game::PlayerBuffManager
