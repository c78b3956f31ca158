// music/x.json -> sound/bg/x.mp3, a score that is played; sounds/*.json -> sound/…mp3, many short ones a
// file.
#include "tools/content/rule.h"
#include "tools/content/sound/effect.h"
#include "tools/content/sound/score.h"

namespace content {
namespace {

void write(Work& work, const std::string& name, const std::string& bytes) {
  work.write(name + ".mp3", bytes);
  work.define("sound", name);
}

}  // namespace

void planSounds(Plan& plan) {
  for (const std::string& file : plan.list("music", ".json")) {
    plan.add({.name = file, .sources = {file}, .make = [file](Work& work) {
                const Value score = work.json(file);
                const std::string bytes = playScore(score, file).mp3(0.55);
                write(work, "sound/bg/" + stem(file), bytes);
                // The same piece under further names.
                for (const Value& name : score["also"].items()) write(work, "sound/bg/" + name.text(), bytes);
              }});
  }
  // A step for each sound, so that a change makes only that one anew.
  for (const std::string& file : plan.list("sounds", ".json")) {
    const Value sounds = plan.json(file);
    for (const auto& [name, sound] : sounds.entries()) {
      plan.add({.name = "sound " + name, .settings = sound.write(), .make = [file, name, sound](Work& work) {
                  write(work, "sound/" + name, makeEffect(sound, {file, name}).mp3(0.6));
                }});
    }
  }
}

}  // namespace content
