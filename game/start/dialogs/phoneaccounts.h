// A phone number as the account: logging in, registering, a forgotten password, and binding a guest's record
// to one.
#pragma once
#include "game/start/dialogs/phonedlg.h"

namespace game {

// Heard by the title page: {"tag": "SELFACCOUNT", "key": account, "password": …}.
inline constexpr const char* EVENT_PHONE_LOGIN = "EVENT_PHONE_LOGIN";

class AccountPasswordLoginDlg : public BaseDlg {
 public:
  AccountPasswordLoginDlg();

 private:
  void login();
  void change(const char* screen);
  engine::TextField *accountedit = nullptr, *pwdedit = nullptr;
};

class AccountSelfRegisterDlg : public PhoneDlg {
 public:
  AccountSelfRegisterDlg();

 private:
  bool isReady() override;
  void submit(const std::string& tel, const std::string& code) override;
  engine::TextField* password_ = nullptr;
};

class ForgotPwdDlg : public PhoneDlg {
 public:
  ForgotPwdDlg();

 private:
  void submit(const std::string& tel, const std::string& code) override;
};

class BundleAccountDlg : public PhoneDlg {
 public:
  BundleAccountDlg();

 private:
  void submit(const std::string& tel, const std::string& code) override;
};

}  // namespace game
