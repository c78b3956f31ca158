// A page of the mall as a list that scrolls: small cards in rows of four, large ones in one line. Only the
// cards in view exist.
#pragma once
#include <functional>

#include "engine/widget/scroll.h"
#include "game/shop/goods/goodsitem.h"

namespace game {

class GoodsShelf : public engine::ListView {
 public:
  static constexpr engine::Rect kPlace{264, 48, 940, 464};  // in every stall
  struct Settings {
    GoodsLook look;
    int page = 0;
    std::function<void(int)> changTab = {};                                   // see GoodsItem
    std::function<void(const Goods&, const engine::Node& card)> tapped = {};  // a card, beside its tag
  };
  explicit GoodsShelf(Settings settings);
};

}  // namespace game
