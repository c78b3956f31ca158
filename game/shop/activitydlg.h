// Cards of thirty days for either money. They are only announced: none can be had yet. Argument: "idx", the
// page that is shown first.
#pragma once
#include "game/ui/basedlg.h"
#include "game/ui/radiomenu.h"
#include "game/ui/screens.h"

namespace game {

class ActivityDlg : public BaseDlg {
 public:
  explicit ActivityDlg(const ScreenArguments& arguments = {});
  void changTab(int index);

 private:
  void initView();
  void updateView(int index);
  void createView(int index);
  engine::New<engine::Node> createItem(int index) const;
  void btn_close_handler() { exit(); }
  RadioMenu* tabs_ = nullptr;
};

}  // namespace game
