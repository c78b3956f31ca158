// The tournament: eight fighters, three rounds, one opponent a battle.
#pragma once
#include "game/player/store.h"

namespace game::GameDataMgr {

Texts getCompetitionAllBoss(bool isboss = false);  // the eight; "-1" is the player
void initCompetitionInfo(const Texts& competitors);
void clearCompetitionInfo();
// Each round's fighters, neighbours being a pair; the fourth round holds the champion.
const std::vector<Texts>& getCompetitionInfo();
int getCompetitionRound();
std::string getCompetitor();  // "-2" when nobody is left, empty when the player is out
void createCompetitionResult(bool win);
const std::vector<int>& getCompetitionResult();
int getWinNum();
int getRank();
std::string getLastWinner();
void setLastWinner(std::string_view id);
int getCompetitionMode();  // 1 qualifier, 2 champion bracket, 3 final challenge, 4 won
void setCompetitionMode(int mode);
bool enterCompetition();  // takes a ticket out of the bag; a new tournament begins with its qualifier
bool getCompetitionTicket();
bool isInCompetition();  // else the next one begins with a registration
void setCompetitionTicket(bool on);
int getChampionWinIndex();
void setChampionWinIndex(int wins);
void resetChampionWinIndex();
int getWDHTotal();
int getCompetitionLeftCount();
void setCompetitionLeftCount(int left);
double getCompetitorRandFactor();
int getChampionCount();
void addChampionCount();

// For the run only.
void setShowJinJi(bool on);
bool isShowJinJi();
void setCompetitionReward(Rewards rewards, int rank = 0);
const Rewards& getCompetitionReward();
int getCompetitionRank();  // for which it was
void setCompetitionScore(int64_t score);
int64_t getCompetitionScore();
void setShowUpLoadLayer(bool on);
bool getShowUpLoadLayer();

}  // namespace game::GameDataMgr
