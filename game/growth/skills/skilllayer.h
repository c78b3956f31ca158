// An older screen of all skills, on a wheel, with two places for those that are worn. The game has none that
// opens it any more.
#pragma once
#include "game/growth/character/skillshow.h"
#include "game/growth/skills/skillitem.h"
#include "game/ui/baselayer.h"
#include "game/ui/circlemenu.h"

namespace game {

class SkillLayer : public BaseLayer {
 public:
  SkillLayer();
  void onEnter() override;
  void onExit() override;

 private:
  void buildWheel();
  void chooseSlot(int slot);
  void showSlots();
  void focused(SkillItem& item);
  void showInfo();
  void wearBtn();
  void strengthBtn();

  const int weaponAttr_;
  engine::Node& info_;
  std::vector<SkillItem*> items_;
  CircleMenu* wheel_ = nullptr;
  SkillItem* focus_ = nullptr;
  SkillShow* show_ = nullptr;
  int slot_ = 1;
};

}  // namespace game
