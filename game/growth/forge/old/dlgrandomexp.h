// The trip hammer: it runs to and fro over a glowing blade, and where the blade is white-hot its blow counts
// twice. The first run is free, each further one costs.
#pragma once
#include "engine/scene/node.h"
#include "engine/widget/widget.h"

namespace game {

class DlgRandomExp : public engine::Node {
 public:
  // The white-hot part of the blade; both ends belong to it.
  struct Window {
    static constexpr float kStart = 438, kEnd = 776;  // of the way that the hammer runs
    static Window draw();
    bool isHit(float x) const { return from <= x && x <= to; }
    float from = 0, to = 0;
  };
  struct Settings {
    std::function<void(int times)> callback;  // once, with 1 or 2
    std::optional<engine::Vec2> pos = {};
  };
  explicit DlgRandomExp(Settings settings) : settings_(std::move(settings)) {}
  void init() override;

 private:
  enum Tag { kRunning = 1, kStopped, kConfirmed };
  void run();
  void stop();
  void btnopen_handler();
  void btnreopen_handler();
  void show();

  const Settings settings_;
  Tag randomtag = kRunning;
  int numexp = 1;
  Window window_;
  engine::Node *content_ = nullptr, *dot_ = nullptr;
};

}  // namespace game
