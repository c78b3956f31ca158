// How the service knows that a request is the game's: by the key and the secret of its build.
#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/value.h"

namespace game {

// {"api_key", the fields in their order, "signature"}.
engine::Value signedRecord(engine::Value::Map fields);

// The statistics' own way: signed in the order of the keys, with a "random_id" that no second record has.
std::vector<std::string> getSortKeys(const engine::Value& record);
engine::Value reorderRequestData(engine::Value record);

}  // namespace game
