// The story's stages and what surrounds them: their cost, how they are judged, what they open, loading texts,
// things that stand on the field.
#pragma once
#include "game/core/tables/table.h"

namespace game {

struct Stage {  // "0103": chapter 1, stage 3
  std::string id;
  std::string name, desc;
  std::string v_desc1, v_desc2, v_desc3;  // the goal and two sub-conditions
  double para2 = 0, para3 = 0;            // their limits: seconds, percent of life
  int mode = 1;                           // 1 normal, 2 defend, 3 escort, 4 defend together
  std::string companion;                  // enemy id of the partner
  int fnums = 0;                          // partners that must live
  std::string bdlg, edlg;                 // talks before and after
  std::string nsd, esd;                   // music, tune of the pause
};

struct StageGrade {  // "103": chapter 1, stage 3; the columns of row "101" name the counters of a battle
  std::string id;
  double c1 = 0, c2 = 0, c3 = 0, c4 = 0, c5 = 0;  // allowances: seconds, hurts, life lost, revivals, heals
  double d1 = 0, d3 = 0, d5 = 0, d6 = 0;          // caps: combo, largest hit, traps, special effects
  double g1 = 0, g2 = 0, g3 = 0;                  // scores of the grades, 1 the best
  std::vector<std::string> columns;
};

struct Star {
  std::string id;
  double g1 = 0, g2 = 0, g3 = 0;
};

struct VitCost {
  std::string id;
  ItemId mid;  // battle: "50103", a bounty, a map
  int cnum = 5;
};

struct LoadingText {
  std::string id;
  std::string mainid, subid, data;
};

struct Tip {
  std::string id;
  std::string desc;
};

struct Unlock {
  std::string id;
  int main = 0, sub = 0;  // the stage whose clearing opens it
  std::string name, icon, desc, main_tips, unlock_tips;
};

struct Obstacle {
  std::string id;
  std::string img;
  double life = 0, width = 100, height = 100;
};

struct SceneAnimate {
  std::string id;
  std::string filename, texturefile, animate;
};

void read(const Row&, Stage&);
void read(const Row&, StageGrade&);
void read(const Row&, Star&);
void read(const Row&, VitCost&);
void read(const Row&, LoadingText&);
void read(const Row&, Tip&);
void read(const Row&, Unlock&);
void read(const Row&, Obstacle&);
void read(const Row&, SceneAnimate&);

}  // namespace game
