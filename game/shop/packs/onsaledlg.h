// Packs that are sold once, for real money: four of them, each under a name of its own, and the gift packs of
// the town shop. The delivery marks them as bought.
#pragma once
#include "game/core/tables/shops.h"
#include "game/shop/packs/packdlg.h"

namespace game {

class OnSaleBaseDlg : public PackDlg {
 public:
  struct Pack {
    const char *screen, *goods, *title;
    const char* bottom;  // "%" stands for the price
  };
  static const std::vector<Pack>& packs();

  OnSaleBaseDlg(const Pack& pack, const ScreenArguments& arguments);
  OnSaleBaseDlg(const Goods& goods, const Rewards& things);  // a gift pack

 protected:
  void btn_sureHandler() override;

 private:
  OnSaleBaseDlg(const Goods* goods, const Rewards& things, const char* title, std::string bottom,
                const ScreenArguments& arguments);
  void onBuySuccess(const engine::Value& reward);
  const Goods* goods_;
};

// What spending during a sale earns, once.
class SingleGiftDlg : public PackDlg {
 public:
  explicit SingleGiftDlg(const ScreenArguments& arguments = {});

 protected:
  void btn_sureHandler() override;

 private:
  void refresh();
};

}  // namespace game
