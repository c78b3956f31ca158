/*
 * Lists the goods of one shop page in a scrolling list and sells them one at a time. A tap on a
 * price tag reaches buy() with the ware's place in the list, which dishes_ turns back into the id
 * of the goods. Premium money is checked and asked about first; other money goes straight to
 * order(), which makes the trade and then lays the list anew.
 */
#include "game/tavern/corners/pubeatloverlayer.h"

#include "engine/widget/scroll.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/shops.h"
#include "game/player/currency.h"
#include "game/player/trade.h"
#include "game/ui/moneyinfo.h"
#include "game/ui/uiutil.h"

namespace game {
using namespace engine;
namespace {

constexpr int kShop = 3, kPage = 7;
constexpr Vec2 kPitch{200, 187};  // columns of two, filled from the top; the fourth peeps in
constexpr float kHigh = 400;

}  // namespace

PubEatLoverLayer::PubEatLoverLayer() : WareLayer("ui2/PubEatLoverLayer.csb", "spine/paotang") {
  UIUtil::bindWidget(wrap(), "purse").add<MoneyInfo>();
  initList();
}

void PubEatLoverLayer::initList() {
  std::vector<Ware> wares;
  dishes_.clear();
  if (const ShopPage* page = CfgMgr::getShopPage(kShop, kPage))
    for (const Goods& row : page->goods) {
      // Skipped before either list grows, so that dishes_ and wares stay in step and one index
      // fits both.
      if (row.items.empty()) continue;
      dishes_.push_back(row.id);
      wares.push_back({row.items[0].id, 1, {row.cost_type, int64_t(row.price)}});
    }
  auto& list = UIUtil::bindWidget<ScrollView>(wrap(), "list");
  // Rounded up to whole columns: 7 wares need (7 + 1) / 2 = 4 of them, 800 wide.
  list.setInnerSize({kPitch.x * float((wares.size() + 1) / 2), kHigh});
  lay(list.inner(), wares, [](size_t i) {
    return Vec2{kPitch.x * (0.5f + float(i / 2)), kHigh - 108 - kPitch.y * float(i % 2)};
  });
}

void PubEatLoverLayer::buy(size_t index) {
  const Goods* dish = CfgMgr::getGoods(kShop, kPage, dishes_.at(index));
  if (!dish) return;
  if (dish->cost_type != ItemId(GameDataMgr::ID_YB)) return order(index);
  const auto price = int64_t(dish->price);
  if (GameDataMgr::getMoney() < price) {
    UIUtil::toast("你的元宝不够哦!");
    return UIUtil::askCharge(dish->cost_type);
  }
  GameDataMgr::consumeMoneyResure(
      price, "是否花费" + std::to_string(price) + "元宝购买" + UIUtil::getNameById(dish->items[0].id),
      guarded(*this, [this, index](bool) { order(index); }));
}

void PubEatLoverLayer::order(size_t index) {
  const Transaction::Outcome bought = Trade::buy(kShop, kPage, dishes_.at(index));
  const bool isMoney = bought.lacking == ItemId(GameDataMgr::ID_YB);
  if (!bought)
    return UIUtil::toast(bought.lacking.empty() ? bought.why
                         : isMoney              ? "你的元宝不够哦!"
                                                : "你的铜钱不够哦!");
  if (CfgMgr::getGoods(kShop, kPage, dishes_.at(index))->cost_type == ItemId(GameDataMgr::ID_YB))
    UIUtil::showObtains(bought.got);
  else
    UIUtil::toast("购买成功哦!");
  // Last, since it refills dishes_, and the index belongs to the old list.
  initList();  // what was dear may be too dear now
}

}  // namespace game
