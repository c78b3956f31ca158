/*
 * Decides whether a piece may be worn and writes it to its place in the save record. wear makes
 * all its checks before put, so a refusal leaves the worn pieces as they were, and it saves only
 * after a change. Clothes, weapon and decorations are reached through one slot number, which
 * wornIn reads and put writes. compare rates a piece against the worn one; for her own pieces it
 * places each in the record for a moment and takes it out again.
 */
#include "game/player/wearing.h"

#include <algorithm>
#include <utility>

#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/items.h"
#include "game/player/bag.h"
#include "game/player/clothes.h"
#include "game/player/fighting.h"
#include "game/player/forge.h"
#include "game/player/kongfu.h"
#include "game/player/playerlevel.h"
#include "game/player/skills.h"
#include "game/player/weapons.h"

namespace game::Wearing {
namespace {

using namespace GameDataMgr;
namespace Bag = PackageDataManager;

bool isDecorSlot(int slot) { return slot >= kDecor1 && slot <= kDecor3; }
int kindOf(int slot) {
  return slot == kClothes ? Bag::TYPE_CLOTHE : slot == kWeapon ? Bag::TYPE_WEAPON : Bag::TYPE_DECOR;
}
// Equipment is looked up by base id, materials by the full id. wear also needs the second table,
// for the name of the kongfu that a weapon asks for.
std::string nameOf(const ItemId& id) {
  if (const Equip* row = CfgMgr::getEquipInfo().find(id.base())) return row->name;
  const Material* row = CfgMgr::getMaterial().find(id);
  return row ? row->name : "";
}

bool isTooHeavy(const ItemId& id, int slot) {
  const ItemId old = wornIn(slot);
  const double freed = old == ItemId(kNoItem) ? 0 : getEquipWeight(old);
  // The piece to be replaced no longer counts. With 50 carried, 10 freed and 15 added the sum is
  // 55, which a limit of 55 still allows.
  return getEquipWeightAll() - freed + getEquipWeight(id) > getEquipWeightLimit();
}

void put(const ItemId& id, int slot) {
  if (slot == kClothes) return setCurClothes(id);
  // Decoration places count from 1: kDecor1 is 3 and kWeapon is 2, which gives 1.
  if (slot != kWeapon) return setCurDecorIdByIndex(slot - kWeapon, id);
  setCurWeapons(id);
  // Must follow setCurWeapons, because the skills are fetched for the weapon that is current now.
  // They are the ones wearSkill stored for it.
  for (int i = 1; i <= 3; ++i) setCurSkill(i, getUseSkills(getCurWeaponIndex(), i));
}

// Her attack with this weapon or her life in these clothes, as a fight begins: powers, gems and sets count.
double strengthWith(const ItemId& id, bool isWeapon) {
  // The attribute functions take no piece as an argument, so the piece is put into the record
  // while they run. Leaving before the old one is put back would change what she wears.
  ItemId& place = isWeapon ? record().curWeapons : record().curClothes;
  const ItemId worn = std::exchange(place, id);
  const Attributes a = getPlayerAttr();
  const WornGains gains = getWornGains();
  place = worn;
  return isWeapon ? (a.damage + gains.attack) * (1 + gains.attackShare)
                  : (PlayerDataManager::getMaxLife() + a.life) * (1 + gains.lifeShare) + gains.life;
}

}  // namespace

ItemId wornIn(int slot) {
  if (slot == kClothes) return getCurClothes();
  if (slot == kWeapon) return getCurWeapons();
  return isDecorSlot(slot) ? getCurDecorIdByIndex(slot - kWeapon) : ItemId(kNoItem);
}

int slotFor(const ItemId& id, int chosen) {
  if (chosen != kNone && id.kind() == kindOf(chosen)) return chosen;
  if (id.kind() == Bag::TYPE_WEAPON) return kWeapon;
  if (id.kind() == Bag::TYPE_CLOTHE) return kClothes;
  // When all three are taken the chosen place is returned, so the caller has to pick one to
  // replace.
  if (id.kind() == Bag::TYPE_DECOR)
    for (int slot : {kDecor1, kDecor2, kDecor3})
      if (wornIn(slot) == ItemId(kNoItem)) return slot;
  return chosen;
}

Outcome wear(const ItemId& id, int slot) {
  Outcome outcome;
  const auto refuse = [&](std::string why) { return outcome.why = std::move(why), outcome; };
  if (slot < kClothes || slot > kDecor3 || id.kind() != kindOf(slot)) return refuse("装备类型选择错误哦!");
  if (!Bag::hasItem(id)) return refuse("背包里没有这一件。");
  const bool isElsewhere = id != wornIn(slot) && Bag::isCurrentEquip(id);
  const bool isOfItsKind = wornIn(slot).base() == id.base();  // which may take its place
  // hasTwin also finds the piece in this very slot. Without the exception for the same base id, a
  // decoration to be worn once could not be exchanged for another of its kind.
  if (isDecorSlot(slot) && (isElsewhere || (!isOfItsKind && hasTwin(id))))
    return refuse("饰品[" + nameOf(id) + "]只能同时装备一个哦!");
  if (slot == kWeapon && !isStudyKongFu(id)) {
    outcome.unlearnt = true;
    return refuse("你还没有修炼 [" + nameOf(getKongFuByWeaponId(id)) + "] ,不能使用 [" + nameOf(id) + "]!");
  }
  if (isTooHeavy(id, slot)) return refuse("你的总负重值不够了哦!");
  const ItemId weapon = getCurWeapons();
  // Clothes are drawn together with the weapon, so the pair needs an animation and the clothes a
  // picture. This is asked before put, while the old clothes are still on.
  if (slot == kClothes && (getSpineDataById(weapon, id).empty() || getClothePngById(id).empty()))
    return refuse("当前衣服没有对应的动画文件!");
  put(id, slot);
  save();
  outcome.ok = true;
  return outcome;
}

bool canWearSkill(std::string_view skill) {
  return hasSkill(skill) && getWeaponIdBySkillId(skill) == getCurWeaponType() && !isInCurSkills(skill);
}

bool wearSkill(std::string_view skill, int place) {
  if (!canWearSkill(skill) || place < 1 || place > 3) return false;
  setCurSkill(place, skill);
  // Stores all three places for this weapon, not just the changed one, since put reads all three
  // back later. curSkills counts from 0 and the places from 1.
  for (int i = 1; i <= 3; ++i) setUseSkills(getCurWeaponIndex(), i, record().curSkills[size_t(i - 1)]);
  save();
  return true;
}

bool takeOff(int slot) {
  if (!isDecorSlot(slot) || wornIn(slot) == ItemId(kNoItem)) return false;
  setCurDecorIdByIndex(slot - kWeapon, kNoItem);
  save();
  return true;
}

bool hasTwin(const ItemId& id) {
  const Equip* row = CfgMgr::getDecoration().find(id.base());
  // Compares base ids, so a copy with another full id is a twin too.
  return row && row->unique != 0 &&
         std::ranges::any_of(getCurDecorIds(), [&](const ItemId& worn) { return worn.base() == id.base(); });
}

int compare(const ItemId& id, const SaveRecord& owner) {
  const auto worth = [](const ItemId& piece, const SaveRecord& record) {
    return piece.kind() == Bag::TYPE_WEAPON ? getWeaponDamage(piece, record) : getClothesQX(piece, record);
  };
  const bool isWeapon = id.kind() == Bag::TYPE_WEAPON;
  if ((!isWeapon && id.kind() != Bag::TYPE_CLOTHE) || (isWeapon && !isStudyKongFu(id))) return 0;
  const ItemId worn = wornIn(isWeapon ? kWeapon : kClothes);
  // Her own pieces are compared by her whole strength with each. A piece from another record is
  // judged by its own damage or clothes value, read from that record, against the worn piece read
  // from hers.
  const double gain = &owner == &record() ? strengthWith(id, isWeapon) - strengthWith(worn, isWeapon)
                                          : worth(id, owner) - worth(worn, record());
  return gain > 0 ? 1 : gain < 0 ? -1 : 0;
}

}  // namespace game::Wearing
