// JSON sources with places: what is wrong with a text, and on which line a value stands.
#pragma once
#include <string>
#include <string_view>

#include "engine/base/value.h"

namespace content {

// A Fault with the line when the text is not JSON or a map has a key twice.
engine::Value readJson(const std::string& file, std::string_view text);

// The line on which the value at "nodes/3/picture" begins; as near as the path leads.
int lineOf(std::string_view text, std::string_view path);

}  // namespace content
