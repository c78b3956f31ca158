/*
 * Turns comma-separated text into a map of rows, each a map from field name to value. split() cuts
 * out lines and cells, field() converts a cell by its column's type, and parseCsv() joins the two.
 */
#include "game/core/tables/csv.h"

#include <charconv>
#include <vector>

namespace game {
namespace {

// Empty pieces are kept, so "1,,3" gives three and the columns stay aligned. Quotes have no
// special meaning.
std::vector<std::string_view> split(std::string_view text, char separator) {
  std::vector<std::string_view> pieces;
  for (size_t end = text.find(separator); end != text.npos; end = text.find(separator)) {
    pieces.push_back(text.substr(0, end));
    text.remove_prefix(end + 1);
  }
  pieces.push_back(text);
  return pieces;
}

// An empty number counts as 0; one with trailing characters, such as "12a", gives a
// default-constructed value.
engine::Value field(std::string_view text, std::string_view type) {
  if (type == "bool") return !text.empty() && text != "0";
  if (type != "int" && type != "float") return text;
  double number = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  if (!text.empty() && (error != std::errc() || end != text.data() + text.size())) return {};
  return number;
}

}  // namespace

engine::Value parseCsv(std::string_view text) {
  std::vector<std::string_view> lines = split(text, '\n');
  for (std::string_view& line : lines)
    if (line.ends_with('\r')) line.remove_suffix(1);
  engine::Value rows = engine::Value::map();
  if (lines.size() < 3) return rows;
  const auto names = split(lines[1], ','), types = split(lines[2], ',');
  for (size_t i = 3; i < lines.size(); i++) {
    if (lines[i].empty()) continue;
    const auto cells = split(lines[i], ',');
    engine::Value row = engine::Value::map();
    for (size_t n = 0; n < names.size(); n++) {
      const std::string_view type = n < types.size() ? types[n] : "";
      // A row may end early: its missing bool cells become true, the others are not set.
      if (n < cells.size())
        row.set(names[n], field(cells[n], type));
      else if (type == "bool")
        row.set(names[n], true);
    }
    rows.set(row[names[0]].text(), row);
  }
  return rows;
}

}  // namespace game
