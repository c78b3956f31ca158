/*
 * Links weapons, books, fragments and maps, partly through the schools' table and partly by
 * arithmetic on ids, and keeps the tavern's states in the save record. The tavern's setters save
 * at once, while studyKongFu only adds to the record in memory. A state never set reads as 1 for
 * tasks and characters, but as nothing for conditions.
 */
#include "game/player/kongfu.h"

#include <algorithm>

#include "game/core/schools.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/story.h"
#include "game/player/ports.h"

namespace game::GameDataMgr {
namespace {

// Fragments and their rows in the constants run in step, so new ones must follow on in both: book
// fragment 40003 has its need in row 54.
constexpr int64_t kFirstBookFragment = 40001, kFirstMapFragment = 38001;
constexpr int kFirstBookRow = 52, kFirstMapRow = 32;

int needOf(int64_t row) {
  const Constant* constant = CfgMgr::getConstNumber(row);
  return constant ? int(constant->num) : 0;
}

int64_t countOf(const Counters& counters, std::string_view id, int64_t fallback) {
  const auto found = counters.find(id);
  return found == counters.end() ? fallback : found->second;
}

}  // namespace

const Texts& getKongFuStudyData() { return record().kfdata; }
void studyKongFu(std::string_view book) { record().kfdata.emplace_back(book); }

bool isStudyKongFu(const ItemId& weapon, const SaveRecord& userdata) {
  const School* school = schoolOf(weapon);
  // A school with an empty book needs no study and counts as learnt; a weapon without a school
  // does not.
  return school &&
         (!*school->book || std::ranges::find(userdata.kfdata, school->book) != userdata.kfdata.end());
}

// A school without a book ends in the message and an empty id, although isStudyKongFu answers true
// for it.
ItemId getKongFuByWeaponId(const ItemId& weapon) {
  if (const School* school = schoolOf(weapon); school && *school->book) return school->book;
  ports().ui->toast("getKongFuByWeaponId() 接口错误! id:" + weapon.text());
  return {};
}

ItemId getKongFuFragmentId(const ItemId& book) {
  if (const School* school = schoolOfBook(book)) return school->fragment;
  ports().ui->toast("getKongFuFragmentId() 接口错误! id:" + book.text());
  return {};
}

int getKongFuMapNeedCount(const ItemId& fragment) {
  return needOf(fragment.number() - kFirstBookFragment + kFirstBookRow);
}

// Whole things are numbered 1000 above their fragments: 40001 leads to 41001.
ItemId getKongFuMapId(const ItemId& fragment) { return ItemId(fragment.number() + 1000); }

int getTreasureMapNeedCountCfg(const ItemId& fragment) {
  return needOf(fragment.number() - kFirstMapFragment + kFirstMapRow);
}

ItemId getTreasureMapId(const ItemId& fragment) { return ItemId(fragment.number() + 1000); }
ItemId getTreasureMapFragmentId(const ItemId& map) { return ItemId(map.number() - 1000); }

void setPubTaskState(std::string_view task, int state) {
  record().pubTask[std::string(task)] = state;
  save();
}

int getPubTaskState(std::string_view task) { return int(countOf(record().pubTask, task, 1)); }

void setPubConditionState(std::string_view condition, int state) {
  record().pubConditionState[std::string(condition)] = state;
  save();
}

std::optional<int> getPubConditionState(std::string_view condition) {
  const auto found = record().pubConditionState.find(condition);
  return found == record().pubConditionState.end() ? std::nullopt : std::optional(int(found->second));
}

// A negative num spends. With 2 held, -3 stops the count at 0 and answers false. The entry exists
// even then, so getPubSpecialGift no longer returns its fallback.
bool addPubSpecialGift(std::string_view gift, int64_t num) {
  int64_t& held = record().pubSpecialGiftState[std::string(gift)];
  const bool isEnough = held + num >= 0;
  held = std::max<int64_t>(held + num, 0);
  save();
  return isEnough;
}

bool consumePubSpecialGift(std::string_view gift) { return addPubSpecialGift(gift, -1); }

int64_t getPubSpecialGift(std::string_view gift, int64_t fallback) {
  return countOf(record().pubSpecialGiftState, gift, fallback);
}

void setPubNpcState(std::string_view npc, int state) {
  record().pubNPCState[std::string(npc)] = state;
  save();
}

int getPubNpcState(std::string_view npc) { return int(countOf(record().pubNPCState, npc, 1)); }

}  // namespace game::GameDataMgr
