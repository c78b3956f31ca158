/*
 * Decides whether a tavern event is due and carries out the result of a choice. isDue joins the
 * conditions from the table with the stages that must be won, or not yet won. apply first parts
 * costs from goods and settles whether the costs are a price, then gathers payment, goods and
 * changes to the record in one deal, which it commits once at the end.
 */
#include "game/player/pubevents.h"

#include <algorithm>

#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/skills.h"
#include "game/player/bag.h"
#include "game/player/buffs.h"
#include "game/player/kongfu.h"
#include "game/player/pubconstant.h"
#include "game/player/stages.h"
#include "game/player/transaction.h"

namespace game::PubEvents {
namespace {

constexpr int kNormalMode = 1;

bool isHeld(const ItemId& id, int64_t num) {
  // Either place must hold the whole number; the two aren't added, so 3 and 3 don't meet a need of
  // 5.
  return GameDataMgr::getItem(id) >= num || PackageDataManager::getItemNum(id) >= num;
}

bool isPlayed(int main, int sub) {
  const StageRecord* stage = StageMgr::getStage(StageMgr::genStageKey(main, sub, kNormalMode));
  return stage && (stage->status == 2 || stage->star > 0 || stage->score > 0);
}

// Whoever has played a stage keeps its stars.
void unlock(int main, int sub) {
  const std::string newest = StageMgr::getNewestStage(true);
  const int lastMain = StageMgr::getMainByKey(newest), lastSub = StageMgr::getSubByKey(newest);
  // Pairs compare by chapter and then by stage: if the newest is 3-1, a call for 2-5 ends here, as
  // that is already behind the player.
  if (std::pair(lastMain, lastSub) > std::pair(main, sub)) return;
  if (isPlayed(main, sub)) return;
  if (StageMgr::isMainLock(main, kNormalMode)) StageMgr::setMainUnlock(main, kNormalMode);
  StageMgr::setSubUnLock(main, sub, kNormalMode);
}

bool hasGain(const Rewards& list) {
  return std::ranges::any_of(list, [](const Reward& item) { return item.num > 0; });
}

}  // namespace

bool isThirdChapterDue() {
  return isPlayed(2, StageMgr::getSubTotal()) && StageMgr::isSubLock(3, 1, kNormalMode);
}

bool checkConditions(const Rewards& ids) {
  return std::ranges::all_of(ids, [](const Reward& condition) { return checkConditionById(condition.id); });
}

bool checkConditionById(const ItemId& id) {
  const PubEventCondition* row = CfgMgr::getPubEventConditionInfo().find(id);
  // An id without a row counts as met, as does a type without a case below, so neither holds an
  // event back.
  if (!row) return true;
  switch (row->type) {
    case PUB_EVENT_CONDITION_TYPE_ITEM:
      return isHeld(row->goal_type, row->goal_param_int);
    case PUB_EVENT_CONDITION_TYPE_TASK:
    case PUB_EVENT_CONDITION_TYPE_ROLE:
      return false;
    case PUB_EVENT_CONDITION_TYPE_STATE:
      return GameDataMgr::getPubConditionState(id.text()) == 1;
    case PUB_EVENT_CONDITION_TYPE_RECORD:
      return isThirdChapterDue();
    default:
      return true;
  }
}

bool isTime(const Rewards& after, const Rewards& until) {
  // In these lists the id carries the chapter and the count carries the stage. Empty lists set no
  // limit.
  const auto isWon = [](const Reward& stage) { return isPlayed(int(stage.id.number()), int(stage.num)); };
  return std::ranges::all_of(after, isWon) && std::ranges::none_of(until, isWon);
}

bool isDue(const PubEvent& event) {
  return checkConditions(event.condition) && isTime(event.after, event.until);
}

Outcome apply(const PubEventResult& result) {
  Outcome outcome;
  Transaction deal("pub_event");
  // Tries one cost alone in a deal that is never committed, so nothing is taken by asking.
  const auto canPay = [](const Reward& cost) { return bool(Transaction().cost(cost.id, cost.num).check()); };
  Rewards costs, goods;
  // The sign parts them: -5 of an item becomes a cost of 5, while 5 becomes goods.
  for (const Reward& item : result.gift)
    item.num < 0 ? costs.push_back({item.id, -item.num}) : goods.push_back(item);
  // True only when buffs are all there is to gain and none of them can be added.
  const bool isRefused = goods.empty() && !hasGain(result.special_gift) && hasGain(result.buffId) &&
                         std::ranges::none_of(result.buffId, [](const Reward& buff) {
                           return buff.num > 0 && PlayerBuffManager::canAddBuff(buff.id.text());
                         });
  if (isRefused) costs.clear();  // a stronger one runs: nobody pays for nothing
  // Costs are a price only if something is gained for them; otherwise they are a plain loss.
  const bool sells =
      !costs.empty() && (!goods.empty() || hasGain(result.special_gift) || hasGain(result.buffId));
  // A price is tested as a whole, so one missing part stops all of it.
  outcome.isUnpaid = sells && !Transaction().cost(costs).check();
  if (!outcome.isUnpaid) {
    for (const Reward& cost : costs)
      if (canPay(cost)) deal.cost(cost.id, cost.num);
    if (!goods.empty()) deal.give(goods).bought(1);
  }

  // Tasks, conditions, stages and people change even when the price is unpaid; only special gifts
  // and buffs depend on it. The lambda holds references to locals, so the commit must stay within
  // this function.
  deal.mark([&](SaveRecord&) {
    for (const Reward& task : result.task_result) GameDataMgr::setPubTaskState(task.id.text(), int(task.num));
    if (!outcome.isUnpaid) {
      for (const Reward& gift : result.special_gift)
        if (gift.num > 0) GameDataMgr::addPubSpecialGift(gift.id.text(), gift.num);
      for (const Reward& buff : result.buffId) {
        const Buff* row = buff.num > 0 ? PlayerBuffManager::getBuffCfg(buff.id.text()) : nullptr;
        if (row && PlayerBuffManager::addBuff(row->id)) outcome.buffs.push_back(row->desc);
      }
    }
    if (const int flag = result.get_condition_id) GameDataMgr::setPubConditionState(std::to_string(flag), 1);
    // Comes after the gain, so a flag named in both ends at 0.
    if (const int flag = result.lose_condition_id) GameDataMgr::setPubConditionState(std::to_string(flag), 0);
    for (const Reward& stage : result.unlock_lvl) unlock(int(stage.id.number()), int(stage.num));
    for (const Reward& npc : result.npcswitch)
      GameDataMgr::setPubNpcState(npc.id.text(), npc.num > 0 ? PUB_NPC_STATE_OPEN : PUB_NPC_STATE_FORBIDDEN);
  });
  outcome.got = deal.commit().got;
  return outcome;
}

}  // namespace game::PubEvents
