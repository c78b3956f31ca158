// The game's own statistics. They never matter to the player: what can't be sent is lost. Events go to the
// web service, all else to an address of its own, and nowhere where the operators have set none.
#pragma once
#include <string>
#include <string_view>

#include "engine/base/value.h"
#include "game/core/itemid.h"

namespace game::StatUtil {

void userBaseStat();
void deviceStat();
void payStat(std::string_view goods, double price, std::string_view order);
void onlineStat();
void currencyStat(const ItemId& kind, int64_t before, int64_t change, std::string_view source);
void summaryStat(bool bought, const ItemId& kind, int64_t amount);
void doMyStatistic(std::string_view eventpoint);  // what a developer wants counted

void statEvent(std::string_view event, const engine::Value& data = {});

}  // namespace game::StatUtil
