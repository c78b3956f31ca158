// The first page: her four values on a folding screen, rank and level, and behind them the finer values.
#pragma once
#include <array>

#include "game/growth/character/detailpage.h"

namespace game {

class RolePage : public DetailPage {
 public:
  explicit RolePage(DetailInfoLayer& screen);
  void refresh() override;

 private:
  void highlvl_btn_handler();
};

// Attack, life, inner power and weight, in the four places below the node, each as wide as its place.
void showValues(engine::Node& node_detail, const std::array<float, 4>& widest);

}  // namespace game
