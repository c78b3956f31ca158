// A storm that strikes at the player's role, again and again, the faster the less time is left.
#pragma once
#include "engine/base/owner.h"

namespace game {

class BaseScene;
class CharacterBase;

class Thunder {
 public:
  Thunder(BaseScene& scene, double shortest) : scene(scene), shortest_(shortest) {}
  void showThuder(double seconds, double shareLeft);  // of the time, 0 to 1

 private:
  BaseScene& scene;
  const double shortest_;  // seconds between two strokes
  double thunderTime = 0;
  engine::Weak<CharacterBase> thunderAttker;  // nobody sees him
};

}  // namespace game
