/*
 * Starts real-money purchases, either straight away or after the player has picked a way of
 * paying. The desk itself only reports: a choice goes to one callback, and then, as on a tap
 * outside or the back key, the closing callback runs. The function that opens the desk supplies
 * both and keeps track of the one that is open.
 */
#include "game/shop/paydesk.h"

#include "engine/scene/director.h"
#include "engine/system/http.h"
#include "game/core/purchases.h"
#include "game/core/switches.h"
#include "game/core/tables/shops.h"
#include "game/player/goods.h"
#include "game/player/session.h"
#include "game/ui/depths.h"
#include "game/ui/toast.h"
#include "game/ui/util/bind.h"
#include "game/ui/util/toasts.h"

namespace game {
using namespace engine;

PayDesk::PayDesk(Settings settings) : BaseDlg("ui2/PayDesk.csb"), settings_(std::move(settings)) {
  // The desk never removes itself; without a closing callback it would stay open.
  const auto close = [this] {
    if (const auto cancel = settings_.cancelCall) cancel();
  };
  const auto method = [this, close](const char* name, int number) {
    // The choice is reported before closing, while the settings that hold the callbacks still
    // exist.
    UIUtil::bindTouchEvent<Widget>(*contentnode, name, [this, close, number] {
      if (settings_.selCall) settings_.selCall(number);
      close();
    });
  };
  UIUtil::setText(*contentnode, "what", settings_.what);
  method("alipay_node_Copy", 1);
  method("wechat_node", 2);
  UIUtil::bindTouchEvent<Widget>(*layout, "swallowlayer", close);
  listenBack(close);
  add<Toast>("支付完成后请返回游戏领取物品~", nullptr, 2, 0)
      .setPosition(kScreen.width / 2, kScreen.height / 2);
}

void payOnline(const Goods& goods) {
  if (GameDataMgr::isSoldOut(goods)) return UIUtil::toast("已购买");  // what came is about to be shown
  const std::string id = goods.id, text = goods.desc;
  const double price = GameDataMgr::getYuan(goods);
  const bool hasStore = GameDataMgr::isAndroidChannelPack() || switches().platform == "ios";
  // The desk is also skipped when there is no running scene to hold it or no network.
  Scene* scene = director().running();
  if (hasStore || GameDataMgr::isChannelTestPack() || !scene || !hasNetwork())
    return void(purchases().doOnlinePay(id, price, text));

  // One desk at a time: a second purchase replaces the first desk. Being weak, the pointer turns
  // empty when the desk goes by other means, and closing then does nothing.
  static Weak<PayDesk> open;
  if (open) open->removeFromParent();
  const auto close = [] {
    if (open) open->exit();
  };
  constexpr int kByHand = 20;  // the ways of paying are counted from here
  // Holds copies, as it runs only after the player's choice. Way 1 is passed on as 21, way 2 as
  // 22.
  const auto pay = [id, price, text](int way) { purchases().doOnlinePay(id, price, text, kByHand + way); };
  open =
      scene->addChild(Node::make<PayDesk>(PayDesk::Settings{
                          text.substr(0, text.find("：")) + "  " + Value(price).text() + "元", pay, close}),
                      depth::kLevelUp);  // where a pack may lie that was offered after a lost fight
}

}  // namespace game
