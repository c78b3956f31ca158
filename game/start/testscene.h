// For developers: a button for every screen that no other screen of the game opens, so that each can be
// tried. Here a player logs in when IS_SDK_TEST is on: "./play developer screens". A new one is a line in the
// table.
#pragma once
#include "engine/widget/scroll.h"
#include "game/ui/rootscene.h"

namespace game {

class TestScene : public RootScene {
 public:
  void init() override;
  void close() override;

  // One at a time; the one that is shown stays when it is asked for again.
  engine::Node* addUILayer(std::string_view name, const ScreenArguments& arguments = {}) override;

 private:
  void deleteUser();  // and all that the service holds of him
  void makeTester();
  engine::Weak<engine::Node> shown_;
  std::string name_;  // of what is shown
};

}  // namespace game
