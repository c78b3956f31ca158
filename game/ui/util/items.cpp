/*
 * Turns an item's id into what a screen shows: name, description, effect, picture, grade, colour
 * and worth. The kind of the id decides which table is asked, and ids that fit no table fall
 * through to the list of currencies. Names and descriptions that are not found give a fixed error
 * text, pictures a blank one, and the effect lines an empty string. Functions that take userdata
 * read levels and grades from that record, so they can describe another player's things too.
 */
#include "game/ui/util/items.h"

#include <algorithm>
#include <cmath>

#include "engine/base/value.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/items.h"
#include "game/core/tables/skills.h"
#include "game/player/bag.h"
#include "game/player/buffs.h"
#include "game/player/clothes.h"
#include "game/player/forge.h"
#include "game/player/trade.h"
#include "game/player/weapons.h"
#include "game/player/wearing.h"

namespace game::UIUtil {
namespace Bag = PackageDataManager;
using engine::numberText;
namespace {

constexpr const char *kBlank = "ui2/blankhold.png", *kNoName = "名字查找错误", *kNoDesc = "描述查找错误";

const Equip* soulRow(const ItemId& id) { return CfgMgr::getSoulInfo().find(id.base()); }
const Equip* equipRow(const ItemId& id) { return CfgMgr::getEquipInfo().find(id.base()); }

// What a material does. The first value that it has tells it; the first five are what gems give.
struct Use {
  double (*value)(const Material&);
  const char *before, *after;
};
// Makes a plain function out of a member, so that kUses can hold members of different number types
// in one column.
template <auto kMember>
double of(const Material& row) {
  return double(row.*kMember);
}
// The order of kUses matters: gems look only at the first five rows, so a new gem effect must
// stand among them and raise this count. Where a material has several values, the upper row wins.
constexpr int kGemUses = 5;
constexpr Use kUses[] = {{of<&Material::fz>, "负重 -", ""},         {of<&Material::gj>, "攻击力 +", ""},
                         {of<&Material::bj>, "暴击伤害 +", "%"},    {of<&Material::qx>, "气血 +", ""},
                         {of<&Material::gd>, "减伤 +", "%"},        {of<&Material::dk>, "打孔几率:", "%"},
                         {of<&Material::cljy>, "材料经验为:", ""},  {of<&Material::hfqx>, "恢复气血  +", ""},
                         {of<&Material::jyjc>, "经验加成  +", "%"}, {of<&Material::nljc>, "内力加成 +", "%"},
                         {of<&Material::gjjc>, "攻击加成 +", "%"},  {of<&Material::bjjc>, "暴击加成 +", "%"},
                         {of<&Material::qxjc>, "气血加成 +", "%"},  {of<&Material::gdjc>, "减伤 +", "%"}};

// Null when all of the first "among" values are zero.
const Use* firstUse(const Material& row, int among) {
  const auto end = kUses + among;
  const auto found = std::find_if(kUses, end, [&](const Use& use) { return use.value(row) != 0; });
  return found == end ? nullptr : found;
}

// "气血 +" with 50 becomes "气血+50". Removing the space byte can't harm the Chinese letters, since
// UTF-8 never uses it inside a character.
std::string gemLine(const Use& use, double value) {  // closer together than a material's own line
  std::string before = use.before;
  std::erase(before, ' ');
  return before + numberText(value) + use.after;
}

// Holds a grade within 1 to 7: 0 becomes 1 and 9 becomes 7.
int clampGrade(int64_t grade) { return int(std::clamp<int64_t>(grade, 1, 7)); }

}  // namespace

// The id is compared as text with the fixed list, then sought among the hidden weapons. An empty
// path means that it is neither, and getItemResPath relies on that.
CurrencyIcon getCurrencyIconInfo(const ItemId& id) {
  constexpr struct {
    const char *id, *path, *name;
  } currencies[] = {
      {"91000", "icons/91000.png", "铜钱"},        {"92000", "icons/92000.png", "元宝"},
      {"93000", "icons/93000_ICON.png", "体力"},   {"94000", "icons/94000_ICON.png", "代币"},
      {"95000", "icons/95000_ICON.png", "活跃值"}, {"96000", "icons/96000_ICON.png", "功勋值"},
      {"98001", "icons/97000.png", "木锤"},        {"98002", "icons/98000.png", "金锤"},
      {"10002", "icons/10002_ICON.png", "经验"},
  };
  for (const auto& currency : currencies)
    if (id.text() == currency.id) return {currency.path, currency.name};
  if (const HiddenWeaponInfo* thrown = CfgMgr::getHiddenWeapon().find(id))
    return {"icons/" + thrown->id + ".png", thrown->name};
  return {};
}

std::string getNameById(const ItemId& id) {
  std::string name;
  if (id.isSoul()) {
    name = getSoulFullName(id);
  } else if (id.isBuff()) {
    if (const Buff* row = PlayerBuffManager::getBuffCfg(id.text())) name = row->name;
  } else if (Bag::isMat(id)) {
    if (const Material* row = CfgMgr::getMaterial().find(id)) name = row->name;
  } else if (id.isEquip()) {
    if (const Equip* row = equipRow(id)) name = row->name;
  } else {
    name = getCurrencyIconInfo(id).name;
  }
  // One place catches both a missing row and a row with an empty name.
  return name.empty() ? kNoName : name;
}

std::string getDescById(const ItemId& id) {
  if (id.isPiece()) {
    // A piece is a soul or equipment, and the two have separate tables.
    const Equip* row = id.isSoul() ? soulRow(id) : equipRow(id);
    return row ? row->desc : kNoDesc;
  }
  if (id.isBuff()) {
    const Buff* row = PlayerBuffManager::getBuffCfg(id.text());
    return row ? row->desc : kNoDesc;
  }
  if (Bag::isMat(id)) {
    const Material* row = CfgMgr::getMaterial().find(id);
    return row ? row->desc : kNoDesc;
  }
  // Currencies have no description of their own, so their name serves.
  const std::string name = getCurrencyIconInfo(id).name;
  return name.empty() ? kNoDesc : name;
}

std::string getSoulFullName(const ItemId& id, const SaveRecord& userdata) {
  const Equip* row = soulRow(id);
  // The level picks the word in front of the name, so nameex needs an entry for every level that a
  // soul can have.
  return row ? row->nameex.at(Bag::getSoulLevel(id, userdata)) + row->name : "";
}

std::string getEquipAttrDesc(const ItemId& id, const SaveRecord& userdata) {
  if (id.kind() == Bag::TYPE_WEAPON) return "攻击 +" + numberText(GameDataMgr::getWeaponDamage(id, userdata));
  if (id.kind() == Bag::TYPE_CLOTHE) return "气血 +" + numberText(GameDataMgr::getClothesQX(id, userdata));
  return "";
}

std::string getEquipBuffDesc(const ItemId& id, const SaveRecord& userdata) {
  const Equip* row = CfgMgr::getWeapon().find(id.base());
  if (!row) return "";
  std::string lines;
  int index = 0;
  for (std::string text : {row->buffdesc1, row->buffdesc2, row->buffdesc3}) {
    // Counted before the empty check, so that the number stays that of the column: if the second
    // text is empty, the third still asks for 3.
    ++index;
    if (text.empty()) continue;
    // "[1015]" stands for the value of that effect.
    for (size_t open; (open = text.find('[')) != std::string::npos;) {
      const size_t close = text.find(']', open);
      if (close == std::string::npos) break;
      // For "[1015]" at the start, open is 0 and close is 5, so four characters from 1 on give
      // 1015.
      const int buff = std::atoi(text.substr(open + 1, close - open - 1).c_str());
      text.replace(open, close + 1 - open,
                   numberText(GameDataMgr::getEquipBuffValueById(id, index, buff, userdata)));
    }
    lines += text + "\n";
  }
  return lines;
}

std::string getSoulAttrDesc(const ItemId& id, const SaveRecord& userdata) {
  const Equip* row = soulRow(id);
  if (!row) return "";
  const int level = Bag::getSoulLevel(id, userdata);
  const std::string attack = "攻击克制 +" + numberText(row->attack.at(level)) + "%",
                    defend = "防御克制 +" + numberText(row->defend.at(level)) + "%";
  // A soul that is bound to nothing shows both values. Once bound, only the one that fits its
  // holder counts: attack on a weapon, defence on clothes, and nothing on other kinds.
  if (!Bag::isQHBinded(id, userdata)) return attack + " " + defend;
  const int holder = Bag::getQHBindEquipId(id, userdata).kind();
  return holder == Bag::TYPE_WEAPON ? attack : holder == Bag::TYPE_CLOTHE ? defend : "";
}

std::string getMatAttrDesc(const ItemId& id) {
  if (id.isSoul()) return getSoulAttrDesc(id);
  const Material* row = CfgMgr::getMaterial().find(id);
  // A material with a stage shows only that stage, even if it has values in kUses as well.
  if (row && !row->jjlv.empty()) return "在进阶等级为" + row->jjlv + "时可以使用";
  const Use* use = row ? firstUse(*row, std::size(kUses)) : nullptr;
  return use ? use->before + numberText(use->value(*row)) + use->after : "";
}

std::string getGemAttrDesc(const ItemId& id) {
  const Material* row = CfgMgr::getMaterial().find(id);
  const Use* use = row ? firstUse(*row, kGemUses) : nullptr;
  return use ? row->name + "      " + gemLine(*use, use->value(*row)) : "";
}

std::string getGemCombineAttrDesc(const std::vector<ItemId>& gems) {
  struct Sum {
    const Use* use = nullptr;
    double value = 0;
  };
  std::map<int, Sum> sums;
  for (const ItemId& gem : gems) {
    const Material* row = CfgMgr::getMaterial().find(gem);
    const Use* use = row ? firstUse(*row, kGemUses) : nullptr;
    if (!use) continue;
    // Gems of one school are added up: 10 and 15 attack give one line with 25. The wording comes
    // from the last gem of the school, so all gems of a school must give the same kind of value.
    Sum& sum = sums[gem.school()];
    sum.use = use;
    sum.value += use->value(*row);
  }
  std::string text;
  for (const auto& [kind, sum] : sums) text += gemLine(*sum.use, sum.value) + "   ";
  return text;
}

std::string getDropFromInfoById(int source) {
  constexpr const char* names[] = {"所有副本", "剧情",     "通天塔",   "武道会", "藏宝阁",
                                   "限时副本", "购买获得", "系统获得", "未知"};
  // Sources count from 1, the array from 0. Numbers below 1 read as the first name, and those
  // above 9 as the last, "未知".
  return std::string("来源：") + names[std::clamp(source, 1, 9) - 1];
}

std::string getPackageIconName(const ItemId& id) {
  // A soul has a picture for each level, so its level follows the id in the file name; other items
  // add nothing.
  const std::string level = id.isSoul() ? std::to_string(Bag::getSoulLevel(id)) : "";
  return id.base().text() + level + ".png";
}

std::string getPackageItemIconById(const ItemId& id) {
  return Bag::isValidId(id) ? "icons/package/" + getPackageIconName(id) : kBlank;
}

std::string getItemResPath(const ItemId& id) {
  // Currencies come first, since their pictures lie outside the package folder where the last line
  // looks.
  if (const CurrencyIcon currency = getCurrencyIconInfo(id); !currency.path.empty()) return currency.path;
  if (id.isBuff()) {
    const Buff* row = PlayerBuffManager::getBuffCfg(id.text());
    return row ? row->res : kBlank;
  }
  return getPackageItemIconById(id);
}

Grades getGrades(const ItemId& id, const SaveRecord& userdata) {
  // Equipment has a present grade and a limit that it can reach. Everything else has one grade,
  // given twice, and 1 if no row is found.
  if (id.isEquip())
    return {clampGrade(Bag::getPJ(id, userdata)), clampGrade(Bag::getEquipLimitPJById(id, userdata))};
  int grade = 1;
  if (id.isSoul()) {
    grade = clampGrade(Bag::getSoulLevel(id, userdata));
  } else if (const Material* row = CfgMgr::getMaterial().find(id)) {
    grade = clampGrade(row->value_lvl);
  }
  return {grade, grade};
}

engine::Color getColorByLimitPJ(const ItemId& id) {
  constexpr engine::Color colors[] = {{200, 220, 230}, {60, 200, 40}, {110, 200, 240}, {174, 7, 252},
                                      {250, 120, 7},   {220, 30, 10}, {250, 220, 40}};
  const int limit = id.isEquip() ? Bag::getEquipLimitPJById(id) : 1;
  // Limits 1 to 7 pick colours 0 to 6; anything outside gets the first, as do all items that are
  // not equipment.
  return colors[limit >= 1 && limit <= 7 ? limit - 1 : 0];
}

std::vector<AttrRow> parseAttr(const Attr& attr) {
  std::vector<AttrRow> rows = {{"伤害", attr.gj}, {"防御", attr.fx}, {"暴击", attr.bj}, {"生命", attr.qx}};
  // Values of zero or less make no row, so the result may be empty.
  std::erase_if(rows, [](const AttrRow& row) { return row.val <= 0; });
  return rows;
}

std::string shortNumber(double value) {
  // Cut, not rounded: 129999 gives "12W". Exactly 100000 is still written in full.
  return value > 100000 ? numberText(std::floor(value / 10000)) + "W" : numberText(value);
}

std::string attrText(double value) {
  const auto rounded = [](double n) { return numberText(std::round(n * 10) / 10); };
  // Below 1 the value is a share, from 1 on an amount, each with one decimal at most: 0.256 gives
  // "25.6%", 12.34 gives "12.3" and 1 gives "1".
  return value < 1 ? rounded(value * 100) + "%" : rounded(value);
}

Reward getItemValueById(const ItemId& id) { return Trade::getItemValueById(id); }

std::map<ItemId, int64_t> getItemValueByIds(const std::vector<ItemId>& ids) {
  // Both currencies start at 0, so a caller finds them even for an empty list. A worth in another
  // currency adds its own entry.
  std::map<ItemId, int64_t> totals = {{GameDataMgr::ID_TQ, 0}, {GameDataMgr::ID_YB, 0}};
  for (const ItemId& id : ids) {
    const Reward value = getItemValueById(id);
    totals[value.id] += value.num;
  }
  return totals;
}

void sortItemList(std::vector<ItemId>& ids) {
  // The weaker criterion is sorted first. The second sort is stable and keeps this order among
  // equals, so the limit decides and the school breaks ties: limit 6 comes before limit 5, and
  // within 5 school 3 comes before school 2. Souls count as limit 1, whatever their level.
  std::ranges::stable_sort(ids, std::ranges::greater(),
                           [](const ItemId& id) { return id.isEquip() ? id.school() : 0; });
  std::ranges::stable_sort(ids, std::ranges::greater(),
                           [](const ItemId& id) { return id.isSoul() ? 1 : getGrades(id).limit; });
}

// Puts nothing on; it only answers whether the accessory has no twin among those worn.
bool equipDecoration(const ItemId& id) { return !Wearing::hasTwin(id); }

}  // namespace game::UIUtil
