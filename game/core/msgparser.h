// Keeps words that others should not have to read out of names and messages. A text that comes back changed
// is refused.
#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace game::MsgParser {

// Every listed word masked, one "*" a character; at one place the longest word wins. Words are found however
// they are written (likeness.h), also with signs or spaces between their characters; Latin ones only as whole
// words.
std::string getString(std::string_view text);
bool isClean(std::string_view text);
// Instead of the game's list "words.txt". There stands
//   代练     what is refused
//   =官方    what is refused only where nothing else is said: as a name, but not within a sentence
//   +古代    what is harmless, so that no word begins within it: 古代练武场
//   la ji    what is refused in one word and in its syllables
//   # 作弊   a heading
void setWords(const std::vector<std::string>& words);

}  // namespace game::MsgParser
