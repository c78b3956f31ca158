// Cards that the operators may open one day: customer service, the invitation's code to scan, and a page of
// the web inside the game.
#pragma once
#include "game/ui/basedlg.h"
#include "game/ui/screens.h"

namespace game {

class CustomerServiceDlg : public BaseDlg {  // a tap anywhere closes it
 public:
  CustomerServiceDlg();
};

class QRCodeDlg : public BaseDlg {  // shows "USERID.png" of the writable folder, when it is there
 public:
  QRCodeDlg();
};

class WebViewLayer : public BaseDlg {  // "url", else the players' forum; "twice": the back key asks again
 public:
  explicit WebViewLayer(const ScreenArguments& arguments);

 private:
  void backTwice();
  double pressed_ = 0;  // when the back key was pressed last, in whole seconds
};

}  // namespace game
