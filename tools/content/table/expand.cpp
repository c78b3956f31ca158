/*
 * Turns the short source of a table into its full rows. Expansion walks the source, lays patterns
 * and "@all" under each row and makes one row of it, or with "@each" one for each round of values.
 * Filling then works out the columns of a single row: it hands formulas to Formulas and answers
 * the names they ask for, working out other columns on demand, so the order of columns in the
 * source doesn't matter. Problems are thrown as std::runtime_error deep inside and become a Fault
 * with file and row key in Expansion::each.
 */
#include "tools/content/table/expand.h"

#include <algorithm>
#include <functional>
#include <map>
#include <set>
#include <stdexcept>

#include "tools/content/fault.h"

namespace content {

using engine::Value;

namespace {

using Locals = std::map<std::string, Value>;

// The row that is being filled, as its formulas see it.
class Filling {
 public:
  // The formulas, the row and the outer Filling are only referred to and must outlive this object;
  // the locals are copied, so a temporary will do.
  Filling(const Formulas& formulas, const Value& row, const Locals& locals, const Filling* outer = nullptr)
      : formulas_(formulas), row_(row), locals_(locals), outer_(outer) {}

  Value fill() {
    Value filled = Value::map();
    // Columns with "@" are left out here and worked out only when a formula asks for them.
    for (const auto& [column, value] : row_.entries())
      if (!column.starts_with('@')) filled.mutableEntries().emplace_back(column, columnOf(column));
    return filled;
  }

  // "@row" makes a row that is no map: a list of drops, one number.
  Value row() { return row_.has("@row") ? columnOf("@row") : fill(); }

  // "{floor:3}" in a text: the value, filled up with zeros.
  std::string text(const std::string& source) {
    // "100{floor:3}" with floor 7: "100" is copied, the formula "floor" gives "7", two zeros go
    // before it, and the result is "100007". A value longer than its digits stays whole.
    std::string made;
    size_t at = 0;
    for (size_t open = source.find('{'); open != source.npos; open = source.find('{', at)) {
      const size_t close = source.find('}', open);
      if (close == source.npos) throw std::runtime_error("a \"}\" is missing in \"" + source + "\"");
      made.append(source, at, open - at);
      std::string inner = source.substr(open + 1, close - open - 1);
      size_t digits = 0;
      if (const size_t colon = inner.rfind(':'); colon != inner.npos) {
        digits = size_t(std::stoi(inner.substr(colon + 1)));
        inner.resize(colon);
      }
      const std::string value = formula(inner).text();
      made.append(digits > value.size() ? digits - value.size() : 0, '0').append(value);
      at = close + 1;
    }
    return made.append(source, at);
  }

 private:
  Value formula(std::string_view text) {
    return formulas_.evaluate(text, [this](const std::string& name) { return find(name); });
  }

  // Values of @each, then columns of this row, then those of the row around it.
  const Value* find(const std::string& name) {
    if (const auto local = locals_.find(name); local != locals_.end()) return &local->second;
    // {"id": "=id"} inside a row means the "@id" beside it, or the id around it.
    bool busy = false;
    // The plain name is tried before the "@" one. A column that is just being worked out is passed
    // over, since asking it again would never end.
    for (const std::string& column : {name, "@" + name}) {
      if (!row_.has(column)) continue;
      if (!busy_.contains(column)) return &columnOf(column);
      busy = true;
    }
    // With a row around it the search goes on there; without one, the name can only mean the
    // column that waits for it.
    if (busy && !outer_) throw std::runtime_error("\"" + name + "\" hangs on itself");
    return outer_ ? const_cast<Filling*>(outer_)->find(name) : nullptr;
  }

  // Works a column out once and remembers it. With {"a": "=b * 2", "b": "=3"}, filling a asks for
  // b, which becomes 3 and is kept, and a becomes 6. References into the map stay valid while more
  // columns are added.
  const Value& columnOf(const std::string& column) {
    if (const auto known = known_.find(column); known != known_.end()) return known->second;
    busy_.insert(column);
    Value made = value(row_[column]);
    busy_.erase(column);
    return known_[column] = std::move(made);
  }

