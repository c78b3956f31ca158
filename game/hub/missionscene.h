// The town as a road that one walks along: eight chapters on a chain, and the panel of all that the town
// offers. The hub of today has taken its place; developers still get there.
#pragma once
#include "game/hub/controlcenter.h"
#include "game/ui/rolefigure.h"
#include "game/ui/rootscene.h"

namespace game {

class MissionScene : public RootScene, public Town {
 public:
  void init() override;
  void onTransitionFinished() override;
  void update(double seconds) override;
  void close() override;
  engine::Node* addUILayer(std::string_view name, const ScreenArguments& arguments = {}) override;

  void addSettingLayer() override { addUILayer("app.layer.SettingDlg"); }
  void addSkillLayer() override { openMenu("app.layer.SkillLayer", {}, -148); }
  void addForgeLayer() override { openMenu("app.layer.StrengthAllLayer", {{"index", 1}}); }
  void addWeaponLayer() override { openMenu("app.layer.DetailInfoLayer", {{"index", 2}}, -148); }
  void addShopLayer() override { openMenu("app.layer.ShopLayer"); }
  void addAchievementLayer() override { openMenu("app.layer.DetailInfoLayer", {{"index", 4}}); }
  void addAcvityLayer() override { addUILayer("app.layer.TasKDlg"); }
  void addVSLayer() override;
  void addTowerLayer() override;
  void addRankLayer() override { openMenu("app.layer.RankLayer"); }
  void addOfferLayer() override;

 private:
  void buildStages();
  void select(int chapter);
  void enterStage();
  void openMenu(std::string name, ScreenArguments arguments = {}, float aside = 0);
  void popUp();

  engine::Node *strip_ = nullptr, *stages_ = nullptr, *links_[2] = {}, *panels_ = nullptr;
  RoleFigure* role_ = nullptr;
  int chapter_ = 1, shown_ = 1;
  bool isRunning_ = false;
  int canMove_ = 0;  // open screens
};

}  // namespace game
