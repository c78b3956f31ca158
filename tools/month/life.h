// One player with ordinary habits: comes three times a day, plays as long as the stamina lasts, and puts what
// he won into his equipment. Everything goes through the game's own rules; only the fights are reckoned (see
// fight.h).
#pragma once
#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "game/core/itemid.h"
#include "tools/month/fight.h"

namespace game {

struct Habits {
  int sessions = 3;         // visits a day
  double minutes = 40;      // each
  double pays = 0;          // yuan a week
  bool spendsMoney = true;  // premium money on stamina and draws
};

std::string grade(const ItemId& id);  // "3-5": grade and level

class Life {
 public:
  explicit Life(Habits habits) : habits_(habits) {}
  void begin();
  void day();

  struct Day {
    int fights = 0, won = 0, drops = 0, strengthened = 0, advanced = 0, tasks = 0;
    int64_t copperIn = 0, copperOut = 0;
  };
  const Day& today() const { return today_; }

  struct FirstWin {  // of a stage of the story
    int main, sub, day, level, tries, star;
    double seconds, lifeLost;  // share of the most
    std::string weapon;        // grade and level
    double attack, life;
    int64_t copper;  // held afterwards
  };
  const std::vector<FirstWin>& story() const { return story_; }

  // What each kind of fight has taken and brought since the beginning.
  enum Mode { kStory, kTrials, kBounties, kTower, kArena, kTreasure, kModes };
  struct Account {
    int fights = 0, won = 0;
    double minutes = 0, stamina = 0, copper = 0, experience = 0, honour = 0;
    double things = 0;  // what they sell for
  };
  const Account& account(Mode mode) const { return accounts_[mode]; }

  // Plays a stage that isn't won yet for real: the battle itself gives what it gives. False: it is reckoned.
  std::function<bool(int main, int sub, Fight& result)> playsNew;
  int daysLived() const { return days_; }

 private:
  void arrive();
  void visit();
  bool hasTime() const;
  void book(Mode mode, const std::function<void()>& fight);
  bool pay(int stamina);
  void collect(const std::string& enemy, int main, int sub);
  void takeGifts(int main, int sub);
  bool playStage(int main, int sub);
  void playStory();
  void playTrial();
  void playBounties();
  void climbTower();
  void fightArena();
  void digTreasure();
  void wearBest();
  void workAtForge();
  void learn();
  void spend();
  void buyForReal();
  void claim();
  void watchCopper();

  Habits habits_;
  Day today_;
  Account accounts_[kModes];
  std::vector<FirstWin> story_;
  int days_ = 0, lostInARow_ = 0, tries_ = 0;
  double beatenAt_ = 0;  // his fighting power then
  int64_t copper_ = 0;
  double leaves_ = 0;  // when this visit ends
};

}  // namespace game
