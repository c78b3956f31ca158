// The second page: what she wears on its shelves, and the three skills of her weapon's school. Here it is
// decided what is put on; bag and pop-ups only ask (equiprequest.h).
#pragma once
#include <array>

#include "game/growth/bag/equiprequest.h"
#include "game/growth/character/detailpage.h"
#include "game/ui/iconequipitem.h"
#include "game/ui/roundicon.h"

namespace game {

class EquipPage : public DetailPage {
 public:
  explicit EquipPage(DetailInfoLayer& screen);
  void onEnter() override;
  void refresh() override;
  void giveWay(bool on) override;
  void chooseSkill(const std::string& id);  // for the place that was tapped

 private:
  void initAreaEquip();
  void initSkillArea();
  void tapSlot(int slot);
  void btn_equip_handler(int slot);
  void select(const EquipRequest& request);
  void offerSchool(const ItemId& weapon);
  void tapSkill(IconSkillItem& icon);

  engine::Node &layout_, &area_;
  std::array<engine::Weak<IconEquipItem>, 5> icons_;
  std::array<IconSkillItem*, 3> skill_slot_{};
  int index_select = 0;
  IconSkillItem* chosenSkill_ = nullptr;
  engine::Timer opening_;  // of its scroll
};

}  // namespace game
