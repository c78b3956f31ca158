// How the service knows that a request is the game's. The key and the secret are settings, read from a file
// that the build makes.
#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/value.h"

namespace game {

// "apiKey", "apiSecret" and what else only the operators know; empty when it isn't set.
std::string serviceSetting(std::string_view name);

// {"api_key", the fields in their order, "signature"}.
engine::Value signedRecord(engine::Value::Map fields);

// The statistics' own way: signed in the order of the keys, with a "random_id" that no second record has.
std::vector<std::string> getSortKeys(const engine::Value& record);
engine::Value reorderRequestData(engine::Value record);

}  // namespace game
