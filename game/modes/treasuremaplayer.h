// All places where treasure lies: how many maps she has of each, and what may be found there. Calls
// "callback" once it is there.
#pragma once
#include "engine/widget/scroll.h"
#include "game/modes/modelayer.h"
#include "game/modes/poster.h"
#include "game/ui/screens.h"

namespace game {
struct TreasureMap;

class TreasureMapItem : public Poster {
 public:
  explicit TreasureMapItem(const TreasureMap& row);
  const TreasureMap& data;
};

class TreasureMapLayer : public ModeLayer {
 public:
  explicit TreasureMapLayer(const ScreenArguments& arguments);

 private:
  void initListView();
  void choose(TreasureMapItem& item);
  void btn_go_handler();

  engine::ListView& list_;
  std::vector<TreasureMapItem*> items_;
  TreasureMapItem* lastItem = nullptr;
};

}  // namespace game
