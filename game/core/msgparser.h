// Keeps words that others should not have to read out of names and messages. A text that comes back changed
// is refused.
#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace game::MsgParser {

// Every listed word masked, one "*" a character; at one place the longest word wins.
std::string getString(std::string_view text);
bool isClean(std::string_view text);
void setWords(const std::vector<std::string>& words);  // instead of the game's list "words.txt"

}  // namespace game::MsgParser
