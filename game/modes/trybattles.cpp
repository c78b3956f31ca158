/*
 * Begins battles directly under the names of four menus, for builds where those menus aren't
 * registered. addTryBattles gives each unknown name a maker that starts a battle through fight and
 * returns no node, since the loading scene takes over. Names that Screens already knows are left
 * alone, so it has to run after the real screens are added.
 */
#include "game/modes/trybattles.h"

#include "game/core/constants.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/modes.h"
#include "game/player/preload.h"
#include "game/ui/screens.h"

namespace game {
using namespace engine;
namespace {

using Util::BattleType;

void fight(BattleType type, Value::Map with = {}) {
  with.emplace_back("scene", int(SCENE_ID_BATTLE));
  with.emplace_back("type", int(type));
  Screens::open("app.scenes.LoadScene", ScreenArguments(Value(std::move(with))));
}

void fightForBounty(const ScreenArguments&) {
  // The first row of the table stands for all offers; the table must not be empty.
  const Offer& row = *CfgMgr::getOfferCfg().begin();
  fight(BattleType::Bounty, {{"offerid", row.id}, {"filename", row.scene + ".json"}});
}

void digForTreasure(const ScreenArguments&) {
  const TreasureMap& row = *CfgMgr::getTreasureMap().begin();
  fight(BattleType::TreasureMap, {{"treasureId", row.id}, {"filename", row.scene + ".json"}});
}

void runTrial(const ScreenArguments& list) {
  constexpr std::pair<const char*, const char*> trials[] = {
      {"sl_jinyan", "611"}, {"sl_tongqian", "621"}, {"sl_cailiao", "631"}, {"sl_qihun", "641"}};
  // The tag picks the row: "sl_jinyan" begins map 611. An unlisted tag or a missing row begins
  // nothing.
  for (const auto& [tag, id] : trials)
    if (const TimeLimitMap* row = CfgMgr::getTimeLimitMap().find(id); row && list["tag"].text() == tag)
      fight(BattleType::TimeLimitMap, {{"timeLimitId", row->id}, {"filename", row->scene + ".json"}});
}

}  // namespace

void addTryBattles() {
  const std::pair<const char*, void (*)(const ScreenArguments&)> menus[] = {
      {"app.layer.TowerLayer", [](const ScreenArguments&) { fight(BattleType::Tower); }},
      {"app.layer.OfferLayer", fightForBounty},
      {"app.layer.TreasureMapLayer", digForTreasure},
      {"app.layer.TimeLimitMapLayer", runTrial}};
  // `begin` is captured by value because `menus` is gone by the time a screen is opened.
  for (const auto& [menu, begin] : menus)
    if (!Screens::knows(menu))
      Screens::add(
          menu, [begin](const ScreenArguments& arguments) -> New<Node> { return begin(arguments), nullptr; });
}

}  // namespace game
