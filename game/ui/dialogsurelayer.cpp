/*
 * Puts one question to the player and carries out the answer. The constructor builds the dialog
 * from param, and its buttons lead to onclose() or onOK(), which normally finish in option(),
 * where the dialog is marked as closing and goes away. Agreeing runs payForType() first, so
 * surefunc is called after a deal that went through and not after a refused one. A "CHARGE"
 * question also holds the enemies of the running scene from onEnter() to onExit().
 */
#include "game/ui/dialogsurelayer.h"

#include "game/core/audio.h"
#include "game/core/notification.h"
#include "game/online/dataeye.h"
#include "game/player/achieve.h"
#include "game/player/bag.h"
#include "game/player/competition.h"
#include "game/player/currency.h"
#include "game/ui/colors.h"
#include "game/ui/csbloader.h"
#include "game/ui/pricerow.h"
#include "game/ui/rootscene.h"
#include "game/ui/softly.h"
#include "game/ui/util/bind.h"
#include "game/ui/util/placing.h"
#include "game/ui/util/prompts.h"
#include "game/ui/util/toasts.h"

namespace game {
using namespace engine;
namespace {

constexpr int64_t kBoughtStamina = 150;

void clickSound() { audio::playSound(AudioUtil::UIEffect.at("btn_click")); }

}  // namespace

DialogSureLayer::DialogSureLayer(Settings settings) : param(std::move(settings)) {
  setName("DialogSureLayer");
  listenTouch({});  // nothing below it can be touched
  dimBelow(*this);
  Node& layout = addChild(CsbLoader::createNode("ui2/dialogSure.csb"));
  root_ = &UIUtil::bindWidget(layout, "root");
  root_->setPosition(kScreen.width / 2, kScreen.height / 2);

  Text& content = UIUtil::bindWidget<Text>(*root_, "content");
  UIUtil::setInLines(content, param.content);
  content.setVisible(!param.content.empty());

  closeBtn = &UIUtil::bindWidget(*root_, "close")
                  .add<ControlButton>(ControlButton::Settings{
                      .normal = "#btn-close.png", .pressed = "#btn-close-pressed.png", .scale = 0.95f});
  closeBtn->setName("btn_close");
  closeBtn->onButtonRelease([this] { clickSound(), onclose(); });
  sureBtn = &UIUtil::bindWidget(*root_, "sure")
                 .add<ControlButton>(ControlButton::Settings{.normal = "#btn-red.png",
                                                             .pressed = "#btn-red-pressed.png",
                                                             .text = param.suretext,
                                                             .textsize = 28,
                                                             .textcolor = kCream,
                                                             .scale = 0.97f});
  sureBtn->setName("btn_sure");
  sureBtn->onButtonRelease([this] { clickSound(), onOK(); });

  Node& message = UIUtil::bindWidget(*root_, "message");
  message.setVisible(param.message.has_value());
  if (param.message)
    message.add<PriceRow>(Reward{param.message->type, param.message->num}, 30.f);
  else  // the text has the room for itself
    content.setY(content.y() - 24);
  if (param.type == "OPEN_HARD_MODE" || param.type == "HOTUPDATE") closeBtn->setVisible(false);
  // The back key acts through the button instead of calling onclose() itself, so one handler
  // serves both.
  listenBack([this] { closeBtn->click(); });
}

void DialogSureLayer::onEnter() {
  // The scene that was paused is remembered, so onExit() resumes that very one even if another is
  // running by then. The reference is weak: if the scene is gone, nothing is resumed. For other
  // types it stays empty.
  if (param.type == "CHARGE" && (stopped_ = RootScene::running())) stopped_->pauseAllEnemy();
  audio::playSound(AudioUtil::UIEffect.at("openLayer"));
  openSoftly(*this);
}

void DialogSureLayer::onExit() {
  if (stopped_) stopped_->resumeAllEnemy();
  // Posted however the question was answered. Listeners can therefore get it without a
  // "CHARGE_START", which is posted on agreeing.
  if (param.type == "CHARGE") Notification::postNotification("CHARGE_END");
}

// closefunc belongs to this way out. A refused payment goes straight to option(false) and calls
// nofunc without it.
void DialogSureLayer::onclose() {
  if (closing_) return;
  if (param.closefunc) param.closefunc();
  option(false);
}

void DialogSureLayer::onOK() {
  if (closing_) return;
  const Transaction::Outcome outcome = payForType();
  // Too little money doesn't count as a no. This dialog stays open and calls neither surefunc nor
  // nofunc while the charge question is put; the function handed over removes it without option(),
  // so nofunc stays silent then too.
  if (!outcome.lacking.empty())  // where money can be had both questions are settled
    return UIUtil::askCharge(outcome.lacking, guarded(*this, [this] { removeFromParent(); }));
  // Any other refusal, such as no room for the stamina, shows its reason and then counts as a no:
  // nofunc is called although the player agreed.
  if (!outcome) UIUtil::toast(outcome.why);
  if (outcome && param.surefunc) param.surefunc();
  option(bool(outcome));
}

void DialogSureLayer::option(bool yes) {
  if (closing_) return;
  // Set before nofunc, so a callback that answers again is turned away by the check above, as are
  // taps while the dialog is closing.
  closing_ = true;
  if (!yes && param.nofunc) param.nofunc();
  closeSoftly(*this);
}

void DialogSureLayer::setOkButtonVisible(bool visible) { sureBtn->setVisible(visible); }

void DialogSureLayer::addSecondButton(std::string_view text, std::function<void()> f) {
  closeBtn->setVisible(false);
  constexpr float kAside = 122;
  auto& second =
      sureBtn->parent()->add<ControlButton>(ControlButton::Settings{.normal = "#btn-dark.png",
                                                                    .pressed = "#btn-dark-pressed.png",
                                                                    .text = std::string(text),
                                                                    .textsize = 28,
                                                                    .textcolor = kGold,
                                                                    .scale = 0.97f});
  second.setName("btn_second");
  // Placed before the other button moves. The two then stand 122 to either side of the old centre,
  // 244 apart; after the move this one would land on the old centre, just 122 from its partner.
  second.setPosition(sureBtn->position() - Vec2{kAside, 0});
  sureBtn->setX(sureBtn->x() + kAside);
  // The dialog is closed as declined first, so closefunc and nofunc run before f.
  second.onButtonRelease([this, f = std::move(f)] {
    clickSound();
    onclose();
    if (f) f();
  });
}

// Some questions pay and grant by themselves, in one step.
Transaction::Outcome DialogSureLayer::payForType() {
  const Price price = param.message.value_or(Price{});
  // Adds the price to the deal and commits both together. The toast and the statistics follow a
  // success alone; a failed outcome goes back as it is, so that onOK() can tell lacking money from
  // other refusals.
  const auto pay = [&](Transaction deal, const std::string& done, const std::vector<std::string>& events) {
    const Transaction::Outcome outcome = deal.cost(price.type, price.num).commit();
    if (!outcome) return outcome;
    UIUtil::toast(done);
    for (const std::string& event : events) DataEye::eventStat(event);
    return outcome;
  };
  if (param.type == "BUY_VIT") {
    return pay(Transaction("tili_buy", "体力")
                   .need(GameDataMgr::hasRoomForVit(kBoughtStamina), "体力装不下这么多")
                   .bought(double(price.num))
                   .give(GameDataMgr::ID_TL, kBoughtStamina)
                   .count(Deed::StaminaBought),
               "体力+" + std::to_string(kBoughtStamina), {"buy_vit"});
  }
  if (param.type == "UNLOCK_XQ") {
    const auto sockets = PackageDataManager::getXQData(price.id);
    // Sockets count from 1 but the data from 0, and a value below 0 means closed: index 2 looks at
    // sockets[1]. An index outside the list gives false and is refused with the same text as an
    // open socket. The 0 written below ends the closed state, so asking again for the same socket
    // is refused.
    const bool isClosed =
        price.index >= 1 && price.index <= int(sockets.size()) && sockets[size_t(price.index - 1)] < 0;
    return pay(Transaction("unkown", "打孔").need(isClosed, "这个孔已经打开了").mark([price](SaveRecord&) {
      PackageDataManager::setXQData(price.id, price.index, 0);
    }),
               "解锁一个镶嵌孔", {price.id.text() + "_punch", "yb_dk"});
  }
  // An attempt can be bought once one of the day's has been used: with a total of 5, 4 left become
  // 5, while 5 left are refused. The count thus doesn't rise above the total.
  if (param.type == "BUY_COMPETITION_COUNT")
    return pay(Transaction("unkown", "购买挑战次数")
                   .need(GameDataMgr::getCompetitionLeftCount() < GameDataMgr::getWDHTotal(),
                         "今天的参赛次数还没有用")
                   .mark([](SaveRecord&) {
                     GameDataMgr::setCompetitionLeftCount(GameDataMgr::getCompetitionLeftCount() + 1);
                   }),
               "参赛次数+1", {"buy_jjc"});
  // Nothing is paid here. The shop opens, and the code falls through to the plain yes below, so
  // surefunc is called and the dialog closes.
  if (param.type == "CHARGE") {
    Notification::postNotification("CHARGE_START");
    UIUtil::openShop(UIUtil::shopPageOf(param.chargetype));
  }
  // A type without a deal of its own counts as agreed and leaves the work to surefunc.
  return {.ok = true};
}

}  // namespace game
