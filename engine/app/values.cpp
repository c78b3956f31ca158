/*
 * Keeps a table of named readers and compares their answers with words from a play. readValue
 * takes the name before the first dot, finds its reader and hands it the rest of the path; an
 * empty return means that value was set. holds then judges that value against the wanted text.
 * Readers run only when asked, so an answer is as fresh as the question.
 */
#include "engine/app/values.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <map>

#include "engine/app/script.h"
#include "engine/base/log.h"
#include "engine/scene/director.h"

namespace engine {
namespace {

// Built at the first call, so addValues may come at any time, and never freed, so it outlasts
// other statics at exit.
std::map<std::string, std::function<Value(const std::string&)>>& readers() {
  static auto* all = new std::map<std::string, std::function<Value(const std::string&)>>{
      {"scene",
       [](const std::string&) { return Value(director().running() ? director().running()->name() : ""); }},
      {"complaints", [](const std::string&) { return Value(logComplaints()); }},
      {"nodes", [](const std::string&) { return Value(director().nodes()); }},
  };
  return *all;
}

}  // namespace

// A name given twice keeps the later reader, built-in ones included. It must have no dot, or
// readValue won't find it.
void addValues(std::string name, std::function<Value(const std::string&)> read) {
  readers()[std::move(name)] = std::move(read);
}

std::string readValue(const std::string& what, Value& value) {
  const size_t dot = what.find('.');
  const std::string name = what.substr(0, dot);
  const auto reader = readers().find(name);
  if (reader != readers().end()) {
    value = reader->second(dot == std::string::npos ? "" : what.substr(dot + 1));
    return "";
  }
  std::vector<std::string> known;
  for (const auto& [key, read] : readers()) known.push_back(key);
  return "nobody knows " + name + didYouMean(name, known);
}

// Check an operator against this list before calling holds, which takes an unknown one for >=.
const std::vector<std::string>& operators() {
  static const std::vector<std::string> all = {"=", "!=", "<", "<=", ">", ">=", "has"};
  return all;
}

std::optional<double> number(const std::string& text) {
  char* end = nullptr;
  const double n = std::strtod(text.c_str(), &end);
  // For an empty text *end is zero as well, so that needs its own test. 12px stops at p and fails;
  // inf and 1e999 are read but aren't finite.
  if (text.empty() || *end || !std::isfinite(n)) return std::nullopt;
  return n;
}

std::string shown(const Value& v) {
  return v.isNone() ? "nothing" : v.isText() ? "\"" + v.text() + "\"" : v.write();
}

bool holds(const Value& value, const std::string& op, const std::string& wanted) {
  if (op == "has") {
    if (value.isMap()) return value.has(wanted);
    if (value.isList())
      return std::any_of(value.items().begin(), value.items().end(),
                         [&](const Value& v) { return v.text() == wanted; });
    return value.text().find(wanted) != std::string::npos;
  }
  int order;
  const auto a = value.isBool() ? std::optional<double>(value.truth()) : number(value.text());
  const auto b = wanted == "true" ? 1.0 : wanted == "false" ? 0.0 : number(wanted);
  // As numbers 9 is less than 10, which as texts it wouldn't be. The tolerance lets 0.1 + 0.2
  // equal 0.3.
  if (a && b)
    order = std::abs(*a - *b) < 1e-9 ? 0 : *a < *b ? -1 : 1;
  else if (value.isNone())
    order = wanted == "nothing" ? 0 : 2;  // neither less nor more
  else
    order = value.text().compare(wanted);
  if (op == "=") return order == 0;
  if (op == "!=") return order != 0;
  if (order == 2) return false;
  return op == "<" ? order < 0 : op == "<=" ? order <= 0 : op == ">" ? order > 0 : order >= 0;
}

}  // namespace engine
