// The forge: five pages round one furnace, and the rack with what the bag holds for them.
// "app.layer.StrengthAllLayer" takes
//
//   index    the page: 1 strengthening, 2 advancing, 3 sockets and gems, 4 souls, 5 combining gems
//   itemId   what lies on the fire at once
#pragma once
#include "engine/figure/figure.h"
#include "game/growth/forge/forgerack.h"
#include "game/growth/forge/furnace.h"
#include "game/ui/baselayer.h"
#include "game/ui/pricerow.h"
#include "game/ui/screens.h"

namespace game {

class ForgePage;

class StrengthAllLayer : public MainEnterSceneLayer {
 public:
  explicit StrengthAllLayer(const ScreenArguments& arguments = {}, const char* file = "ui2/StrengthAll.csb");
  void init() override;
  void onEnter() override;
  void onExit() override;

  void updateTab(int index);
  void updateLeftArea();                   // the page shows what is chosen now
  void refresh(bool forgetPiece = false);  // the bag has changed
  void standSmith(engine::Vec2 at, const char* does);
  bool teaches() const { return hasguide; }

  ForgeChoice choice;
  ForgeRack* rack = nullptr;
  Furnace* furnace = nullptr;
  engine::Figure* smith = nullptr;

 protected:
  virtual engine::New<ForgePage> makePage(int index, engine::Node& area);
  virtual bool addGuide();
  engine::Node& panel() { return *panel_; }

 private:
  void addTabs();
  void addHelp();
  void explain();  // the page that is open
  void onPackageItemSelected(engine::Vec2 from);
  void listenToLessons();

  const ScreenArguments arguments_;
  const char* const file_;
  engine::Node *room_ = nullptr, *panel_ = nullptr;
  RadioMenu* tabs_ = nullptr;
  std::array<engine::Node*, 5> areas_{};
  std::array<ForgePage*, 5> pages_{};
  ItemId shown_;  // lies on the fire
  bool hasguide = false;
  engine::Timer news_;  // of the bag
};

}  // namespace game
