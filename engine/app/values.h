// What a play can ask the game for by name, and how the answers are compared.
#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/value.h"

namespace engine {

// "save" answers for "save.asset.91000": it is given the rest of the path.
void addValues(std::string name, std::function<Value(const std::string& path)> read);
// Tells what is wrong when nobody answers for the name; empty when there is a value.
std::string readValue(const std::string& what, Value& value);

const std::vector<std::string>& operators();  // =, !=, <, <=, >, >=, has
bool holds(const Value& value, const std::string& op, const std::string& wanted);
std::string shown(const Value& value);
std::optional<double> number(const std::string& text);  // the whole text, or nothing

}  // namespace engine
