// Shows of the game's own screens: a player to show them to, and boards of buttons that open them.
#pragma once
#include <vector>

#include "gallery/gallery.h"

namespace gallery {

New<Node> playerStage();  // an empty stage; from now on there is a new player with something to spend

struct Entry {
  const char *id, *text;
  void (*open)();
};
New<Node> board(const std::vector<Entry>& entries);

}  // namespace gallery
