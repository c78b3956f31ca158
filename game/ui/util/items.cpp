#include "game/ui/util/items.h"

#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/fighters.h"
#include "game/core/tables/items.h"
#include "game/core/tables/skills.h"
#include "game/player/bag.h"
#include "game/player/buffs.h"

namespace game::UIUtil {

CurrencyIcon getCurrencyIconInfo(const ItemId& id) {
  constexpr struct {
    const char *id, *path, *name;
  } currencies[] = {
      {"91000", "icons/91000.png", "铜钱"},        {"92000", "icons/92000.png", "元宝"},
      {"93000", "icons/93000_ICON.png", "体力"},   {"94000", "icons/94000_ICON.png", "代币"},
      {"95000", "icons/95000_ICON.png", "活跃值"}, {"96000", "icons/96000_ICON.png", "功勋值"},
      {"98001", "icons/97000.png", "木锤"},        {"98002", "icons/98000.png", "金锤"},
  };
  for (const auto& currency : currencies)
    if (id.text() == currency.id) return {currency.path, currency.name};
  return {};
}

std::string getNameById(const ItemId& id) {
  std::string name;
  if (id.isSoul()) {
    if (const Equip* row = CfgMgr::getSoulInfo().find(id.base()))
      name = row->nameex.at(PackageDataManager::getSoulLevel(id)) + row->name;
  } else if (id.isBuff()) {
    if (const Buff* row = PlayerBuffManager::getBuffCfg(id.text())) name = row->name;
  } else if (PackageDataManager::isMat(id)) {
    if (const Material* row = CfgMgr::getMaterial().find(id)) name = row->name;
  } else if (id.isEquip()) {
    if (const Equip* row = CfgMgr::getEquipInfo().find(id.base())) name = row->name;
  } else {
    name = getCurrencyIconInfo(id).name;
  }
  return name.empty() ? "名字查找错误" : name;
}

std::string getItemResPath(const ItemId& id) {
  if (const CurrencyIcon currency = getCurrencyIconInfo(id); !currency.path.empty()) return currency.path;
  if (id.isBuff()) {
    const Buff* row = PlayerBuffManager::getBuffCfg(id.text());
    return row ? row->res : "ui2/blankhold.png";
  }
  if (!PackageDataManager::isValidId(id)) return "ui2/blankhold.png";
  const std::string level = id.isSoul() ? std::to_string(PackageDataManager::getSoulLevel(id)) : "";
  return "icons/package/" + id.base().text() + level + ".png";
}

}  // namespace game::UIUtil
