/*
 * Shows gift dialogs in which presents hang on cords from a banner, and a plain hint dialog. The
 * shared base class binds the layout, the two figures and the button; the derived constructors
 * choose the prizes and places and hand them to showPrizes(). A press on the button runs the
 * virtual sure(), where the first two dialogs announce their part of the gift before the base
 * closes the dialog and calls the caller's "surefunc".
 */
#include "game/hub/firstgifts.h"

#include "engine/figure/figure.h"
#include "game/core/audio.h"
#include "game/core/nodeeffects.h"
#include "game/online/dataeye.h"
#include "game/player/lessonmarks.h"
#include "game/ui/softly.h"
#include "game/ui/squareicon.h"
#include "game/ui/uiutil.h"

namespace game {
using namespace engine;
namespace {

constexpr Vec2 kMiddle{kScreen.width / 2, kScreen.height / 2};
constexpr size_t kOfLessons = 3;  // of the gift; the rest is for the first deeds

std::vector<Vec2> threeAt(float y) { return {{490, y}, {650, y}, {810, y}}; }
std::vector<Vec2> twoAt(float y) { return {{kMiddle.x - 120, y}, {kMiddle.x + 120, y}}; }

// Given already when the hub opened the dialog: here only for whoever opened it otherwise.
Rewards partOfGift(bool first) {
  GameDataMgr::takeGift(GameDataMgr::kPassedLessons);
  const Rewards& all = GameDataMgr::giftOf(GameDataMgr::kPassedLessons);
  // The gift must hold at least three entries: the first dialog takes 0 to 2, the second whatever
  // follows.
  return first ? Rewards(all.begin(), all.begin() + kOfLessons)
               : Rewards(all.begin() + kOfLessons, all.end());
}

}  // namespace

GuidePrizeDlg::GuidePrizeDlg(const ScreenArguments& options, const std::string& title,
                             const std::string& caption, float button)
    : BaseDlg("ui2/PrizeDlg1.csb"), options_(options) {
  greyLayer->setOpacity(180);
  Text& words = UIUtil::bindWidget<Text>(*contentnode, "title");
  words.setText(title);
  constexpr float kWidest = 450;  // between the banner's ornaments
  UIUtil::narrow(words, kWidest);
  // The local button hides the method's name, hence this->. Being virtual, the call reaches the
  // derived dialog's sure() when the button is pressed.
  Button& sure = UIUtil::bindTouchEvent_CCBUTTON(*contentnode, "btn_sure", [this] { this->sure(); });
  sure.setText(caption);
  sure.setY(button);
  if (!options["needSwallowClose"].truth())  // else she may leave it
    UIUtil::onlyWayOn(*this, [&sure] { sure.click(); });
  const struct {
    const char *place, *who;
    float size;
  } people[] = {{"left", "spine/aluo", -2.4f}, {"right", "spine/tiejiang", 2}};
  for (const auto& [place, who, size] : people) {
    auto& figure = UIUtil::bindWidget(*contentnode, place).add<Figure>(who);
    // A negative size mirrors the figure sideways only: -2.4 becomes a width of -2.4 and a height
    // of 2.4.
    figure.setScale(size, std::abs(size));  // drawn looking left
    figure.setAnimation("present", true);
  }
  for (const char* burst : {"burst_left", "burst_right"}) {
    Node& spark = UIUtil::bindWidget(*contentnode, burst);
    spark.run(forever(sequence(together(scaleTo(0.12, 1.15f), rotateBy(0.12, 35)), scaleTo(0.18, 0.8f))));
  }
}

void GuidePrizeDlg::onEnter() {
  BaseDlg::onEnter();
  audio::playSound("sound/s/5");
}

void GuidePrizeDlg::showPrizes(const Rewards& prizes, const std::vector<Vec2>& places) {
  constexpr float kIcon = 0.95f;
  // Prizes beyond the given places aren't shown, and an empty list hangs nothing.
  for (size_t i = 0; i < std::min(prizes.size(), places.size()); ++i) {
    Node& gift = UIUtil::bindWidget(*contentnode, "content").add<Node>();  // hangs, and swings a little
    gift.setPosition(places[i].x, 480);
    // The node sits at the top, at 480, so the swing turns about that point and the rest is placed
    // below it. A place at y = 300 gives low = -180 and puts the icon at -170.
    const float low = places[i].y - gift.y();
    auto& cord = gift.add<Sprite>("ui/lesson/mile-cord.png");
    cord.setAnchor(0.5f, 0);
    // The cord's foot goes half an icon's side above the icon's position, less 6, so that the two
    // overlap without a gap.
    cord.setY(low + 10 + SquareIcon::kSide * kIcon / 2 - 6);
    Node& icon = gift.addChild(UIUtil::createIconItem(prizes[i].id, prizes[i].num));
    icon.setPosition(0, low + 10);
    icon.setScale(kIcon);
    // Each present swings a little slower than the one before, 1.6, 1.85 and 2.1 seconds, so they
    // don't move in step.
    const double sway = 1.6 + 0.25 * double(i);
    gift.run(Util::toAndFro(rotateTo(sway, 1.6f), rotateTo(sway, -1.6f)));
  }
}

void GuidePrizeDlg::sure() {
  // Fetched before closing, so that nothing is read from the dialog once it is on its way out. A
  // caller may leave the callback out.
  const auto done = options_.callback("surefunc");
  closeSoftly(*this);
  if (done) done();
}

GuidePrizeDlg1::GuidePrizeDlg1(const ScreenArguments& options)
    : GuidePrizeDlg(options, "新手引导完成奖励", "下一页", 185) {
  UIUtil::bindWidget(*contentnode, "bottom_info").setVisible(false);
  showPrizes(partOfGift(true), threeAt(kMiddle.y - 15));
}

void GuidePrizeDlg1::sure() {
  UIUtil::showObtains(partOfGift(true));
  DataEye::remainsStat("newbie_guide_done_1");
  GuidePrizeDlg::sure();
}

GuidePrizeDlg2::GuidePrizeDlg2(const ScreenArguments& options)
    : GuidePrizeDlg(options, "新手成就奖励", "领取", 225) {
  showPrizes(partOfGift(false), twoAt(kMiddle.y - 15));
}

void GuidePrizeDlg2::sure() {
  UIUtil::showObtains(partOfGift(false));
  DataEye::remainsStat("newbie_guide_done_2");
  GuidePrizeDlg::sure();
}

GuidePrizeDlg3::GuidePrizeDlg3(const ScreenArguments& options)
    : GuidePrizeDlg(options, options["titlestr"].text(), options["btnstr"].text("领取"),
                    options["bottomstr"].text().empty() ? 188 : 220) {
  UIUtil::setText(*contentnode, "bottom_info", options["bottomstr"].text());
  const Rewards prizes = toRewards(options["prizedata"]);
  const float y = kMiddle.y - 20;
  // One prize hangs in the middle, two beside it, more in three places; a fourth prize would find
  // no place in showPrizes().
  showPrizes(prizes, prizes.size() == 1   ? std::vector{Vec2{kMiddle.x, y}}
                     : prizes.size() == 2 ? twoAt(y)
                                          : threeAt(y));
  // Leaving by the back key or by a tap beside the dialog closes it without calling "surefunc".
  if (!options["needSwallowClose"].truth()) return;
  const auto leave = [this] { closeSoftly(*this); };
  listenBack(leave);
  UIUtil::closeBeside(*this, *layout, leave);
}

HintDlg::HintDlg(const ScreenArguments& options) : BaseDlg("ui2/HintInfoDlg.csb") {
  UIUtil::setText(*contentnode, "content", options["content"].text());
  // The options are captured by value, because the constructor's reference may be gone by the time
  // of the press.
  Button& sure = UIUtil::bindTouchEvent_CCBUTTON(*contentnode, "btn_sure", [this, options] {
    const auto done = options.callback("surefunc");
    closeSoftly(*this);
    if (done) done();
  });
  if (const std::string caption = options["btnStr"].text(); !caption.empty()) sure.setText(caption);
  UIUtil::bindTouchEvent_CCBUTTON(*contentnode, "btn_close", [this] { exit(); });
}

}  // namespace game
