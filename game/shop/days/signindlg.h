// The month's sign-in: a cell for each day, prizes for days in a row and for days in all. The service keeps
// the month; the screen asks for it each time it opens.
#pragma once
#include <optional>

#include "game/player/signin.h"
#include "game/shop/days/signinitem.h"
#include "game/ui/basedlg.h"

namespace game {

class SignInDlg : public BaseDlg {
 public:
  SignInDlg();
  void onEnter() override;

 private:
  void requestData();
  void createView(const SignInSheet& sheet);
  void updateView();
  void updatePrizes(SignInMgr::Kind kind, int days);
  void signHandler(SignInItem& item);
  void askResign(int day);
  void doSignIn(int day);

  std::optional<SignInSheet> sheet_;
  std::vector<SignInItem*> items_;
};

}  // namespace game
