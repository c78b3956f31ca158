// The ultimate: when the gas is full she empties it, the field goes dark, and every tap throws a blow. The
// scene makes room for it and takes everything back; the event itself is a layer of its own.
#pragma once
#include "engine/scene/node.h"

namespace game {

class BaseScene;

class Ultimate {
 public:
  explicit Ultimate(BaseScene& scene) : scene(scene) {}
  bool addLifeGasQTE();   // false while one runs, and when there is nobody or nothing left to fight
  void removeQTELayer();  // its end, also when the fight ends before it
  bool isRunning() const { return isRunning_; }
  void show(bool on);  // its picture, which stands still while she listens

 private:
  void clearHurtAreas();
  BaseScene& scene;
  engine::Weak<engine::Node> lifegasqte;
  bool isRunning_ = false;
};

}  // namespace game
