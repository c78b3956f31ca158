// What levels are worth: of equipment, of the player, of paying customers, and what makes fighting power.
#pragma once
#include "game/core/tables/table.h"

namespace game {

struct EquipLevel {  // by grade and level: "305" is grade 3, level 5
  std::string id;
  int jjlv = 0, lv = 0;
  int ind = 1;                 // place in the lists of Equip
  double exp = 1, expall = 0;  // experience of the level, and at which it begins
  double fz = 0;               // weight
  Rewards ids;                 // three materials for the next grade
  int typejj = 1, numjj = 0;   // its price: 1 copper, else premium money
  int type = 1, num = 0;       // of a strengthening in the older forge; today's goes by experience
  double ratiosub = 0;         // percent of its experience that is lost when it is eaten
};

struct PlayerLevel {
  std::string id;
  double lvlexp = 1;  // fills the level before
  double life = 0, magic = 0;
  int power = 0;     // most stamina
  double equip = 0;  // weight that can be borne
};

struct FightRank {
  std::string id;
  int level = 0;
  std::string name;
  double need1 = 0, need2 = 0;  // total score from (included) and to (excluded)
  Rewards reward;
};

struct CalcFight1 {  // every row that fits the piece adds its points
  std::string id;
  int lv1 = 0, lv2 = 0;  // level and grade
  double sall = 0;
};

struct CalcFight2 {
  std::string id;
  int lv = 0;
  double s_stone = 0, s_hole = 0, s_soul_weapon = 0, s_soul_cloth = 0, s_skill = 0;
};

struct CalcFight3 {  // factors of damage, critical damage, critical chance, life, defence, defence in
                     // percent, weight
  std::string id;
  double r1 = 0, r2 = 0, r3 = 0, r4 = 0, r5 = 0, r6 = 0, r7 = 0;
};

struct Vip {
  std::string id;
  double cost = 0;  // yuan paid in all
  Rewards items;
  int dropAdd = 0, ysAdd = 0, streng = 0;  // percent: tower rewards, restraint, strengthening
  int resetWDH = 0, relives = 0;           // tournament resets, revivals
  int sdTimes = 0, buySD = 0, restSD = 0;  // sweeps: free, bought, resets
};

void read(const Row&, EquipLevel&);
void read(const Row&, PlayerLevel&);
void read(const Row&, FightRank&);
void read(const Row&, CalcFight1&);
void read(const Row&, CalcFight2&);
void read(const Row&, CalcFight3&);
void read(const Row&, Vip&);

}  // namespace game
