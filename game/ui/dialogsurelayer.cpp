#include "game/ui/dialogsurelayer.h"

#include "game/core/audio.h"
#include "game/core/notification.h"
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
#include "game/ui/util/prompts.h"
#include "game/ui/util/toasts.h"

namespace game {
using namespace engine;
namespace {

constexpr int kBoughtStamina = 150;

// What needs two lines breaks where the sentence pauses, if it can.
void setInLines(Text& text, const std::string& words) {
  constexpr std::string_view kPauses[] = {"，", "。", "？", "！", ",", " "};
  text.setText(words);
  float least = text.width();
  if (text.label().naturalSize().width <= least) return;
  std::string best = words;
  for (const std::string_view pause : kPauses)
    for (size_t at = words.find(pause); at != words.npos; at = words.find(pause, at + 1)) {
      std::string broken = words;
      text.setText(broken.insert(at + pause.size(), "\n"));
      const float width = text.label().naturalSize().width;
      if (width < least) least = width, best = std::move(broken);
    }
  text.setText(best);
}

void clickSound() { audio::playSound(AudioUtil::UIEffect.at("btn_click")); }

}  // namespace

DialogSureLayer::DialogSureLayer(Settings settings) : param(std::move(settings)) {
  setName("DialogSureLayer");
  listenTouch({.began = [](const Touch&) { return true; }});
  add<ColorLayer>(Color{0, 0, 0, 255}, 100);
  Node& layout = addChild(CsbLoader::createNode("ui2/dialogSure.csb"));
  root_ = &UIUtil::bindWidget(layout, "root");
  root_->setPosition(kScreen.width / 2, kScreen.height / 2);

  Text& content = UIUtil::bindWidget<Text>(*root_, "content");
  setInLines(content, param.content);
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
}

void DialogSureLayer::onEnter() {
  audio::playSound(AudioUtil::UIEffect.at("openLayer"));
  openSoftly(*this);
}

void DialogSureLayer::onExit() {
  if (param.type == "CHARGE") Notification::postNotification("CHARGE_END");
}

void DialogSureLayer::onclose() {
  if (closing_) return;
  RootScene* scene = RootScene::running();
  if (param.type == "CHARGE" && scene) scene->resumeAllEnemy();
  if (param.closefunc) param.closefunc();
  option(false);
}

void DialogSureLayer::onOK() {
  if (closing_) return;
  const Transaction::Outcome outcome = payForType();
  if (!outcome.lacking.empty()) {  // where money can be had both questions are settled
    return UIUtil::askCharge(outcome.lacking, [self = Weak<DialogSureLayer>(this)] {
      if (self) self->removeFromParent();
    });
  }
  if (!outcome) UIUtil::toast(outcome.why);
  if (outcome && param.surefunc) param.surefunc();
  option(bool(outcome));
}

void DialogSureLayer::option(bool yes) {
  if (closing_) return;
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
  second.setPosition(sureBtn->position() - Vec2{kAside, 0});
  sureBtn->setX(sureBtn->x() + kAside);
  second.onButtonRelease([this, f = std::move(f)] {
    clickSound();
    onclose();
    if (f) f();
  });
}

// Some questions pay and grant by themselves, in one step.
Transaction::Outcome DialogSureLayer::payForType() {
  const Price price = param.message.value_or(Price{});
  Transaction deal("shop", "购买");
  std::string done;
  if (param.type == "BUY_VIT") {
    deal.mark([](SaveRecord&) {
      GameDataMgr::addVit(kBoughtStamina, "tili_buy");
      GameDataMgr::recordDailyTask("7005001");
    });
    done = "体力+150";
  } else if (param.type == "UNLOCK_XQ") {
    const auto sockets = PackageDataManager::getXQData(price.id);
    const bool isClosed =
        price.index >= 1 && price.index <= int(sockets.size()) && sockets[size_t(price.index - 1)] < 0;
    deal.need(isClosed, "这个孔已经打开了").mark([price](SaveRecord&) {
      PackageDataManager::setXQData(price.id, price.index, 0);
    });
    done = "解锁一个镶嵌孔";
  } else if (param.type == "BUY_COMPETITION_COUNT") {
    deal.mark([](SaveRecord&) {
      GameDataMgr::setCompetitionLeftCount(GameDataMgr::getCompetitionLeftCount() + 1);
    });
    done = "参赛次数+1";
  } else {
    if (param.type == "CHARGE") {
      Notification::postNotification("CHARGE_START");
      UIUtil::openShop(UIUtil::shopPageOf(param.chargetype));
    }
    return {.ok = true};
  }
  const Transaction::Outcome outcome = deal.cost(price.type, price.num).commit();
  if (outcome) UIUtil::toast(done);
  return outcome;
}

}  // namespace game
