// Paying with real money. Builds without a store of their own ask the player first how he wants to pay.
#pragma once
#include <functional>

#include "game/ui/basedlg.h"

namespace game {

struct Goods;

class PayDesk : public BaseDlg {
 public:
  struct Settings {
    std::string what = {};
    std::function<void(int method)> selCall = {};  // 1 Alipay, 2 WeChat Pay
    std::function<void()> cancelCall = {};         // closes it, after a choice too
  };
  explicit PayDesk(Settings settings);

 private:
  Settings settings_;
};

// Starts a purchase at the price on the goods' tag; what was bought is delivered by whoever hears of the
// payment.
void payOnline(const Goods& goods);

}  // namespace game
