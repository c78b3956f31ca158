/*
 * Runs the steps that prove a phone number: ask for a code, count down its life, check the fields
 * and hand both to the derived dialog's submit(). The state hangs on end_: startCountdown() sets
 * it, opens the code field and shuts the button, and tick() turns all that back when the time is
 * up.
 */
#include "game/start/dialogs/phonedlg.h"

#include <algorithm>
#include <cmath>

#include "engine/base/clock.h"
#include "engine/system/shell.h"
#include "game/ui/util/bind.h"
#include "game/ui/util/covers.h"
#include "game/ui/util/placing.h"
#include "game/ui/util/toasts.h"
#include "game/ui/util/web.h"

namespace game {
using namespace engine;
namespace {
constexpr double kCodeLives = 1800;  // seconds
}

bool isPhoneNumber(std::string_view text) {
  // One sign may lead: "+123" passes, while "+" alone leaves nothing and "12-3" has a sign in the
  // middle, so both fail. check() uses the same test for the code.
  if (!text.empty() && (text[0] == '+' || text[0] == '-')) text.remove_prefix(1);
  return !text.empty() && text.find_first_not_of("0123456789") == text.npos;
}

bool checkPhoneNumber(std::string_view text) {
  if (!isPhoneNumber(text)) UIUtil::toast("请检查您输入的手机号码");
  return isPhoneNumber(text);
}

PhoneDlg::PhoneDlg(std::string_view file, Ask askForCode, const char* taken)
    : BaseDlg(file), ask_(askForCode), taken_(taken) {
  using namespace UIUtil;
  phone_ = &bindWidget<TextField>(*contentnode, "et_1");
  code_ = &bindWidget<TextField>(*contentnode, "et_2");
  left_ = &bindWidget<Text>(*contentnode, "hint_2");
  get_ = &bindTouchEvent_CCBUTTON(*contentnode, "hint_1", [this] { getCode(); });
  phone_->onEvent([this](TextField::Event event) { showPhone(event); });
  code_->setEnabled(false);
  bindTouchEvent_CCBUTTON(*contentnode, "bottombtn", [this] { check(); });
  bindTouchEvent_CCBUTTON(*contentnode, "btn_close", [this] { exit(); });
}

void PhoneDlg::showPhone(TextField::Event event) {
  UIUtil::adjustInputUI(*contentnode, event, 172);
  // Editing the number during a countdown doesn't free the button; end_ must be 0 again.
  get_->setEnabled(isPhoneNumber(phone_->text()) && !end_);
  if (event == TextField::Event::Inserted) checkPhoneNumber(phone_->text());
}

void PhoneDlg::getCode() {
  UIUtil::showLoading();
  ask_(
      *this,
      [this](const HttpClient::Reply& answer) {
        UIUtil::hideLoading();
        const int64_t code = answer["error_code"].integer();
        if (code == 1) {
          startCountdown();
          if (answer.has("message")) shell().phoneMessage(answer["message"].text());
          return;
        }
        // 2 means something else in different dialogs, so its text comes from the constructor. Any
        // other refusal is put down to the number, a missing answer to the network.
        UIUtil::toast(code == 2 ? taken_ : answer.isFromService ? "请检查您输入的手机号码" : "网络错误！");
      },
      phone_->text());
}

void PhoneDlg::startCountdown() {
  UIUtil::toast("请留意你收到的验证码短信");
  get_->setEnabled(false);
  code_->setEnabled(true);
  left_->setVisible(true);
  // A point in time, not a count of ticks, so a late tick doesn't lengthen the code's life. The
  // call to tick() below shows "1800s" at once.
  end_ = engine::clock().monotonic() + kCodeLives;
  timer_.stop();
  timer_ = every(1, [this] { tick(); });
  tick();
}

void PhoneDlg::tick() {
  const double left = std::max(0.0, end_ - engine::clock().monotonic());
  // Rounded for show: with 0.4 left it reads "0s", but the code field stays open until the next
  // tick.
  left_->setText(std::to_string(std::lround(left)) + "s");
  if (left > 0) return;
  UIUtil::toast("请重新获取验证码");
  timer_.stop();
  end_ = 0;
  left_->setVisible(false);
  code_->setEnabled(false);
  get_->setEnabled(true);
}

void PhoneDlg::check() {
  if (!checkPhoneNumber(phone_->text())) return;
  if (!isReady()) return;
  if (!isPhoneNumber(code_->text())) return UIUtil::toast("请检查您输入的验证码");
  if (!UIUtil::checkNetwork()) return;
  UIUtil::showLoading();
  submit(phone_->text(), code_->text());
}

}  // namespace game
