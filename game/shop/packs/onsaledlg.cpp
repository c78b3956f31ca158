/*
 * Sells one-time packs for real money and hands out the gift for spending during a sale, both
 * inside the common pack dialog. A tap on the buy button only starts the payment; the dialog then
 * waits for the purchase event, shows what came and closes. A currency update may arrive as well
 * and locks the button once the pack counts as sold out. The spending gift needs no payment: it
 * follows the sum spent and is claimed directly.
 */
#include "game/shop/packs/onsaledlg.h"

#include "game/core/notification.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/online/dataeye.h"
#include "game/player/activities.h"
#include "game/player/goods.h"
#include "game/shop/paydesk.h"
#include "game/ui/uiutil.h"

namespace game {
using namespace engine;

const std::vector<OnSaleBaseDlg::Pack>& OnSaleBaseDlg::packs() {
  // Built at the first call and kept, so references to its entries stay valid.
  static const std::vector<Pack> packs = {
      {"app.layer.OnsaleCheapDlg", "2201", "祥云之礼", "只要%元即可获得祥云之礼(只能购买一次)"},
      {"app.layer.firstrechargeDlg", "2202", "首充豪礼", "充值%元  四阶武器！还有更多超值材料相送"},
      {"app.layer.Onsale48Dlg", "2203", "珍宝大礼包", "只要%元即可获得珍宝大礼包(只能购买一次)"},
      {"app.layer.Onsale98Dlg", "2204", "神话之礼", "只要%元即可获得神话之礼(只能购买一次)"}};
  return packs;
}

OnSaleBaseDlg::OnSaleBaseDlg(const Pack& pack, const ScreenArguments& arguments)
    : OnSaleBaseDlg(CfgMgr::getGoods(1, 22, pack.goods), GameDataMgr::getOnsaleData(pack.goods).items,
                    pack.title, pack.bottom, arguments) {}

OnSaleBaseDlg::OnSaleBaseDlg(const Goods& goods, const Rewards& things)
    : OnSaleBaseDlg(&goods, things, goods.desc.c_str(), "", {}) {}

OnSaleBaseDlg::OnSaleBaseDlg(const Goods* goods, const Rewards& things, const char* title, std::string bottom,
                             const ScreenArguments& arguments)
    : PackDlg(title, things, arguments), goods_(goods) {
  const std::string price = goods ? Value(GameDataMgr::getYuan(*goods)).text() : "";
  // Only the first "%" is replaced: at a price of 6, "只要%元" becomes "只要6元". A text without one
  // stays as it is.
  if (const size_t at = bottom.find('%'); at != std::string::npos) bottom.replace(at, 1, price);
  UIUtil::setText(*contentnode, "bottom_str", bottom);
  UIUtil::setText(*contentnode, "price", price + "元");
  // Without goods no listener is set, so the handlers below can rely on goods_ not being null.
  if (!goods) return;
  DataEye::eventStat("礼包弹出_" + goods->id);
  Notification::addListener(*this, GB_EVENT_ON_BUY_SUCCESS,
                            [this](const Value& reward) { onBuySuccess(reward); });
  listen("UPDATE_CURRENCY", [this](const Event&) {  // paid: a moment later it closes
    if (!GameDataMgr::isSoldOut(*goods_)) return;
    Button& sure = UIUtil::bindWidget<Button>(*contentnode, "btn_sure");
    sure.setText("已购买");
    sure.setEnabled(false);
  });
}

void OnSaleBaseDlg::btn_sureHandler() {
  if (!goods_) return UIUtil::toast("商品已下架");
  DataEye::eventStat("礼包购买点击_" + goods_->id);
  payOnline(*goods_);
}

void OnSaleBaseDlg::onBuySuccess(const Value& reward) {
  const Rewards got = toRewards(reward["data"]);
  // The event may belong to another purchase. Its goods are shown all the same, but this dialog
  // stays open for its own.
  if (reward["id"].text() != goods_->id) return UIUtil::showObtains(got);  // paid for just before it opened
  DataEye::eventStat("礼包购买成功_" + goods_->id);
  done(got);
}

// --- the gift of the sale

SingleGiftDlg::SingleGiftDlg(const ScreenArguments& arguments)
    : PackDlg("限时豪礼", GameDataMgr::getSingleGift(), arguments) {
  UIUtil::bindWidget<Button>(*contentnode, "btn_sure").setText("领取");
  UIUtil::setText(*contentnode, "bottom_str",
                  "活动期间累计充值" + numberText(GameDataMgr::kSingleGiftFrom) + "元即可领取");
  listen("UPDATE_CURRENCY", [this](const Event&) { refresh(); });
  refresh();
}

// Called once on opening and again with each currency update, so progress and button keep up with
// payments. Reaching the needed sum exactly is enough.
void SingleGiftDlg::refresh() {
  const double spent = GameDataMgr::getSingleCost(), needed = GameDataMgr::kSingleGiftFrom;
  UIUtil::setText(*contentnode, "price", "(" + Value(spent).text() + "/" + Value(needed).text() + ")");
  UIUtil::setEnabled_CCBUTTON(&UIUtil::bindWidget<Button>(*contentnode, "btn_sure"), spent >= needed);
}

void SingleGiftDlg::btn_sureHandler() {
  // The claim itself decides, whatever the button's state; the goods are shown only when it
  // succeeds.
  if (GameDataMgr::claimSingleGift()) return done(GameDataMgr::getSingleGift());
  UIUtil::toast("礼包还不能领取");
}

}  // namespace game
