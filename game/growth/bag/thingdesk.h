// The table on which a thing is shown closely. Food steams on its mat, and now and then a paw reaches for it;
// a map or a book in pieces shows how many there are; a book lies open, and its movements are performed.
#pragma once
#include "engine/widget/widget.h"
#include "game/core/itemid.h"

namespace game {

class ThingDesk : public engine::Panel {
 public:
  explicit ThingDesk(const ItemId& id);

 private:
  void lay();    // the mat and what one eats with
  void serve();  // what happens above the dish
  void layPieces(int held, int needed);
  void openBook(const ItemId& book);
  engine::Sprite& put(std::string_view picture, engine::Vec2 at);
};

}  // namespace game
