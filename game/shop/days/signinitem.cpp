/*
 * Draws one day of the sheet and decides by its state how it looks and whether it can be touched.
 * refresh builds everything under back_, so replacing that one node replaces the whole picture.
 * setData is the way for the owner to change the state. A tap on a day still ahead is answered
 * here, other taps go to the owner's handler.
 */
#include "game/shop/days/signinitem.h"

#include "game/core/nodeeffects.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/tasks.h"
#include "game/player/signin.h"
#include "game/ui/colors.h"
#include "game/ui/uiutil.h"

namespace game {
using namespace engine;
namespace {

constexpr float kPicture = 62;     // widest
constexpr float kTodayLower = -6;  // its frame leaves the number of the day above it whole

// By state, from 0.
struct Look {
  const char* stamp;
  bool grey;
};
// The index is the state, so the rows must keep the order of the SIGN_IN_STATE values. Row 0 also
// serves states that are out of range.
constexpr Look kLooks[] = {{"", false},
                           {"ui2/signin/qiandao.png", false},
                           {"ui2/signin/kebuqian.png", true},
                           {"ui2/signin/yiqian.png", true},
                           {"ui2/signin/yibuqian.png", true},
                           {"", false}};

}  // namespace

SignInItem::SignInItem(Data given, std::function<void(SignInItem&)> signHandler)
    : data(given), prizeCfg(CfgMgr::getSigInCfg(1).find(given.day)) {
  setSize({98, 120});
  setAnchor(0.5f, 0.5f);
  setName("day_" + std::to_string(data.day));
  onClick([this, sign = std::move(signHandler)] {
    data.state == SIGN_IN_STATE_NODATE ? UIUtil::toast("还未到签到日期") : sign(*this);
  });
  refresh();
}

void SignInItem::setData(Data given) {
  data = given;
  refresh();
}

void SignInItem::refresh() {
  if (back_) back_->removeFromParent();
  // Six looks allow 0 to 5; a state of -1 or 6 is drawn like 0.
  const int state = data.state >= 0 && data.state < int(std::size(kLooks)) ? data.state : 0;
  const Look& look = kLooks[state];
  const bool isToday = state == SIGN_IN_STATE_CANSIGN;
  // Puts today before its neighbours in the same line, which its larger frame overlaps; createView
  // in SignInDlg lifts the line itself.
  setZ(isToday);
  // Signed days and those that can no longer be made up for don't react.
  setTouchable(isToday || state == SIGN_IN_STATE_CANRESIGN || state == SIGN_IN_STATE_NODATE);

  Sprite& back = add<Sprite>(isToday ? "ui/signin/day-on.png" : "ui/signin/day.png");
  back.setPosition(width() / 2, height() / 2 + (isToday ? kTodayLower : 0));
  back_ = &back;
  const Vec2 middle{back.width() / 2, back.height() / 2};
  if (prizeCfg) {
    Sprite& prize = back.add<Sprite>(UIUtil::getItemResPath(prizeCfg->prizeid));
    UIUtil::fitInto(prize, kPicture);
    prize.setPosition(middle + Vec2{0, 14});
  }
  Label& day = UIUtil::write(back, "第" + std::to_string(data.day) + "天", middle + Vec2{0, -48}, 20,
                             isToday ? kCream : kInk);
  if (*look.stamp) {
    Sprite& stamp = back.add<Sprite>(look.stamp);
    stamp.setScale(88 / std::max(stamp.width(), 1.f));
    stamp.setPosition(middle + Vec2{2, -18});
  }
  // Comes after the prize and the stamp are added, so that both are there when the colours are
  // taken out.
  if (look.grey) Util::grayCascade(&back, [&](Node& node) { return &node == &day; });
  if (isToday) back.run(Util::toAndFro(scaleTo(0.6, 0.95f), scaleTo(0.6, 1)));
}

void SignInItem::showPressed(bool pressed) {
  // 200 of 255 is about 78 percent. Fading leaves the scale alone, which is in motion on today's
  // cell.
  if (back_) back_->setOpacity(pressed ? 200 : 255);
}

}  // namespace game
