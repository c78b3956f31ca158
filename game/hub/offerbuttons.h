// The hub's row of offers: inviting friends, gifts of the first seven days, one of the gift packs that were
// not bought yet, and the gift of a festival.
#pragma once
#include <string>
#include <vector>

#include "game/ui/controlbutton.h"

namespace game {

class OfferButtons : public engine::Node {
 public:
  explicit OfferButtons(engine::Node& effectNode) : effectNode_(effectNode) {}
  void init() override;
  // Lays them out anew; each time another pack is shown, while two or more are left.
  void refreshBtn();

 private:
  ControlButton& addBtn(const char* name, const char* picture, const char* label,
                        std::function<void()> release);
  void rotatePacks();
  void showPack(float x);
  engine::Weak<engine::Node> effectNode_;
  ControlButton *inviteBtn = nullptr, *loginPrizeBtn = nullptr, *onSaleBtn = nullptr, *SingleBtn = nullptr;
  std::vector<int> checkArr;  // packs in the order in which they are offered
};

}  // namespace game
