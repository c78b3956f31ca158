// One program, three ways to run: in a window; without one, drawing into memory; and without drawing at all, as fast as
// the processor goes. All three play the same game: same seed and same input give the same state, to the last digit.
#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/draw/canvas.h"

namespace engine {

struct AppOptions {
  using Mode = RenderMode;
  Mode mode = Mode::Window;
  std::string title = "Game";
  std::string resources = "build/res";
  std::string writable;        // empty: the user's data folder
  std::string script;          // a play to run
  std::string pictures = "build/shots";  // where a play's pictures go
  uint64_t seed = 0;           // 0: from the system
  bool statistics = false;
  // --script FILE, --blind, --memory, --seed N, --data DIR, --stats; what is left over goes into rest.
  static AppOptions parse(int argc, char** argv, std::vector<std::string>& rest);
};

class App {
 public:
  explicit App(AppOptions options);
  ~App();
  int run();  // until the game ends; the exit code is 1 when a play failed
  Renderer& renderer();
  const AppOptions& options() const;

 private:
  struct Impl;
  std::unique_ptr<Impl> impl_;
};

}  // namespace engine
