// What a worn piece is worth and how it looks, by its grade and level: shared by weapons and clothes.
#pragma once
#include "game/core/tables/items.h"
#include "game/player/store.h"

namespace game::GameDataMgr {

// The list's entry for the piece's grade and level, and what its gems add.
double pieceValue(const ItemId& id, ByLevel<double> Equip::*list, double Material::*gems,
                  const SaveRecord& userdata);
double pieceValueAt(const ItemId& id, ByLevel<double> Equip::*list, int lvl);
std::string pieceTexture(const ItemId& id, ByLevel<std::string> Equip::*list, const SaveRecord& userdata);

int roleKind(const ItemId& weapon);  // 1 sword, 2 double blades, 3 spear, 4 bow
std::string roleFolder(const ItemId& weapon);

}  // namespace game::GameDataMgr
