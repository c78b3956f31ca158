/*
 * Shows the sign-in sheet of the month and signs days on it. onEnter asks the service for the
 * sheet, createView builds the cells from the answer, and updateView brings cells and prizes in
 * line with sheet_. A tap goes through signHandler either straight to doSignIn or first to the
 * question about the price. sheet_ is empty while no answer has come, and items_ points to cells
 * that belong to the window's nodes, so both are cleared together.
 */
#include "game/shop/days/signindlg.h"

#include "game/core/notification.h"
#include "game/core/switches.h"
#include "game/online/dataeye.h"
#include "game/online/netfunctions.h"
#include "game/player/currency.h"
#include "game/player/profile.h"
#include "game/player/session.h"
#include "game/ui/colors.h"
#include "game/ui/depths.h"
#include "game/ui/keeper.h"
#include "game/ui/uiutil.h"

namespace game {
using namespace engine;
namespace {

// 32 places, enough for the 31 days of the longest month.
constexpr int kColumns = 8, kRows = 4;
constexpr float kPitch = 104;
constexpr Color kPale = Color::hex(0xb3a794);  // on the dark boards: what is still ahead

const char* wordOf(SignInMgr::Kind kind) { return kind == SignInMgr::kContinue ? "连续" : "累积"; }

}  // namespace

SignInDlg::SignInDlg() : BaseDlg("ui2/SignInDlg.csb") {
  GameDataMgr::session().isSignPoped = true;
  UIUtil::bindTouchEvent_CCBUTTON(*contentnode, "btn_close", [this] {
    DataEye::remainsStat("show_sign_dlg_close_click");
    exit();
  });
  standKeeper(UIUtil::bindWidget(*contentnode, "stand"), {140, -274},
              {.skeleton = "spine/aluo", .size = 2.35f});
}

void SignInDlg::onEnter() {
  BaseDlg::onEnter();
  requestData();
  // When the day changes with the window open, the sheet is asked for again, as today's cell is
  // another one now.
  gameAddListener(EVENT_NEW_DAY, *this, [this](const Value&) { requestData(); });
  UIUtil::popAchievement(nullptr, this, UIUtil::Place::SignIn);
}

void SignInDlg::requestData() {
  // Without a sheet a question about signing that is still open does nothing when confirmed, see
  // askResign.
  sheet_.reset();
  // The list is emptied before the cells are removed, so no pointer to a removed cell stays in
  // items_.
  for (SignInItem* item : std::exchange(items_, {})) item->removeFromParent();
  if (switches().CONFIG_GOV_REVIEW) return;  // nobody would answer
  UIUtil::showLoading();
  nf::signIn(kForever, [self = Weak<SignInDlg>(this)](const Value& answer) {
    UIUtil::hideLoading();
    // An answer that reports an error and one that can't be read as a sheet both end as an empty
    // value and get the same message.
    const auto sheet =
        answer["error_code"].integer() == 1 ? SignInSheet::read(answer) : std::optional<SignInSheet>();
    if (!sheet) return UIUtil::toast("获取签到数据失败!请检查你的网络!");
    // Two requests can be under way when the day changes early. The first answer builds the view
    // and a later one is dropped, or the cells would stand there twice.
    if (self && !self->sheet_) self->createView(*sheet);
  });
}

void SignInDlg::createView(const SignInSheet& sheet) {
  // Set first, because updateView below reads sheet_ and not the argument.
  sheet_ = sheet;
  for (int day = 1; day <= std::min(sheet.dayscount, kColumns * kRows); ++day) {
    Node& line =
        UIUtil::bindWidget(*contentnode, "left_layout_1/line_" + std::to_string((day - 1) / kColumns + 1));
    auto& item = line.add<SignInItem>(SignInItem::Data{day, sheet.stateOf(day)},
                                      [this](SignInItem& touched) { signHandler(touched); });
    item.setX(float((day - 1) % kColumns) * kPitch);
    if (day == sheet.currentday) line.setZ(1);  // today's frame reaches over the next line
    items_.push_back(&item);
  }
  const std::string year = std::to_string(sheet.year) + "年" + std::to_string(sheet.month) + "月";
  UIUtil::setText(*contentnode, "top_txt_1",
                  "累计签到活动日期：" + year + "1日—" + year + std::to_string(sheet.dayscount) + "日");
  UIUtil::setText(*contentnode, "right_txt_2", std::to_string(GameDataMgr::getRemainsReSign()));
  // What was signed while the game ended or the answer was lost comes now.
  const Rewards missed = SignInMgr::takeMissed(sheet);
  updateView();
  if (!missed.empty()) UIUtil::showObtains(missed);
}

void SignInDlg::updateView() {
  for (SignInItem* item : items_) {
    const int state = sheet_->stateOf(item->data.day);
    // Cells whose state is the same are left alone, which keeps them from being rebuilt after each
    // sign-in.
    if (state != item->data.state) item->setData({item->data.day, state});
  }
  updatePrizes(SignInMgr::kContinue, sheet_->continueDays());
  updatePrizes(SignInMgr::kTotal, sheet_->totalDays());
  UIUtil::setCanSignToday(sheet_->stateOf(sheet_->currentday) == SIGN_IN_STATE_CANSIGN);
}

// Prizes are given as soon as there are enough days.
void SignInDlg::updatePrizes(SignInMgr::Kind kind, int days) {
  Node& board = UIUtil::bindWidget(*contentnode, "right_layout_" + std::to_string(kind));
  // The board is written anew on each call, so the rows never pile up.
  board.removeChildren();
  const std::string word = wordOf(kind);
  Label& title = UIUtil::write(board, word + "签到次数：", {24, 146}, 22, kGold, 0);
  UIUtil::write(board, std::to_string(days), {24 + title.width() + 6, 146}, 32, Color::hex(0x8fd0b4), 0);
  for (const SignInMgr::Prize& prize : SignInMgr::prizes(kind)) {
    const std::string need = word + std::to_string(prize.days) + "天";
    // Must come before isTaken is asked below, so that a prize given just now is drawn as taken.
    // An empty result means that nothing was given this time.
    if (const auto taken = SignInMgr::takePrize(prize, days)) {
      DataEye::eventStat(need + "签到奖励领取");
      DataEye::remainsStat("show_sign_dlg_prize_click_" + std::to_string(kind));
      UIUtil::showObtains(*taken);
    }
    // The rows go down by 38: prize 1 lies at 108, prize 2 at 70. Numbers therefore start from 1,
    // as 0 would cover the title.
    const float y = 146 - 38 * float(prize.number);
    const bool isTaken = SignInMgr::isTaken(prize);
    Sprite& box = board.add<Sprite>(isTaken ? "ui2/signin/sign_box_0.png" : "ui2/signin/sign_box_1.png");
    // Brings the box to a width of 36; the 1 keeps a picture without width from causing a division
    // by zero.
    box.setScale(36 / std::max(box.width(), 1.f));
    box.setPosition(46, y);
    UIUtil::write(board, need, {80, y}, 22, kCream, 0);
    UIUtil::write(board, isTaken ? "已领取" : "未达成", {264, y}, 20, isTaken ? Color::hex(0x8fd0b4) : kPale,
                  1);
  }
}

void SignInDlg::signHandler(SignInItem& item) {
  if (item.data.state == SIGN_IN_STATE_CANRESIGN) return askResign(item.data.day);
  // Cells pass on only today and days that can be made up for, so what gets here is today's free
  // sign-in.
  DataEye::remainsStat("show_sign_dlg_sign_click");
  doSignIn(item.data.day);
}

void SignInDlg::askResign(int day) {
  const Reward price = SignInMgr::resignPrice();
  UIUtil::ask({.content = "确定花费" + std::to_string(price.num) + "元宝补签?",
               .surefunc = guarded(*this,
                                   [this, day, price] {
                                     // The question may stay open while the sheet is replaced or
                                     // the day gets signed, so the state is checked again on
                                     // agreement.
                                     if (!sheet_ || sheet_->stateOf(day) != SIGN_IN_STATE_CANRESIGN) return;
                                     // Checked before the service books a day that can't be paid
                                     // for. The price itself is taken only after the answer, in
                                     // takeDay.
                                     if (GameDataMgr::getMoney() < price.num)
                                       return UIUtil::askCharge(price.id);
                                     DataEye::remainsStat("show_sign_dlg_resign_click");
                                     doSignIn(day);
                                   })},
              nullptr, depth::kUILayer);
}

// First the service books the day, then it is paid for and brings its prize, whether this window still waits
// for it or not.
void SignInDlg::doSignIn(int day) {
  UIUtil::showLoading();
  // Needs a sheet: cells exist only along with one, and askResign checks for it. The changed copy
  // is sent, while sheet_ stays as it was until the service agrees.
  const SignInSheet asked = sheet_->signedOn(day);
  // Noted before the request leaves, so that takeMissed can still find today's sign-in if the
  // answer gets lost or the game ends.
  if (day == asked.currentday) SignInMgr::noteAsked(asked);
  nf::signIn(
      kForever,
      [self = Weak<SignInDlg>(this), asked, day](const HttpClient::Reply& answer) {
        UIUtil::hideLoading();
        // Only a refusal by the service itself clears the note. When no answer came the day may
        // have been booked all the same, so the note stays.
        if (answer.isFromService && answer["error_code"].integer() != 1) SignInMgr::forgetAsked();
        if (answer["error_code"].integer() != 1) return UIUtil::toast("签到失败哦!请检查你的网络!");
        const auto got = SignInMgr::takeDay(asked, day);
        if (day == asked.currentday) {
          DataEye::eventStat("当日签到");
          UIUtil::setCanSignToday(false);
        }
        // The window may be gone, or requestData may have emptied or replaced the sheet while the
        // answer was under way. Then the view is left alone.
        if (self && self->sheet_ && self->sheet_->isOf(asked)) {
          self->sheet_ = asked;
          // Also hands out the prizes for days in a row and in all that this day completes.
          self->updateView();
        }
        if (!got && asked.stateOf(day) == SIGN_IN_STATE_CANRESIGN)  // the money is gone meanwhile
          return UIUtil::askCharge(SignInMgr::resignPrice().id);
        if (got) UIUtil::showObtains(*got);
        UIUtil::toast("签到成功！");
      },
      asked.write());
}

}  // namespace game
