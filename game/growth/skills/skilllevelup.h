// The character screen's third page: the skills of one weapon's school, what the chosen one does and costs,
// and which three are taken into a fight. A school that she hasn't learnt shows its book, or how much of it
// is missing.
#pragma once
#include "engine/widget/scroll.h"
#include "game/growth/character/detailpage.h"
#include "game/ui/pricerow.h"
#include "game/ui/radiomenu.h"
#include "game/ui/roundicon.h"

namespace game {

class SkillLevelUpLayer : public DetailPage {
 public:
  explicit SkillLevelUpLayer(DetailInfoLayer& screen);
  void onEnter() override;
  void shown() override { refreshView(); }
  void jumptoTab(int school) override;
  void choose(const std::string& skill);  // of the school that is shown

 private:
  void refreshView();  // back to the school of the worn weapon
  void updateTab(int school);
  void reFreshRightView();
  void showSchool(engine::Node& view);
  void initListView();
  void refreshLeftArea(const std::string& skill);
  void perform(const std::string& skill);
  void tapSkill(IconSkillItem& icon);
  void study();
  void btn_qh_handler();  // raises the chosen skill
  void btn_use_handler();
  void closeWearing();
  void wear(int slot);

  engine::Node &panel_, &left_, &lock_, &unlock_;
  engine::ScrollView& list_;
  RadioMenu* tabs_ = nullptr;
  PriceRow* price_ = nullptr;
  IconSkillItem* picture_ = nullptr;  // of the chosen skill
  engine::Node* book_ = nullptr;
  engine::Weak<IconSkillItem> selected_;
  engine::Weak<engine::Node> wearing_;  // asks for the place
  int tabIndex = 1;                     // school, from 1
  std::string id;                       // the chosen skill
};

}  // namespace game
