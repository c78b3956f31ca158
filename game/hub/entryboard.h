// One of the hub's lists of cards. A first tap chooses a card, a second one opens it; the choice outlives the
// game.
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/widget/scroll.h"
#include "game/hub/entryitem.h"

namespace game {

class EntryBoard {
 public:
  struct Settings {
    engine::ListView* list = nullptr;  // of the layout
    std::string key;                   // under which the choice is kept
    std::string locked;                // the hint of cards that have none of their own
    std::function<void(int number)> open;
  };
  void init(Settings settings);
  void fill(std::vector<engine::New<EntryItem>> items, int first = 1);  // chosen until she chooses
  void choose(int number);                                              // from 1
  int chosen() const { return chosen_; }
  const EntryItem& item(int number) const { return *items_[size_t(number - 1)]; }

  void show(bool on);           // with the chosen card second from the left, where the list is long enough
  void update(double seconds);  // each frame: the list comes to rest with whole cards in view
  void turn(int pages);         // to the right, or below 0 to the left
  // Each frame: cards fade towards the edges instead of being cut there.
  struct More {
    bool left = false, right = false;
  };
  More fadeEdges();

 private:
  void onSelect(int number, bool end);
  void scrollTo(int first, double seconds);  // which card is the leftmost, from 0
  float wayToScroll() const;                 // how much longer the list is than its view
  Settings settings_;
  std::vector<EntryItem*> items_;  // live as long as the list
  int chosen_ = 1;
  float x_ = 0;  // of the list, one frame ago
  bool isAtRest_ = true;
};

}  // namespace game
