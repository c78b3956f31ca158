/*
 * Shows the running buffs as a row of icons, each a grey picture under a coloured one whose
 * visible share follows the time left. updateData() throws the icons away and builds them from the
 * player's buffs, at the start and on each refresh event, while a timer moves the progress once a
 * second. items_ points to child nodes and to buff configurations, so it is emptied and refilled
 * together with the children. A tap calls explain(), which puts a short-lived tip on the running
 * scene.
 */
#include "game/ui/rolebuffbar.h"

#include <algorithm>

#include "engine/scene/director.h"
#include "engine/widget/widget.h"
#include "game/core/gametime.h"
#include "game/core/notification.h"
#include "game/player/buffs.h"
#include "game/ui/colors.h"
#include "game/ui/depths.h"
#include "game/ui/itemtip.h"
#include "game/ui/util/toasts.h"

namespace game {
using namespace engine;
namespace {

constexpr Size kRow{270, 36};
constexpr float kSide = 36, kStep = 38, kPicture = 40;  // drawn with some room around it
constexpr Color kPassed{90, 90, 90};

// A buff without a remaining time, or one already over, counts as 0.
double secondsLeft(const Buff& buff) {
  return double(std::max<int64_t>(0, PlayerBuffManager::getPlayerBuffRemainsTime(buff.id).value_or(0)));
}

void explain(const Buff& buff, const Node& icon) {
  const Rect box = icon.worldBox();
  auto tip = Node::make<ItemTip>(Vec2{box.center().x, box.bottom()}, ItemTip::Side::Below);
  const auto line = [&](const std::string& text, Color color) {
    auto label = Node::make<Label>(text, 20.f, Label::kTextFont);
    label->setColor(color);
    tip->addItem(std::move(label));
  };
  line(buff.name, kGold);
  line(Util::getTimeCountStr(secondsLeft(buff)), kCream);
  // The height used below needs the finished layout. The tip also gets its actions before
  // addChild() takes it over.
  tip->doLayout();
  constexpr float kBelow = 40;  // keeps the line of text clear of the tip
  const Vec2 under{kScreen.width / 2, box.bottom() - tip->getContentSize().height - kBelow};
  tip->run(sequence(delay(1.8), fadeOut(0.12), removeSelf()));
  director().running()->addChild(std::move(tip), depth::kDetail);
  UIUtil::toast(buff.desc, nullptr, under);
}

}  // namespace

void RoleBuffBar::init() {
  setName("buffs");
  setSize(kRow);
  gameAddListener(DATA_EVENT_REFRESH_ROLEBUFF, *this, [this](const Value&) { updateData(); });
  every(1, [this] {
    if (PlayerBuffManager::letGoOfEnded()) return;  // the row is built anew
    for (const Item& item : items_) item.show();
  });
  updateData();
}

void RoleBuffBar::updateData() {
  removeChildren();
  items_.clear();
  std::vector<const Buff*> running;
  // An id without a configuration gets no icon.
  for (const auto& [id, timed] : PlayerBuffManager::getPlayerBuffData())
    if (const Buff* buff = PlayerBuffManager::getBuffCfg(id)) running.push_back(buff);
  // Buffs with equal times keep the manager's order.
  std::ranges::stable_sort(running, std::greater{}, [](const Buff* buff) { return secondsLeft(*buff); });
  for (const Buff* buff : running) addItem(*buff);
}

void RoleBuffBar::addItem(const Buff& buff) {
  Widget& item = add<Widget>();
  item.setName("buff_" + buff.id);
  item.setSize({kSide, kSide});
  // items_ doesn't hold this one yet, so the third icon stands at 2 + 38 * 2 = 78.
  item.setPosition(2 + kStep * float(items_.size()), 0);
  item.onClick([&buff, &item] { explain(buff, item); });
  Sprite& passed = item.add<Sprite>(buff.res);
  passed.setColor(kPassed);
  ProgressSprite& left = item.add<ProgressSprite>(buff.res, ProgressSprite::Way::Counter);
  for (Sprite* picture : {&passed, static_cast<Sprite*>(&left)}) {
    // A picture 80 wide is halved; the 1 prevents a division by a width of 0.
    picture->setScale(kPicture / std::max(picture->width(), 1.f));
    picture->setPosition(kSide / 2, kSide / 2);
  }
  items_.push_back({&buff, &left});
  items_.back().show();
}

// In percent: 30 seconds left of 120 give 25.
void RoleBuffBar::Item::show() const { left->setProgress(float(secondsLeft(*buff) / buff->totalTime * 100)); }

}  // namespace game
