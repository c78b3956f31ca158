// Proves a table: that every row, sound, picture and function that it names exists, that lists are as long as
// their readers ask, and that no number is one with which the game would hang or crash. The rules are the
// lists of check_lists.h: a new column needs one line there.
#pragma once
#include <string>

#include "tools/content/rule.h"
#include "tools/content/table/expand.h"

namespace content {

void checkTable(Work& work, const std::string& file, const Filled& table);
// That everyone can play the animations that the tables ask of them.
void checkAnimations(Work& work, const Value& characters, const Value& enemies, const Value& skills);
void checkMap(Work& work, const Place& at, const Value& map);

}  // namespace content
