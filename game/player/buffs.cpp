/*
 * Keeps timed buffs in the save record, a start time for each id, and works out from the clock and
 * the buff table which of them still run. The bonus getters go through has(), so an ended entry
 * gives nothing even while it is still stored. addBuff and removeBuff change the record, save it
 * and send events; letGoOfEnded clears out what has ended.
 */
#include "game/player/buffs.h"

#include <algorithm>
#include <cmath>

#include "engine/base/log.h"
#include "game/core/gametime.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/skills.h"
#include "game/player/currency.h"
#include "game/player/ports.h"
#include "game/player/tell.h"

namespace game::PlayerBuffManager {
namespace {

struct Bonus {
  const char* id;
  int value;
};

auto& held() { return GameDataMgr::record().playerBuffData; }
// Without a start time or a table row there is nothing to count down, so such a buff isn't over.
bool isOver(std::string_view id) { return getPlayerBuffRemainsTime(id).value_or(1) <= 0; }
bool has(std::string_view id) { return held().contains(id) && !isOver(id); }

// The first held one counts, and only from the second after it was taken.
int bonusOf(std::initializer_list<Bonus> bonuses) {
  // Start times are whole seconds: a buff taken at 100.7 is stored with 100 and gives its bonus
  // from 101 on.
  for (const Bonus& bonus : bonuses)
    if (has(bonus.id))
      return *getPlayerBuffStartTime(bonus.id) < std::floor(Util::getCurTime()) ? bonus.value : 0;
  return 0;
}

void tellOfLoss() {
  tell::dispatch("DATA_EVENT_REFRESH_ROLEBUFF");
  tell::post("UPDATE_VIT");
  GameDataMgr::save();
}

}  // namespace

bool canAddBuff(std::string_view id) {
  const Buff* row = getBuffCfg(id);
  return row && std::ranges::none_of(row->noreplacebuffs,
                                     [](const Reward& better) { return has(better.id.text()); });
}

bool addBuff(std::string_view id) {
  const Buff* row = getBuffCfg(id);
  if (!row) {
    engine::logWarning("there is no buff " + std::string(id));
    return false;
  }
  if (!canAddBuff(id)) {
    ports().ui->toast("已有更高阶buff");
    return false;
  }
  for (const Reward& weaker : row->replacebuffs)
    if (weaker.num > 0) held().erase(weaker.id.text());
  // Taking a buff that is already held starts its time anew.
  held()[std::string(id)] = {std::string(id), std::floor(Util::getCurTime())};
  GameDataMgr::save();
  tell::dispatch("DATA_EVENT_REFRESH_ROLEBUFF");
  if (isVitFree() || getVitLimtPlus() > 0) {
    // addVit stops at the maximum, so adding a whole maximum fills up whatever is there.
    GameDataMgr::addVit(GameDataMgr::getVitMax(), "buff");
    tell::post("UPDATE_VIT");
  }
  return true;
}

bool removeBuff(std::string_view id) {
  // Has to be asked before the erase, since has() looks into the same map.
  const bool ran = has(id);
  held().erase(std::string(id));
  tellOfLoss();
  return ran;
}

void removeAllBuff() {
  held().clear();
  tell::dispatch("DATA_EVENT_REFRESH_ROLEBUFF");
}

bool letGoOfEnded() {
  // Nothing is saved or sent unless something has ended, so asking every second doesn't write
  // every second.
  if (std::erase_if(held(), [](const auto& buff) { return isOver(buff.first); }) == 0) return false;
  tellOfLoss();
  return true;
}

std::map<std::string, BuffPart::Timed, std::less<>> getPlayerBuffData() {
  // This is a copy; ended buffs stay in the record until letGoOfEnded.
  auto running = held();
  std::erase_if(running, [](const auto& buff) { return isOver(buff.first); });
  return running;
}

std::optional<double> getPlayerBuffStartTime(std::string_view id) {
  const auto found = held().find(id);
  return found == held().end() ? std::nullopt : std::optional(found->second.startTime);
}

std::optional<int64_t> getPlayerBuffRemainsTime(std::string_view id) {
  const auto start = getPlayerBuffStartTime(id);
  const Buff* row = getBuffCfg(id);
  if (!start || !row) return std::nullopt;
  // Rounded down: with 60 seconds in total and 59.5 gone, 0.5 becomes 0 and the buff is over.
  return int64_t(std::floor(row->totalTime - (Util::getCurTime() - *start)));
}

const Buff* getBuffCfg(std::string_view id) { return CfgMgr::getBuffConfig(ItemId(id).number()); }

bool isVitFree() { return has("3028") || has("3029"); }
int getVitLimtPlus() { return has("3030") ? 30 : has("3031") ? 45 : 0; }
int getDropRatioPlus() { return bonusOf({{"3032", 1}, {"3033", 3}, {"3034", 5}}); }
int getOfferPrizePlus() { return bonusOf({{"3035", 10}, {"3036", 25}, {"3037", 45}}); }
int getSMDbyVit() { return bonusOf({{"3038", 1}, {"3039", 3}, {"3040", 5}}); }

}  // namespace game::PlayerBuffManager
