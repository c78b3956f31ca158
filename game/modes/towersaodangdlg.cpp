/*
 * Takes the player through a sweep of the tower in three views: the offer, the countdown and the
 * result. Whether a sweep runs is kept in the player's data; state_ only says which view is up.
 * While one runs, a timer calls tick(), which lowers the price and hands over to doSaoDang() when
 * the time is up. Paying to finish early ends in doSaoDang() too, which then shows either the next
 * sweep or the result.
 */
#include "game/modes/towersaodangdlg.h"

#include <algorithm>

#include "engine/widget/scroll.h"
#include "game/core/gametime.h"
#include "game/core/notification.h"
#include "game/online/dataeye.h"
#include "game/player/bag.h"
#include "game/player/currency.h"
#include "game/player/tower.h"
#include "game/ui/depths.h"
#include "game/ui/rootscene.h"
#include "game/ui/squareicon.h"
#include "game/ui/uiutil.h"

namespace game {
using namespace engine;
namespace {

using namespace GameDataMgr;

constexpr int64_t kPriceStep = 30;
constexpr size_t kColumns = 5;
constexpr float kIcon = 0.76f, kCell = 113, kRow = 108;

std::string floorText(int floor) { return "第" + std::to_string(floor) + "层"; }

}  // namespace

// upcall may be empty and is tested before use. callback is called without a test after each
// settled sweep, so it must be set.
TowerSaodangDlg::TowerSaodangDlg(std::function<void()> callback, std::function<void()> upcall)
    : BaseDlg("ui2/TowerSaodangDlg.csb"), callback_(std::move(callback)), upcall_(std::move(upcall)) {
  UIUtil::bindTouchEvent_CCBUTTON(*contentnode, "bottom_btn", [this] { bottom_btn_handler(); });
  UIUtil::bindTouchEvent_CCBUTTON(*contentnode, "btn_close", [this] { btn_close_handler(); });
  UIUtil::bindTouchEvent(*contentnode, "checkbox_bg", [this] { checkHandler(); });
  UIUtil::bindWidget(*contentnode, "checkbox_bg/btn_yes").setVisible(getTowerSaodangContinue());
  // A running sweep keeps the dialog open; the key then leaves the tower.
  listenBack([this] {
    RootScene* scene = RootScene::running();
    if (state_ != kRunning) return exit();
    if (scene) scene->pressBackButton();
  });
}

void TowerSaodangDlg::onEnter() {
  // A sweep whose time ran out while the dialog was closed is settled at once; otherwise the view
  // follows from whether one is running.
  getTowerSaodangData() && sweepRemains() == 0 ? doSaoDang() : reFreshView();
  BaseDlg::onEnter();  // what is listed by now fades in with it
  gameAddListener(UI_EVENT_REFRESH_PACKAGE_COUNT, *this, [this](const Value&) { updateTicket(); });
}

void TowerSaodangDlg::write(const char* text, const std::string& words) {
  UIUtil::setText(*contentnode, text, words);
}

void TowerSaodangDlg::reFreshView() {
  // Stopped first because the start view has no countdown; showRunning() sets a new timer.
  timer_.stop();
  getTowerSaodangData() ? showRunning() : showStart();
  updateTicket();
}

void TowerSaodangDlg::updateTicket() {
  write("ticket_num", "(" + std::to_string(PackageDataManager::getItemNum("51003")) + "/10)");
  UIUtil::narrow(UIUtil::bindWidget(*contentnode, "ticket_num"), 92);
  if (upcall_) upcall_();
}

// --- the three views

void TowerSaodangDlg::showStart() {
  // The state is set before listPrizes(), which decides by it what is visible and what the button
  // says.
  state_ = kStart;
  write("txt_1_1", "最高扫荡至");
  write("txt_1_2", floorText(getSweepTop()));
  write("txt_3_1", "有机会获得以下奖励");
  listPrizes(getSweepPrizes());
}

void TowerSaodangDlg::showRunning() {
  state_ = kRunning;
  // The price begins at the seconds that remain, and from here tick() can only lower it.
  costNum_ = int64_t(sweepRemains());
  write("txt_1_1", "正在扫荡");
  write("txt_3_1", "可能获得以下奖励");
  listPrizes(getSweepPrizes());
  timer_ = every(0.25, [this] { tick(); });
  // Fills time, price and floor at once; the timer would leave them stale for its first quarter of
  // a second.
  tick();
}

void TowerSaodangDlg::showFinished(const Rewards& prizes) {
  timer_.stop();
  state_ = kFinished;
  write("txt_1_1", "扫荡至");
  // The sweep is settled by now, so this is the floor that it led to.
  write("txt_1_2", floorText(getTowerLevel()));
  write("txt_3_1", "获得以下奖励");
  listPrizes(prizes);
  Node& seal = UIUtil::bindWidget(*contentnode, "ret_icon");
  // The seal lands on the sheet: it begins transparent at three times its size and shrinks to its
  // own. listPrizes() has just made it visible.
  seal.setOpacity(0);
  seal.setScale(3);
  seal.run(together(fadeIn(0.2), ease(Ease::SineIn, scaleTo(0.2, 1))));
  updateTicket();
}

// What all views share follows from which one it is.
void TowerSaodangDlg::listPrizes(const Rewards& prizes) {
  const std::pair<const char*, bool> shown[] = {
      {"txt_2_1", state_ == kRunning},     {"txt_2_2", state_ == kRunning},
      {"txt_xiaohao", state_ == kRunning}, {"xiaohao_icon", state_ == kRunning},
      {"xiaohao_num", state_ == kRunning}, {"ret_icon", state_ == kFinished}};
  for (const auto& [part, isShown] : shown) UIUtil::bindWidget(*contentnode, part).setVisible(isShown);
  UIUtil::setVisible_CCBUTTON(&UIUtil::bindWidget<Button>(*contentnode, "btn_close"), state_ == kStart);
  UIUtil::bindWidget<Button>(*contentnode, "bottom_btn")
      .setText(state_ == kStart     ? "开始扫荡"
               : state_ == kRunning ? "立即完成"
                                    : "确定");
  Node& title = UIUtil::bindWidget(*contentnode, "txt_1_1");
  // The floor stands 12 behind the title, whose width depends on its words. So each view writes
  // txt_1_1 before it calls listPrizes().
  UIUtil::bindWidget(*contentnode, "txt_1_2").setX(title.x() + title.width() + 12);

  ListView& list = UIUtil::bindWidget<ListView>(*contentnode, "listview");
  list.removeAll();
  // One list row for every five prizes: twelve make rows of 5, 5 and 2, and none at all leave the
  // list empty. An icon sits in the middle of its cell, the second at 113 * 1.5 = 169.5.
  for (size_t first = 0; first < prizes.size(); first += kColumns) {
    auto row = Node::make<Node>();
    row->setSize({list.width(), kRow});
    for (size_t i = first; i < std::min(first + kColumns, prizes.size()); ++i) {
      SquareIcon& icon = row->addChild(UIUtil::createIconItem(prizes[i].id, prizes[i].num, {.noname = true}));
      icon.setScale(kIcon);
      icon.setPosition(kCell * (float(i - first) + 0.5f), kRow / 2);
    }
    list.append(std::move(row));
  }
  list.jumpToTop();
}

void TowerSaodangDlg::tick() {
  const auto left = int64_t(sweepRemains());
  // A second costs one; once it runs the price falls in steps.
  costNum_ = std::min(costNum_, (left + kPriceStep - 1) / kPriceStep * kPriceStep);
  write("xiaohao_num", std::to_string(costNum_));
  write("txt_2_2", Util::getTimeCountStr(double(left)));
  write("txt_1_2", floorText(getSweptFloor()));
  if (left == 0) doSaoDang();
}

// --- what the player does

void TowerSaodangDlg::doSaoDang(int64_t price, double begun) {
  if (!getTowerSaodangData()) return;
  // The start time tells one sweep from the next. If it is unchanged after settleSweep(), the same
  // sweep still runs and the view stays as it is.
  const double before = getTowerSaodangData()->startTime;
  const Rewards got = settleSweep(price, begun);
  const auto* next = getTowerSaodangData();
  if (next && next->startTime == before) return;  // nothing was settled
  if (question_) question_->removeFromParent();   // it was about the one that is over
  // If data is present now, another sweep has already begun and its countdown is shown. If not,
  // this was the last one and its prizes are listed.
  next ? reFreshView() : showFinished(got);
  tell(got);
  callback_();
}

// Of sweeps that follow one another, one pop-up tells all that she hasn't seen yet.
void TowerSaodangDlg::tell(const Rewards& got) {
  // A pop-up that is still open is replaced by one with the old and the new prizes together. If it
  // has been closed, its prizes count as seen and the sum starts afresh.
  if (popUp_)
    popUp_->removeFromParent();
  else
    untold_.clear();
  combineRewards(untold_, got);
  popUp_ = Screens::openAbove(depth::kDetail, "app.layer.ObtainLayer", {{"data", toValue(untold_)}});
}

void TowerSaodangDlg::start() {
  // On failure the start view stays up, and no event is counted.
  if (!startSweep()) return UIUtil::toast("扫荡券已用完,少侠请明日再来");
  reFreshView();
  DataEye::eventStat("通天塔扫荡");
}

void TowerSaodangDlg::askToFinish() {
  if (getMoney() < costNum_) return UIUtil::toast("元宝不够噢~");
  // The question can stay open for a while. The start time ties the answer to the sweep it was
  // asked about, whereas costNum_ is read only on the answer and may have fallen since.
  const double begun = getTowerSaodangData()->startTime;
  question_ = UIUtil::ask({.content = "是否花费" + std::to_string(costNum_) + "元宝完成扫荡？",
                           .surefunc = guarded(*this, [this, begun] { doSaoDang(costNum_, begun); })});
}

void TowerSaodangDlg::bottom_btn_handler() {
  if (state_ == kStart) return start();
  state_ == kRunning ? askToFinish() : exit();
}

void TowerSaodangDlg::btn_close_handler() {
  // The button is hidden in the other two views; the test keeps a running sweep from being closed
  // through it.
  if (state_ == kStart) exit();
}

void TowerSaodangDlg::checkHandler() {
  // The mark is drawn from the stored value, as in the constructor, so it shows what was really
  // set.
  setTowerSaodangContinue(!getTowerSaodangContinue());
  save();
  UIUtil::bindWidget(*contentnode, "checkbox_bg/btn_yes").setVisible(getTowerSaodangContinue());
}

}  // namespace game
