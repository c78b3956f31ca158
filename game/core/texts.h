// Small helpers for texts, ids and numbers that have no better home.
#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/geometry.h"

namespace game::Util {

std::vector<std::string> split(std::string_view text, std::string_view separators);  // non-empty pieces
std::vector<std::string> splitWidthEmpty(std::string_view text, std::string_view separator);  // all pieces
std::string trim(std::string_view text);
std::string stringsub(std::string_view text,
                      int width);  // the shortest prefix whose display width reaches it
// What other players wrote, to be shown: one line, without what would turn or hide its neighbours.
std::string oneLine(std::string_view text, size_t most = 60);  // characters
std::string getCNNumber(int64_t n);                  // 1 to 999 in Chinese numerals; others in digits
std::string getNameFromPath(std::string_view path);  // "ui/icons/a.png" gives "a.png"

// Accounts and devices are named by these, so the characters come from the system's secure source.
std::string genID(int length = 32);

double randomF(double n, double m);
// The smallest power of ten that makes a chance a whole number; 0 for a chance that never comes true.
int64_t getFloat2IntRate(double chance);
double adjustAngle0To360(double degrees);
double calcAngle(engine::Vec2 a, engine::Vec2 b);  // counter-clockwise from the right, [0, 360)

}  // namespace game::Util
