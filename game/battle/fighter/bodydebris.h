// A piece of a body that burst: flies up, falls to its ground line, lies there and fades. Of whoever was made
// of coins, a coin that spins.
#pragma once
#include <string>

#include "engine/draw/sprite.h"

namespace game {

class BodyDebris : public engine::Node {
 public:
  BodyDebris(engine::Vec2 pos, engine::Vec2 speed, std::string picture);  // pixels a second, up is positive
  void init() override;
  void update(double seconds) override;
  void setGroundPos(float v);  // the line on which it comes down
  float getGroundPos() const { return groundPos; }
  engine::Sprite* mImage = nullptr;

 private:
  std::string picture_;
  engine::Vec2 speed_;  // pixels a frame
  float groundPos = 0;
  double dtime = 0;
  bool isstop = false;
};

}  // namespace game
