/*
 * Builds the bag's list, and tells of a single item whether a tab shows it and whether it can be
 * sold. The list is made afresh at each call, in three runs: worn pieces, other equipment kind by
 * kind, then materials and souls.
 */
#include "game/player/baglist.h"

#include <algorithm>
#include <tuple>

#include "game/player/bag.h"
#include "game/player/clothes.h"

namespace game::BagList {
namespace Bag = PackageDataManager;

std::vector<ItemId> all() {
  std::vector<ItemId> list;
  // During a trial getRoleEquips names the trial clothes, which the bag need not hold.
  for (const ItemId& worn : GameDataMgr::getRoleEquips())
    if (Bag::hasItem(worn)) list.push_back(worn);

  for (int kind : {Bag::TYPE_WEAPON, Bag::TYPE_CLOTHE, Bag::TYPE_DECOR}) {
    std::vector<std::tuple<int, bool, int, ItemId>> pieces;
    for (const ItemId& id : Bag::getFilterResultByType({kind}))
      if (!Bag::isCurrentEquip(id))
        pieces.emplace_back(Bag::getPJ(id), Bag::isLock(id), Bag::getEquipLevel(id), id);
    // Tuples compare from the left, here downwards: getPJ decides first, then locked before
    // unlocked, then the level. So (4, false, 1) comes before (3, true, 9).
    std::ranges::sort(pieces, std::greater());
    for (const auto& piece : pieces) list.push_back(std::get<ItemId>(piece));
  }

  std::vector<ItemId> rest;
  for (const ItemId& id : Bag::getFilterResultByType())
    if (Bag::isMat(id) || id.isSoul()) rest.push_back(id);
  std::ranges::sort(rest, std::greater());
  list.insert(list.end(), rest.begin(), rest.end());
  return list;
}

bool belongsTo(const ItemId& id, int tab) {
  switch (tab) {
    case kWeapons:
      return id.kind() == Bag::TYPE_WEAPON;
    case kClothes:
      return id.kind() == Bag::TYPE_CLOTHE;
    case kDecors:
      return id.kind() == Bag::TYPE_DECOR;
    case kMaterials:
      return Bag::isMat(id);
    default:
      return true;
  }
}

bool isForSale(const ItemId& id) {
  return Bag::hasItem(id) && !Bag::isLock(id) && !Bag::isCurrentEquip(id) && !Bag::isQHBinded(id);
}

}  // namespace game::BagList
