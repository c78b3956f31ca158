/*
 * Asks the player questions and takes payment in money or stamina, leading him on when he can't
 * pay. The prompts build settings for ask(), which puts a dialog on a node or on the running scene
 * and takes the callbacks for the answers. A payment either succeeds or ends in a message, a
 * charge question, the stamina dialog or the shop. The two bag offers share one weak slot, so a
 * new one starts only when that is free.
 */
#include "game/ui/util/prompts.h"

#include "engine/scene/director.h"
#include "game/core/audio.h"
#include "game/core/notification.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/shops.h"
#include "game/online/statutil.h"
#include "game/player/bag.h"
#include "game/player/buffs.h"
#include "game/player/currency.h"
#include "game/player/entry.h"
#include "game/player/trade.h"
#include "game/ui/colors.h"
#include "game/ui/pricerow.h"
#include "game/ui/rootscene.h"
#include "game/ui/softly.h"
#include "game/ui/util/placing.h"
#include "game/ui/util/toasts.h"

namespace game::UIUtil {
using namespace engine;
namespace {

std::string number(int64_t n) { return std::to_string(n); }

DialogSureLayer::Price money(int64_t num) { return {GameDataMgr::ID_YB, num}; }

// One offer at a time; it counts as gone however it leaves.
Weak<Node>& bagOffer() {
  static Weak<Node> offer;
  return offer;
}

void cannotWiden() {
  toast("元宝不足");
  openShop(kMoneyPage);
}

}  // namespace

// The parent takes the dialog over, so the reference is good only while the dialog stays there.
// Without a parent a scene must be running to take it.
DialogSureLayer& ask(DialogSureLayer::Settings settings, Node* parent, int z) {
  if (!parent) parent = director().running();
  return parent->addChild(Node::make<DialogSureLayer>(std::move(settings)), z);
}

// `cost` goes in twice: in words for the player, and as a Price with the id and index for the
// dialog. It opens at depth 1 instead of the usual kPrompt.
DialogSureLayer& promptUnlockXQ(Node& parent, int64_t cost, const ItemId& id, int index, Call sureFunc) {
  return ask({.content = "是否花费" + number(cost) + "元宝解锁？",
              .surefunc = std::move(sureFunc),
              .type = "UNLOCK_XQ",
              .message = DialogSureLayer::Price{GameDataMgr::ID_YB, cost, id, index}},
             &parent, 1);
}

DialogSureLayer& promptBuyCompetitionCount(Node& parent, Call sureFunc) {
  // The 100 in the words and the 100 in money() must change together.
  return ask({.content = "是否花费100元宝购买参赛次数？",
              .surefunc = std::move(sureFunc),
              .type = "BUY_COMPETITION_COUNT",
              .message = money(100)},
             &parent);
}

DialogSureLayer& promptSureXQ(Node& parent, Call sureFunc, Call noFunc) {
  return ask({.content = "镶嵌后不可取下\n是否镶嵌？",
              .surefunc = std::move(sureFunc),
              .nofunc = std::move(noFunc),
              .type = "SURE_XQ"},
             &parent);
}

DialogSureLayer& promptJieSuo(Node& parent, int64_t cost, Call surefunc) {
  return ask({.content = "提前解锁需要花费\n" + number(cost) + "元宝",
              .surefunc = std::move(surefunc),
              .type = "SURE_JIESUO"},
             &parent);
}

DialogSureLayer& promptLogin(Node& parent, Call callback) {
  return ask({.content = "游客模式,数据无法同步到其他设备,卸载会导致数据丢失",
              .surefunc = std::move(callback),
              .suretext = "登录",
              .type = "YOUKE_LOGIN"},
             &parent);
}

DialogSureLayer& promptEnterInstanceZones(Node& parent, Call sureFunc, std::string_view content) {
  return ask({.content = content.empty() ? "是否要进入副本？" : std::string(content),
              .surefunc = std::move(sureFunc)},
             &parent);
}

DialogSureLayer& promptBuyDigHoleMaterial(Node& parent, const ItemId& costtype, int64_t costnum,
                                          int64_t count, const ItemId& id, Call sureFunc) {
  // Only 35001 is named as the middle grade, every other id as the high one: 2 of 35001 read
  // "是否要购买2个中级打孔器？".
  const std::string kind = id == ItemId("35001") ? "中级" : "高级";
  return ask({.content = "是否要购买" + number(count) + "个" + kind + "打孔器？",
              .surefunc = std::move(sureFunc),
              .message = DialogSureLayer::Price{costtype, costnum}},
             &parent);
}

DialogSureLayer& promptTempCharge(Node& parent, const ItemId& costtype, int64_t costnum, Call sureFunc) {
  const std::string unit = costtype == ItemId(GameDataMgr::ID_YB) ? "元宝？" : "铜钱";
  return ask(
      {.content = "商店暂时不可用，临时增加" + number(costnum) + unit, .surefunc = std::move(sureFunc)},
      &parent);
}

void askCharge(const ItemId& currency, Call callback) {
  ask({.content = "余额不足，是否充值？",
       .surefunc = std::move(callback),
       .type = "CHARGE",
       .chargetype = currency},
      nullptr, depth::kUILayer);
}

void askCharge2(Call callback) {
  ask({.content = "余额不足，是否充值？", .surefunc = std::move(callback), .type = "CHARGE_2"}, nullptr,
      depth::kUILayer);
}

void showFoodCharge() {
  // Both answers call this. The scene is looked up when the player answers, so one that has gone
  // by then is not touched.
  const auto resume = [] {
    if (RootScene* scene = RootScene::running()) scene->resumeAllEnemy();
  };
  ask({.content = "余额不足，是否充值？",
       .surefunc =
           [resume] {
             openShop(kCopperPage);
             resume();
           },
       .nofunc = resume,
       .type = "FOOD_CHARGE"},
      nullptr, 9999);
}

// Anything but ID_YB leads to the copper page.
ShopPage shopPageOf(const ItemId& currency) {
  return currency == ItemId(GameDataMgr::ID_YB) ? kMoneyPage : kCopperPage;
}

// A shop that is open already is only told to turn the page, without another pause. Outside a
// RootScene it opens just the same, with no enemies to stop.
void openShop(int page) {
  RootScene* scene = RootScene::running();
  if (scene && scene->find("app.layer.ShopDlg"))  // from its own purse, or for want of money in it
    return gameDispatcher("SHOP_PAGE", Value::Map{{"idx", page}});
  if (scene) scene->pauseAllEnemy();
  Screens::open("app.layer.ShopDlg",
                ScreenArguments{{"idx", page}}.on("endback", [scene = Weak<RootScene>(scene)] {
                  // The scene may have gone while the shop was open; the weak pointer is empty
                  // then.
                  if (scene) scene->resumeAllEnemy();
                }));
}

void promptExit(Scene& scene) {
  // Empties by itself when the dialog goes, so that the question can be asked again.
  static Weak<DialogSureLayer> open;
  if (open) return;
  open = ask({.content = "是否退出游戏？", .surefunc = [] { director().end(); }, .type = "EXIT"}, &scene,
             depth::kExit);
}

void promptBuyTire() { Screens::open("app.layer.TiliDlg"); }

// On failure onPaid is dropped, not kept until after the charge: the caller has to start the
// purchase again.
bool consumeGameCurrency(const ItemId& id, int64_t amount, Call onPaid, std::string_view from) {
  if (!Transaction(std::string(from)).cost(id, amount).commit()) return askCharge(id), false;
  if (onPaid) onPaid();
  return true;
}

bool consumeVit(const ItemId& battleId, std::string_view source) {
  return tellEntry(Entry::pay(battleId, source), battleId, source);
}

// Pays nothing itself, it only reports a payment already tried. A refusal with a reason shows that
// reason; one without is taken as too little stamina and opens the stamina dialog.
bool tellEntry(const Transaction::Outcome& paid, const ItemId& battleId, std::string_view source) {
  if (!paid && !paid.why.empty()) return toast(paid.why), false;
  if (!paid) return promptBuyTire(), false;
  // With free stamina there is no cost to tell the player or the statistics, but the entry still
  // counts as paid.
  if (PlayerBuffManager::isVitFree()) return true;
  const int cost = GameDataMgr::getVitCostByBattleId(battleId);
  toast("消耗体力 " + number(cost));
  // The stamina has been taken already, so the cost is added back to get the balance before it: 50
  // left after a fight of 10 reports 60 and -10.
  StatUtil::currencyStat(GameDataMgr::ID_TL, GameDataMgr::getVit() + cost, -cost, source);
  return true;
}

void askUpgradePackage(Call onUpgraded) {
  Scene* scene = director().running();
  if (!scene || bagOffer()) return;
  const Goods* goods = CfgMgr::getGoods(10, 13, "10001");
  if (!goods) return;

  // The panel is 212 wide and stands on its centre: at kIn its right edge is 116 - 106 = 10 short
  // of the screen's, at kOut it lies wholly outside to the right.
  constexpr float kOut = kScreen.width + 300, kIn = kScreen.width - 116;
  auto made = Node::make<Image>("#panel.png");
  made->setName("bag_offer");
  made->setTouchable(true);  // who misses its button presses nothing below it
  made->setAnchor(0.5f, 0.5f);
  made->setSize({212, 208});
  made->setPosition(kOut, kScreen.height / 2 + 100);
  write(*made, "扩充背包", {86, 160}, 24, kInk);
  write(*made, "+6", {162, 160}, 24, kJade);
  made->add<PriceRow>(Reward{goods->cost_type, int64_t(goods->price)}).setPosition(106, 118);

  auto& button = made->add<ControlButton>(ControlButton::Settings{.normal = "#btn-small-red.png",
                                                                  .pressed = "#btn-small-red-pressed.png",
                                                                  .text = "确定",
                                                                  .textsize = 22,
                                                                  .textcolor = kCream,
                                                                  .scale = 0.97f});
  button.setName("btn_widen");
  button.setPosition(106, 62);
  Node& panel = scene->addChild(std::move(made), depth::kToast);
  bagOffer() = panel;
  // The button is the panel's child, so it can hold the panel by reference. The panel closes
  // whether or not the purchase succeeds; a failure then leads to the shop.
  button.onButtonRelease([&panel, onUpgraded = std::move(onUpgraded)] {
    audio::playSound(AudioUtil::UIEffect.at("btn_click"));
    const auto outcome = Trade::widenBag();
    closeSoftly(panel);
    if (!outcome) return cannotWiden();
    gameDispatcher(UI_EVENT_REFRESH_PACKAGE_COUNT);
    if (onUpgraded) onUpgraded();
  });
  const auto slide = [&](float x) { return ease(Ease::InOut, moveTo(0.5, {x, panel.y()})); };
  const auto done = call([] { bagOffer().reset(); });  // while it leaves the next one may come
  // Half a second in, 3 waiting, half a second out: the slot is free again after 3.5 seconds, the
  // node gone after 4.
  panel.run(sequence(slide(kIn), delay(3), done, slide(kOut), removeSelf()));
}

void withdrawUpgradePackage() {
  if (bagOffer()) closeSoftly(*bagOffer());
}

// Shares its slot with the sliding offer, so neither starts while the other holds it. A text
// passed in must name the price itself, as kPrice is not put into it.
void askUpgradePackage1(std::string_view text, Call onUpgraded) {
  if (bagOffer() || !director().running()) return;
  constexpr int kPrice = 100, kCells = 50;
  DialogSureLayer& dialog = ask({.content = text.empty() ? "背包已满，花费100元宝扩容？" : std::string(text),
                                 .surefunc = [onUpgraded = std::move(onUpgraded)] {
                                   const auto outcome =
                                       Transaction("package_add", "背包扩容")
                                           .cost(GameDataMgr::ID_YB, kPrice)
                                           .mark([](SaveRecord&) { PackageDataManager::addMax(kCells); })
                                           .commit();
                                   if (!outcome) return cannotWiden();
                                   if (onUpgraded) onUpgraded();
                                 }});
  bagOffer() = dialog;
  // Left unanswered, it begins to fade after 2.2 seconds.
  dialog.after(2.2, [&dialog] { dialog.fadeAway(0.5); });
}

}  // namespace game::UIUtil
