/*
 * Reads what is for sale from the outside in: filling a shop's table of pages reads each page,
 * whose own table in turn reads its goods.
 */
#include "game/core/tables/shops.h"

namespace game {

void read(const Row& row, Goods& g) {
  row.read("cost_type", g.cost_type).read("price", g.price).read("origin", g.origin);
  row.read("items", g.items).read("first", g.first).read("extra", g.extra);
  row.read("desc", g.desc).read("icon", g.icon).read("px", g.px).read("once", g.once);
  row.read("gift_days", g.gift_days)
      .read("gift_info", g.gift_info)
      .read("gift_perday_data", g.gift_perday_data);
  row.read("gift_perday_id", g.gift_perday_id).read("gift_perday_num", g.gift_perday_num);
}

// The row's value is itself the table of goods, with no column around it.
void read(const Row& row, ShopPage& page) { take(row.value(), page.goods); }
void read(const Row& row, Shop& shop) { take(row.value(), shop.pages); }

}  // namespace game
