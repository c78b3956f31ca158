// One floor of the tavern, where she walks among its people. Its map says what it looks like, who may be
// there and where the ways out lie. Nobody fights here.
#pragma once
#include <string>
#include <vector>

#include "game/battle/control/controllayer.h"
#include "game/battle/role/player.h"
#include "game/battle/stage/fieldscene.h"
#include "game/tavern/pubrolebase.h"

namespace game {

class PubScene : public FieldScene {
 public:
  explicit PubScene(int floor);
  static PubScene* running();
  static std::string mapOf(int floor);  // its file

  void onEnter() override;
  void onTransitionFinished() override;
  void onExit() override;
  void update(double seconds) override;
  void startMusic() override;
  void close() override {}  // she leaves by the door
  bool isInPub() const override { return true; }
  std::string getMissionName() const override { return "pub"; }

  std::vector<PubRoleBase*> npcs() const;  // in the order of the map
  bool isFree();                           // no panel, talk or other window is open: she may walk
  void addFlyWordInputLayer();

  engine::Weak<ControlLayer> ctrlLayer;
  Player* player = nullptr;

 private:
  void createView();
  void addPlayer();
  void addControls();
  void addThings();
  void addPeople();
  void enterScreen();
  void beginGame();
  void greet();
  void giveControls();   // while she is free
  void chooseSpeaker();  // the button beside her is for the nearest who has something to say

  const int _part;
  const bool isFromOutside_;
  bool isBuilt_ = false, isStart_ = false;
  std::vector<engine::Weak<PubRoleBase>> _npcList;
  PubRoleBase* speaker_ = nullptr;
  engine::Node* animationBack_ = nullptr;
};

}  // namespace game
