// Texts are UTF-8. Bytes that make no character count as one character each and never fail.
#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace engine::utf8 {

size_t length(std::string_view text);                                 // characters
std::string part(std::string_view text, size_t first, size_t count);  // by characters, the first is 0
int width(std::string_view text);                                     // ASCII 1, others 2
std::vector<char32_t> decode(std::string_view text);  // a cut character at the end is left out
std::string encode(char32_t character);
std::string valid(std::string_view text);  // without bytes that make no character

}  // namespace engine::utf8
