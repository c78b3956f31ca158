// How the content builder learns a new kind of source.
//
// A rule is one file in rules/ with one function that plans steps:
//
//   void planTunes(Plan& plan) {
//     for (const std::string& file : plan.list("music", ".json"))
//       plan.add({.name = file, .sources = {file}, .make = [file](Work& work) {
//         Value score = work.json(file);                     // a broken file stops here with its line
//         if (!score.has("notes")) work.fail({file, ""}, "no notes");
//         work.use("voice", score["voice"].text(), {file, "voice"});  // someone must define this voice
//         work.define("sound", "sound/bg/" + stem(file));    // others may now name this sound
//         work.write("sound/bg/" + stem(file) + ".mp3", play(score));  // a file below build/res/
//       }});
//   }
//
// and one line in rules.cpp. The builder does the rest: steps run on all cores, and a step runs again only
// when the text of its sources, its settings, what it needs, or the rule's version changed. So a step may
// read nothing but what it declares, and gives the same for the same. Raise the version when the same sources
// shall give another result. Names that are used and defined by nobody stop the build at the end, with what
// is close to them.
#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/value.h"
#include "tools/content/fault.h"

namespace content {

using engine::Value;

// What a running step sees.
class Work {
 public:
  virtual ~Work() = default;
  virtual const std::string& source(const std::string& file) const = 0;  // a declared source
  Value json(const std::string& file) const;                             // the same, read as JSON
  // What a needed step kept or wrote, by the step's number; empty when it has none of that name.
  virtual std::string needed(int step, const std::string& name) const = 0;

  virtual void write(const std::string& file, std::string bytes) = 0;  // built file, below res/
  virtual void keep(const std::string& name, std::string bytes) = 0;   // only for steps that need this one
  // Kinds in use: "picture" (path), "frame" ("x.png"), "sound", "item", ...: any word that both sides agree
  // on.
  virtual void define(const std::string& kind, const std::string& name) = 0;
  virtual void use(const std::string& kind, const std::string& name, Place from) = 0;

  [[noreturn]] void fail(Place at, const std::string& what) const { throw Fault(std::move(at), what); }
};

struct Step {
  std::string name;                       // shown while it runs
  std::vector<std::string> sources = {};  // files below the source folder
  std::vector<int> needs = {};            // numbers of earlier steps
  std::string settings = {};              // whatever else decides the result
  std::function<void(Work&)> make;
};

// What a rule sees while it plans. Planning happens in every build that finds a change: keep it quick.
class Plan {
 public:
  virtual ~Plan() = default;
  virtual std::vector<std::string> list(const std::string& folder,
                                        std::string_view ending) const = 0;  // sorted
  virtual bool exists(const std::string& file) const = 0;
  virtual const std::string& source(const std::string& file) = 0;
  Value json(const std::string& file);
  virtual const Value& settings() const = 0;  // build/settings.json
  virtual int add(Step step) = 0;
};

struct Rule {
  const char* name;
  int version;  // 0: quickly made, so every new builder makes them anew
  void (*plan)(Plan&);
};

const std::vector<Rule>& rules();

// "tables/skill.json" -> "skill"; with the folder: "tables/skill"
std::string stem(std::string_view file);
// Every line with the end at which the game's readers part lines, carriage return and line feed.
std::string withLineEnds(std::string_view text);
std::string withoutEnding(std::string_view file);

}  // namespace content
