// One program, three ways to run: in a window; without one, drawing into memory; and without drawing at all,
// as fast as the processor goes. All three play the same game: same seed and same input give the same state,
// to the last digit.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/draw/canvas.h"

namespace engine {

struct AppOptions {
  RenderMode mode = RenderMode::Window;
  std::string title = "Game", name = "game";  // on the window; of the folder among the user's data
  std::string icon;                           // of the window, among the resources
  std::string resources = "build/res";
  std::string writable;  // empty: the user's data folder; of a play: one of its own, gone afterwards
  std::string script;    // a play to run
  std::string pictures = "build/shots";  // where a play's pictures go
  uint64_t seed = 0;                     // 0: from the system; of a play: 1
  bool statistics = false;
  std::string fault;  // what was wrong with the options
  // --script FILE, --window, --memory, --blind, --seed N, --data DIR, --res DIR, --shots DIR, --stats; what
  // is left over goes into rest. A play draws into memory unless told otherwise.
  static AppOptions parse(int argc, char** argv, std::vector<std::string>& rest);
};

class App {
 public:
  explicit App(AppOptions options);  // clock, dice and files are set from here on
  ~App();
  int run();  // until the game ends; the exit code is 1 when a play failed or no window could be opened
  Renderer& renderer();
  const AppOptions& options() const;

 private:
  struct Impl;
  std::unique_ptr<Impl> impl_;
};

}  // namespace engine
