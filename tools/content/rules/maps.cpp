// maps/*.json -> scene/*.json: the fields of battle, each a row by its name. Rows are short like those of the
// tables (table/expand.h); maps/shapes.json holds the patterns that all of them may use.
#include <algorithm>

#include "tools/content/check.h"
#include "tools/content/rule.h"
#include "tools/content/table/expand.h"

namespace content {

namespace {

constexpr const char* shapesFile = "maps/shapes.json";
constexpr const char* formulaFile = "tables/formulas.json";

// The row's own patterns and columns come after the shared ones.
Value withShapes(const Value& shapes, const Value& rows) {
  Value all = shapes;
  for (const auto& [key, row] : rows.entries()) all.set(key, row);
  return all;
}

}  // namespace

void planMaps(Plan& plan) {
  for (const std::string& file : plan.list("maps", ".json")) {
    if (file == shapesFile) continue;
    std::vector<std::string> sources = {file};
    for (const char* shared : {shapesFile, formulaFile})
      if (plan.exists(shared)) sources.push_back(shared);
    plan.add({.name = file, .sources = sources, .make = [=](Work& work) {
                const auto shared = [&](const char* name) {
                  return std::ranges::count(sources, name) ? work.json(name) : Value::map();
                };
                const Filled maps = expandTable(file, withShapes(shared(shapesFile), work.json(file)),
                                                Formulas(shared(formulaFile)));
                for (const auto& [name, map] : maps.rows.entries()) {
                  checkMap(work, maps.origins.at(name), map);
                  work.define("map", "scene/" + name + ".json");
                  work.write("scene/" + name + ".json", map.write());
                }
              }});
  }
}

}  // namespace content
