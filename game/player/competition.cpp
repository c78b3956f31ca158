/*
 * Plays a knockout of eight fighters, kept in the save record as a list of rounds.
 * enterCompetition pays and resets, initCompetitionInfo sets the first round, getCompetitor names
 * the opponent, and createCompetitionResult adds what follows from a battle. Rounds shrink from 8
 * to 4, 2 and 1, so their number says how far the tournament has come. Places 0 and 1, 2 and 3 and
 * so on are pairs, and both nextRound and getCompetitor rest on that order.
 */
#include "game/player/competition.h"

#include <algorithm>

#include "engine/base/random.h"
#include "game/core/gametime.h"
#include "game/player/session.h"
#include "game/player/transaction.h"

namespace game::GameDataMgr {
namespace {

constexpr const char* kPlayer = "-1";
constexpr size_t kRounds = 4;  // the last holds the champion alone

ArenaPart::Competition& bracket() { return record().competitionInfo; }

std::string oneOf(int first, int last) { return std::to_string(engine::dice().whole(first, last)); }

Texts nextRound(const Texts& round, bool playerWins) {
  Texts winners;
  // Winners keep the order of their pairs, so they become neighbours in the next round. A last
  // fighter without a partner drops out.
  for (size_t i = 0; i + 1 < round.size(); i += 2) {
    const std::string &a = round[i], &b = round[i + 1];
    // The player's pair follows the battle's result; the other pairs are decided by a toss.
    if (a == kPlayer || b == kPlayer)
      winners.push_back(playerWins ? kPlayer : a == kPlayer ? b : a);
    else
      winners.push_back(engine::dice().whole(0, 1) ? a : b);
  }
  return winners;
}

}  // namespace

Texts getCompetitionAllBoss(bool isboss) {
  Texts fighters = {kPlayer};
  // Only mode 1 without isboss draws seven out of twelve; otherwise the seven are fixed.
  if (getCompetitionMode() != 1 || isboss) {
    for (int id = 8100201; id <= 8100207; ++id) fighters.push_back(std::to_string(id));
    return fighters;
  }
  Texts pool;
  for (int id = 8100101; id <= 8100112; ++id) pool.push_back(std::to_string(id));
  while (fighters.size() < 8) {
    const auto chosen = pool.begin() + engine::dice().whole(0, int64_t(pool.size()) - 1);
    fighters.push_back(*chosen);
    // Taken out of the pool, so that nobody is drawn twice.
    pool.erase(chosen);
  }
  return fighters;
}

void initCompetitionInfo(const Texts& competitors) {
  clearCompetitionInfo();
  bracket().info = {competitors};
}

void clearCompetitionInfo() {
  // Mode, ticket and last winner stay as they are.
  bracket().info.clear();
  bracket().result.clear();
  resetChampionWinIndex();
}

const std::vector<Texts>& getCompetitionInfo() { return bracket().info; }
int getCompetitionRound() { return int(bracket().info.size()); }

std::string getCompetitor() {
  if (getCompetitionMode() == 3) return "4105";
  const auto& info = bracket().info;
  if (info.size() >= kRounds) return "-2";
  if (info.empty()) return "";
  const Texts& round = info.back();
  const auto player = std::ranges::find(round, kPlayer);
  if (player == round.end()) return "";
  // Flipping the lowest bit finds the neighbour: place 4 gives 5, and 5 gives 4.
  const size_t partner = size_t(player - round.begin()) ^ 1;
  return partner < round.size() ? round[partner] : "";
}

void createCompetitionResult(bool win) {
  auto& info = bracket().info;
  if (info.empty() || info.size() >= kRounds) return;
  bracket().result.push_back(win);
  if (!win) resetChampionWinIndex();
  // A win adds one round, and the next battle decides about the one after. A loss plays the rest
  // without the player: after the first round, those of 4, 2 and 1 fighters are added at once.
  do {
    info.push_back(nextRound(info.back(), win));
  } while (!win && info.size() < kRounds);
  if (info.size() == kRounds && !info.back().empty()) bracket().lastWinner = info.back()[0];
}

const std::vector<int>& getCompetitionResult() { return bracket().result; }
int getWinNum() { return int(std::ranges::count(bracket().result, 1)); }

int getRank() {
  switch (getWinNum()) {
    case 0:
      // Drawn anew at each call, so whoever needs the rank twice must keep it.
      return int(engine::dice().whole(5, 8));
    case 1:
      return int(engine::dice().whole(3, 4));
    case 2:
      return 2;
    default:
      return 1;
  }
}

std::string getLastWinner() {
  // The drawn one is kept, so later calls give the same answer.
  if (bracket().lastWinner.empty()) bracket().lastWinner = oneOf(8100201, 8100207);
  return bracket().lastWinner;
}

void setLastWinner(std::string_view id) { bracket().lastWinner = id; }
int getCompetitionMode() { return bracket().mode; }
void setCompetitionMode(int mode) { bracket().mode = mode; }

bool enterCompetition() {
  return bool(Transaction("vs_enter")
                  .cost("51001", 1)
                  .mark([](SaveRecord& r) {
                    // Set directly, since setCompetitionTicket would save in the middle of the
                    // step.
                    r.competitionInfo.ticket = true;
                    setCompetitionMode(1);
                    clearCompetitionInfo();
                  })
                  .commit());
}

bool getCompetitionTicket() { return bracket().ticket; }

bool isInCompetition() {
  if (getCompetitionMode() >= 3) setCompetitionTicket(false);  // it has been fought out
  return getCompetitionTicket();
}

void setCompetitionTicket(bool on) {
  bracket().ticket = on;
  save();
}

int getChampionWinIndex() { return record().championWinIndex; }
void setChampionWinIndex(int wins) { record().championWinIndex = wins; }
void resetChampionWinIndex() { record().championWinIndex = 0; }
int getWDHTotal() { return 1; }

int getCompetitionLeftCount() {
  DayCount& used = record().competitionLeftCount;
  // The old date stays until setCompetitionLeftCount writes today's; until then each call sets the
  // count to 0 again.
  if (used.date != Util::getDateString()) used.count = 0;
  return getWDHTotal() - used.count;
}

void setCompetitionLeftCount(int left) {
  getCompetitionLeftCount();              // begins a new day
  const int used = getWDHTotal() - left;  // more entries than a day has change nothing
  DayCount& today = record().competitionLeftCount;
  // With one entry a day, left 0 stores 1 as used, while left 2 makes used -1 and keeps the count.
  today = {Util::getDateString(), used < 0 ? today.count : std::min(used, getWDHTotal())};
  save();
}

double getCompetitorRandFactor() {
  static constexpr double ranges[][2] = {{0.8, 1}, {1.8, 2}, {2.7, 3}};
  // Rounds below 1 or above 3 use the nearest range. In round 2 a roll of 0.5 gives 1.8 + 0.2 *
  // 0.5 = 1.9.
  const auto& [low, high] = ranges[std::clamp(getCompetitionRound(), 1, 3) - 1];
  return low + (high - low) * engine::dice().real();
}

int getChampionCount() { return record().championCount; }
void addChampionCount() { ++record().championCount; }

void setShowJinJi(bool on) { session().showjinji = on; }
bool isShowJinJi() { return session().showjinji; }
void setCompetitionReward(Rewards rewards, int rank) {
  session().competitionReward = std::move(rewards);
  session().competitionRank = rank;
}

const Rewards& getCompetitionReward() { return session().competitionReward; }
int getCompetitionRank() { return session().competitionRank; }
void setCompetitionScore(int64_t score) { session().competitionScore = score; }
int64_t getCompetitionScore() { return session().competitionScore; }
void setShowUpLoadLayer(bool on) { session().show_uploadlayer = on; }
bool getShowUpLoadLayer() { return session().show_uploadlayer; }

}  // namespace game::GameDataMgr
