// What the bag's window lists, in its order, and what of it can be sold.
#pragma once
#include <vector>

#include "game/core/itemid.h"

namespace game::BagList {

enum Tab { kAll = 1, kWeapons, kClothes, kDecors, kMaterials };
inline constexpr const char* kTabNames[] = {"全部", "兵器", "衣着", "饰品", "材料"};

// What is worn, then the other weapons, clothes and decorations, the best first, then everything else. Souls
// in equipment stay out.
std::vector<ItemId> all();
bool belongsTo(const ItemId& id, int tab);
bool isForSale(const ItemId& id);  // neither locked nor worn, nor a soul in something

}  // namespace game::BagList
