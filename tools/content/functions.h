// The names under which the game's code offers functions to its tables, by family.
#pragma once
#include <map>
#include <string_view>

namespace content {

const std::map<std::string_view, std::string_view>& functionNames();  // names parted by blanks

}  // namespace content
