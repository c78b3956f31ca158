/*
 * Keeps the package map of the save record: equipment and souls as single entries with a random
 * suffix in their key, materials as one stack per id. Additions and removals meet in addItem,
 * which consumeItem and discardItem call with a negative number once they have checked the stock.
 * Equipment names its soul in qhid and the soul names its equipment in bindid; untie cuts these
 * links when an entry goes, and initBaseData repairs those that don't match. When the number of
 * used cells changes, addItem raises the flag that makes the screen lay them out again.
 */
#include "game/player/bag.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/base/random.h"
#include "game/core/switches.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/items.h"
#include "game/player/ports.h"
#include "game/player/tell.h"

namespace game::PackageDataManager {
namespace {

using GameDataMgr::record;

// The kinds that isValidId lets into the bag; addItem ignores ids of other kinds.
constexpr int kKinds[] = {21, 22, 23, 31, 32, 33, 34, 35, 36, 37, 38, 39, 40, 41, 51};

// Starts as true so that the first layout takes place. After that, addItem and requestRebuild
// raise it and only resetRebuild lowers it.
bool& rebuild() {  // whether the bag's screen must lay out its cells anew
  static bool needed = true;
  return needed;
}

// The pointer leads into the map itself. Adding other entries leaves it valid, but it dies when
// its own entry is erased.
BagItem* held(const ItemId& id) {
  const auto found = record().package.find(id);
  return found == record().package.end() ? nullptr : &found->second;
}

// Both "0" and an empty id mean that the soul isn't in any equipment.
bool isInEquipment(const BagItem& item) { return item.bindid != ItemId("0") && !item.bindid.empty(); }

std::string randomSuffix() {
  static constexpr std::string_view letters =
      "0123456789abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ";
  std::string suffix;
  for (int i = 0; i < 5; ++i) suffix += letters[size_t(engine::dice().whole(0, int64_t(letters.size()) - 1))];
  return suffix;
}

int64_t draw(const Range& range) { return engine::dice().whole(range.low, range.high); }

BagItem newPiece(const ItemId& id) {
  BagItem piece;
  piece.isNew = true;
  const EquipStart* start = CfgMgr::getEquipSoulIdsInfo().find(id.drop());
  if (!start) engine::logWarning(id.text() + " has no starting values");
  // An id without a table row still becomes a piece, with these modest values, and leaves only a
  // warning in the log.
  const EquipStart values = start ? *start : EquipStart{id.text(), {1, 1}, {}, {}, 1};
  piece.exp = double(draw(values.exp));
  // Souls carry experience only; grade, grade limit and sockets belong to equipment.
  if (isSoul(id)) return piece;
  piece.pj = int(draw(values.grade));
  piece.pjlimit = std::max(values.pjlimit, 1);
  // A draw of 3 gives three sockets of -1, none of them drilled yet. Decorations get no sockets.
  if (getType(id) != TYPE_DECOR)
    piece.xqids.assign(size_t(std::clamp<int64_t>(draw(values.holes), 0, 9)), -1);
  return piece;
}

// A piece that goes leaves its soul and its gems in the bag; a soul that goes leaves its equipment.
void untie(const BagItem& gone) {
  // Only positive values are gems: sockets of -1, 0 and 31101 give back one gem, 31101.
  for (const int64_t gem : gone.xqids)
    if (gem > 0) addItem(ItemId(gem));
  if (BagItem* soul = held(gone.qhid)) {
    soul->bindid = "0";
    soul->time = 0;
  }
  if (BagItem* equip = held(gone.bindid)) equip->qhid = "0";
}

// The id must be held, as the lookup isn't checked; addItem sees to that. Taking 3 from a stack of
// 3 removes the entry, taking 2 leaves 1.
void changeCount(const ItemId& id, int64_t number) {
  const auto found = record().package.find(id);
  found->second.num += number;
  if (found->second.num > 0) return;
  // Moved out and erased before untie runs, because untie calls addItem again for the gems and so
  // changes the same map.
  const BagItem gone = std::move(found->second);
  record().package.erase(found);
  untie(gone);
}

// Counts entries, not amounts.
int countOf(int kind) {
  return int(
      std::ranges::count_if(record().package, [&](const auto& e) { return getType(e.first) == kind; }));
}

bool isAtGradeLimit(const BagItem& item) { return item.pj >= item.pjlimit; }

}  // namespace

int getType(const ItemId& id) { return id.kind(); }
int getWeaponTypeById(const ItemId& id) { return id.school(); }
ItemId getBaseId(const ItemId& id) { return id.base(); }
ItemId getDropId(const ItemId& id) { return id.drop(); }
bool isValidId(const ItemId& id) {
  return std::ranges::find(kKinds, id.kind()) != std::end(kKinds) && !isBuff(id);
}
bool isInBaseType(const ItemId& id) { return id.isPiece(); }
bool isEquip(const ItemId& id) { return id.isEquip(); }
bool isSoul(const ItemId& id) { return id.isSoul(); }
bool isBuff(const ItemId& id) { return id.isBuff(); }

// Souls have to be excluded by name, since their kind, 34, also begins with a 3.
bool isMat(const ItemId& id) {
  const char first = id.empty() ? '0' : id.text()[0];
  return first >= '3' && first <= '5' && !isSoul(id);
}

// Materials and ids that are already full come back unchanged. A new suffix is tested only against
// the bag as it is now, so the piece must be stored before the next id is made.
ItemId genFullId(const ItemId& id) {
  if (!id.isPiece() || id.isFull()) return id;
  ItemId full;
  do {
    full = ItemId(id.text() + "-" + randomSuffix());
  } while (held(full));
  return full;
}

const BagItem* getPackageItem(const ItemId& id, const SaveRecord& userdata) {
  const auto found = userdata.package.find(id);
  return found == userdata.package.end() ? nullptr : &found->second;
}

bool hasItem(const ItemId& id) { return held(id); }
bool isItemInPackage(const ItemId& id) { return held(id); }

int64_t getItemNum(const ItemId& id) {
  const BagItem* item = held(id);
  return item ? item->num : 0;
}

int64_t getNum(const ItemId& id) { return isLock(id) ? 0 : getItemNum(id); }

std::vector<ItemId> addItem(const ItemId& id, int64_t number, const ReportInfo& report) {
  if (!isValidId(id)) return {};
  const Reward change{id, number};
  if (report.isbuy)
    ports().stats->itemBuy(change, report.price, report.currencyType, report.from);
  else
    ports().stats->itemGet(change, report.from);

  const int before = getCount();
  std::vector<ItemId> touched;
  // Stacks and removals of every kind go this way. A new stack starts at 0 so that changeCount can
  // add the whole number, and only a new stack is marked as new. Removing something that isn't
  // held changes nothing and answers an empty list.
  if (number < 0 || !id.isPiece()) {
    if (!held(id) && number > 0) {
      BagItem& stack = record().package[id];
      stack.num = 0;
      stack.isNew = true;
    }
    if (held(id)) {
      changeCount(id, number);
      touched.push_back(id);
    }
  } else if (id.isFull()) {  // one certain piece: there is never a second of it
    // The number plays no part here, and a piece that is already held keeps its values.
    if (!held(id)) record().package[id] = newPiece(id);
    touched.push_back(id);
  } else {
    // Each piece gets a key and drawn values of its own. One call makes at most 1000, so a number
    // of 2500 gives 1000 pieces.
    for (int64_t i = 0; i < std::min<int64_t>(number, 1000); ++i) {
      const ItemId full = genFullId(id);
      record().package[full] = newPiece(id);
      touched.push_back(full);
    }
  }
  // A stack that grows from 5 to 8 still uses one cell, so the layout stays; the count event goes
  // out regardless.
  if (getCount() != before) rebuild() = true;
  tell::dispatch("UI_EVENT_REFRESH_PACKAGE_COUNT");
  return touched;
}

// The use is reported only after the removal has succeeded.
bool consumeItem(ItemId id, int64_t number) {
  if (!discardItem(id, number)) return false;
  ports().stats->itemUse({id, number});
  return true;
}

// The id is a copy because addItem still reads it after the entry, and with it the bag's own key,
// is erased. A negative number is refused, as it would add items. The lock isn't looked at here;
// getNum is the count that treats locked items as 0.
bool discardItem(ItemId id, int64_t number) {
  if (!held(id) || number < 0 || getItemNum(id) < number) return false;
  addItem(id, -number);
  return true;
}

bool getItemIsNew(const ItemId& id) { return held(id) && held(id)->isNew; }

void reomveNewItem(const ItemId& id) {
  if (BagItem* item = held(id)) item->isNew = false;
}

bool isLock(const ItemId& id) { return held(id) && held(id)->islk; }

void setLock(const ItemId& id, bool lock) {
  if (BagItem* item = held(id)) item->islk = lock;
}

int getCount() {
  return int(std::ranges::count_if(record().package, [](const auto& e) { return !isInEquipment(e.second); }));
}

int getDataCount() { return int(record().package.size()); }
int getMax() { return record().packageMax; }

void addMax(int count) {
  record().packageMax += count;
  GameDataMgr::save();
}

// The count can exceed the maximum, since addItem doesn't check for space; hence the comparison
// with >=.
bool isFull() { return getCount() >= getMax(); }
int getState() { return isFull() ? PACKAGE_STATE_FULL : PACKAGE_STATE_HALF; }
// With room for 50, 46 used cells leave 4 and answer true, while 45 leave 5 and answer false.
bool isNeedClearPkg() { return getMax() - getCount() < 5; }
const std::map<ItemId, BagItem>& getPackge() { return record().package; }

// An empty list means every kind. Kinds are those of getType, such as 21, not the three-digit ones
// of getWeaponTypeById. A kind listed twice yields its items twice. The result follows the order
// of the map's keys.
std::vector<ItemId> getFilterResultByType(const std::vector<int>& kinds) {
  std::vector<ItemId> result;
  for (const auto& [id, item] : record().package) {
    if (isInEquipment(item)) continue;
    const auto times = kinds.empty() ? 1 : std::ranges::count(kinds, getType(id));
    result.insert(result.end(), size_t(times), id);
  }
  return result;
}

int getFilterCountByType(const std::vector<int>& kinds) { return int(getFilterResultByType(kinds).size()); }
bool needRebuild() { return rebuild(); }
void resetRebuild() { rebuild() = false; }
void requestRebuild() { rebuild() = true; }

bool isCurrentEquip(const ItemId& id) {
  const SaveRecord& r = record();
  // Without the check for kNoItem, that id would count as worn as soon as a decoration slot holds
  // it.
  return id == r.curWeapons || id == r.curClothes ||
         (id != ItemId(kNoItem) && std::ranges::find(r.curDecors, id) != r.curDecors.end());
}

int getSwordCount() {
  return int(std::ranges::count_if(
      record().package, [](const auto& e) { return getWeaponTypeById(e.first) == TYPE_WEAPON_DJ; }));
}

int getClotheCount() { return countOf(TYPE_CLOTHE); }
int getDecorCount() { return countOf(TYPE_DECOR); }

int getSwordFullPJCount() {
  return int(std::ranges::count_if(record().package, [](const auto& e) {
    return getWeaponTypeById(e.first) == TYPE_WEAPON_DJ && isAtGradeLimit(e.second);
  }));
}

int getClotheFullPJCount() {
  return int(std::ranges::count_if(record().package, [](const auto& e) {
    return getType(e.first) == TYPE_CLOTHE && isAtGradeLimit(e.second);
  }));
}

void initBaseData() {
  // Comes first so that the starting items pass through the same repairs as saved ones. The loop
  // then changes only fields and never adds or erases entries.
  test();
  for (auto& [id, item] : record().package) {
    if (getType(id) == TYPE_DECOR) item.xqids.clear();
    // Earlier versions made pieces without experience, and the forge would gain nothing by eating them.
    if (isEquip(id) && item.exp == 0)
      if (const EquipStart* start = CfgMgr::getEquipSoulIdsInfo().find(id.drop()))
        item.exp = double(start->exp.low);
    // Soul and equipment must name each other.
    const BagItem* equip = held(item.bindid);
    // If two souls name the same sword, only the one that the sword names back stays in it; the
    // other is released and takes up a cell of its own again.
    if (isInEquipment(item) && (!equip || equip->qhid != id)) item.bindid = "0", item.time = 0;
    const BagItem* soul = held(item.qhid);
    if (item.qhid != ItemId("0") && (!soul || soul->bindid != id)) item.qhid = "0";
  }
}

// Despite its name, this runs on each initBaseData and gives an empty bag its starting items.
// Everything after the first four depends on the switch CONFIG_GOV_REVIEW.
void test() {
  if (getCount() > 0) return;
  addItem("211050111-1");
  addItem("220010110-1");
  addItem("51001");
  addItem("51003");
  if (!switches().CONFIG_GOV_REVIEW) return;

  // The number applies to each id, and a repeated id is added again: 36003 appears twice and ends
  // as a stack of 2.
  struct Seed {
    int num;
    std::vector<const char*> ids;
  };
  static const Seed seeds[] = {
      {1, {"211010111", "211010112", "211010113", "211010310", "211020111", "211020112", "211020113",
           "211030111", "211030112", "211030113", "211010533", "213010533", "212010553", "212010110",
           "212020110", "212030110", "213020533", "213030533", "211040533", "212040533", "213040533",
           "211150110", "212150110", "213150110", "211160110", "212160110", "213160110"}},
      {1,
       {"220010111", "220010112", "220010733", "220010313", "220020110", "220030110", "220040110",
        "220050110", "220060110", "220070110", "220080510", "220090510", "220100510", "220360510",
        "230010111"}},
  };
  for (const Seed& seed : seeds)
    for (const char* id : seed.ids) addItem(id, seed.num);
  // For n = 7 the base is "23007" and the id "230070110"; for n = 12 they are "23012" and
  // "230120531". Rows that are absent or have no skfun are passed over.
  for (int n = 1; n <= 20; ++n) {
    const std::string base = "230" + std::string(n < 10 ? "0" : "") + std::to_string(n);
    const Equip* row = CfgMgr::getDecoration().find(base);
    if (row && !row->skfun.empty()) addItem(ItemId(base + (n <= 10 ? "0110" : "0531")));
  }
  static const Seed more[] = {
      {1,
       {"230210510", "230220510", "341010001", "341010005", "342010001", "342010001", "342010001",
        "342010001", "342010001", "342010001", "343010001"}},
      {40, {"35001", "35002"}},
      {100, {"33001", "33002", "33003"}},
      {200, {"32001", "32002", "32003", "32004", "32005", "32006", "32007", "32008", "32009"}},
      {100, {"31101", "31102", "31103", "31104", "31201", "31202", "31203", "31204", "31301", "31302",
             "31303", "31304", "31401", "31402", "31403", "31404", "31501", "31502", "31503", "31504"}},
      {5, {"37001"}},
      {1, {"36001", "36002", "36003", "36004", "36003", "36004", "36005", "36006", "36007", "36010", "36011",
           "36012", "36013", "36014", "36015", "36016", "36017", "36018", "36019", "36020", "36021"}},
      {100, {"38001", "38002"}},
      {10, {"38012", "39001", "39002", "39003", "39004", "33010"}},
      {5, {"39012"}},
      {400, {"40001", "40002", "40003"}},
      {50, {"51001", "51003"}},
  };
  for (const Seed& seed : more)
    for (const char* id : seed.ids) addItem(id, seed.num);
}

}  // namespace game::PackageDataManager
