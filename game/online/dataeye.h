// What every feature reports about itself: events, levels, payments, and how far new players get.
#pragma once
#include <string_view>

#include "engine/base/value.h"

namespace game::DataEye {

void eventStat(std::string_view event, const engine::Value& parameters = {});
// A step of the first hours, by its tag in "statnode.txt". Each device reports each step once, in rising
// order.
void remainsStat(std::string_view tag);

void levelBegin(std::string_view level);
void levelComplete(std::string_view level);
void levelFail(std::string_view level, std::string_view reason);
void levelExit(std::string_view level, std::string_view reason);
void paymentSuccess(std::string_view order, std::string_view goods, double price);

}  // namespace game::DataEye
