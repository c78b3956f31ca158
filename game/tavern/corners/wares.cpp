/*
 * Builds the display of wares that the tavern's sellers share. A derived layer hands lay() its
 * list; lay() empties the place, picks the ware whose tag is lit, and has layOne() build a slot
 * for each. A tap on a tag calls the derived buy() with the index in that list, so the derived
 * layer must keep its own data in the same order until it lays the next one.
 */
#include "game/tavern/corners/wares.h"

#include "engine/widget/widget.h"
#include "game/core/nodeeffects.h"
#include "game/player/store.h"
#include "game/ui/colors.h"
#include "game/ui/keeper.h"
#include "game/ui/pricetag.h"
#include "game/ui/squareicon.h"
#include "game/ui/util/bind.h"
#include "game/ui/util/items.h"
#include "game/ui/util/placing.h"

namespace game {
using namespace engine;
namespace {

// The cloth in a basket. Below a piece of equipment it has the colour of the grade that it can reach.
constexpr Color kPlain = Color::hex(0xcdbf98);

}  // namespace

WareLayer::WareLayer(std::string_view file, const char* seller) : PubBaseLayer(file) {
  wrapnode = &UIUtil::bindWidget(*contentnode, "wrapnode");
  standKeeper(UIUtil::bindWidget(*contentnode, "seller"), {},
              {.skeleton = seller, .animation = "hold", .size = 2.05f});
}

void WareLayer::lay(Node& place, const std::vector<Ware>& wares, Vec2 (*at)(size_t)) {
  place.removeChildren();
  // With 50 coins and prices of 30, 50 and 80 it is the 50. Of equal prices the first wins, and if
  // she can pay none, no tag is lit. Just the numbers are compared, even between two kinds of
  // money.
  const Ware* best = nullptr;
  for (const Ware& ware : wares)
    if (ware.num > 0 && GameDataMgr::getItem(ware.price.id) >= ware.price.num &&
        (!best || ware.price.num > best->price.num))
      best = &ware;
  for (size_t i = 0; i < wares.size(); ++i) layOne(place, i, wares[i], at(i), &wares[i] == best);
}

void WareLayer::layOne(Node& place, size_t index, const Ware& ware, Vec2 at, bool isBest) {
  const bool isLeft = ware.num > 0;
  Node& slot = place.add<Node>();
  slot.setName("ware_" + std::to_string(index + 1));
  slot.setPosition(at);
  constexpr float kWidest = 200;
  UIUtil::narrow(
      UIUtil::write(slot, UIUtil::getNameById(ware.id), {0, 84}, 22, isLeft ? kInk : kGradeColors[0]),
      kWidest);

  constexpr float kThing = 82;
  Button& basket = slot.add<Button>("ui/corners/basket.png");
  basket.setName("thing");
  basket.setPosition(0, 16);
  // The id is copied, since the list of wares may be gone by the time of the tap.
  basket.onClick([&basket, id = ware.id] { UIUtil::showItemDetail(basket, id.drop()); });
  const Vec2 middle{basket.width() / 2, basket.height() / 2};
  Sprite& cloth = basket.add<Sprite>("ui/corners/cloth.png");
  // Grades count from 1, the colours from 0.
  cloth.setColor(ware.id.isEquip() ? kGradeColors[UIUtil::getGrades(ware.id).limit - 1] : kPlain);
  cloth.setPosition(middle);
  Sprite& thing = basket.add<Sprite>(UIUtil::getItemResPath(ware.id));
  UIUtil::fitInto(thing, kThing);
  thing.setPosition(middle);
  if (!isLeft) {
    Util::grayCascade(&basket);
    UIUtil::write(slot, "售罄", {0, -54}, 28, kCream).setOutline(3, kInk);
    // Without a tag there is nothing that could call buy() for it.
    return;
  }
  PriceTag& tag = slot.add<PriceTag>();
  tag.setName("btn_buy");
  tag.setPosition(0, -54);
  tag.setPrice(ware.price);
  tag.setLit(isBest);
  tag.onClick([this, index] { buy(index); });
}

}  // namespace game
