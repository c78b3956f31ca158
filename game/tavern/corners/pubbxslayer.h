// The sage's book: every weapon, garment, ornament and material of the game, and everybody who fights in it.
// It writes itself out of the tables; he looks over its edge.
#pragma once
#include <vector>

#include "engine/widget/scroll.h"
#include "game/core/itemid.h"
#include "game/ui/pubbaselayer.h"

namespace game {

class RadioMenu;

class PubBXSLayer : public PubBaseLayer {
 public:
  PubBXSLayer();
  void updateTab(int index);  // 1 weapons, 2 clothes, 3 ornaments, 4 materials, 5 people

 private:
  void initListView_Equip(std::vector<ItemId> ids);
  void initListView_Character();
  engine::New<engine::Node> column(size_t index);
  engine::ListView* list_ = nullptr;
  std::vector<ItemId> ids_;
};

}  // namespace game
