// tables/x.json -> data_s/x.txt, hidden from a casual look. Sources are short: rows by pattern, numbers by
// formula (table/expand.h). A table may also be a csv text.
#include <algorithm>
#include <map>

#include "engine/system/cipher.h"
#include "tools/content/check.h"
#include "tools/content/functions.h"
#include "tools/content/rule.h"
#include "tools/content/table/expand.h"

namespace content {

namespace {

// The name is used twice: to keep this file out of the list of tables and to make it a source of
// those tables.
constexpr const char* formulaFile = "tables/formulas.json";

// Part of the game's list, but nothing reads them.
constexpr std::string_view unread[] = {
    "authors.txt",        "battle.txt",  "constnumber.txt",        "decoration.txt", "equip_decoration.txt",
    "grandrewardcfg.txt", "map_res.txt", "pub_occupation_cfg.txt", "trap.txt",       "character.csv"};

// Base64 goes on last, over the enciphered bytes, so the file holds plain characters only.
std::string hide(std::string_view text, const std::string& key) {
  return engine::base64(engine::encipher(text, key));
}

// The file and those whose rows it begins with.
std::vector<std::string> chain(Plan& plan, std::string file) {
  // The file itself comes first and the table furthest back last. A file already in the list ends
  // the walk, so two tables that name each other can't loop, and so does a base that doesn't
  // exist.
  std::vector<std::string> files;
  while (plan.exists(file) && std::ranges::find(files, file) == files.end()) {
    files.push_back(file);
    // A look at the bare text spares parsing the tables that have no base.
    if (plan.source(file).find("\"@from\"") == std::string::npos) break;
    file = "tables/" + plan.json(file)["@from"].text() + ".json";
  }
  return files;
}

Filled filled(Work& work, const std::vector<std::string>& files, const Formulas& formulas) {
  Filled table;
  // Backwards, so the furthest base is expanded first and each later file works on the rows before
  // it: for a from b from c the order is c, b, a.
  for (size_t i = files.size(); i-- > 0;) {
    const Value source = work.json(files[i]);
    if (!source.isMap()) work.fail({files[i], ""}, "is no map of rows");
    table = expandTable(files[i], source, formulas, std::move(table));
  }
  return table;
}

}  // namespace

void planTables(Plan& plan) {
  const std::string key = plan.settings()["tableKey"].text();
  std::string known;
  for (const auto& [kind, names] : functionNames()) known.append(names);
  plan.add({.name = "names of functions", .settings = known, .make = [](Work& work) {
              // Each name must end in a space, the last one too. In "ab cd " from goes 0, 3, 6 and
              // stops; without the last space find gives npos, npos + 1 is 0, and the loop would
              // begin again for ever.
              for (const auto& [kind, names] : functionNames())
                for (size_t from = 0; from < names.size(); from = names.find(' ', from) + 1)
                  work.define(std::string(kind),
                              std::string(names.substr(from, names.find(' ', from) - from)));
            }});
  plan.add({.name = "tables that nothing reads", .settings = key, .make = [key](Work& work) {
              for (const std::string_view name : unread)
                work.write("data_s/" + std::string(name), hide("{}", key));
            }});
  const bool hasFormulas = plan.exists(formulaFile);
  std::map<std::string, int> steps;  // by table
  for (const std::string& file : plan.list("tables", ".json")) {
    if (file == formulaFile) continue;
    const std::vector<std::string> files = chain(plan, file);
    std::vector<std::string> sources = files;
    if (hasFormulas) sources.push_back(formulaFile);
    steps[stem(file)] =
        plan.add({.name = file, .sources = sources, .settings = key, .make = [=](Work& work) {
                    const Formulas formulas(hasFormulas ? work.json(formulaFile) : Value());
                    const Filled table = filled(work, files, formulas);
                    checkTable(work, file, table);
                    work.define("table", stem(file));
                    // Kept unhidden for the step on animations, which gets them through needed().
                    work.keep("rows", table.rows.write());
                    work.write("data_s/" + stem(file) + ".txt", hide(table.rows.write(), key));
                  }});
  }
  // Only with all three: operator[] below would quietly add a missing table as step 0.
  if (steps.contains("character") && steps.contains("enemy_attr") && steps.contains("skill"))
    plan.add({.name = "animations of fighters",
              .needs = {steps["character"], steps["enemy_attr"], steps["skill"]},
              .make = [steps](Work& work) mutable {
                const auto rows = [&](const char* name) {
                  return Value::parse(work.needed(steps[name], "rows")).value_or(Value::map());
                };
                checkAnimations(work, rows("character"), rows("enemy_attr"), rows("skill"));
              }});
  // A csv isn't expanded or checked; only its line ends are set before it is hidden.
  for (const std::string& file : plan.list("tables", ".csv"))
    plan.add({.name = file, .sources = {file}, .settings = key, .make = [file, key](Work& work) {
                work.define("table", stem(file));
                work.write("data_s/" + stem(file) + ".csv", hide(withLineEnds(work.source(file)), key));
              }});
}

}  // namespace content
