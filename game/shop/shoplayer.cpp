/*
 * Runs the shop of three pages, where choosing a sign puts a fresh GoodsShelf in place of the
 * last. The constructor sets the callback of the signs before it selects the first page, since
 * that callback builds the shelf. Entering fills the purse, hides the figure in the town and, half
 * a second later, may offer a gift pack; leaving brings the figure back and sends out its events.
 * Purchases come back through GB_EVENT_ON_BUY_SUCCESS to onBuySuccess, which decides whether the
 * goods are still to be shown.
 */
#include "game/shop/shoplayer.h"

#include <algorithm>

#include "engine/scene/director.h"
#include "engine/system/shell.h"
#include "game/core/audio.h"
#include "game/core/notification.h"
#include "game/core/purchases.h"
#include "game/core/switches.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/items.h"
#include "game/online/dataeye.h"
#include "game/online/sdkumeng.h"
#include "game/player/currency.h"
#include "game/player/goods.h"
#include "game/player/session.h"
#include "game/shop/goods/goodsshelf.h"
#include "game/shop/packs/onsaledlg.h"
#include "game/shop/stall.h"
#include "game/ui/csbloader.h"
#include "game/ui/keeper.h"
#include "game/ui/moneyinfo.h"
#include "game/ui/uiutil.h"

namespace game {
using namespace engine;
namespace {

// Mall pages have numbers of their own, apart from the order of the signs: the third sign opens
// page 4.
struct Page {
  const char* caption;
  int page;
  GoodsLook look;
};
constexpr Page kPages[] = {{"礼包", 5, GoodsLook::ShopGiftItem},
                           {"元宝", 3, GoodsLook::ShopTreasureItem},
                           {"铜钱", 4, GoodsLook::ShopTreasureItem}};
constexpr const char* kRestorable = "43";

}  // namespace

ShopLayer::ShopLayer(const ScreenArguments& arguments) : BaseLayer("", true) {
  Node& content = UIUtil::bindWidget(addChild(CsbLoader::createNode("ui2/ShopLayer.csb")), "contentnode");
  UIUtil::bindTouchEvent_CCBUTTON(content, "btn_close", [this] { close(); });
  listenBack([this] { close(); });
  standKeeper(content, {150, 4}, {.skeleton = "spine/zhanggui", .words = "新到的好货！"});

  purse_ = &UIUtil::bindWidget(content, "money_node");
  tabs_ = &hangSigns(content, {kPages[0].caption, kPages[1].caption, kPages[2].caption});
  tabs_->onSelectedCallback = [this, &content](RadioMenu& menu, RadioMenu::Tab&, RadioMenu::Tab&) {
    const Page& page = kPages[menu.getCurIndex() - 1];
    if (shelf_) shelf_->removeFromParent();
    shelf_ = &content.add<GoodsShelf>(GoodsShelf::Settings{page.look, page.page});
  };
  // Clamped while still 64 bits wide, so that a huge idx cannot wrap in the cast; 0 opens tab 1
  // and 9 opens tab 3.
  jumpToLayer(int(std::clamp<int64_t>(arguments["idx"].integer(1), 1, std::ssize(kPages))));
  Notification::addListener(*this, GB_EVENT_ON_BUY_SUCCESS,
                            [this](const Value& reward) { onBuySuccess(reward); });

  // A store that remembers gives back what was bought on another device.
  restore_ = &UIUtil::bindTouchEvent_CCBUTTON(content, "btn_restore", [] {
    audio::playSound("sound/s/8");
    shell().restorePurchases([](const std::string& payCode) { purchases().onResumeBuy(payCode); });
  });
  restore_->setVisible(switches().platform == "ios" && GameDataMgr::getSP() == "appstore" &&
                       GameDataMgr::isFirstBuy(kRestorable));
}

void ShopLayer::jumpToLayer(int index) { tabs_->select(index); }
void ShopLayer::updateCoinAndDiamond(bool dontAnim) {
  for (Node* money : purse_->children())
    if (auto* info = dynamic_cast<MoneyInfo*>(money)) info->updateCoinAndMoney(dontAnim);
}

void ShopLayer::onEnter() {
  BaseLayer::onEnter();
  showPurse(*purse_);
  Scene* scene = director().running();
  if (Node* role = scene ? scene->find("role") : nullptr; role && role->isVisible()) {
    role_ = *role;
    role->setVisible(false);
  }
  if (!SDKUmeng::isPopGiftPackInShop()) return;
  after(0.5, [this] {
    const Goods* pack = packToOffer(switches().platform == "android");
    if (!pack) return;
    // The row is there: packToOffer drops goods whose first item has no gift bag.
    const GiftBag& holds = *CfgMgr::getGiftBag().find(pack->items.front().id);
    offer_ = addChild(Node::make<OnSaleBaseDlg>(*pack, holds.items), depth::kPrompt);
  });
}

void ShopLayer::onExit() {
  BaseLayer::onExit();
  // Set only if the figure was visible on entering, so one that was hidden before stays hidden.
  if (role_) role_->setVisible(true);
  Notification::postNotification("CHARGE_END");
  gameDispatcher("UPDATE_CURRENCY");
}

const Goods* ShopLayer::packToOffer(bool onAndroid) {
  std::vector<const Goods*> goods = GameDataMgr::getMallPage(kPages[0].page);
  std::erase_if(goods, [](const Goods* row) { return !CfgMgr::getGiftBag().find(row->items.front().id); });
  const auto find = [&](std::string_view id) -> const Goods* {
    const auto found = std::ranges::find(goods, id, &Goods::id);
    return found == goods.end() ? nullptr : *found;
  };
  // Off Android the first pack in page order that still counts as a first buy wins; failing that
  // 45, even if it was bought before.
  if (!onAndroid) {
    const auto fresh =
        std::ranges::find_if(goods, [](const Goods* row) { return GameDataMgr::isFirstBuy(row->id); });
    return fresh == goods.end() ? find("45") : *fresh;
  }
  // On Android the order is fixed: once 46 is bought 43 comes next, then 44, and after all three
  // there is no offer.
  for (const char* id : {"46", "43", "44"})
    if (const Goods* pack = find(id); pack && GameDataMgr::isFirstBuy(id)) return pack;
  return nullptr;
}

void ShopLayer::onBuySuccess(const Value& reward) {
  const std::string id = reward["id"].text();
  Scene* scene = director().running();
  // An open offer or ShopDlg shows the goods itself; a window from here would show them twice.
  const bool isShown = offer_ || (scene && scene->find("app.layer.ShopDlg"));  // by what lies above
  if (!isShown) UIUtil::showObtains(toRewards(reward["data"]));
  audio::playSound(AudioUtil::sound.at(14));
  if (id == kRestorable) restore_->setVisible(false);
  // Text of two digits sorts as the numbers do, so 42 to 47 pass. Without the check of the length
  // "430" would pass too, as it sorts between them.
  if (id.size() != 2 || id < "42" || id > "47") return;
  DataEye::eventStat("pack_" + id + "_shop");
  Notification::postNotification("UPDATE_BUTTON_LAYOUT");
}

}  // namespace game
