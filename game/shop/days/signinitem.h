// One day of the sign-in sheet: what it brings, and whether it is signed. Its owner decides what a tap does.
#pragma once
#include <functional>

#include "engine/widget/widget.h"

namespace game {

struct SignIn;

class SignInItem : public engine::Widget {
 public:
  struct Data {
    int day = 0, state = 0;  // as SignInSheet has it
  };
  // Called for days that can be signed.
  SignInItem(Data data, std::function<void(SignInItem&)> signHandler);
  void setData(Data data);
  void refresh();

  Data data;
  const SignIn* prizeCfg;

 protected:
  void showPressed(bool pressed) override;

 private:
  engine::Node* back_ = nullptr;
};

}  // namespace game
