// A page of the character screen, shown while its tab is chosen. It fills the screen's picture; the ground,
// the figure, name and title, the tabs and the bag's button belong to the screen.
//
// A new page is a class of its own and a line in the table at the top of detailinfolayer.cpp.
#pragma once
#include "engine/scene/node.h"

namespace game {

class DetailInfoLayer;

class DetailPage : public engine::Node {
 public:
  explicit DetailPage(DetailInfoLayer& owner) : screen(owner) {}

  virtual void shown() {}         // its tab was chosen
  virtual void refresh() {}       // its tab was chosen, or what the player is and wears has changed
  virtual void jumptoTab(int) {}  // a tab within the page: a weapon's school
  virtual void giveWay(
      bool /*on*/);  // the bag slides in over its place; fades unless the page says otherwise

 protected:
  DetailInfoLayer& screen;
};

}  // namespace game
