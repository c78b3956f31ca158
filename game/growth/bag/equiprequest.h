// Who wants to put something on asks the character screen, which alone decides: bag and pop-ups send this as
// the event of this name. Without an answer nothing was changed, and the player has been told why.
#pragma once
#include <functional>
#include <string>

#include "game/core/itemid.h"

namespace game {

struct EquipRequest {
  static constexpr const char* kEvent = "NOTICE_DETAILINFO_EQUIP_SELECT";
  ItemId id;                             // "-1" takes off what the chosen place holds
  std::string from = {};                 // "FROM_PACKAGE_NORMAL": for no place in particular
  std::function<void()> worn = nullptr;  // it was put on
  bool* heard = nullptr;                 // set by the screen, whatever it decides
};

}  // namespace game
