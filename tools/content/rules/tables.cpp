// tables/x.json -> data_s/x.txt, hidden from a casual look. A table is a map of rows, or a csv text.
#include "engine/system/cipher.h"
#include "tools/content/rule.h"

namespace content {

namespace {

std::string hide(std::string_view text, const std::string& key) {
  return engine::base64(engine::encipher(text, key));
}

}  // namespace

void planTables(Plan& plan) {
  const std::string key = plan.key("tableKey");
  for (const std::string& file : plan.list("tables", ".json"))
    plan.add({.name = file, .sources = {file}, .settings = key, .make = [file, key](Work& work) {
                Value table = work.json(file);
                if (!table.isMap()) work.fail({file, ""}, "is no map of rows");
                for (const auto& [id, row] : table.entries())
                  if (!row.isMap()) work.fail({file, id}, "the row is no map of fields");
                work.define("table", stem(file));
                work.write("data_s/" + stem(file) + ".txt", hide(table.write(), key));
              }});
  for (const std::string& file : plan.list("tables", ".csv"))
    plan.add({.name = file, .sources = {file}, .settings = key, .make = [file, key](Work& work) {
                // The game's reader parts lines at carriage return and line feed.
                std::string lines;
                for (char c : work.source(file))
                  if (c == '\n')
                    lines += "\r\n";
                  else if (c != '\r')
                    lines += c;
                work.write("data_s/" + stem(file) + ".csv", hide(lines, key));
              }});
}

}  // namespace content
