// One player's profile, from a ranking: how he looks, what he wears and masters, how far he has come, all
// beside the one who looks. "app.layer.ShowUserInfoDlg" takes "userdata", a record as it is stored (the
// player's own without it), and "index", the ranking. The record comes from outside: what makes no sense in
// it shows its default.
#pragma once
#include "game/player/record.h"
#include "game/ui/basedlg.h"
#include "game/ui/screens.h"

namespace game {

class ShowUserInfoDlg : public BaseDlg {
 public:
  explicit ShowUserInfoDlg(const ScreenArguments& arguments);
  void onEnter() override;

 private:
  void showWorn();
  void showSkills();
  void showProgress();
  void showComparisons();
  void compare(const char* row, int64_t his, int64_t mine);
  void showStore();  // for developers
  const SaveRecord userdata_;
  const int index_;
};

}  // namespace game
