// Goods of the mall on their card, with the one way to buy them: whatever the page, the tag says what is
// taken, and what is taken was said.
#pragma once
#include <functional>

#include "game/core/tables/shops.h"
#include "game/player/transaction.h"
#include "game/ui/goodscard.h"

namespace game {

// What the card shows besides picture and price, and how large it is.
enum class GoodsLook {
  ShopPropItem,         // its name; a tap on the picture tells all about it
  ShopCoinItem,         // copper: how much, and what comes on top
  ShopGoldItem,         // premium money: how much, and the gift of the first time
  ShopGiftpkgItem,      // a welfare card: what it gives now and each day
  ShopGiftpkgItem_bak,  // as it once was: with the daily gifts, for developers
  ShopTreasureItem,     // either money in the town shop, at one tap
  ShopGiftItem,         // a gift pack in the town shop, with all that it holds
};

class GoodsItem : public GoodsCard {
 public:
  // `changTab` turns the shop to a page where missing money is sold; without it a shop is opened.
  GoodsItem(GoodsLook look, int page, const Goods& goods, std::function<void(int)> changTab = nullptr,
            engine::Size size = {});
  static engine::Size sizeOf(GoodsLook look);

  void refresh();
  void requestOnlinePay();
  void buy();  // as a tap on the tag

 private:
  void showProp();
  void showMoney();
  void showCard();
  void showDailyGifts();
  void showPack();
  void showIcons(const std::string& heading, const Rewards& things, float x);
  engine::Label& write(std::string_view text, engine::Vec2 at, float size, engine::Color color);
  void ask(const std::string& what);
  void buyNow();
  void charge(const ItemId& currency);

  GoodsLook look_;
  int page_;
  const Goods& goods_;
  std::function<void(int)> changTab_;
  engine::Node* content_ = nullptr;  // renewed with each refresh
};

}  // namespace game
