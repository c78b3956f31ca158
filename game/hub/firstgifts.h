// The gifts of the first evening: two neighbours hold up a banner, and the presents hang from it.
#pragma once
#include "game/core/reward.h"
#include "game/ui/basedlg.h"
#include "game/ui/screens.h"

namespace game {

class GuidePrizeDlg : public BaseDlg {
 public:
  void onEnter() override;

 protected:
  // `button` is how high it stands.
  GuidePrizeDlg(const ScreenArguments& options, const std::string& title, const std::string& caption,
                float button);
  void showPrizes(const Rewards& prizes, const std::vector<engine::Vec2>& places);
  virtual void sure();
  const ScreenArguments options_;  // "surefunc"
};

// For the lessons, and after it for the first deeds. Whoever opens them has given everything.
class GuidePrizeDlg1 : public GuidePrizeDlg {
 public:
  explicit GuidePrizeDlg1(const ScreenArguments& options);
  void sure() override;
};

class GuidePrizeDlg2 : public GuidePrizeDlg {
 public:
  explicit GuidePrizeDlg2(const ScreenArguments& options);
  void sure() override;
};

// One to three prizes of the caller, who gives them himself: "titlestr", "btnstr", "bottomstr", "prizedata",
// and "needSwallowClose" when a tap beside it closes it.
class GuidePrizeDlg3 : public GuidePrizeDlg {
 public:
  explicit GuidePrizeDlg3(const ScreenArguments& options);
};

// A sentence and one button: "content", "btnStr", "surefunc".
class HintDlg : public BaseDlg {
 public:
  explicit HintDlg(const ScreenArguments& options);
};

}  // namespace game
