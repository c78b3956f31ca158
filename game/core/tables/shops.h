// What is for sale. A shop has pages, a page has goods.
#pragma once
#include "game/core/tables/table.h"

namespace game {

struct Goods {
  std::string id;
  ItemId cost_type;  // "0": real money
  double price = 0, origin = 0;
  Rewards items;
  Rewards first, extra;  // added to the first purchase, to later ones
  std::string desc, icon;
  double px = 0;  // place in the list
  int once = 0;   // 1: bought only once
  int gift_days = 0;
  std::string gift_info;
  Rewards gift_perday_data;  // a card's daily gift, a pack's content
  ItemId gift_perday_id;
  int64_t gift_perday_num = 0;
};

struct ShopPage {
  std::string id;
  Table<Goods> goods;
};

struct Shop {
  std::string id;
  Table<ShopPage> pages;
};

void read(const Row&, Goods&);
void read(const Row&, ShopPage&);
void read(const Row&, Shop&);

}  // namespace game
