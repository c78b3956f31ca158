/*
 * Keeps a row of buttons whose places depend on which offers are open. refreshBtn is the centre:
 * init calls it once the fixed buttons exist, and later every EVENT_UPDATE_UI tagged "btn" does.
 * Each call also replaces the pack button, through showPack and rotatePacks. The pack's glow lives
 * in effectNode_, outside this node, and has to be removed separately.
 */
#include "game/hub/offerbuttons.h"

#include <algorithm>

#include "engine/base/random.h"
#include "game/core/notification.h"
#include "game/core/resourcemgr.h"
#include "game/core/switches.h"
#include "game/player/activities.h"
#include "game/player/lessonmarks.h"
#include "game/player/playerlevel.h"
#include "game/player/session.h"
#include "game/ui/colors.h"
#include "game/ui/depths.h"
#include "game/ui/screens.h"
#include "game/ui/uiutil.h"

namespace game {
using namespace engine;
namespace {

constexpr float kHeight = 65, kStart = 475, kStartWithoutDraw = 375, kStep = 100, kMissing = 90;
constexpr int kGlowTag = 1, kLoginGiftMark = 10;
constexpr const char* kGlowSheet = "animateframes/ui/ButtonEffect_1.plist";

struct Pack {
  const char *id, *picture, *dialog;
};
// checkArr holds indices into this table, so init has to list one for each row.
constexpr Pack kPacks[] = {{"2201", "ui_xiangyun", "app.layer.OnsaleCheapDlg"},
                           {"2202", "ui_shouchong", "app.layer.firstrechargeDlg"},
                           {"2203", "ui_zhengbao", "app.layer.Onsale48Dlg"},
                           {"2204", "ui_shenhua", "app.layer.Onsale98Dlg"}};

std::function<void()> openAbove(const char* dialog) {
  return [dialog] { Screens::openAbove(depth::kLevelUp, dialog); };
}

}  // namespace

void OfferButtons::init() {
  checkArr = {0, 1, 2, 3};
  inviteBtn = &addBtn("btn_invite", "ui_yaoqing.png", "邀请", openAbove("app.layer.InviteDlg"));
  loginPrizeBtn = &addBtn("btn_login_gift", "btn_7deng.png", "七日", openAbove("app.layer.LoginGiftDlg"));
  SingleBtn = &addBtn("btn_single_gift", "singlepackicon.png", "礼包", openAbove("app.layer.SingleGiftDlg"));
  UIUtil::bindMark(*loginPrizeBtn, "loginRewardNotice");
  UIUtil::bindMark(*SingleBtn, "SingleGiftNotice");
  gameAddListener(EVENT_UPDATE_UI, *this, [this](const Value& update) {
    if (update["tag"].text() == "btn") refreshBtn();
  });
  refreshBtn();
}

ControlButton& OfferButtons::addBtn(const char* name, const char* picture, const char* label,
                                    std::function<void()> release) {
  auto& button = add<ControlButton>(ControlButton::Settings{
      .normal = std::string("ui2/mainenter/") + picture, .scale = 0.9f, .releaseSound = true});
  button.setName(name);
  button.onButtonRelease(std::move(release));
  UIUtil::write(button, label, {button.width() / 2, -3}, 19, kGold).setOutline(2, kInk);
  return button;
}

void OfferButtons::refreshBtn() {
  const bool withoutDraw = switches().IS_NOSDK_PACK || GameDataMgr::isAndroidChannelPack();
  float start = withoutDraw ? kStartWithoutDraw : kStart;
  inviteBtn->setPosition(start, kHeight);
  // Switched together, so that a button which isn't seen can't be pressed either.
  const auto show = [](ControlButton& button, bool on) { button.setVisible(on), button.setEnabled(on); };
  const bool gifts = GameDataMgr::getGuide(kLoginGiftMark) && !UIUtil::checkLoginPrizeisDone();
  show(*loginPrizeBtn, gifts);
  loginPrizeBtn->setPosition(start + kStep, kHeight);
  // Without the gifts the buttons after them close up. From 475 the pack moves from 675 to 585 and
  // the single gift from 775 to 685, while the invitation, placed already, stays.
  if (!gifts) start -= kMissing;
  show(*SingleBtn, GameDataMgr::isSingleGiftOffered());
  SingleBtn->setPosition(start + 3 * kStep, kHeight);
  showPack(start + 2 * kStep);
}

// Another one to the front, the rest behind it in the opposite order.
void OfferButtons::rotatePacks() {
  // Packs whose status is set leave the list for good; it is filled only in init.
  std::erase_if(checkArr, [](int pack) { return PlayerDataManager::getOnsaleStatus(kPacks[pack].id); });
  if (checkArr.size() < 2) return;
  // The draw starts at 1, so the pack at the front is not chosen again while others are left. From
  // 0, 1, 2, 3 a draw of 2 gives 2, 3, 1, 0.
  const auto chosen = checkArr.begin() + dice().whole(1, int64_t(checkArr.size()) - 1);
  // The value is copied before erase, which makes the iterator invalid.
  std::vector<int> order{*chosen};
  checkArr.erase(chosen);
  order.insert(order.end(), checkArr.rbegin(), checkArr.rend());
  checkArr = std::move(order);
}

void OfferButtons::showPack(float x) {
  // Old button and glow go first, even if no new pack follows. The pointer is cleared because the
  // callback below tests it to learn whether a pack is still shown.
  if (onSaleBtn) onSaleBtn->removeFromParent();
  onSaleBtn = nullptr;
  if (effectNode_)
    if (Node* glow = effectNode_->child(kGlowTag)) glow->removeFromParent();
  if (!GameDataMgr::isShowOnsalePkg()) return;
  rotatePacks();
  if (checkArr.empty()) return;
  // The button's callback keeps this reference, which holds because the table is constant and
  // lives as long as the program.
  const Pack& pack = kPacks[checkArr.front()];
  const std::string picture = std::string(pack.picture) + ".png";
  onSaleBtn = &addBtn("btn_onsale", picture.c_str(), "特惠", [&pack] { Screens::open(pack.dialog); });
  const Vec2 at{x, kHeight};
  onSaleBtn->setPosition(at);
  ResourceMgr::loadFramesAsync({kGlowSheet}, *this, [this, at](const std::string&, bool good) {
    // Loading may end much later: the sheet may have failed, the pack or the effect node may be
    // gone, or an earlier request may have added the glow already. The tag keeps it to one.
    if (!good || !onSaleBtn || !effectNode_ || effectNode_->child(kGlowTag)) return;
    auto glow = Node::make<Sprite>("#ButtonEffect1_000.png");
    glow->setPosition(at);
    glow->setScale(0.73f);
    glow->run(forever(ResourceMgr::getAnimateFormat("ButtonEffect1_%03d.png", 0, 16, 0.0625)));
    effectNode_->addChild(std::move(glow), 0, kGlowTag);
  });
}

}  // namespace game
