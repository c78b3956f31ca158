// Who fights: looks and manners of a model, the numbers of an enemy, the waves in which enemies come.
#pragma once
#include "game/core/tables/table.h"

namespace game {

struct Character {  // by model id; "0" to "3" are the player with each kind of weapon
  std::string id;
  std::string name;
  std::string spine, eftspinedata, eftbottom;  // skeletons: body, drawn over it, drawn under it
  double width = 80, height = 180;
  std::string decision;  // class of its AI
  int movetype = 0;      // 0 walks, 1 flies, 2 rooted, 3 hovers
  int dietype = 0;       // 2 may burst, 3 vanishes, else flies off
  bool canrelive = false, bosspa = false;
  std::string diedebris;
  int diedebrisnum = 0;
  std::vector<std::string> hurteffect, dieeffect;
  std::string anistay, anirun, aniprejump, anijumpup, anijumpdown, anijumpland, anijumprunland, anirunprejump,
      aniruntostay, anistaytorun, anihurt, anihurtfly, anihurtfall, anihurtland, anihurtstand, anidizzy;
  std::vector<std::string> sdborn, sddie, sdmove, sdjump, sdland, sdhurt;  // paths
  std::vector<std::string> runtalk, encounterruntalk, pursuetalk;
  double runtalkrate = 0, encountertalkrate = 0;
};

struct Enemy {
  std::string id;
  ItemId model;  // row of Character
  std::string name;
  int type = 1;  // 2 elite, 3 boss
  int lv = 1;
  double hp = 0, ak = 0, df = 0, dfp = 0, bj = 1, bjp = 0, xx = 0, fs = 0, dunhp = 0;
  int attr = 0, attrlv = 1;  // element: 1 ice, 2 fire, 3 thunder, 4 drawn
  int coin = 10, exp = 10;
  double mvsp = 8, mvspg = 4, jumpsp = 40;  // pixels a frame
  std::optional<double> hue;
  bool ally = false;  // fights for the player
  std::vector<int> attack, skill, jyskills;
  int standattack = 0;
  std::string bdlg, edlg;  // talks when it comes and when it dies
  // Manners of its AI; each AI has defaults of its own.
  std::optional<double> pst, pstr, pag, pagr, psx, pex, pv, psg, par, phbr;
  int pstalk = 0;
};

struct EnemyNode {
  struct Group {
    std::string id;  // enemy
    int count = 1;
  };
  std::string id;
  int max = 10;  // at once on the field
  double gap = 0;
  std::vector<std::vector<Group>> data;  // waves
};

struct Talk {
  std::string id;
  double rate = 0;
  std::vector<std::string> talk;
};

void read(const Row&, Character&);
void read(const Row&, Enemy&);
void read(const Row&, EnemyNode&);
void read(const Row&, Talk&);

}  // namespace game
