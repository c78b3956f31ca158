// The shop of the walkable town: gift packs and both kinds of money, large, in one line each. Argument: the
// page that is shown first, "idx", 1 to 3.
#pragma once
#include "game/ui/baselayer.h"
#include "game/ui/radiomenu.h"
#include "game/ui/screens.h"

namespace game {

struct Goods;

class ShopLayer : public BaseLayer {
 public:
  explicit ShopLayer(const ScreenArguments& arguments = {});
  void jumpToLayer(int index);
  void updateCoinAndDiamond(bool dontAnim = false);
  void onEnter() override;
  void onExit() override;

  // The gift pack that is offered to whoever comes in; none when nobody could buy one.
  static const Goods* packToOffer(bool onAndroid);

 private:
  void onBuySuccess(const engine::Value& reward);
  RadioMenu* tabs_ = nullptr;
  engine::Node *shelf_ = nullptr, *restore_ = nullptr, *purse_ = nullptr;
  engine::Weak<engine::Node> role_;   // who walks in the town, hidden meanwhile
  engine::Weak<engine::Node> offer_;  // shows by itself what was in it
};

}  // namespace game
