/*
 * Draws the seven login days as leaves of a screen, one of them unfolded, with its gift and the
 * take button below. updateState reads the state of the days, picks the day to open and passes it
 * to select, which rebuilds the leaves and then the board. Opening, a new day and a taken gift all
 * go through updateState, while a touch on a leaf goes straight to select. selectIndex is what
 * these steps share, and it has to be set before anything is drawn.
 */
#include "game/shop/days/logingiftdlg.h"

#include <algorithm>

#include "engine/figure/figure.h"
#include "game/core/nodeeffects.h"
#include "game/core/notification.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/tasks.h"
#include "game/player/playerlevel.h"
#include "game/ui/colors.h"
#include "game/ui/goodscard.h"
#include "game/ui/rolefigure.h"
#include "game/ui/squareicon.h"
#include "game/ui/uiutil.h"

namespace game {
using namespace engine;
using namespace PlayerDataManager;
namespace {

constexpr float kLeft = 69, kWidth = 1146, kMiddle = 428, kHigh = 346;
constexpr float kUnfolded = 276, kLast = 240;  // the last day's leaf is always wide: its gift is the best
constexpr int kPercent[] = {7, 21, 34, 48, 63, 77, 89};  // of the bar, by days

// Null when the table has no row for the day; callers check for it.
const LoginPrize* rowOf(int day) { return CfgMgr::getLoginprizecfg().find(day); }

// What stands on the leaf: rather a thing than money.
ItemId showpieceOf(const Rewards& gift) {
  // An id without a currency picture counts as a thing. If the gift holds money alone, its first
  // entry is shown, and an empty gift yields an empty id.
  const auto thing = std::ranges::find_if(
      gift, [](const Reward& r) { return UIUtil::getCurrencyIconInfo(r.id).path.empty(); });
  return thing != gift.end() ? thing->id : gift.empty() ? ItemId() : gift.front().id;
}

}  // namespace

LoginGiftDlg::LoginGiftDlg() : BaseDlg("ui2/LoginGiftDlg.csb") {
  UIUtil::bindTouchEvent_CCBUTTON(*contentnode, "btn_close", [this] { exit(); });
  UIUtil::bindTouchEvent_CCBUTTON(*contentnode, "btn_sure", [this] { take(); });
  auto screen = Node::make<Node>();
  screen_ = &contentnode->addChild(std::move(screen), 2);
  auto& aluo = UIUtil::bindWidget(*contentnode, "aluo").add<Figure>("spine/aluo", 1);
  aluo.setAnimation("talk", true);
  auto cat = Node::make<Sprite>("ui/gifts/cat-hanging.png");
  cat->setScale(0.75f);
  cat->setY(606);  // under the eaves, its paws above the names of the days
  cat_ = &contentnode->addChild(std::move(cat), 4);
  UIUtil::showRole(UIUtil::bindWidget(*contentnode, "runner"), {}, true, false, 0.26f)
      .playAnimation("yidong", true);
  // Comes after screen_ and cat_ are set, since folding the screen uses both.
  updateState();
  // Keeps the window right when the day changes while it is open.
  gameAddListener(EVENT_NEW_DAY, *this, [this](const Value&) { updateState(); });
}

void LoginGiftDlg::updateState() {
  const int days = std::min(getNewBieLoginDays(), kDays);
  // The day after the last login is the fallback; the loop replaces it with the latest day whose
  // gift waits. With three logins and all taken, day 4 opens; with days 2 and 3 waiting, day 3
  // does.
  selectIndex = std::min(days + 1, kDays);
  for (int day = 1; day <= kDays; ++day) {
    const int state = getNewBieLoginGiftState(day);
    if (state == Gift_STATE_REACHED) selectIndex = day;
    constexpr const char* pictures[] = {"ui/gifts/day-open.png", "ui/gifts/day-reached.png",
                                        "ui/gifts/day-taken.png"};
    auto& mark = UIUtil::bindWidget<Image>(*contentnode, "checkpoint_" + std::to_string(day));
    mark.setPicture(pictures[std::clamp(state, 0, 2)]);
    // updateState runs repeatedly, so the old endless blinking is ended and its half-faded opacity
    // undone before a new one may start.
    mark.stopActions();
    mark.setOpacity(255);
    if (state == Gift_STATE_REACHED) mark.run(forever(sequence(fadeTo(0.5, 130), fadeTo(0.5, 255))));
  }
  // Three logins read index 2, which is 34 percent. The clamp lets zero logins use the first
  // entry.
  const int percent = kPercent[std::clamp(days, 1, kDays) - 1];
  auto& bar = UIUtil::bindWidget<LoadingBar>(*contentnode, "slide_bar");
  bar.setPercent(percent);
  UIUtil::bindWidget(*contentnode, "runner").setX(bar.x() + bar.width() * float(percent) / 100 + 34);
  select(selectIndex);
}

void LoginGiftDlg::select(int day) {
  selectIndex = day;
  foldScreen();
  refreshGift();
}

void LoginGiftDlg::foldScreen() {
  screen_->removeChildren();
  const bool isLast = selectIndex == kDays;
  cat_->setX(isLast ? 832 : 1014);  // never over a chosen day, and its tail between two names
  // The folded leaves share what the wide ones leave. With day 3 chosen, (1146 - 276 - 240) / 5 =
  // 126 each; with day 7 chosen, (1146 - 276) / 6 = 145. Either way the leaves fill kWidth
  // exactly.
  const float folded = (kWidth - kUnfolded - (isLast ? 0 : kLast)) / float(isLast ? kDays - 1 : kDays - 2);
  float x = kLeft;
  for (int day = 1; day <= kDays; ++day) {
    const float width = day == selectIndex ? kUnfolded : day == kDays ? kLast : folded;
    // The chosen leaf gets 10, above all seven days, because it grows past its neighbours.
    Node& leaf = screen_->addChild(createItem(day, width), day == selectIndex ? 10 : day);
    leaf.setPosition(x + width / 2, kMiddle);
    x += width;
    if (day != selectIndex) continue;
    // Starts as narrow as a folded leaf, at 126 / 276 or about 0.46 of its width, and springs open
    // from there.
    leaf.setScale(folded / kUnfolded, 0.94f);
    leaf.run(ease(Ease::BackOut, scaleTo(0.2, 1, 1.08f)));
  }
}

// Builds a leaf from back to front: paper, weather, glow, stand, gift, texts. A day without a
// table row still gets its leaf, without gift or name.
New<Widget> LoginGiftDlg::createItem(int day, float width) {
  const LoginPrize* row = rowOf(day);
  const bool isChosen = day == selectIndex, isTaken = getNewBieLoginGiftState(day) == Gift_STATE_GOTTED;
  auto card = Node::make<Widget>();
  card->setName("card_" + std::to_string(day));
  card->setSize({width, kHigh});
  card->setAnchor(0.5f, 0.5f);
  card->onClick([this, day] { select(day); });
  const float middle = width / 2, size = isChosen ? 1.1f : 0.84f;
  const auto put = [&card](std::string_view picture, Vec2 at, float scale) -> Sprite& {
    Sprite& sprite = card->add<Sprite>(picture);
    sprite.setPosition(at);
    sprite.setScale(scale);
    return sprite;
  };
  // The paper is 2 wider than the leaf, so that neighbours overlap by a hair instead of leaving a
  // gap.
  put(isChosen  ? "ui/gifts/leaf-on.png"
      : day % 2 ? "ui/gifts/leaf-a.png"
                : "ui/gifts/leaf-b.png",
      {middle, kHigh / 2}, 1)
      .setSize({width + 2, kHigh + 10});
  put("ui/gifts/weather-" + std::to_string(day) + ".png", {middle, 246}, size * 0.94f);
  if (!isTaken)
    put("ui2/taskdlg/Box2Glow.png", {middle, 112}, size * 0.9f)
        .run(forever(sequence(fadeTo(0.5, 155), fadeTo(0.5, 255))));
  put("ui/gifts/stand.png", {middle, 66}, size);
  if (const ItemId item = showpieceOf(row ? row->gift_content : Rewards()); !item.empty()) {
    Sprite& gift = put(UIUtil::getItemResPath(item), {}, 1);
    const float widest = isChosen ? 128 : 92;
    UIUtil::fitInto(gift, widest);
    // Placed after fitting, because the scaled height is needed to stand the gift's foot at 76: a
    // picture 100 high at scale 0.9 has its middle at 121.
    gift.setPosition(middle, 76 + gift.height() * gift.scaleY() / 2);
  }
  // Remembers the labels so that the graying below can tell them from the pictures.
  std::vector<Node*> texts;
  const auto write = [&](const std::string& text, float y, float fontSize, Color color) {
    Label& label = UIUtil::write(*card, text, {middle, y}, fontSize, color);
    UIUtil::narrow(label, width - 14);
    texts.push_back(&label);
  };
  write("第" + std::to_string(day) + "天", 318, 24, isChosen ? kVermilion : kCream);
  write(row ? row->gift_name : "", 24, isChosen ? 27 : 23, isChosen ? kCream : kGold);
  if (isTaken)
    Util::grayCascade(card.get(), [&](Node& node) { return std::ranges::find(texts, &node) != texts.end(); });
  return card;
}

void LoginGiftDlg::refreshGift() {
  const bool canTake = getNewBieLoginGiftState(selectIndex) == Gift_STATE_REACHED;
  Button& sure = UIUtil::bindWidget<Button>(*contentnode, "btn_sure");
  sure.setEnabled(canTake);
  // Ends the pulse of the day chosen before and restores the size, or the button could stay
  // enlarged.
  sure.stopActions();
  sure.setScale(1);
  if (canTake) sure.run(forever(sequence(scaleTo(0.5, 1.05f), scaleTo(0.5, 1))));
  UIUtil::setText(*contentnode, "txt_day", "第" + std::to_string(selectIndex) + "天");

  Node& place = UIUtil::bindWidget(*contentnode, "start_node");
  place.removeChildren();
  const LoginPrize* row = rowOf(selectIndex);
  // The board is already cleared, so a day without a row shows an empty one.
  if (!row) return;
  std::vector<ItemId> ids;
  for (const Reward& reward : row->gift_content) ids.push_back(reward.id);
  UIUtil::sortItemList(ids);
  for (size_t i = 0; i < ids.size(); ++i) {
    // Sorting covers the ids alone, so each amount is looked up again. The search finds the first
    // match, so an id should stand only once in a gift.
    const auto reward = std::ranges::find(row->gift_content, ids[i], &Reward::id);
    Node& icon = place.addChild(UIUtil::createIconItem(ids[i], reward->num));
    icon.setScale(0.82f);
    // Icons start at x 30 and go on at 180, 330 and so forth.
    icon.setX(30 + 150 * float(i));
  }
}

void LoginGiftDlg::take() {
  // Empty when nothing could be taken, and then the window stays as it is.
  const auto taken = takeNewBieLoginGift(selectIndex);
  if (!taken) return;
  // This may choose another day; the prizes shown below are held in taken and do not depend on it.
  updateState();
  UIUtil::checkLoginPrizeReward();
  UIUtil::showObtains(*taken);
}

}  // namespace game
