// A list out of which an item slides before the others close up.
#pragma once
#include "engine/widget/scroll.h"

namespace game {

class MyListView : public engine::ListView {
 public:
  using engine::ListView::ListView;
  void removeItem(size_t index);  // from 0
};

}  // namespace game
