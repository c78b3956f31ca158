// The gift of a friend or of the family, which comes with a letter: what it holds, and taking it. Whoever
// opens it claims it and closes the window; opened by name it only shows.
#pragma once
#include <functional>

#include "game/shop/days/mailclaim.h"
#include "game/ui/basedlg.h"

namespace game {

class GiftRewardDlg : public BaseDlg {
 public:
  explicit GiftRewardDlg(GiftKind kind, std::function<void(GiftRewardDlg&)> surefunc = nullptr,
                         std::function<void()> canclefunc = nullptr);
};

}  // namespace game
