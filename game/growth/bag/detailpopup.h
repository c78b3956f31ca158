// The scroll that tells all about one thing: it unrolls beside what was tapped. A touch beside it takes it
// away and still reaches what lies below, so that the next thing can be looked at at once.
#pragma once
#include <optional>
#include <string_view>

#include "game/core/itemid.h"
#include "game/ui/iconequipitem.h"
#include "game/ui/screens.h"

namespace game {

class DetailPopup : public engine::Node {
 public:
  const ItemId id;

 protected:
  DetailPopup(std::string_view file, ItemId id, std::optional<engine::Vec2> pos);
  void unroll(float length);  // pixels of paper that are needed
  // Turns the lock of the player's own thing; the cell that was tapped follows.
  void toggleLock(const engine::Weak<IconEquipItem>& cell);
  void showLock();
  static std::optional<engine::Vec2> posOf(const ScreenArguments& arguments);
  // Takes it to a page of the forge (ForgeChoice::Page); `leave` closes what lies below, and the pop-up.
  void goToForge(int page, std::function<void()> leave);

  engine::Node& contentnode;
};

// Leads from the bag to another screen: the pop-up's bag closes, and with it the screen that it lies on.
void leaveBag(engine::Node& popup);

}  // namespace game
