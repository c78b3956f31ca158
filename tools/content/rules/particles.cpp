// particles/particles/flower.json -> particles/flower.plist: the fields of ParticleSpec
// (engine/draw/particles.h).
#include "tools/content/rule.h"

namespace content {

// Plans a step for every particle file that makes sure a picture is named, reports it as used and
// writes the fields on as they are.
void planParticles(Plan& plan) {
  for (const std::string& file : plan.list("particles", ".json")) {
    std::string name = withoutEnding(file).substr(std::string_view("particles/").size()) + ".plist";
    plan.add({.name = file, .sources = {file}, .make = [=](Work& work) {
                Value spec = work.json(file);
                std::string picture = spec["picture"].text();
                if (picture.empty()) work.fail({file, ""}, "has no picture");
                bool frame = picture[0] == '#';
                // The bool counts as 0 or 1 here, so "#spark.png" is looked up as the frame
                // "spark.png", while a plain name stays whole.
                work.use(frame ? "frame" : "picture", picture.substr(frame), {file, "picture"});
                work.define("particles", name);
                work.write(name, spec.write());
              }});
  }
}

}  // namespace content
