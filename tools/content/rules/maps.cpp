// maps/x.json -> scene/x.json: the fields of battle.
#include "tools/content/rule.h"

namespace content {

void planMaps(Plan& plan) {
  for (const std::string& file : plan.list("maps", ".json"))
    plan.add({.name = file, .sources = {file}, .make = [file](Work& work) {
                Value map = work.json(file);
                if (!map.isMap()) work.fail({file, ""}, "is no map");
                const Value& layers = map["layers"];
                for (size_t l = 0; l < layers.size(); l++) {
                  const Value& items = layers.at(l)["items"];
                  for (size_t i = 0; i < items.size(); i++) {
                    std::string src = items.at(i)["src"].text();
                    if (src.empty() || items.at(i).has("id") || src.find("Effects") != std::string::npos)
                      continue;
                    Place at{file, "layers/" + std::to_string(l) + "/items/" + std::to_string(i) + "/src"};
                    if (src.find('#') != std::string::npos)
                      work.use("frame", src.substr(src.find('#') + 1), at);
                    else
                      work.use("picture", "map/" + src, at);
                  }
                }
                work.define("map", "scene/" + file.substr(5));
                work.write("scene/" + file.substr(5), map.write());
              }});
}

}  // namespace content
