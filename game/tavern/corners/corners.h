// What one finds in the tavern besides its people: the pedlar's and the waiter's goods, the sage's book, the
// novel, music, a place to complain, and the words of other guests. By name.
#pragma once

namespace game {

void addCorners();  // once, at start

}  // namespace game
