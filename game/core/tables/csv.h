// Tables that came as comma-separated text: a title, the names of the fields, their types, then the rows.
#pragma once
#include <string_view>

#include "engine/base/value.h"

namespace game {

// Rows by their first field. Types are "int", "float", "bool"; everything else is text.
engine::Value parseCsv(std::string_view text);

}  // namespace game
