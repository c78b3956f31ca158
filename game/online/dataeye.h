// What every feature reports about itself: events, levels, payments, and how far new players get.
#pragma once
#include <string_view>

#include "engine/base/value.h"
#include "game/core/reward.h"

namespace game::DataEye {

void eventStat(std::string_view event, const engine::Value& parameters = {});
// A step of the first hours, by its tag in "statnode.txt". Each device reports each step once, in rising
// order.
void remainsStat(std::string_view tag);
// The same for a stage, as "1_2". Later chapters than the first don't count.
void remainsStat(std::string_view tag, std::string_view stage);

// The account, as the shell's own statistics count it.
void login();
void logout();
void setLevel(int level);
void setAccountType(std::string_view type);

void levelBegin(std::string_view level);
void levelComplete(std::string_view level);
void levelFail(std::string_view level, std::string_view reason);
void levelExit(std::string_view level, std::string_view reason);

// Things and money. `from` is where they come from, `currency` "铜钱", "元宝" or "CNY".
void itemBuy(const Reward& item, double price, std::string_view currency, std::string_view from);
void itemGet(const Reward& item, std::string_view from);
void itemUse(const Reward& item);
void coinInit(int64_t balance, std::string_view currency);  // these three only write a line to the log
void coinGain(int64_t amount, std::string_view currency, int64_t balance, std::string_view from);
void coinLost(int64_t amount, std::string_view currency, int64_t balance, std::string_view from);

void paymentStart(std::string_view payCode);
void paymentSuccess(std::string_view order, std::string_view goods, double price);

}  // namespace game::DataEye
