// The bounty board, and the conditions under which a bounty's battle counts.
#pragma once
#include "engine/base/owner.h"
#include "game/player/transaction.h"

namespace game::GameDataMgr {

int getRemainsOfferTime();
void setRemainsOfferTime(int count);
int getMaxRemainsOfferTime();
double getLastOfferFreshTime();
void setLastOfferFreshTime(double time);
// Three, or as many as there are; what the table no longer knows is drawn anew.
const std::vector<OfferPart::Entry>& getOfferRewardInfo();
void refreshOfferReward();
bool renewOffers(double now);         // when their time is over; `now` is a time that can be trusted
double getNextOfferTime();            // when that will be
Transaction::Outcome buyNewOffers();  // the time goes on as it was
void setOfferRewardStatus(std::string_view id, int status);
int64_t getOfferRefreshPrice();
double getOfferRefreshTime();

}  // namespace game::GameDataMgr

// Conditions of the running battle. Objects of the battle tell what happened; a condition that the bounty
// does not list is not touched by anything. What was bound and is gone is as if it had never been bound.
namespace game::OfferManager {

// The field's figures, which the battle gives.
struct Battle {
  virtual ~Battle() = default;
  virtual int playerAttr() const { return 0; }     // 1 ice, 2 fire, 3 thunder
  virtual double playerLife() const { return 1; }  // share of the most, 0 to 1
  virtual int obstacles() const { return 0; }      // that can be broken
  virtual int steals() const { return 0; }         // thieves that come
  virtual double fought() const { return 0; }      // seconds, without pauses
  virtual bool isWon() const { return false; }     // the last enemy has fallen
};
void setBattle(engine::Weak<const Battle> battle);

struct Dead {
  bool boss = false;
  double hp = 0, hpp = 0, xr = 0, ms = 0, msp = 0;  // sums of its buffs
};

// Shows one condition on the screen.
struct TipItem {
  virtual ~TipItem() = default;
  virtual void setSucess() {}
  virtual void setFail() {}
  virtual void updateInfo(int /*current*/, int /*target*/) {}
};
void setOfferItem(int id, engine::Weak<TipItem> item);

void clear();
void pushConditon(int id);
const std::map<int, int>& getAllConditon();
std::optional<int> getConditon(int id);  // 0 open, 1 fulfilled, -1 failed
bool hasConditon(int id);
void finishConditon(int id);
void failConditon(int id);
bool isFinish(int id);
bool isFail(int id);
bool isLost();  // something can't be fulfilled any more
bool isAllComplete();

bool fitsWhatSheWears(int id);  // else it is lost before the fight begins
void startCheck();
void winCheck();
void checkBossDead(const Dead& dead);
void lastBossDead(const Dead& dead);
void notLastBossDead(const Dead& dead);
void chenckDie(const Dead& dead);
void checkLiuxueDead(const Dead& dead);
void checkXuruoDead(const Dead& dead);
void checkJS(const Dead& dead);
void checkCombo(int best);
void updatePlayLife();
void checkAllWp();
void addWpBroken();  // an obstacle was destroyed
void addHitSteal();  // a thief was beaten off

}  // namespace game::OfferManager
