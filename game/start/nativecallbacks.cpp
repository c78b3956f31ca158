/*
 * Turns what the shell, the shops and the account platforms report into changes of the player's
 * record, events and messages on the screen. Payments go round in a circle: the shell's states are
 * passed to purchases(), which calls back through the ports bound here to deliver goods, cover the
 * screen or show a text. A platform's login ends as an event instead, for whoever waits for it.
 * bindShell belongs before the first payment, because it is what joins the two ends.
 */
#include "game/start/nativecallbacks.h"

#include "engine/system/shell.h"
#include "game/core/audio.h"
#include "game/core/notification.h"
#include "game/core/purchases.h"
#include "game/core/switches.h"
#include "game/online/dataeye.h"
#include "game/online/savesync.h"
#include "game/online/sdkumeng.h"
#include "game/player/achieve.h"
#include "game/player/currency.h"
#include "game/player/deeds.h"
#include "game/player/delivery.h"
#include "game/player/lessonmarks.h"
#include "game/player/rewards.h"
#include "game/player/session.h"
#include "game/start/dialogs/settingdlg.h"
#include "game/ui/rootscene.h"
#include "game/ui/uiutil.h"

namespace game {
namespace {

// The order's id goes along with its goods. isAwaited changes only the kind of delivery: Paid when
// true, PaidLate when false.
void deliver(const Order& order, bool isAwaited) {
  using Kind = GameDataMgr::DeliveryKind;
  GameDataMgr::deliverGoods(order.goodsId, isAwaited ? Kind::Paid : Kind::PaidLate, order.id);
}

}  // namespace

void bindShell() {
  engine::shell().onPayment = [](const std::string& order, engine::Shell::Payment state) {
    switch (state) {
      case engine::Shell::Payment::Begin:
        return purchases().onBuyBegin();
      case engine::Shell::Payment::Success:
        return purchases().onBuySuccess(order);
      case engine::Shell::Payment::Fail:
        return purchases().onBuyFail(order);
      case engine::Shell::Payment::End:
        return purchases().onBuyEnd();
    }
  };
  Purchases::Ports flow;
  // While the record has no userId a fixed text goes out in its place, so the flow doesn't get an
  // empty id. isRecordReady reads the same field and tells the two cases apart.
  flow.userId = [] {
    const std::string& id = GameDataMgr::record().userId;
    return id.empty() ? std::string("00000000") : id;
  };
  flow.isRecordReady = [] { return !GameDataMgr::record().userId.empty(); };
  flow.deliver = deliver;
  flow.restore = [](std::string_view goods) { GameDataMgr::restoreGoods(goods); };
  // One of the three is enough. They are read at each call, so a switch that is changed after the
  // start still counts.
  flow.isFree = [] {
    return switches().DEBUG_USER || switches().IS_NOSDK_PACK || GameDataMgr::isChannelTestPack();
  };
  flow.started = [](const Order& order) { DataEye::paymentStart(order.payCode); };
  flow.spinner = [](bool on) { on ? UIUtil::showLoading() : UIUtil::hideLoading(); };
  flow.blocker = [](bool on) { on ? UIUtil::addSwallowTouchLater() : UIUtil::hideSwallowTouchLater(); };
  flow.toast = [](std::string_view text) { UIUtil::toast(text); };
  purchases().bind(std::move(flow));
}

void onAdsVideoOpen() { audio::pauseMusic(); }
void onAdsVideoClose() { audio::resumeMusic(); }

void onAdsVideoComplete() {
  int reward = SDKUmeng::getPlayVideoReward();
  const int extra = SDKUmeng::getPlayVideoExtraReward(), every = SDKUmeng::getPlayVideoExtraTimes();
  GameDataMgr::addPlayVideoTimes();
  std::string more;
  // This film is counted before the comparison. With every = 5, extra = 20 and a reward of 10, the
  // film that brings the count to 5 pays 30 and clears the count. Without an extra the count isn't
  // cleared here.
  if (GameDataMgr::getPlayVideoTimes() >= every && extra > 0) {
    GameDataMgr::clearPlayVideoTimes();
    reward += extra;
    more = "(额外奖励" + std::to_string(extra) + "元宝)";
  }
  did(Deed::AdvertSeen);
  // The money is added before the alert appears and doesn't depend on its button; only the
  // achievement waits for that.
  GameDataMgr::addMoney(reward);
  engine::shell().alert("温馨提示", "恭喜您获得" + std::to_string(reward) + "元宝" + more, {"OK"},
                        [](int) { UIUtil::popAchievement(); });
  gameDispatcher("UPDATE_CURRENCY");
}

void onCommentSuccess() {
  const int reward = SDKUmeng::getCommentReward();
  GameDataMgr::recordComment();
  GameDataMgr::handleRewards({{GameDataMgr::ID_YB, reward}}, false, {.source = "comment"});
  gameDispatcher("UPDATE_CURRENCY");
  UIUtil::toast("评论成功，恭喜获得" + std::to_string(reward) + "元宝");
}

void onPlatomKeyBack(std::string_view loginMode, std::string_view key) {
  engine::Value login = engine::Value::map();
  login.set("tag", loginMode);
  login.set("key", key);
  gameDispatcher(EVENT_GET_PLATFORM_KEY_BACK, login);
}

void onAndroidPlatomKeyBack(std::string_view json) {
  const auto login = engine::Value::parse(json);
  // Text that can't be parsed and an empty openid both end as a failed login, so no empty account
  // is sent on as a key.
  if (!login || (*login)["openid"].text().empty()) return onLoginFail();
  onPlatomKeyBack((*login)["loginmode"].text(), platformAccount((*login)["openid"].text()));
}

void getPlatomInfo() {
  engine::shell().nickname([](const std::string& name) { onPlatomInfoBack(name); });
}

void onPlatomInfoBack(std::string_view nickname) { GameDataMgr::session().platomName = nickname; }

std::string platformAccount(std::string_view openid) {
  const std::string channel = GameDataMgr::getSP();
  // In "taptap" the openid "abc" stays "abc"; in "letv" it becomes "letvabc", which keeps equal
  // openids of two such channels apart.
  const bool plain = channel == "taptap" || channel == "qq_yyb";
  return (plain ? "" : channel) + std::string(openid);
}

// The platform has logged him out already, so the game follows even when the upload fails: the record stays
// on this device, where his next login finds it.
void onSDKLogOut() {
  if (RootScene* scene = RootScene::running()) scene->pauseAllEnemy();  // who is leaving isn't struck
  // In the middle of the tutorial he leaves at once, with nothing saved or uploaded here.
  if (!GameDataMgr::allGuideOver()) return SettingDlg::leave();
  GameDataMgr::save();
  GameDataMgr::writeNow();
  // The upload belongs to no scene, and its answer isn't looked at: leave() follows whatever it
  // says.
  nf::uploadUserData(engine::kForever, [](const engine::Value&) { SettingDlg::leave(); });
}

void onLoginFail() {
  gameDispatcher(EVENT_LOGIN_FAIL);
  UIUtil::toast("登录失败");
}

}  // namespace game
