// A lacquer chest that shows what it holds: packs for money and gifts. She already wears what is in it.
#pragma once
#include <vector>

#include "game/core/reward.h"
#include "game/ui/basedlg.h"
#include "game/ui/screens.h"

namespace game {

class PackDlg : public BaseDlg {
 protected:
  // "canclefunc" of the arguments is called when the player closes it.
  PackDlg(std::string_view title, const Rewards& things, const ScreenArguments& arguments);
  virtual void btn_sureHandler() = 0;
  void btn_closeHandler();
  void done(const Rewards& got);  // shows them; the cat goes down with the lid

  static std::vector<engine::Vec2> getPosArr(size_t total, engine::Vec2 centre);

 private:
  void showThings(const Rewards& things);
  void showPeople(const Rewards& things);
  ScreenArguments arguments_;
};

}  // namespace game
