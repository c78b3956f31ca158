// What a gift pack holds, as the shop's card shows it: money as large coins, equipment with its values,
// everything else as icons. Each pack has its own arrangement in "ui/main/PackItem.csb".
#pragma once
#include "engine/widget/layout.h"
#include "game/core/reward.h"
#include "game/ui/iconitem.h"

namespace game {

struct GiftBag;

class GiftPackItem : public engine::Node {
 public:
  explicit GiftPackItem(const GiftBag& row);
  engine::New<engine::Node> createMoneyNode(const Reward& money) const;
  static engine::New<engine::Node> equipDesc(const ItemId& id);  // a line for each value that it has

 private:
  engine::Node& anchor(int n);  // "node1" ... of the chosen arrangement
  IconItem& putIcon(engine::Node& at, const Reward& item, float scale);
  void putBackdrop(engine::Node& at, std::string_view picture);
  std::string id_;
  engine::Node* root_ = nullptr;
};

}  // namespace game
