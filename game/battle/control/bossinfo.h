// A boss's head, name and life in the upper right corner.
#pragma once
#include <string_view>

#include "engine/widget/widget.h"
#include "game/core/tables/fighters.h"

namespace game {

class BossBloodBar;

class BossInfo : public engine::Node {
 public:
  BossInfo(const Enemy& data, double life);
  void init() override;
  void setIcon(std::string_view model, int level);
  void setName(std::string_view name);
  void setLife(double most);  // full again, of so much
  void updateHp(double change);
  void setNormal(bool on);

 private:
  const Enemy data_;
  const double life_;
  engine::Node* root_ = nullptr;
  BossBloodBar* bar_ = nullptr;
};

}  // namespace game
