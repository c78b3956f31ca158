// Fills a table's short source out to all of its rows.
//
//   "@all": {...}                  columns that every row has unless it says otherwise
//   "@gem": {...}                  a pattern; a row takes it with "@like": "@gem", or another row by its id
//   "100{floor:3}": {"@each": {"floor": "1..100"}}
//                                  a row for each value; {floor:3} has three digits
//   "attack": "=weapon_attack(grade, level)"
//                                  a number by formula, out of tables/formulas.json, the row's own columns
//                                  and the values of @each
//   "data": {"@each": {"lv": "1..10"}, ...}
//                                  inside a row: a list
//   "@row": [...]                  instead of columns: a row (or an item of a list) that is no map
//   "@from": "shop"                begins with the rows of another table; rows here replace, null removes
//   "@every": {"hp": "=hp * 2"}    and changes columns of all of them
//
// Columns whose names begin with "@" are known to the row's formulas and don't reach the game.
#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/base/value.h"
#include "tools/content/fault.h"
#include "tools/content/table/formula.h"

namespace content {

struct Filled {
  engine::Value rows = engine::Value::map();
  std::map<std::string, Place> origins;  // the source of each row
};

// A Fault names the row. `from` is the filled table that "@from" names.
Filled expandTable(const std::string& file, const engine::Value& source, const Formulas& formulas,
                   Filled from = {});

// Only the ids of the rows that the source makes itself; quick.
std::vector<std::string> rowIds(const std::string& file, const engine::Value& source,
                                const Formulas& formulas);

}  // namespace content
