#include "game/shop/days/giftrewarddlg.h"

#include "game/ui/squareicon.h"
#include "game/ui/uiutil.h"

namespace game {
using namespace engine;

GiftRewardDlg::GiftRewardDlg(GiftKind kind, std::function<void(GiftRewardDlg&)> surefunc,
                             std::function<void()> canclefunc)
    : BaseDlg(kind == GiftKind::Family ? "ui2/FamilyRewardDlg.csb" : "ui2/FriendRewardDlg.csb") {
  const Rewards& prizes = fixedGift(kind);
  const std::vector<float> places = UIUtil::layoutPos(int(prizes.size()), 0, 180);
  for (size_t i = 0; i < prizes.size(); ++i)
    UIUtil::bindWidget(*contentnode, "centernode")
        .addChild(UIUtil::createIconItem(prizes[i].id, prizes[i].num))
        .setX(places[i]);
  UIUtil::bindTouchEvent_CCBUTTON(*contentnode, "btn_sure", [this, sure = std::move(surefunc)] {
    if (sure) sure(*this);
  });
  UIUtil::bindTouchEvent_CCBUTTON(*contentnode, "btn_close", [this, cancel = std::move(canclefunc)] {
    if (cancel) cancel();
    removeFromParent();
  });
}

}  // namespace game
