// effects/*.json: frame sequences, painted from recipes at growing age.
//
//   {"sheets": {"animateframes/land_dust": {"zoom": 1, "frames": {
//      "land_dust_%02d.png": {"count": [0, 10], "size": [388, 163], "anchor": [0.5, 0.37],
//                             "draw": [["puffs", {"width": 300}], ["ring", {"radius": 90}, [0, 0.5]]]}}}}}
//
// A recipe may have its own share of the time. Sizes are what the game sees; "zoom" is how finely it is
// stored.
#include "tools/content/ink/sequence.h"
#include "tools/content/rule.h"

namespace content {

void planEffects(Plan& plan) {
  for (const std::string& file : plan.list("effects", ".json")) {
    const Value list = plan.json(file);
    for (const auto& [path, entry] : list["sheets"].entries()) {
      const std::string text = entry.write();
      plan.add(
          {.name = path, .settings = path + text, .make = [file, path = path, entry = entry](Work& work) {
             std::vector<Drawing> drawings;
             const double zoom = entry["zoom"].number(1);
             for (const auto& [pattern, frames] : entry["frames"].entries())
               ink::paint(work, {file, "sheets/" + path + "/frames/" + pattern}, pattern, frames, zoom,
                          drawings);
             const auto sheet = pack(drawings);
             if (!sheet) work.fail({file, "sheets/" + path}, "the sheet is too large");
             for (const Drawing& drawing : drawings) work.define("frame", drawing.name);
             work.define("sheet", path);
             work.write(path + ".png", writePng(sheet->picture));
             work.write(path + ".plist", describe(*sheet, stem(path) + ".png", zoom));
           }});
    }
    for (const auto& [path, entry] : list["pictures"].entries())
      plan.add({.name = path,
                .settings = path + entry.write(),
                .make = [file, path = path, entry = entry](Work& work) {
                  std::vector<Drawing> drawings;
                  const double zoom = entry["zoom"].number(1);
                  Value frames = entry;
                  frames.set("count", Value::List{0, 0});
                  ink::paint(work, {file, "pictures/" + path}, path, frames, zoom, drawings);
                  work.define("picture", path);
                  work.write(path, writePng(drawings[0].picture));
                  if (zoom != 1) work.write(path + ".json", "{\"zoom\":" + engine::numberText(zoom) + "}");
                }});
  }
}

}  // namespace content
