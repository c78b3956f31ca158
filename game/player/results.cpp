/*
 * Turns the end of a battle into changes of the player's record and hands back a small struct for
 * the scene to show. Each kind of battle has its own entry: it reads the state the fight left
 * behind, draws rewards where it has them, and moves progress on. Order matters throughout,
 * because the reward draw depends on the tournament mode, the win index and the tower level, so
 * these are read or used before they are advanced.
 */
#include "game/player/results.h"

#include <algorithm>
#include <cmath>

#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/modes.h"
#include "game/core/tables/stages.h"
#include "game/player/achieve.h"
#include "game/player/competition.h"
#include "game/player/deeds.h"
#include "game/player/lessonmarks.h"
#include "game/player/offers.h"
#include "game/player/playerlevel.h"
#include "game/player/profile.h"
#include "game/player/rewards.h"
#include "game/player/session.h"
#include "game/player/stages.h"
#include "game/player/tower.h"

namespace game::Results {
namespace {

using namespace GameDataMgr;

double counter(const Counters& counters, std::string_view key) {
  const auto found = counters.find(key);
  return found == counters.end() ? 0 : double(found->second);
}

}  // namespace

Grade getGrand(int main, int sub, double seconds, double lifeLost, int combo) {
  // A copy, taken before the reset. The reset comes before the row lookup, so even a stage without
  // a row starts its next fight with empty counters.
  const Counters counted = getGrandCollectData();
  resetGrandCollectData();
  const StageGrade* row = CfgMgr::getGrandCfgInfo().find(main * 100 + sub);
  if (!row) return {};
  // Allowances: what is left of each limit is scored, and an overrun counts as 0 further down.
  // With c1 at 120, a win in 90 seconds adds 30 and one in 150 adds nothing.
  const double left[] = {row->c1 - seconds, row->c2 - counter(counted, "c2"), row->c3 - lifeLost,
                         row->c4 - counter(counted, "c4"), row->c5 - counter(counted, "c5")};
  // Achievements: each is capped by its row. With d1 at 20, a combo of 35 adds 20.
  const double gained[] = {std::min(row->d1, double(combo)), std::min(row->d3, counter(counted, "d3")),
                           std::min(row->d5, counter(counted, "d5")),
                           std::min(row->d6, counter(counted, "d6"))};
  double score = 0;
  for (double part : left) score += std::max(part, 0.0);
  for (double part : gained) score += std::max(part, 0.0);
  const int star = score < row->g2 || score < row->g3 ? 3 : score < row->g1 ? 2 : 1;
  // The fraction is dropped only here, after the star was chosen. With g1 at 300, a score of 299.6
  // misses it and is kept as 299.
  return {star, int64_t(score)};
}

StageEnd winStage(int main, int sub, double seconds, double lifeLost, int combo) {
  did(Deed::StageWon);
  // The larger value is passed on, so winning chapter 1 again after chapter 3 still reports 3.
  if (sub == StageMgr::getSubTotal())
    reached(Feat::Chapter, std::max<int64_t>(main, getAchieveProgressByType(int(Feat::Chapter))));

  // The third chapter is opened by somebody in the tavern.
  const bool opensElsewhere = getGameMode() == 1 && main == 2 && sub == StageMgr::getSubTotal();
  // When the first operand is true, unLockNext isn't called at all. The braces evaluate left to
  // right, so unlocking comes before grading.
  StageEnd end{opensElsewhere || StageMgr::unLockNext(main, sub),
               getGrand(main, sub, seconds, lifeLost, combo)};
  if (end.grade.star == 1) did(Deed::TopGrade);
  StageMgr::setStarAndScore(main, sub, end.grade.star, end.grade.score);
  setPlayerScoreHigiestByLvl(main, sub, end.grade.score);
  // save() does nothing until the lessons are over, so before that savePaid() has to write the
  // win.
  allGuideOver() ? save() : savePaid();  // who leaves now comes back to the next lesson
  return end;
}

void endStage(int revivals) {
  did(Deed::StageEnded);
  reached(Feat::RevivalsInOneFight, revivals);
  save();
}

void revive(bool inArena) {
  if (inArena && getCompetitionMode() < 3) setCompetitionTicket(true);  // the final challenge needs none
  // Uses up one of the c4 allowance in getGrand: with c4 at 3, one revival leaves 2 points.
  addGrandCollectKeyData("c4", 1);
  // The exchange sets the flag and yields its old value, so the deed is counted once per record.
  if (!std::exchange(record().achieveFirstRelive, true)) did(Deed::FirstRevival);
  did(Deed::RevivalBought);
}

ArenaEnd endArena(bool win) {
  // Kept from the start, because the mode may be moved on below while the branches still ask which
  // one was fought.
  ArenaEnd end{.mode = getCompetitionMode()};
  createCompetitionResult(win);
  if (!win && end.mode == 1) setLastWinner("");
  if (win) {
    // Raised before the draw: the first win of the bracket must ask for index 1, since index 0 has
    // no row key.
    if (end.mode == 2) setChampionWinIndex(getChampionWinIndex() + 1);
    // Must run before the mode changes below. A won final asks with wintype 3 and gets its own row
    // only while the mode is still 3; otherwise the key would follow the rank.
    end.rewards = getRewardsAll({.index = 4, .wintype = end.mode, .winindex = getChampionWinIndex()});
    handleRewards(end.rewards);
    if (end.mode == 2) did(Deed::ArenaWon);
  }
  end.rank = getRank();
  if (end.mode == 2 && getCompetitor() == "-2") {  // the championship is over, for her or for all
    resetChampionWinIndex();
    setCompetitionTicket(false);
    // Here the mode is still 2, so wintype 3 selects the row of the final rank. For rank 1 this
    // draw also raises the champion count.
    end.standing = getRewardsAll({.index = 4, .wintype = 3, .rank = end.rank});
    handleRewards(end.standing);
    if (end.rank == 1) did(Deed::Championship);
  }
  setCompetitionReward(end.standing, end.rank);
  setShowJinJi(false);  // of a qualifier, when she left before she was told

  if (win && end.mode == 3) {
    did(Deed::FinalWon);
    setCompetitionMode(4);
  } else if (end.mode == 2 && end.rank == 1) {
    did(Deed::FirstInRank);
    setCompetitionMode(3);
  } else if (end.mode == 1 && end.rank == 1) {
    setShowJinJi(end.promoted = true);
    setCompetitionMode(2);
  }
  save();
  return end;
}

Rewards winTower() {
  // Taken before the level moves, as it belongs to the floor just won. On the top floor the level
  // stays and the clear flag is set instead.
  const Rewards reward = getTowerReward();
  setTowerTopHistory(getTowerLevel());
  if (getTowerLevel() < getTowerTop())
    setTowerLevel(getTowerLevel() + 1);
  else
    setTowerClear(true);
  const Rewards got = handleRewards(reward, false, {.source = "tower_clear"});
  did(Deed::FloorWon);
  return got;
}

OfferEnd winOffer(std::string_view offer) {
  OfferManager::winCheck();
  const bool isWon = OfferManager::isAllComplete();
  OfferEnd lost;
  // The missed conditions are gathered before clear() drops the state of the offer.
  for (const auto& [condition, state] : OfferManager::getAllConditon())
    if (!OfferManager::isFinish(condition)) lost.missed.push_back(condition);
  OfferManager::clear();
  const Offer* row = CfgMgr::getOfferCfg().find(offer);
  if (!isWon || !row) return lost;
  setOfferRewardStatus(offer, 2);
  did(Deed::BountyWon);
  return {true, handleRewards(getRewardsAll({.index = 5, .id = row->reward}))};
}

Rewards findTreasure(std::string_view map) {
  const TreasureMap* row = CfgMgr::getTreasureMap().find(map);
  if (!row) return {};
  did(Deed::TreasureFound);
  // Two separate draws, so the boss rows and the ordinary rows each get their own weighted pick.
  Rewards found = getRewardsAll({.index = 6, .id = row->reward, .isboss = 1});
  combineRewards(found, getRewardsAll({.index = 6, .id = row->reward, .isboss = 0}));
  return found;
}

int64_t trialExp(double damage, double rate) {
  const double level = PlayerDataManager::getPlayerLvl();
  // At level 10 with rate 4 and damage 1000 this is 1 * 2.985 * 1000 / 10 = 298.5, cut to 298. The
  // level must be at least 1, as it is the divisor.
  return int64_t(std::max(0.0, rate / 4 * (0.285 + 0.3 * (level - 1)) * damage / level));
}

}  // namespace game::Results
