// The shop: props and copper for premium money, premium money and welfare cards for real money. Arguments:
//
//   idx   the page that is shown first, 1 to 4
//   old   true: welfare cards as they once were
//   on    "startback" once it stands, "endback" when it is gone
#pragma once
#include "engine/widget/scroll.h"
#include "game/ui/basedlg.h"
#include "game/ui/radiomenu.h"
#include "game/ui/screens.h"

namespace game {

struct Goods;

class ShopDlg : public BaseDlg {
 public:
  explicit ShopDlg(const ScreenArguments& arguments);
  void changTab(int index);  // from 1
  void onEnter() override;
  void onExit() override;

 private:
  engine::Node& createView(int index);
  void showMore(engine::Node& view);
  void onBuySuccess(const engine::Value& reward);
  ScreenArguments arguments_;
  RadioMenu* tabs_ = nullptr;
  engine::Node* more_ = nullptr;
  engine::Node* views_[4] = {};  // made when they are first shown
};

// What a welfare card gives each day, beside the card. The next touch takes it away.
class ShopItemInfoDlg : public engine::Node {
 public:
  explicit ShopItemInfoDlg(const Goods& goods, float offsetX = 0);
};

}  // namespace game
