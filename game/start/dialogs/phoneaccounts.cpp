/*
 * Lets a player log in, register, recover a password or bind a guest's record by phone number.
 * Three of the dialogs leave the number and the code to PhoneDlg, which calls their submit() under
 * the loading cover; the login dialog does its own checks. Logging in and registering both end in
 * logIn(), which posts the account and the password as an event and waits for no result. Binding
 * writes the account into the record itself. In the answers to submit() the cover goes first, and
 * error_code 1 means success.
 */
#include "game/start/dialogs/phoneaccounts.h"

#include "game/core/identity.h"
#include "game/core/notification.h"
#include "game/online/netfunctions.h"
#include "game/player/profile.h"
#include "game/ui/depths.h"
#include "game/ui/screens.h"
#include "game/ui/uiutil.h"

namespace game {
using namespace engine;
namespace {

// PhoneDlg tells one of these when the service answers 2 to the request for a code: registering
// and binding need a number that is free, a forgotten password one that is known.
constexpr const char *kTaken = "此手机号码已经绑定过啦！", *kUnknown = "此手机号码帐号不存在！";

void logIn(std::string_view account, std::string_view password) {
  gameDispatcher(EVENT_PHONE_LOGIN,
                 Value::Map{{"tag", "SELFACCOUNT"}, {"key", account}, {"password", password}});
}

// PhoneDlg takes a plain function of three arguments, and this fits nf::bindAccount to it. Called
// without a code it asks for one; BundleAccountDlg::submit() calls it with the code to bind.
void sendBindCode(Owner owner, HttpClient::Answer answer, std::string_view tel) {
  nf::bindAccount(std::move(owner), std::move(answer), tel);
}

}  // namespace

AccountPasswordLoginDlg::AccountPasswordLoginDlg() : BaseDlg("ui2/accountPwdDlg.csb") {
  using namespace UIUtil;
  accountedit = &bindWidget<TextField>(*contentnode, "accountbg/accountedit");
  pwdedit = &bindWidget<TextField>(*contentnode, "pwdbg/pwdedit");
  accountedit->onEvent([this](TextField::Event event) {
    adjustInputUI(*contentnode, event, 250);
    if (event == TextField::Event::Inserted) checkPhoneNumber(accountedit->text());
  });
  bindTouchEvent_CCBUTTON(*contentnode, "btngo", [this] { login(); });
  bindTouchEvent_CCBUTTON(*contentnode, "btnclose", [this] { exit(); });
  listenBack([this] { exit(); });
  bindTouchEvent_CCBUTTON(*contentnode, "btnregister",
                          [this] { change("app.layer.AccountSelfRegisterDlg"); });
  bindTouchEvent_CCBUTTON(*contentnode, "btnforgotpwd", [this] { change("app.layer.ForgotPwdDlg"); });
}

// The first check that fails ends the attempt. The dialog stays open afterwards, because logIn()
// brings nothing back to it.
void AccountPasswordLoginDlg::login() {
  if (!checkPhoneNumber(accountedit->text())) return;
  if (pwdedit->text().empty()) return UIUtil::toast("请检查您输入的密码");
  if (!UIUtil::checkNetwork()) return;
  logIn(accountedit->text(), pwdedit->text());
}

void AccountPasswordLoginDlg::change(const char* screen) {
  // The new screen hangs on the parent, so it outlives this dialog. It is opened before exit(),
  // while parent() is sure to be there.
  Screens::openOn(*parent(), depth::kUILayer, screen);
  exit();
}

AccountSelfRegisterDlg::AccountSelfRegisterDlg()
    : PhoneDlg("ui2/AccountSelfRegister.csb", nf::selfAccountRegisterGetCheckCode, kTaken) {
  password_ = &UIUtil::bindWidget<TextField>(*contentnode, "et_3");
}

bool AccountSelfRegisterDlg::isReady() {
  // PhoneDlg::check() asks this after the number and before the code, so a missing password is
  // told ahead of a bad code.
  if (password_->text().empty()) UIUtil::toast("请检查您输入的密码");
  return !password_->text().empty();
}

void AccountSelfRegisterDlg::submit(const std::string& tel, const std::string& code) {
  // Copied for the callback: the field may have changed by the time the answer comes, and the
  // login needs the password that was registered.
  const std::string password = password_->text();
  nf::selfAccountRegister(
      *this,
      [tel, password](const HttpClient::Reply& answer) {
        UIUtil::hideLoading();
        // A refusal by the service ends here. A lost answer goes on to the login, whatever its
        // error_code.
        if (answer.isFromService && answer["error_code"].integer() != 1)
          return UIUtil::toast("账号注册失败!");
        logIn(tel, password);  // which also tells whether a registration without an answer was good
      },
      tel, password, code);
}

ForgotPwdDlg::ForgotPwdDlg()
    : PhoneDlg("ui2/ForgotPwdDlg.csb", nf::selfAccountForgotPwdGetCheckCode, kUnknown) {}

void ForgotPwdDlg::submit(const std::string& tel, const std::string& code) {
  nf::ForgotPwdVerifyCheckCode(
      *this,
      [this](const Value& answer) {
        UIUtil::hideLoading();
        if (answer["error_code"].integer() != 1) return UIUtil::toast("找回密码失败!");
        // The input rows make room for the account and the password, and the dialog stays open so
        // that they can be read.
        for (const char* name : {"bottombtn", "hint_1", "hint_2", "et_1", "et_2"})
          UIUtil::bindWidget(*contentnode, name).setVisible(false);
        const auto tell = [this](const char* name, const std::string& text) {
          Text& label = UIUtil::bindWidget<Text>(*contentnode, name);
          label.setText(text);
          label.setVisible(true);
        };
        tell("infoaccount", "手机帐号为:" + answer["account_id"].text());
        tell("infopwd", "密码为:" + answer["password"].text());
      },
      tel, code);
}

BundleAccountDlg::BundleAccountDlg() : PhoneDlg("ui2/BundleAccount.csb", sendBindCode, kTaken) {}

void BundleAccountDlg::submit(const std::string& tel, const std::string& code) {
  // The answer may come after the dialog has gone, so the callback holds it by a Weak and tests
  // that before exit(). The record is saved either way.
  nf::bindAccount(
      kForever,  // bound is bound, whoever still waits for it
      [self = Weak<BundleAccountDlg>(this)](const HttpClient::Reply& answer) {
        UIUtil::hideLoading();
        if (!answer.isFromService) return UIUtil::toast("网络错误！");  // it may be bound: he can ask again
        if (answer["error_code"].integer() != 1) return UIUtil::toast("账号绑定失败!");
        const std::string account = answer["account_id"].text(), password = answer["password"].text();
        Util::setLoginMode("SELFACCOUNT");
        Util::setAccountId(account);
        Util::setPassword(password);
        // SettingDlg reads this flag: with it the account button logs out, without it the button
        // binds.
        GameDataMgr::record().isAccountbundle = true;
        GameDataMgr::save();
        if (self) self->exit();
        // The service made the password up: he has to see it once.
        UIUtil::ask({.content = "账号绑定成功!\n帐号:" + account + "\n密码:" + password,
                     .surefunc =
                         [] {
                           if (!GameDataMgr::isRename())
                             Screens::openAbove(depth::kTopBar, "app.layer.RenameDlg");
                         }},
                    nullptr, depth::kDetail)
            .closeBtn->setVisible(false);
      },
      tel, code);
}

}  // namespace game
