// The character screen: the heroine before the moon gate, and beside her one of four pages, her values, what
// she wears, her skills, her deeds. "app.layer.DetailInfoLayer" takes
//
//   index     the tab, from 1
//   subindex  with the third one: the school, from 1
#pragma once
#include <array>

#include "game/growth/bag/packageitemlayer.h"
#include "game/growth/character/detailpage.h"
#include "game/growth/character/skillshow.h"
#include "game/ui/baselayer.h"
#include "game/ui/radiomenu.h"
#include "game/ui/rolefigure.h"
#include "game/ui/screens.h"

namespace game {

class DetailInfoLayer : public MainEnterSceneLayer {
 public:
  enum Tab { kRole = 1, kEquip, kSkills, kAchieve };
  explicit DetailInfoLayer(const ScreenArguments& arguments);
  void init() override;
  void onEnter() override;
  void closeByTop() override;

  // What pages and pop-ups ask for.
  void select(int tab, int subindex = 0);
  void freshPlayerInfo();  // level, power and title; the page that is shown, too
  void refreshRole();      // dressed anew
  void dressRole() { show_->dress(); }
  void roleShowSkill(const std::string& id) { show_->perform(id); }
  void showSkillLvlUpEffect() { show_->levelUp(); }
  void chooseSkill(const std::string& id);  // worn instead of the one that was tapped on the second page
  void showSkill(const std::string& id);    // on the third page, where it can be raised
  PackageItemLayer& openBag(std::string from, int index = 0);
  PackageItemLayer* bag() const { return _packageItemLayer.get(); }  // that a button of the screen opened
  RoleFigure& figure() { return *role; }

 private:
  void buildTabs();
  void updateTab(int tab);
  void btn_flagname_handler();
  void listenToGuides();

  const ScreenArguments arguments_;
  engine::Node& view_;
  engine::Node& statue_;
  RadioMenu* t = nullptr;
  RoleFigure* role = nullptr;
  SkillShow* show_ = nullptr;
  std::array<DetailPage*, 4> pages_{};
  int tabindex = kRole;
  engine::Weak<PackageItemLayer> _packageItemLayer;
};

}  // namespace game
