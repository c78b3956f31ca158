// How a fight begins: she walks in, a boss is announced, people talk, a picture explains what is new, three,
// two, one. Every delay is the field's, so all of it waits behind the pause menu.
#pragma once
#include <functional>

#include "engine/base/owner.h"
#include "engine/scene/node.h"

namespace game {

class BaseScene;

class Opening {
 public:
  explicit Opening(BaseScene& scene) : scene(scene) {}
  void enterScreen();
  void countdownStartGame();  // also before each further floor of the tower

 private:
  void arrive();
  void beginGame();
  void guideFun();
  void activeGame();
  void play();
  void begin();
  void createGM();
  BaseScene& scene;
  engine::Weak<engine::Node> headline_;
};

}  // namespace game
