/*
 * Fills one of two layouts with a pair of toasting figures and a row of prize icons, then passes
 * the two buttons on to the caller's functions. The prizes come from fixedGift and are only
 * displayed here.
 */
#include "game/shop/days/giftrewarddlg.h"

#include "game/shop/days/friendfigure.h"
#include "game/ui/squareicon.h"
#include "game/ui/uiutil.h"

namespace game {
using namespace engine;

GiftRewardDlg::GiftRewardDlg(GiftKind kind, std::function<void(GiftRewardDlg&)> surefunc,
                             std::function<void()> canclefunc)
    : BaseDlg(kind == GiftKind::Family ? "ui2/FamilyRewardDlg.csb" : "ui2/FriendRewardDlg.csb") {
  const bool isFamily = kind == GiftKind::Family;  // one of them wears the gift already
  addToast(UIUtil::bindWidget(*contentnode, "friend_1"), true, 2.05f, isFamily ? "220370613-1" : "");
  addToast(UIUtil::bindWidget(*contentnode, "friend_2"), false, 2.05f, kFriendsClothes[0]);
  const Rewards& prizes = fixedGift(kind);
  const std::vector<float> places = UIUtil::layoutPos(int(prizes.size()), 0, 180);
  for (size_t i = 0; i < prizes.size(); ++i) {
    Node& icon = UIUtil::bindWidget(*contentnode, "centernode")
                     .addChild(UIUtil::createIconItem(prizes[i].id, prizes[i].num));
    icon.setX(places[i]);
  }
  // The dialog stays open after this: the callback gets it by reference and decides when it goes.
  UIUtil::bindTouchEvent_CCBUTTON(*contentnode, "btn_sure", [this, sure = std::move(surefunc)] {
    if (sure) sure(*this);
  });
  // Removal comes last, since it may destroy the dialog and this handler with it.
  UIUtil::bindTouchEvent_CCBUTTON(*contentnode, "btn_close", [this, cancel = std::move(canclefunc)] {
    if (cancel) cancel();
    removeFromParent();
  });
}

}  // namespace game
