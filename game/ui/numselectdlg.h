// How many of a shop's goods to buy at once, up to what the player can pay.
#pragma once
#include <functional>

#include "game/core/tables/shops.h"
#include "game/ui/basedlg.h"

namespace game {

class PriceRow;

class NumSelectDlg : public BaseDlg {
 public:
  struct Settings {
    int shop = 0, page = 0;                  // where the goods stand
    std::string id = {};                     // of the goods
    std::function<void(int)> changTab = {};  // turns the shop to the page where the missing money is sold
    std::function<void()> bought = {};
  };
  explicit NumSelectDlg(Settings settings);

  void choose(int64_t num);
  int64_t selectNum() const { return selectNum_; }
  int64_t maxNum() const { return maxNum_; }

 private:
  void refresh();
  void confirm();
  void buy();
  Settings settings_;
  const Goods* goods_ = nullptr;
  int64_t selectNum_ = 1, maxNum_ = 0;
  PriceRow *price_ = nullptr, *all_ = nullptr;
};

}  // namespace game
