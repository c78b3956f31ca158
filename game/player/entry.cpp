/*
 * Builds the price of a fight as a Transaction and commits it; the three ways in share the stamina
 * part.
 */
#include "game/player/entry.h"

#include "game/player/buffs.h"
#include "game/player/currency.h"
#include "game/player/offers.h"

namespace game::Entry {
namespace {

using namespace GameDataMgr;

Transaction stamina(const ItemId& battle, std::string_view source) {
  Transaction entry{std::string(source)};
  // Under such a buff no stamina is taken and no ID_DB given, but the attempt or the map that a
  // mode asks for is still charged.
  if (PlayerBuffManager::isVitFree()) return entry;
  const int cost = getVitCostByBattleId(battle);
  return entry.cost(ID_TL, cost).give(ID_DB, cost);
}

}  // namespace

Transaction::Outcome pay(const ItemId& battle, std::string_view source) {
  return stamina(battle, source).commit();
}

Transaction::Outcome payOffer(std::string_view offer) {
  return stamina(ItemId(offer), "offer_enter")
      .need(getRemainsOfferTime() > 0, "悬赏次数不够")
      .mark([](SaveRecord&) { setRemainsOfferTime(getRemainsOfferTime() - 1); })
      .commit();
}

Transaction::Outcome payTreasure(const ItemId& map) {
  return stamina(map, "enter_treasuremap").cost(map, 1).commit();
}

}  // namespace game::Entry
