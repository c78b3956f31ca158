// What single pieces carry: grade, experience, sockets, souls.
#include <algorithm>

#include "engine/base/clock.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/growth.h"
#include "game/core/tables/items.h"
#include "game/player/bag.h"
#include "game/player/ports.h"

namespace game::PackageDataManager {
namespace {

BagItem* own(const ItemId& id) {
  const auto found = GameDataMgr::record().package.find(id);
  return found == GameDataMgr::record().package.end() ? nullptr : &found->second;
}

const EquipStart* start(const ItemId& id) { return CfgMgr::getEquipSoulIdsInfo().find(id.drop()); }
bool isFixed(const Range& range) { return range.low == range.high; }

// The highest level, from 1, whose start lies at or below the experience.
int levelAt(double exp, const std::vector<double>& starts) {
  // upper_bound needs the starts in rising order; its index is the number of starts reached. With
  // 0, 100 and 300, 100 points give level 2. An empty list gives 1.
  return std::max(1, int(std::ranges::upper_bound(starts, exp) - starts.begin()));
}

int soulLevelAt(const ItemId& id, double exp) {
  const Equip* row = CfgMgr::getSoulInfo().find(id.base());
  if (!isSoul(id) || !row) return 1;
  std::vector<double> starts(row->qhsjjy1.begin(), row->qhsjjy1.end());
  // `top` cuts the list: with 5 starts and a top of 3, no amount of experience gives more than
  // level 3.
  if (int(starts.size()) > row->top) starts.resize(size_t(std::max(row->top, 0)));
  return levelAt(exp, starts);
}

// Each grade has its own rows, so the same experience may mean another level after addPJ(). They
// are sorted here because levelAt() relies on it.
int equipLevelAt(const ItemId& id, int grade, double exp) {
  if (!isEquip(id)) return 1;
  std::vector<double> starts;
  for (const EquipLevel& row : CfgMgr::getEquipLevelUpInfo())
    if (row.jjlv == grade) starts.push_back(row.expall);
  std::ranges::sort(starts);
  return levelAt(exp, starts);
}

}  // namespace

void keepToRules(SaveRecord& userdata) {
  constexpr size_t kMostSockets = 9;
  constexpr double kMostExp = 1e9;
  // Goes first, so that a qhid naming a removed entry is cleared by the check at the end of the
  // loop.
  std::erase_if(userdata.package, [](const auto& entry) {
    const ItemId& id = entry.first;
    return id.isPiece() && !CfgMgr::getEquipInfo().find(id.base());
  });
  for (auto& [id, item] : userdata.package) {
    const int most = getEquipMaxPJ(id);
    // The limit is settled before the grade, which is held to it: with `most` at 7, a limit of 12
    // and a grade of 9 both become 7.
    item.pjlimit = std::clamp(item.pjlimit, 1, most);
    item.pj = std::clamp(item.pj, 1, item.pjlimit);
    // Written so that NaN fails the comparison too and becomes 0.
    item.exp = item.exp >= 0 ? std::min(item.exp, kMostExp) : 0;
    if (item.xqids.size() > kMostSockets) item.xqids.resize(kMostSockets);
    // An unknown gem becomes 0 instead of being erased, which would move the gems behind it to
    // other sockets.
    for (int64_t& gem : item.xqids)
      if (gem > 0 && !CfgMgr::getMaterial().find(ItemId(gem))) gem = 0;
    if (!userdata.package.contains(item.qhid) || !item.qhid.isSoul()) item.qhid = "0";
  }
}

// An owned piece answers from the record, another one from the start table if its grade is fixed
// there. A range such as 1 to 3 names no single grade and gives 1. getExp() and getXQData() follow
// the same path, ending in 0 and in no sockets.
int getPJ(const ItemId& id, const SaveRecord& userdata) {
  if (const BagItem* item = getPackageItem(id, userdata)) return item->pj;
  const EquipStart* row = start(id);
  return row && isFixed(row->grade) ? int(row->grade.low) : 1;
}

void addPJ(const ItemId& id) {
  if (BagItem* item = own(id); item && item->pj < item->pjlimit) ++item->pj;
}

int getEquipLimitPJById(const ItemId& id, const SaveRecord& userdata) {
  if (const BagItem* item = getPackageItem(id, userdata)) return item->pjlimit;
  if (const EquipStart* row = start(id)) return std::max(row->pjlimit, 1);
  ports().ui->toast(id.text() + " 是不存在的ID,配置表有误!");
  return 1;
}

int getEquipMaxPJ(const ItemId& id) {
  const EquipModel* model = CfgMgr::getEquipModelAttr().find(id.base());
  return model ? model->jpmax : 7;
}

double getExp(const ItemId& id, const SaveRecord& userdata) {
  if (const BagItem* item = getPackageItem(id, userdata)) return item->exp;
  const EquipStart* row = start(id);
  return row && isFixed(row->exp) ? double(row->exp.low) : 0;
}

void addExp(const ItemId& id, double amount) {
  if (BagItem* item = own(id); item && id.isPiece()) item->exp = std::max(0.0, item->exp + amount);
}

int getEquipLevel(const ItemId& id, const SaveRecord& userdata) {
  return getEquipLevelByAddExp(id, 0, userdata);
}

// `more` is only tried, not stored: the answer is the level that the piece would have with that
// much added at its present grade.
int getEquipLevelByAddExp(const ItemId& id, double more, const SaveRecord& userdata) {
  return equipLevelAt(id, getPJ(id, userdata), getExp(id, userdata) + more);
}

int getEquipMaxLevel(const ItemId&) { return 5; }
int getSoulLevel(const ItemId& id, const SaveRecord& userdata) {
  return getSoulLevelByAddExp(id, 0, userdata);
}

int getSoulLevelByAddExp(const ItemId& id, double more, const SaveRecord& userdata) {
  return soulLevelAt(id, getExp(id, userdata) + more);
}

double getSoulSelfExp(const ItemId& id) {
  const Equip* row = CfgMgr::getSoulInfo().find(id.base());
  return row ? row->qhjy.at(getSoulLevel(id)) : 0;
}

std::vector<int64_t> getXQData(const ItemId& id, const SaveRecord& userdata) {
  if (const BagItem* item = getPackageItem(id, userdata)) return item->xqids;
  const EquipStart* row = start(id);
  const bool has = row && getType(id) != TYPE_DECOR && isFixed(row->holes) && row->holes.low > 0;
  // A fixed 2 holes give {-1, -1}: getDKPlaceCount() then answers 2, while getXQCount() answers 0
  // for a piece that isn't owned.
  return std::vector<int64_t>(has ? size_t(row->holes.low) : 0, -1);
}

void setXQData(const ItemId& id, int socket, int64_t value) {
  BagItem* item = own(id);
  // Sockets count from 1, so socket 1 is xqids[0]. A number outside is ignored; no socket is
  // added.
  if (item && socket >= 1 && size_t(socket) <= item->xqids.size()) item->xqids[size_t(socket - 1)] = value;
}

int getXQCount(const ItemId& id, const SaveRecord& userdata) {
  const BagItem* item = getPackageItem(id, userdata);
  return item ? int(std::ranges::count_if(item->xqids, [](int64_t gem) { return gem > 0; })) : 0;
}

int getDKCount(const ItemId& id) { return getXQCount(id); }
int getDKPlaceCount(const ItemId& id, const SaveRecord& userdata) {
  return int(getXQData(id, userdata).size());
}

ItemId getQHData(const ItemId& id, const SaveRecord& userdata) {
  const BagItem* item = getPackageItem(id, userdata);
  return item ? item->qhid : ItemId("0");
}

// Keeps two links in step, the piece's qhid and the soul's bindid. To put a soul in, `value` and
// `soul` must name the same one; to take it out, `value` is "0" or empty and `soul` names the one
// that leaves. If A holds s1 and B holds s2, putting s2 into A frees s1, empties B and binds s2 to
// A.
void setQHData(const ItemId& equip, const ItemId& value, const ItemId& soul) {
  BagItem* item = own(equip);
  const bool takesOut = value == ItemId("0") || value.empty();
  if (!item || !isEquip(equip) || (!takesOut && !isSoul(value))) return;
  // Whatever sat there before is free again, and a soul leaves the piece that it was in.
  const ItemId before = item->qhid, other = getQHBindEquipId(soul);
  if (before != value) setQHBindEquipId(before, "0");
  if (BagItem* old = own(other); old && other != equip) old->qhid = "0";
  item->qhid = takesOut ? ItemId("0") : value;
  setQHBindEquipId(soul, takesOut ? ItemId("0") : equip);
  requestRebuild();
}

int getQHType(const ItemId& id) { return id.school(); }

// Writes the soul's side only; a change that must show in the piece as well goes through
// setQHData().
void setQHBindEquipId(const ItemId& soul, const ItemId& equip) {
  BagItem* item = own(soul);
  if (!item || !isSoul(soul)) return;
  item->bindid = equip;
  // 0 while the soul is free; binding it again, even to the same piece, sets a new time.
  item->time = equip == ItemId("0") ? 0 : double(int64_t(engine::clock().now()));
}

bool isQHBinded(const ItemId& soul, const SaveRecord& userdata) {
  const BagItem* item = getPackageItem(soul, userdata);
  // A free soul may carry "0" or an empty id, so both are tested.
  return item && isSoul(soul) && item->bindid != ItemId("0") && !item->bindid.empty();
}

ItemId getQHBindEquipId(const ItemId& soul, const SaveRecord& userdata) {
  const BagItem* item = getPackageItem(soul, userdata);
  return item ? item->bindid : ItemId();
}

double getQHTime(const ItemId& soul) {
  const BagItem* item = own(soul);
  return item ? item->time : 0;
}

}  // namespace game::PackageDataManager
