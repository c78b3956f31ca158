// What an item is called, tells about itself and looks like, from its id alone. Where a piece is asked about
// that another player owns, his record says how far it has come.
#pragma once
#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "engine/base/geometry.h"
#include "game/core/itemid.h"
#include "game/player/store.h"

namespace game::UIUtil {

struct CurrencyIcon {
  std::string path, name;  // empty for what is neither currency nor thrown
};
CurrencyIcon getCurrencyIconInfo(const ItemId& id);

std::string getNameById(const ItemId& id);
std::string getDescById(const ItemId& id);
std::string getSoulFullName(const ItemId& id, const SaveRecord& userdata = GameDataMgr::record());

// What it is good for; empty when there is nothing to tell.
std::string getEquipAttrDesc(const ItemId& id, const SaveRecord& userdata = GameDataMgr::record());
std::string getEquipBuffDesc(const ItemId& id,
                             const SaveRecord& userdata = GameDataMgr::record());  // a line each
std::string getSoulAttrDesc(const ItemId& id, const SaveRecord& userdata = GameDataMgr::record());
std::string getMatAttrDesc(const ItemId& id);
std::string getGemAttrDesc(const ItemId& id);                        // with its name
std::string getGemCombineAttrDesc(const std::vector<ItemId>& gems);  // summed by kind
std::string getDropFromInfoById(int source = 1);                     // "来源：…"

std::string getPackageIconName(const ItemId& id);      // "21101.png", of souls with their level
std::string getPackageItemIconById(const ItemId& id);  // the file; blank for what no bag holds
std::string getItemResPath(const ItemId& id);

// Grades from 1 to 7: the one it has, and the highest it can reach. Only equipment can differ.
struct Grades {
  int pj = 1, limit = 1;
};
Grades getGrades(const ItemId& id, const SaveRecord& userdata = GameDataMgr::record());
engine::Color getColorByLimitPJ(const ItemId& id);

// What a piece gives, a line for each value above 0.
struct AttrRow {
  std::string name;
  double val = 0;
};
struct Attr {
  double gj = 0, fx = 0, bj = 0, qx = 0;
};
std::vector<AttrRow> parseAttr(const Attr& attr);
std::string attrText(double value);         // shares as percent: "3%"
std::string shortNumber(double value);      // above 100000: "12W"
Reward getItemValueById(const ItemId& id);  // what one of it sells for
std::map<ItemId, int64_t> getItemValueByIds(const std::vector<ItemId>& ids);
void sortItemList(std::vector<ItemId>& ids);  // equipment first, then the highest grades
bool equipDecoration(const ItemId& id);       // may be worn beside what is worn now

}  // namespace game::UIUtil
