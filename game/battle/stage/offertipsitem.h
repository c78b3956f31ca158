// One condition of a bounty on the field: open, ticked or crossed out, with how far it has come.
#pragma once
#include "engine/draw/label.h"
#include "engine/scene/node.h"
#include "game/player/offers.h"

namespace game {

class OfferTipsItem : public engine::Node, public OfferManager::TipItem {
 public:
  explicit OfferTipsItem(std::string_view condition);
  void setSucess() override { mark(true); }
  void setFail() override { mark(false); }
  void updateInfo(int current, int target) override;

 private:
  void mark(bool fulfilled);
  std::string text_;
  engine::Label& label_;
  engine::Node &tick_, &cross_;
};

}  // namespace game
