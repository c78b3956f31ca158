// The search on a treasure map: a compass turns the faster the nearer she is, and who stands on the spot for
// two seconds has found it, and its guards.
#pragma once
#include <functional>
#include <optional>

#include "engine/base/geometry.h"

namespace game {

class BaseScene;

class TreasureHunt {
 public:
  static constexpr int kTreasures = 3;
  // Told the number of each find, from 1.
  TreasureHunt(BaseScene& scene, std::function<void(int)> found) : scene(scene), found_(std::move(found)) {}
  void findBaozang(double seconds);  // each frame
  int found() const { return xunbaotimes; }
  std::optional<engine::Vec2> spot() const {  // of the next treasure
    return hasTarget_ ? std::optional(xunbaoPos) : std::nullopt;
  }

 private:
  engine::Vec2 getRandomBZ(engine::Vec2 from) const;
  BaseScene& scene;
  const std::function<void(int)> found_;
  int xunbaotimes = 0;
  bool hasTarget_ = false;
  engine::Vec2 xunbaoPos;
  double baoTime = 0;
};

}  // namespace game
