// The roll that somebody in the tavern spreads out, and what lies on it: a thing in a basket, with its name,
// how many there are, and a tag with its price. A tap on the thing tells all about it, one on the tag buys
// it.
#pragma once
#include "game/core/reward.h"
#include "game/ui/pubbaselayer.h"

namespace game {

class WareLayer : public PubBaseLayer {
 protected:
  struct Ware {
    ItemId id;
    int64_t num = 1;  // 0: sold out; one is handed over at a time
    Reward price;
  };
  // The seller stands at the left and holds the roll.
  WareLayer(std::string_view file, const char* seller);
  engine::Node& wrap() { return *wrapnode; }
  // Lays them onto the place, each where `at` says. The dearest that she can pay has a red tag.
  void lay(engine::Node& place, const std::vector<Ware>& wares, engine::Vec2 (*at)(size_t index));
  virtual void buy(size_t index) = 0;

 private:
  void layOne(engine::Node& place, size_t index, const Ware& ware, engine::Vec2 at, bool isBest);
  engine::Node* wrapnode = nullptr;
};

}  // namespace game
