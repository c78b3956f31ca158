/*
 * Holds the forge's selection and decides what may enter it. The page and the side together
 * determine which kinds fits() accepts; listed() filters the bag with it, and tap() checks it
 * again before it changes the piece, the picked thing or the units. A change of piece goes through
 * setPiece(), which clears all that depended on the old one. Nothing here spends anything, so
 * after a deed or a change of the bag refresh() or forgetGone() must be called to bring the
 * selection back in line with what is held.
 */
#include "game/growth/forge/forgechoice.h"

#include <algorithm>

#include "game/player/bag.h"
#include "game/player/baglist.h"
#include "game/player/forge.h"
#include "game/player/weapons.h"

namespace game {
namespace {

namespace Bag = PackageDataManager;
using GameDataMgr::getEquipMaxLevel;

// Indexed by page, from 1. The entry for combining is empty because show() returns before it would
// be read.
constexpr const char* kNoPiece[] = {"",
                                    "你还没有选取需要强化的物品哦!",
                                    "你还没有选取需要进阶的物品哦!",
                                    "你还没有选取需要镶嵌的物品哦!",
                                    "你还没有选取需要器魂的物品哦!",
                                    ""};
constexpr const char *kNoSocket = "你还没有选择需要镶嵌的槽位哦!", *kNoSlot = "你还没有选择需要器魂的槽位哦!",
                     *kLocked = "物品状态锁定中!不能选择哦!";
// Kept for the player to use on purpose.
constexpr const char* kPrecious[] = {"33010", "33013"};

bool isArmed(const ItemId& id) { return id.kind() == Bag::TYPE_WEAPON || id.kind() == Bag::TYPE_CLOTHE; }

}  // namespace

void ForgeChoice::turnTo(int page) {
  page_ = std::clamp(page, int(kStrengthen), int(kCombine));
  side_ = kPieces;
  setPiece({});
}

// Units, socket and slot mean something only for the piece they were chosen for, so they go with
// it. An empty id takes the piece off.
void ForgeChoice::setPiece(const ItemId& id) {
  piece_ = id;
  picked_ = {};
  units_.clear();
  socket_ = 0;
  slot_ = false;
}

// The side of things to be used opens only when there is something to use them on: a piece, and
// for gems or souls also a free socket or slot. A refusal leaves side_ as it was. Combining has no
// second side, so asking for it changes nothing and gives no reason.
std::string ForgeChoice::show(int side) {
  if (side == kUsed) {
    if (page_ == kCombine) return "";
    if (piece_.empty()) return kNoPiece[page_];
    if (page_ == kGems && !socket_) return kNoSocket;
    if (page_ == kSouls && !slot_) return kNoSlot;
  }
  side_ = side == kUsed ? kUsed : kPieces;
  return "";
}

bool ForgeChoice::fits(const ItemId& id) const {
  if (side_ == kPieces) {
    if (page_ == kStrengthen) return id.isPiece();
    if (page_ == kAdvance) return id.isEquip();
    if (page_ == kGems) return isArmed(id) && Bag::getDKPlaceCount(id) > 0;
    if (page_ == kSouls) return isArmed(id);
    return id.kind() == Bag::TYPE_MAT_GEM;
  }
  // Souls are strengthened with souls, and equipment with other equipment or experience material.
  if (page_ == kStrengthen)
    return piece_.isSoul() ? id.isSoul() : id.isEquip() || id.kind() == Bag::TYPE_MAT_EXP;
  if (page_ == kAdvance) return id.kind() == Bag::TYPE_MAT_JJ;
  return page_ == kGems ? id.kind() == Bag::TYPE_MAT_GEM : page_ == kSouls && id.isSoul();
}

std::vector<ItemId> ForgeChoice::listed(int category) const {
  std::vector<ItemId> ids = BagList::all();
  std::erase_if(ids, [&](const ItemId& id) {
    if (!fits(id) || !BagList::belongsTo(id, category)) return true;
    // Only pieces at their full level and below their highest grade can be advanced, so the others
    // are not listed. whyNotPiece() still tests both, because a tap can name an id that is not in
    // the list.
    return page_ == kAdvance && side_ == kPieces &&
           (!GameDataMgr::isEquipLvMax(id) || GameDataMgr::isEquipPjMax(id));
  });
  // A stable partition: the experience material moves to the front, and within both groups the
  // order of the bag is kept.
  if (page_ == kStrengthen && side_ == kUsed)
    std::ranges::stable_partition(ids, [](const ItemId& id) { return id.kind() == Bag::TYPE_MAT_EXP; });
  return ids;
}

std::string ForgeChoice::whyNotPiece(const ItemId& id) const {
  if (unitsOf(id)) return "此物品已经被选择为材料,不能作为强化哦!";
  if (page_ == kAdvance && !GameDataMgr::isEquipLvMax(id))
    return "当前装备等级还未达到" + std::to_string(getEquipMaxLevel(id)) + "级,不能进阶哦!";
  if (page_ == kAdvance && GameDataMgr::isEquipPjMax(id)) return "当前装备已达到最高进阶等级了哦!";
  if (page_ == kCombine && GameDataMgr::isGemHighest(id)) return "此宝石已达到当前最高级别!";
  return "";
}

std::string ForgeChoice::whyNotUnit(const ItemId& id) const {
  if (id == piece_) return "此物品已经被选择为强化物品,不能作为材料哦!";
  if (GameDataMgr::isEquiped(id)) return "此装备使用中,不能选择为强化材料哦!";
  return Bag::isLock(id) ? kLocked : "";
}

std::string ForgeChoice::tap(const ItemId& id) {
  if (!Bag::hasItem(id) || !fits(id)) return "选择物品类型不符合哦!";
  if (side_ == kPieces) {
    if (const std::string why = whyNotPiece(id); !why.empty()) return why;
    // A second tap on the same piece takes it off again.
    setPiece(id == piece_ ? ItemId() : id);
    return "";
  }
  if (page_ == kAdvance) return "";
  if (page_ == kStrengthen) {
    if (const std::string why = whyNotUnit(id); !why.empty()) return why;
    // Unlike a piece or a gem, material that is already chosen is not dropped by a second tap; its
    // count changes through step().
    if (unitsOf(id)) return "";
    if (growth().isFull()) return "升级经验足矣，不用再添加啦！";
    return step(id, 1);
  }
  picked_ = id == picked_ ? ItemId() : id;
  return "";
}

int64_t ForgeChoice::unitsOf(const ItemId& id) const { return std::ranges::count(units_, id); }

std::string ForgeChoice::step(const ItemId& id, int64_t delta) {
  if (delta > 0) {
    if (const std::string why = whyNotUnit(id); !why.empty()) return why;
    if (growth().isFull()) return "已到满级，不用再添加啦！";
    // The limit refuses the whole step, but a short stack only shortens it. With 5 held, 3 chosen
    // and a delta of 4, two are added; with none left, nothing is added and no reason is given.
    if (most_ > 0 && int64_t(units_.size()) + delta > most_)
      return "最多选择" + std::to_string(most_) + "份材料。";
    const int64_t left = Bag::getNum(id) - unitsOf(id);
    units_.insert(units_.end(), size_t(std::clamp<int64_t>(left, 0, delta)), id);
  }
  // Takes out one unit at a time and stops when there are none left: a delta of -3 with 2 chosen
  // removes both.
  for (; delta < 0 && unitsOf(id); ++delta) units_.erase(std::ranges::find(units_, id));
  return "";
}

// The best come first.
std::vector<ItemId> ForgeChoice::stones() const {
  std::vector<ItemId> ids = BagList::all();
  // Stones whose whole stack is already chosen are left out, so repeated calls of addNext() move
  // on to the next kind.
  std::erase_if(ids, [&](const ItemId& id) {
    return id.kind() != Bag::TYPE_MAT_EXP || std::ranges::count(kPrecious, id.text()) ||
           unitsOf(id) >= Bag::getNum(id);
  });
  return ids;
}

std::string ForgeChoice::addNext() {
  if (const std::string why = show(kUsed); !why.empty()) return why;
  const std::vector<ItemId> next = stones();
  if (!piece_.isEquip()) return "";
  return next.empty() ? "磨石用完了：旧兵器能熔，梦里也有卖。" : step(next[0], 1);
}

std::string ForgeChoice::fillUp() {
  if (const std::string why = show(kUsed); !why.empty()) return why;
  std::vector<ItemId> ids = listed();
  std::erase_if(ids, [&](const ItemId& id) { return !whyNotUnit(id).empty(); });
  // Cheapest first: material counts as 0, equipment by its grade and souls by their level. The
  // sort is stable, so equals stay in the order of listed(). Each id enters once, however large
  // its stack, and the result replaces the earlier units.
  std::ranges::stable_sort(ids, std::ranges::less(), [&](const ItemId& id) {
    if (id.isSoul()) return Bag::getSoulLevel(id);
    return id.isEquip() ? Bag::getPJ(id) : 0;
  });
  ids.resize(std::min(ids.size(), size_t(GameDataMgr::getQHSelectCountMax())));
  units_ = std::move(ids);
  return units_.empty() ? "找不到符合条件的材料啦!" : "";
}

std::string ForgeChoice::chooseSocket(int socket) {
  const auto sockets = Bag::getXQData(piece_);
  socket_ = 0;
  // Sockets count from 1, so socket 2 reads sockets[1], and only one whose value is 0 can be
  // chosen. socket_ was cleared above, so a refusal leaves none chosen.
  if (socket < 1 || size_t(socket) > sockets.size() || sockets[size_t(socket - 1)] != 0) return kNoSocket;
  socket_ = socket;
  return show(kUsed);
}

std::string ForgeChoice::chooseSlot() {
  if (piece_.empty()) return "还未选择可器魂的装备!";
  slot_ = !Bag::getQHData(piece_).isSoul();
  return slot_ ? show(kUsed) : "";
}

void ForgeChoice::refresh(bool forgetPiece) {
  units_.clear();
  picked_ = {};
  if (forgetPiece) setPiece({});
  forgetGone();
}

void ForgeChoice::forgetGone() {
  if (!Bag::hasItem(piece_)) setPiece({}), side_ = kPieces;
  if (!Bag::hasItem(picked_)) picked_ = {};
  // Walks a copy, because step() erases from units_. With three units of one id and a single one
  // left in the bag, the first two rounds remove one each and the third finds the count right.
  for (const ItemId& id : std::vector(units_))
    if (unitsOf(id) > Bag::getNum(id)) step(id, -1);
  const auto sockets = Bag::getXQData(piece_);
  if (socket_ && (size_t(socket_) > sockets.size() || sockets[size_t(socket_ - 1)] != 0)) socket_ = 0;
  slot_ = slot_ && !Bag::getQHData(piece_).isSoul();
  // The second side may not stay open without its socket or slot, the same rule that show() keeps
  // on entry.
  if (side_ == kUsed && ((page_ == kGems && !socket_) || (page_ == kSouls && !slot_))) side_ = kPieces;
}

}  // namespace game
