// music/x.json -> sound/bg/x.mp3, scores that are played; sounds/*.json -> sound/…mp3, short sounds, many in
// a file.
#include "tools/content/rule.h"
#include "tools/content/sound/effect.h"
#include "tools/content/sound/score.h"

namespace content {
namespace {

void write(Work& work, const std::string& name, const Wave& wave, double quality) {
  work.write(name + ".mp3", wave.mp3(quality));
  work.define("sound", name);
}

}  // namespace

void planSounds(Plan& plan) {
  for (const std::string& file : plan.list("music", ".json")) {
    plan.add({.name = file, .sources = {file}, .make = [file](Work& work) {
                const Value score = work.json(file);
                const Wave wave = playScore(score, file);
                write(work, "sound/bg/" + stem(file), wave, 0.55);
                // The same piece under further names.
                for (const Value& name : score["also"].items())
                  write(work, "sound/bg/" + name.text(), wave, 0.55);
              }});
  }
  // A step for each sound, so that a change makes only that one anew.
  for (const std::string& file : plan.list("sounds", ".json")) {
    const Value sounds = plan.json(file);
    for (const auto& [name, sound] : sounds.entries()) {
      plan.add({.name = "sound " + name, .settings = sound.write(), .make = [file, name, sound](Work& work) {
                  Value made = sound;
                  write(work, "sound/" + name, makeEffect(made, {file, name}), 0.6);
                }});
    }
  }
}

}  // namespace content
