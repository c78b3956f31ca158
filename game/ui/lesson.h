// Leads a new player by the finger: the screen is dark but for the one thing to tap, a hand points at it, and
// 阿萝 says why. Between taps people may talk. It lies over everything and lets nothing else be touched.
//
// It begins when no dialog is open any more. Each hole lies on the real button; when that doesn't come, the
// player is let go. Taps are told to everyone as notifications: the screen below does what its button does.
#pragma once
#include <functional>
#include <optional>
#include <vector>

#include "game/ui/lessontable.h"
#include "game/ui/screens.h"

namespace engine {
class ClipHoles;
}

namespace game {

class Guide : public engine::Layer {
 public:
  explicit Guide(const ScreenArguments& options);  // "id", and "closeback" at its end
  void init() override;
  void update(double seconds) override;

  void showNext();
  void onAnyKeyContinue();  // the step is over without a tap into a hole
  static bool checkInArea(const GuideData::Hole& area, engine::Vec2 point);

 private:
  class Companion;
  const GuideData::Step& step() const { return steps_[size_t(curIndex_ - 1)]; }
  bool isFree() const;
  void createView();
  void darken();
  void addTools();
  void place(double seconds);  // each hole on its button
  void mark(const GuideData::Hole& hole);
  void skip();
  void removeOneLayer();
  void close();
  const GuideData::Hole* holeAt(engine::Vec2 point) const;
  bool began(const engine::Touch& touch);
  void ended(const engine::Touch& touch);
  void tapFirst();
  void take(const GuideData::Hole& hole);  // a tap into it

  const int id_;
  const std::function<void()> closeback_;
  const std::vector<GuideData::Step>& steps_;
  int curIndex_ = 0;
  std::vector<GuideData::Hole> holes_;  // of this step, where they are now
  std::vector<engine::Weak<engine::Node>> buttons_;
  double dark_ = 0;     // how dark the screen still is
  double missing_ = 0;  // seconds for which a button wasn't there
  bool hasWaited_ = false, refuses_ = false, isShown_ = false;
  std::optional<int> start_;           // the finger that began in a hole
  engine::ClipHoles* view_ = nullptr;  // the dark
  engine::Node* pointer_ = nullptr;
  Companion* companion_ = nullptr;
};

}  // namespace game
