// The same word can be written in many ways: ＧＭ and gm, 賭博 and 赌博, sh1t. This tells how a character
// reads.
#pragma once
#include <string_view>

namespace game::Likeness {

// In lower case, of ordinary width, simplified; 0 for signs and spaces, which say nothing.
char32_t plain(char32_t character);
bool isLetter(char32_t plain);  // of a Latin word
// What else it may be meant for: "il" for 1.
std::u32string_view guesses(char32_t character);
// Spaces part Latin words, some signs part sentences.
bool isSpace(char32_t character);
bool isStop(char32_t character);

}  // namespace game::Likeness
