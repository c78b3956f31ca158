// The hub between battles: the heroine before her town, the story's chapters, trials and places as large
// cards, and the ways to every menu. Other rooms open their screens on it by name.
#pragma once
#include <array>
#include <string>
#include <vector>

#include "game/hub/entryboard.h"
#include "game/hub/roletopbar.h"
#include "game/ui/radiomenu.h"
#include "game/ui/rolefigure.h"
#include "game/ui/rootscene.h"

namespace game {

class MainEnterScene : public RootScene {
 public:
  static MainEnterScene* running();  // none while another scene runs

  MainEnterScene();
  void init() override;
  void onEnter() override;
  void onTransitionFinished() override;
  void startMusic() override;
  void update(double seconds) override;
  void close() override;  // asks whether to leave the game

  void closeAll();  // every window on it, at once

  engine::Node* addUILayer(std::string_view name, const ScreenArguments& arguments = {}) override;
  bool addToTopBar(BaseLayer& layer) override;
  engine::Node* topBar() override { return topbar; }
  bool pressBackButton() override;
  void setTopBarType(int type);
  void updateRole();  // dressed anew in what is worn

  // Ways into the modes; locked ones tell when they open.
  void jumpToTab(int index);
  void jumpToWDH();
  void jumpToJQ();
  void goOn();  // with the story: into its newest chapter, or to the tavern where that begins
  void addChallengeLayer(bool anim = false);
  void addOfferLayer();
  bool addTowerLayer();
  void addTreasureMapLayer();
  void addTimeLimitMapLayer(std::string tag = "");
  void goDetailInfoLayer(int index = 1, int subindex = 0);
  void openMenu(std::string name, ScreenArguments arguments = {});  // under the loading cover
  void popCommetEx();
  RoleTopBar* topbar = nullptr;

 private:
  void bindFunctionButtons();
  void buildTabs();
  void fillLists();
  void fillChapters();
  void updateTab(int index);
  void openEntry(int tab, int number);
  bool isClosed(std::string_view tag);  // with a toast
  void returnIntoMode();
  void showStartButton();

  // What new players are shown, see whatsnext.cpp.
  void answerGuides();
  void showTabGuide();
  void enterPopups();
  void checkNotices();  // what waits for the player today: mail, the day's gift, rewards
  bool addGuide();
  bool showMilestone();
  void offerPack();
  void tidyUp();
  void announceDeeds();
  void askForGift();
  void popCommet(int passed = 110);  // chapter x 100 + stage that has to be behind her
  void showPassTip();

  engine::Node* contentNode = nullptr;
  RadioMenu* tabBoard = nullptr;
  std::array<EntryBoard, 3> boards_;       // trials, chapters, places
  std::array<engine::Node*, 3> lights_{};  // under the tabs
  int tabindex = 2;
  engine::Weak<RoleFigure> role;
  engine::Weak<engine::Node> layer_;
  std::string classname_;  // of that layer
};

void addHubScreens();  // once, at start

}  // namespace game
