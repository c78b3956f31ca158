/*
 * Shows one of two panels, chosen by "type", and leaves by a single button that closes the dialog
 * before it calls "surefunc". The experience panel reads the player's present level and points and
 * works back from them, so the gain has to be booked before the dialog opens.
 */
#include "game/battle/stage/timelimitresultdlg.h"

#include <algorithm>

#include "game/player/playerlevel.h"
#include "game/player/trials.h"
#include "game/ui/util/bind.h"
#include "game/ui/util/keys.h"
#include "game/ui/util/motion.h"

namespace game {
using namespace engine;

TimeLimitResultDlg::TimeLimitResultDlg(const ScreenArguments& arguments) : BaseDlg("ui2/ResultDlg_2.csb") {
  const auto done = arguments.callback("surefunc");
  Button& sure = UIUtil::bindTouchEvent_CCBUTTON(*contentnode, "bottom_btn", [this, done] {
    exit();
    if (done) done();
  });
  UIUtil::onlyWayOn(*this, [&sure] { sure.click(); });
  // Whatever isn't copper is shown as experience.
  if (TrialKind(arguments["type"].integer()) == TrialKind::Copper)
    showCopper(arguments["gold"].integer());
  else
    showExperience(arguments["exp"].number());
}

void TimeLimitResultDlg::showExperience(double gained) {
  Node& panel = UIUtil::bindWidget(*contentnode, "panel_exp");
  panel.setVisible(true);
  UIUtil::setText(panel, "exp_add", "+" + std::to_string(int64_t(gained)));
  const int level = PlayerDataManager::getPlayerLvl();
  UIUtil::setText(panel, "bar_info", "等级" + std::to_string(level));
  LoadingBar& bar = UIUtil::bindWidget<LoadingBar>(panel, "bar");
  // At least 1, so that a level without a need doesn't divide by zero.
  const double needed = std::max(PlayerDataManager::getLvlExp(level), 1.0);
  const double now = double(PlayerDataManager::getPlayerExp());
  // With 200 needed, 150 now and 50 gained, the bar runs from 25 to 75 percent if the gain was
  // 100, and from 50 if it was 50. After a new level the points now can be fewer than the gain;
  // the bar then starts at 0.
  bar.setPercent(std::max(0.0, (now - gained) / needed * 100));
  UIUtil::progressTo(&bar, 0.5, now / needed * 100);
}

void TimeLimitResultDlg::showCopper(int64_t gained) {
  UIUtil::bindWidget<Image>(*contentnode, "title").setPicture("ui2/ui_tongqianjiesuan.png");
  Node& panel = UIUtil::bindWidget(*contentnode, "panel_gold");
  panel.setVisible(true);
  UIUtil::setText(panel, "num", std::to_string(gained));
}

}  // namespace game