  Value value(const Value& source) {
    if (source.isText()) {
      const std::string s = source.text();
      // "=n" keeps the kind of value that the formula gives, while "{n}" always ends up as text.
      return s.starts_with('=') ? formula(std::string_view(s).substr(1)) : Value(text(s));
    }
    if (source.isList()) {
      Value list = Value::list();
      for (const Value& item : source.items()) list.push(value(item));
      return list;
    }
    if (!source.isMap()) return source;
    // A map inside a row is filled as a map; "@row" counts only for whole rows and for the items
    // of "@each".
    if (!source.has("@each")) return Filling(formulas_, source, {}, this).fill();
    Value list = Value::list();
    // The ranges are worked out by this row, so they may use its columns; each item then has this
    // row around it.
    for (const Locals& locals : rounds(source["@each"]))
      list.push(Filling(formulas_, source, locals, this).row());
    return list;
  }

 public:
  // {"a": "1..3", "b": [5, 7]}: every pair of a and b, b the faster. Ends may be formulas.
  std::vector<Locals> rounds(const Value& each) {
    // One empty round to start from: without any ranges it remains, and a range without values
    // leaves no rounds at all.
    std::vector<Locals> all = {{}};
    for (const auto& [name, range] : each.entries()) {
      std::vector<Locals> longer;
      for (const Locals& before : all) {
        Value values = Value::list();
        const std::string text = range.text();
        if (range.isList()) {
          values = range;
        } else if (text.starts_with('=')) {
          // The values chosen so far are the locals here, so a later range may use an earlier
          // name: {"a": "1..2", "b": "1..a"} gives the pairs 1 1, 2 1 and 2 2.
          values = Filling(formulas_, row_, before, this).formula(std::string_view(text).substr(1));
        } else {
          const size_t dots = text.find("..");
          if (dots == text.npos) throw std::runtime_error("\"" + text + "\" is no range like \"1..10\"");
          Filling inner(formulas_, row_, before, this);
          const double from = inner.formula(std::string_view(text).substr(0, dots)).number();
          const double to = inner.formula(std::string_view(text).substr(dots + 2)).number();
          // Nothing is added when the first end is above the second.
          for (double n = from; n <= to; n++) values.push(n);
        }
        for (const Value& v : values.items()) {
          longer.push_back(before);
          longer.back()[name] = v;
        }
      }
      all = std::move(longer);
    }
    return all;
  }

 private:
  const Formulas& formulas_;
  const Value& row_;
  Locals locals_;
  const Filling* outer_;
  std::map<std::string, Value> known_;
  // Columns being worked out right now, so that find can notice a circle.
  std::set<std::string> busy_;
};

class Expansion {
 public:
  Expansion(const std::string& file, const Value& source, const Formulas& formulas)
      : file_(file), source_(source), formulas_(formulas) {}

  // Must name rows just as add does. The row is merged first because "@each" may come from its
  // pattern or from "@all", but its columns aren't filled.
  std::vector<std::string> ids() {
    std::vector<std::string> all;
    each([&](const std::string& key, const Value& row) {
      if (row.isNone()) return;
      const Value whole = row.isMap() ? merged(row, 0) : Value();
      if (!whole.has("@each")) {
        all.push_back(key);
        return;
      }
      for (const Locals& locals : Filling(formulas_, whole, {}).rounds(whole["@each"]))
        all.push_back(Filling(formulas_, whole, locals).text(key));
    });
    return all;
  }

  Filled rows(Filled table) {
    // Done before the source's own rows are added, so it changes only those taken from the other
    // table.
    if (source_.has("@every"))
      for (auto& [id, row] : table.rows.mutableEntries()) row = changed(row);
    each([&](const std::string& key, const Value& row) { add(table, key, row); });
    return table;
  }

