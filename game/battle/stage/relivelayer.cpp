/*
 * Offers a fallen heroine the choice between paying to rise and giving up, while the battle is
 * halted under this page. Both buttons lead to a single decision, kept in isDecided_: xuming takes
 * the money, lights the lamps and hands over to the battle's ending, fangqi puts them out and ends
 * the fight as lost. A failed payment decides nothing and leads to the shop's question instead.
 */
#include "game/battle/stage/relivelayer.h"

#include "engine/draw/texture.h"
#include "game/battle/stage/basescene.h"
#include "game/core/notification.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/online/dataeye.h"
#include "game/online/sdkumeng.h"
#include "game/player/currency.h"
#include "game/player/results.h"
#include "game/ui/csbloader.h"
#include "game/ui/moneyinfo.h"
#include "game/ui/util/bind.h"
#include "game/ui/util/prompts.h"

namespace game {
using namespace engine;
namespace {

constexpr const char* kReason = "relive";
constexpr double kComes = 0.3;
constexpr double kAwakes = 0.7;  // from the first lamp to her feet

// Read from the same entry for the label and for the payment. Text that doesn't begin with a
// number counts as 0.
int64_t price() { return std::atoll(CfgMgr::getConfig("relive").c_str()); }

}  // namespace

ReliveLayer::ReliveLayer()
    : battle_(*BaseScene::running()),
      page_(addChild(CsbLoader::createNode("ui2/relive.csb"))),
      view_(page_, true) {
  addGreyFight(*this);
  listenTouch({});
  if (const std::string stake = battle_.mode->stake(); !stake.empty())
    UIUtil::setText(page_, "tip", "放弃的话，" + stake + "。");
  UIUtil::setText(page_, "xuming/num", std::to_string(price()));
  Button& rise = UIUtil::bindTouchEvent_CCBUTTON(page_, "xuming", [this] { xuming(); });
  rise.setTouchable(false);  // the ultimate was there, and who falls taps on for it
  rise.after(0.7, [&rise] { rise.setTouchable(true); });
  UIUtil::bindTouchEvent_CCBUTTON(page_, "fangqi", [this] { fangqi(); });
  pictures().load("animateframes/bigblade.plist", kForever, [](const std::string&, bool) {});  // wakes her
  setOpacity(0);
  run(fadeIn(kComes));
  add<MoneyInfo>().setPosition(250, 630);  // low enough for a shop to cover it, which shows one, too
  // The page is out of sight while a charge runs. Its end also brings back the banner, which
  // xuming hid before asking.
  Notification::addListener(*this, "CHARGE_START", [this](const Value&) { setVisible(false); });
  Notification::addListener(*this, "CHARGE_END", [this](const Value&) {
    setVisible(true);
    SDKUmeng::showBanner();
  });
}

void ReliveLayer::onEnter() {
  BaseLayer::onEnter();
  battle_.pauseGame(kReason);
  SDKUmeng::showBanner();
}

void ReliveLayer::onExit() {
  SDKUmeng::hideBanner();
  battle_.resumeGame(kReason);
  BaseLayer::onExit();
}

void ReliveLayer::xuming() {
  // A second tap during the awakening would otherwise pay twice; a fight already won or lost sells
  // no revival.
  if (isDecided_ || battle_.outcome() != Outcome::Open) return;
  if (!GameDataMgr::consumeMoney(price(), {.source = "relive", .from = "购买复活"})) {
    SDKUmeng::hideBanner();
    return UIUtil::askCharge(ItemId(GameDataMgr::ID_YB));
  }
  // Set only once the money is taken, so after a refusal both buttons still work.
  isDecided_ = true;
  DataEye::eventStat("relive", Value::Map{{"label", battle_.getMissionName()}});
  Results::revive(battle_.cfg.type == Util::BattleType::Arena);
  view_.relight();
  after(kAwakes, [this] {
    // Taken into a local because close comes first, and relived must not be reached through a page
    // that may be gone.
    BaseScene& battle = battle_;
    close();
    battle.ending.relived();
  });
}

void ReliveLayer::fangqi() {
  // Giving up counts from the first tap, and bars paying as well.
  if (std::exchange(isDecided_, true)) return;
  view_.putOut();
  battle_.resumeGame(kReason);  // this page stays until the next one comes
  battle_.gameOver(false, true);
}

}  // namespace game
