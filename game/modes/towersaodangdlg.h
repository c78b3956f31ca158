// The sweep through known floors: what it can bring, how long it still takes, and what it has brought. It
// lives in the record and goes on while nobody looks.
#pragma once
#include <functional>

#include "game/core/reward.h"
#include "game/ui/basedlg.h"
#include "game/ui/dialogsurelayer.h"

namespace game {

class TowerSaodangDlg : public BaseDlg {
 public:
  // `callback`: she stands on another floor. `upcall`: there are more tickets or fewer.
  TowerSaodangDlg(std::function<void()> callback, std::function<void()> upcall);
  void onEnter() override;

 private:
  enum State { kNone = -1, kStart = 0, kRunning = 1, kFinished = 3 };

  void reFreshView();
  void showStart();
  void showRunning();
  void showFinished(const Rewards& prizes);
  void listPrizes(const Rewards& prizes);
  void tick();
  void updateTicket();
  void start();
  void askToFinish();
  void doSaoDang(int64_t price = 0, double begun = 0);
  void tell(const Rewards& got);
  void write(const char* text, const std::string& words);
  void bottom_btn_handler();
  void btn_close_handler();
  void checkHandler();

  std::function<void()> callback_, upcall_;
  State state_ = kNone;
  int64_t costNum_ = 0;  // finishes it at once
  engine::Weak<DialogSureLayer> question_;
  engine::Timer timer_;
  Rewards untold_;  // in the pop-up that is open
  engine::Weak<engine::Node> popUp_;
};

}  // namespace game
