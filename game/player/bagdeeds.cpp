/*
 * Turns one thing from the bag into its effect: food into a buff, fragments into a map or a book,
 * a book into a learnt school. Each deed builds a Transaction from its conditions, its price and
 * its effect, and commits it once. Effects that aren't items run inside mark, so they belong to
 * the same step as the price.
 */
#include "game/player/bagdeeds.h"

#include <algorithm>

#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/items.h"
#include "game/player/bag.h"
#include "game/player/buffs.h"
#include "game/player/kongfu.h"
#include "game/player/skills.h"

namespace game::BagDeeds {
namespace {

using namespace GameDataMgr;
namespace Bag = PackageDataManager;

constexpr size_t kMostBuffs = 6;  // with more than these nothing is eaten

bool isMapFragment(const ItemId& id) { return id.kind() == Bag::TYPE_MAT_FRAG; }
bool isBookFragment(const ItemId& id) { return id.kind() == Bag::TYPE_MAT_KONGFUMAP_PART; }

}  // namespace

Transaction::Outcome use(const ItemId& id) {
  const Material* row = CfgMgr::getMaterial().find(id);
  Transaction meal("bag_use");
  // Medicine without a buff is refused, while food without one, clbuff 0, is eaten all the same.
  const bool isMedicine = id.kind() == Bag::TYPE_MAT_MEDICINE, helps = row && row->clbuff > 0;
  meal.need(!isMedicine || helps, "身上没有伤，先留着。")  // it would be gone for nothing
      .need(row && (isMedicine || id.kind() == Bag::TYPE_MAT_EAT), "这件东西不能用。")
      .cost(id, 1);
  if (helps) {
    const std::string buff = std::to_string(row->clbuff);
    // addBuff asks canAddBuff too, but its answer is dropped inside mark, so the refusal has to
    // come from here.
    meal.need(PlayerBuffManager::getPlayerBuffData().size() <= kMostBuffs, "已超出最大携带Buff数量")
        .need(PlayerBuffManager::canAddBuff(buff), "已有更高阶buff")
        .mark([buff](SaveRecord&) { PlayerBuffManager::addBuff(buff); });
  }
  return meal.commit();
}

int piecesNeeded(const ItemId& fragment) {
  // A negative count becomes 0, which combine takes as a refusal.
  if (isMapFragment(fragment)) return std::max(getTreasureMapNeedCountCfg(fragment), 0);
  return isBookFragment(fragment) ? std::max(getKongFuMapNeedCount(fragment), 0) : 0;
}

Transaction::Outcome combine(const ItemId& id) {
  // Whatever is no map fragment is looked up as a book; for a stranger piecesNeeded gives 0, and
  // the condition below stops it.
  const ItemId whole = isMapFragment(id) ? getTreasureMapId(id) : getKongFuMapId(id);
  const int needed = piecesNeeded(id);
  return Transaction("assemble", "assemble")
      .need(needed > 0 && CfgMgr::getMaterial().find(whole), "这件东西合不成。")
      .cost(id, needed)
      .give(whole)
      .commit();
}

Transaction::Outcome study(const ItemId& book) {
  const Texts& learnt = getKongFuStudyData();
  return Transaction("study")
      .need(book.kind() == Bag::TYPE_MAT_KONGFUMAP, "这不是秘籍，练不得。")
      .need(std::ranges::find(learnt, book.text()) == learnt.end(), "这本秘籍，你早练过了。")
      .cost(book, 1)
      .mark([book](SaveRecord&) {
        studyKongFu(book.text());
        refreshSkillUnlockStatus();
      })
      .commit();
}

}  // namespace game::BagDeeds
