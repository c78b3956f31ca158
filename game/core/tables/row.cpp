/*
 * Converts loosely typed table values into the fields of records. Row::find looks up a column, and
 * the overloads of take each convert one value, reporting by their result whether it fitted. Those
 * for single values leave the field alone on failure, so its default survives; those for lists
 * clear the field first and report success even when nothing is found. Texts that hold several
 * values are cut by pieces().
 */
#include "game/core/tables/row.h"

#include <algorithm>
#include <charconv>

namespace game {

using engine::Value;

namespace {

// Text counts only if the whole of it is a number: "12" gives 12, while "12a" and an empty text
// give nothing.
std::optional<double> numberOf(const Value& v) {
  if (v.isNumber()) return v.number();
  if (v.isBool()) return v.truth() ? 1 : 0;
  if (!v.isText()) return std::nullopt;
  const std::string text = v.text();
  double n = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), n);
  if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
  return n;
}

// Milder than the overload for a Value: what follows the number is ignored, so "12a" gives 12.
std::optional<double> numberOf(std::string_view text) {
  double n = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), n);
  if (error != std::errc()) return std::nullopt;
  return n;
}

// Empty pieces are dropped, so "a##b" gives a and b. The results point into `text`, which must
// outlive them.
std::vector<std::string_view> pieces(std::string_view text, char separator) {
  std::vector<std::string_view> found;
  while (!text.empty()) {
    const size_t end = std::min(text.find(separator), text.size());
    if (end > 0) found.push_back(text.substr(0, end));
    text.remove_prefix(std::min(end + 1, text.size()));
  }
  return found;
}

}  // namespace

// The search goes on behind the last hit and wraps round, so columns asked for in the order of the
// row are found at the first step. With 5 entries and next_ at 3 it looks at 3, 4, 0, 1, 2. The
// order of the calls affects only the speed, as long as no column name occurs twice.
const Value* Row::find(std::string_view column) const {
  const Value::Map& entries = value_.entries();
  for (size_t step = 0; step < entries.size(); step++) {
    const size_t i = next_ + step < entries.size() ? next_ + step : next_ + step - entries.size();
    if (entries[i].first != column) continue;
    next_ = i + 1;
    return &entries[i].second;
  }
  return nullptr;
}

bool take(const Value& v, bool& field) {
  const auto n = numberOf(v);
  if (n) field = *n != 0;
  return n.has_value();
}

bool take(const Value& v, int& field) {
  int64_t whole = 0;
  if (!take(v, whole)) return false;
  // Values outside the range of int stop at its ends instead of wrapping: 3000000000 becomes
  // 2147483647.
  field = int(std::clamp<int64_t>(whole, INT32_MIN, INT32_MAX));
  return true;
}

bool take(const Value& v, int64_t& field) {
  const auto n = numberOf(v);
  if (n) field = Value(*n).integer();
  return n.has_value();
}

bool take(const Value& v, double& field) {
  const auto n = numberOf(v);
  if (n) field = *n;
  return n.has_value();
}

bool take(const Value& v, std::string& field) {
  // Numbers are accepted as text because ids are often written without quotes; a bool is refused.
  if (!v.isText() && !v.isNumber()) return false;
  field = v.text();
  return true;
}

bool take(const Value& v, ItemId& field) {
  std::string text;
  if (!take(v, text)) return false;
  field = ItemId(std::move(text));
  return true;
}

bool take(const Value& v, Range& field) {
  const std::string text = v.text();  // outlives its pieces
  const auto ends = pieces(text, '#');
  // The ends may come in either order: "5#2" gives 2 to 5, and fractions are cut off. Any other
  // number of pieces falls through to the single number below, so "7" gives 7 to 7 and "1#2#3"
  // fails.
  if (ends.size() == 2) {
    const auto low = numberOf(ends[0]), high = numberOf(ends[1]);
    if (!low || !high) return false;
    field = {int64_t(std::min(*low, *high)), int64_t(std::max(*low, *high))};
    return true;
  }
  int64_t n = 0;
  if (!take(v, n)) return false;
  field = {n, n};
  return true;
}

bool take(const Value& v, Reward& field) {
  if (!v.isMap()) return false;
  // Only the id decides whether this is a reward; a count that cannot be read leaves the default.
  take(v["num"], field.num);
  return take(v["id"], field.id);
}

bool take(const Value& v, Rewards& field) {
  field.clear();
  // A text of "0" stands for no reward and must not be parsed as an item.
  if (v.isText() && v.text() != "0") field = parseItemStr(v.text());
  for (const Value& item : v.items()) {
    Reward reward;
    if (take(item, reward)) field.push_back(std::move(reward));
  }
  return true;
}

// Entries are parted by "#", key and value by "*": "3*0.5#7" gives key 3 with 0.5, and key 7 with
// the default value. A key that is no number becomes 0, but its entry stays, so later entries keep
// their places.
bool take(const Value& v, KeyValues& field) {
  field.clear();
  const auto add = [&](const std::string& text) {
    for (const std::string_view entry : pieces(text, '#')) {
      const auto parts = pieces(entry, '*');
      if (parts.empty()) continue;
      KeyValue& kv = field.emplace_back();
      kv.key = int(numberOf(parts[0]).value_or(0));
      if (parts.size() > 1) kv.value = numberOf(parts[1]).value_or(0);
    }
  };
  if (v.isList())
    for (const Value& item : v.items()) add(item.text());
  else
    add(v.text());
  return true;
}

std::vector<Value> listOf(const Value& v) {
  std::vector<Value> list;
  // A value that is not text becomes a list of one; text is cut at "#", so "a#b" gives two values
  // and an empty text none.
  if (!v.isText()) {
    list.push_back(v);
    return list;
  }
  const std::string text = v.text();
  for (const std::string_view piece : pieces(text, '#')) list.emplace_back(piece);
  return list;
}

void readSounds(const Row& row, std::string_view column, std::vector<std::string>& paths) {
  row.read(column, paths);
  // Empty names must go before the folder is put in front, or they would turn into the bare path
  // "sound/s/".
  std::erase(paths, "");
  for (std::string& path : paths) path.insert(0, "sound/s/");
}

}  // namespace game
