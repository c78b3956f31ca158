// The bar at the hub's top edge: who the player is, what she owns, and six ways to what waits for her. While
// menus lie under the bar it shows a back button in place of the head; that closes the newest of them.
#pragma once
#include <vector>

#include "engine/widget/widget.h"
#include "game/hub/mainroleinfo.h"
#include "game/ui/baselayer.h"
#include "game/ui/controlbutton.h"

namespace game {

class RoleTopBar : public engine::Node {
 public:
  void init() override;
  void onEnter() override;

  void addLayers(BaseLayer& layer);
  void setType(int type);  // 2 with the back button, anything else with the head
  void updateTireShow();
  void goBack();  // closes the newest menu; while the button is hidden, as during a draw, it can't be left
  bool hasLayers();

 private:
  void bindButtons(engine::Node& bar);
  void rename();
  void closeTop();
  std::vector<engine::Weak<BaseLayer>> _layer;  // oldest first
  MainRoleInfo* head_ = nullptr;
  ControlButton* back_ = nullptr;
};

}  // namespace game
