/*
 * Turns gained experience into levels, and keeps the daily login gifts, thumbs-up marks, invite
 * prizes and sale marks in the record. A gain goes through addExp, which may rise several levels
 * and brings skills, feats and vitality up to date at each. init settles what a new login changes,
 * by the days since the last one: it advances or restarts the gift count, opens the gifts reached,
 * and only then notes the new login time.
 */
#include "game/player/playerlevel.h"

#include <algorithm>
#include <cmath>

#include "game/core/gametime.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/growth.h"
#include "game/core/tables/tasks.h"
#include "game/player/achieve.h"
#include "game/player/buffs.h"
#include "game/player/currency.h"
#include "game/player/deeds.h"
#include "game/player/ports.h"
#include "game/player/skills.h"
#include "game/player/tell.h"
#include "game/player/transaction.h"
#include "game/player/unlocks.h"

namespace game::PlayerDataManager {
namespace {

using GameDataMgr::record;

constexpr int kHighest = 100, kGiftDays = 7;

// Null when the table lacks the level; the getters for the maxima then count the row as 0.
const PlayerLevel* row() { return CfgMgr::getPlayerLvlInfo().find(getPlayerLvl()); }

void reachDays() {
  // Gifts already taken are left alone, so this can run at every login.
  for (int day = 1; day <= getNewBieLoginDays(); ++day)
    if (getNewBieLoginGiftState(day) < Gift_STATE_GOTTED) setNewBieLoginGiftState(day, Gift_STATE_REACHED);
}

}  // namespace

int getPlayerLvl(const SaveRecord& userdata) { return GameDataMgr::getPlayerLvl(userdata); }

void setPlayerLvl(int lvl) {
  ports().stats->setLevel(lvl);
  GameDataMgr::setPlayerLvl(lvl);
}

int64_t getPlayerExp() { return GameDataMgr::getExp(); }
void setPlayerExp(int64_t exp) { GameDataMgr::setExp(exp); }
void addPlayerExp(int64_t exp) { GameDataMgr::addExp(exp); }

double getLvlExp(int level) {
  // What a level needs stands in the row of the next: level 5 reads row 6. Level 100 has no next
  // and reads row 100, like 99.
  const PlayerLevel* next = CfgMgr::getPlayerLvlInfo().find(std::min(level, kHighest - 1) + 1);
  return next ? next->lvlexp : 0;
}

bool isLvlUp(int64_t more) { return double(getPlayerExp() + more) >= getLvlExp(getPlayerLvl()); }

// With 80 gathered, 100 needed and 50 gained, the level rises and the loop goes on with 30. It
// ends when the rest is too small for another level.
void addExp(int64_t num) {
  while (true) {
    const int level = getPlayerLvl();
    const int64_t need = int64_t(std::ceil(getLvlExp(level))), gathered = getPlayerExp() + num;
    // A need of 0, as when the row is missing, only gathers; going on would rise without reason,
    // or divide by zero at the last level.
    if (need <= 0 || gathered < need) {
      addPlayerExp(num);
      tell::post("UPDATE_ROLEINFO_UI");
      return;
    }
    // The last level can be filled again and again; many times by one gain are as good as once.
    num = level >= kHighest ? gathered % need : gathered - need;
    // The rest in num already holds what was gathered before; left in place it would be counted
    // twice in the next round.
    setPlayerExp(0);
    lvlUp(level + 1);
    GameDataMgr::refreshSkillUnlockStatus();
    reached(Feat::Level, getPlayerLvl());
    // Comes after the new level is set, so the maximum is asked for at that level.
    GameDataMgr::addVit(GameDataMgr::getVitMax(), "role_lvlup");
  }
}

void onExpAdd(int64_t num, int) { addExp(num); }

void lvlUp(int level) {
  // At level 100 the call comes with 101 and stays at 100, yet the events and the upload still
  // happen.
  setPlayerLvl(std::min(level, kHighest));
  tell::post("EVENT_PALYER_LVLUP");
  tell::post("UPDATE_ROLEINFO_UI");
  ports().net->uploadUserInfo();
}

double getMaxLife() { return row() ? row()->life : 0; }
double getMaxMagic() { return row() ? row()->magic : 0; }
int64_t getMaxPower() { return (row() ? row()->power : 0) + PlayerBuffManager::getVitLimtPlus(); }
double getMaxEquip() { return row() ? row()->equip : 0; }

// Days count from 1 and the array from 0; a day outside 1 to 7 counts as not reached.
int getNewBieLoginGiftState(int day) {
  return day >= 1 && day <= kGiftDays ? record().NewBieLoginGiftData[size_t(day - 1)].state
                                      : Gift_STATE_UNREACH;
}

void setNewBieLoginGiftState(int day, int state) {
  if (day < 1 || day > kGiftDays) return;
  const bool isOver = getNewBieLoginGiftState(kGiftDays) == Gift_STATE_GOTTED;
  const bool isTaking = getNewBieLoginGiftState(day) == Gift_STATE_REACHED && state == Gift_STATE_GOTTED;
  // Once the seventh gift is taken the states are frozen, so a long absence can't start the week
  // anew. A gift that was reached but not yet taken can still be taken.
  if (!isOver || isTaking) record().NewBieLoginGiftData[size_t(day - 1)].state = state;
}

std::optional<Rewards> takeNewBieLoginGift(int day) {
  const LoginPrize* row = CfgMgr::getLoginprizecfg().find(day);
  if (!row || getNewBieLoginGiftState(day) != Gift_STATE_REACHED) return std::nullopt;
  // Gift and mark belong to one deal, so that a second call finds the day taken and returns
  // nothing.
  Transaction("7day_login_prize")
      .give(row->gift_content)
      .mark([day](SaveRecord&) { setNewBieLoginGiftState(day, Gift_STATE_GOTTED); })
      .commit();
  return row->gift_content;
}

int getNewBieLoginDays() { return record().NewBieLoginGiftDays; }

void addNewBieLoginDays(int num) {
  // Stays at 7 when more days follow.
  record().NewBieLoginGiftDays = std::clamp(record().NewBieLoginGiftDays + num, 1, kGiftDays);
  GameDataMgr::save();
}

void resetNewBieLoginDays() {
  record().NewBieLoginGiftDays = 1;
  GameDataMgr::save();
}

void init() {
  // Read before lastLoginTime is overwritten below.
  const int away = GameDataMgr::getLoginElapseDays();
  if (away > 0) resetThumbData();
  // With a count of 3, coming back the next day makes 4; after two days or more it is 1 again and
  // the earlier states are cleared.
  if (away == 1) addNewBieLoginDays();
  if (away > 1) {
    resetNewBieLoginDays();
    for (int day = 1; day <= kGiftDays; ++day) setNewBieLoginGiftState(day, Gift_STATE_UNREACH);
  }
  // Needs the count as settled above, or it would open gifts for the wrong days.
  reachDays();
  record().lastLoginTime = std::floor(Util::getCurTime());
  GameDataMgr::save();
}

// Asking for an unknown ranking adds an empty list for it. The reference is gone once
// resetThumbData has cleared the map.
const Texts& getThumbsUpData(std::string_view ranking) { return record().thumbsupdata[std::string(ranking)]; }

void setThumbsUpData(std::string_view user, std::string_view ranking) {
  record().thumbsupdata[std::string(ranking)].emplace_back(user);
}

bool isInThumbsData(std::string_view user, std::string_view ranking) {
  const Texts& users = getThumbsUpData(ranking);
  return std::ranges::find(users, user) != users.end();
}

// One mark per ranking, until the next reset, whoever it went to.
bool isCanThumb(std::string_view ranking) { return getThumbsUpData(ranking).empty(); }

void resetThumbData() {
  record().thumbsupdata.clear();
  tell::dispatch("UPDATE_RANKLISTTHUMBS");  // the rankings may be open since yesterday
}

void recordInviteStatusData(std::string_view user, int level) {
  record().inviteprizestatus[std::string(user)][std::to_string(level)] = 1;
}

int getInviteStatus(std::string_view user, int level) {
  return int(record().inviteprizestatus[std::string(user)][std::to_string(level)]);
}

void recordOnsaleStatus(std::string_view pack) { record().recordOnsaledata[std::string(pack)] = 1; }
// The entry's presence alone counts, not its value.
bool getOnsaleStatus(std::string_view pack) { return record().recordOnsaledata.contains(pack); }

}  // namespace game::PlayerDataManager
