// Writing words that fly over everybody's screen, and the switch that shows or hides them. Calls "closed"
// when it closes: a battle waits for that.
#pragma once
#include "engine/widget/field.h"
#include "game/ui/basedlg.h"
#include "game/ui/screens.h"

namespace game {

class FlyWordsInputDlg : public BaseDlg {
 public:
  explicit FlyWordsInputDlg(const ScreenArguments& arguments);
  void onExit() override;

 private:
  void addSwitch();
  void handler1(engine::TextField::Event event);
  void btngo_handler();

  ScreenArguments arguments_;
  engine::TextField* edit_ = nullptr;
  engine::Button *go_ = nullptr, *close_ = nullptr;
};

}  // namespace game
