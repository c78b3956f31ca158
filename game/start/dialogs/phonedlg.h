// What the dialogs that prove a phone number have in common: the number, the code that is sent to it, and how
// long that one is good.
#pragma once
#include <string>

#include "engine/widget/field.h"
#include "game/online/httpclient.h"
#include "game/ui/basedlg.h"

namespace game {

bool isPhoneNumber(std::string_view text);     // an optional sign and digits
bool checkPhoneNumber(std::string_view text);  // tells the player when it is none

class PhoneDlg : public BaseDlg {
 protected:
  using Ask = void (*)(engine::Owner, HttpClient::Answer, std::string_view tel);
  // `taken`: what is told when the service answers 2.
  PhoneDlg(std::string_view file, Ask askForCode, const char* taken);

  virtual bool isReady() { return true; }  // what a dialog has besides, with its own toast
  // Under the loading cover, which the answer takes away.
  virtual void submit(const std::string& tel, const std::string& code) = 0;

  engine::TextField *phone_ = nullptr, *code_ = nullptr;

 private:
  void showPhone(engine::TextField::Event event);
  void getCode();
  void startCountdown();
  void tick();
  void check();

  const Ask ask_;
  const char* const taken_;
  engine::Button* get_ = nullptr;  // asks for a code
  engine::Text* left_ = nullptr;
  engine::Timer timer_;
  double end_ = 0;  // of the countdown; 0 when none runs
};

}  // namespace game