 private:
  // Every row that the source makes; what is wrong with it is told with its place.
  void each(const std::function<void(const std::string& key, const Value& row)>& make) {
    for (const auto& [key, row] : source_.entries()) {
      if (key.starts_with('@')) continue;
      try {
        make(key, row);
      } catch (const std::runtime_error& e) {
        throw Fault({file_, key}, e.what());
      }
    }
  }

  void add(Filled& table, const std::string& key, const Value& row) {
    if (row.isNone()) return table.rows.erase(key);
    if (!row.isMap()) {  // rows that are lists, numbers or texts
      // Filling works on columns, so a row that is no map is wrapped as the one column of a map
      // and taken out again.
      const Value holder(Value::Map{{"row", row}});
      put(table, key, key, Filling(formulas_, holder, {}).fill()["row"]);
      return;
    }
    const Value whole = merged(row, 0);
    if (!whole.has("@each")) {
      put(table, key, key, fill(whole, {{"key", key}}));
      return;
    }
    for (Locals locals : Filling(formulas_, whole, {}).rounds(whole["@each"])) {
      const std::string id = Filling(formulas_, whole, locals).text(key);
      // An "@each" value that is itself called "key" stays; otherwise formulas see the finished id
      // under that name.
      locals.try_emplace("key", id);
      put(table, key, id, fill(whole, locals));
    }
  }

  Value fill(const Value& whole, const Locals& locals) { return Filling(formulas_, whole, locals).row(); }

  void put(Filled& table, const std::string& key, const std::string& id, Value row) {
    // Only rows made by this source are counted: replacing a row of the other table is allowed,
    // but "a{i}" for 1..2 beside a row "a1" is an error.
    if (!seen_.insert(id).second) throw std::runtime_error("the row \"" + id + "\" is made twice");
    table.rows.set(id, std::move(row));
    table.origins[id] = {file_, key};
  }

  // A formula of "@every" sees the row as it was.
  Value changed(const Value& row) const {
    // The old row stands around the "@every" columns. In {"hp": "=hp * 2"} the inner hp is busy,
    // so the name is found in the old row: 50 becomes 100.
    const Filling before(formulas_, row, {});
    return laid(row, Filling(formulas_, source_["@every"], {}, &before).fill());
  }

  // What a row says itself wins over its pattern, that over @all.
  Value merged(const Value& row, int depth) const {
    // Two rows that are like each other would call this forever; up to eight steps of "@like" are
    // followed.
    if (depth > 8) throw std::runtime_error("rows are like one another without end");
    Value whole = row;
    if (row.has("@like")) {
      const std::string pattern = row["@like"].text();
      // Patterns are sought in this source alone, not among the rows taken from another table.
      if (!source_.has(pattern)) throw std::runtime_error("there is no row \"" + pattern + "\" to be like");
      whole = laid(merged(source_[pattern], depth + 1), row);
    }
    // "@all" goes under the finished row once, at the outermost call, so any pattern wins over it.
    return depth == 0 && source_.has("@all") ? laid(source_["@all"], whole) : whole;
  }
  // Columns are replaced whole, maps inside them too, and null removes one: {"a": 1, "b": 2} under
  // {"b": null, "c": 3} gives a and c.
  static Value laid(Value under, const Value& over) {
    for (const auto& [column, value] : over.entries()) {
      if (value.isNone())
        under.erase(column);
      else
        under.set(column, value);
    }
    return under;
  }

  const std::string& file_;
  const Value& source_;
  const Formulas& formulas_;
  std::set<std::string> seen_;
};

}  // namespace

std::vector<std::string> rowIds(const std::string& file, const Value& source, const Formulas& formulas) {
  return Expansion(file, source, formulas).ids();
}

Filled expandTable(const std::string& file, const Value& source, const Formulas& formulas, Filled from) {
  return Expansion(file, source, formulas).rows(std::move(from));
}

}  // namespace content
