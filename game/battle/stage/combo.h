// How many blows have struck without a pause: counted, shown, and forgotten when the display has faded.
#pragma once
#include "engine/draw/label.h"
#include "engine/scene/node.h"

namespace game {

class BaseScene;

class Combo {
 public:
  explicit Combo(BaseScene& scene) : scene(scene) {}
  // Each attack once, whomever it strikes; 0 is a stroke, which counts each time.
  void hit(int attackid);
  int best() const { return maxComboTimes; }
  void hold(bool on);  // while nobody can fight, it isn't forgotten

 private:
  void show();
  void fade();
  BaseScene& scene;
  int last_ = 0;
  int comboTimes = 0, maxComboTimes = 1;
  engine::Node* display_ = nullptr;
  engine::BitmapLabel* number_ = nullptr;
};

}  // namespace game
