// What an item is called and looks like, from its id alone.
#pragma once
#include <string>

#include "game/core/itemid.h"

namespace game::UIUtil {

struct CurrencyIcon {
  std::string path, name;  // empty for what is no currency
};
CurrencyIcon getCurrencyIconInfo(const ItemId& id);
std::string getNameById(const ItemId& id);
std::string getItemResPath(const ItemId& id);

}  // namespace game::UIUtil
