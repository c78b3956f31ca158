// Battles beside the story: bounties, treasure maps, trials, the tower.
#pragma once
#include "game/core/tables/table.h"

namespace game {

struct Offer {  // a bounty
  std::string id;
  std::string title, desc;  // pictures of its name and its difficulty
  std::string target_desc, icon, scene;
  int type = 1;  // 2: against time
  double time = 0;
  std::vector<std::string> condition;
  std::string enemy_node, reward;
};

struct OfferCondition {
  std::string id;
  std::string name, desc, short_desc;
};

struct TreasureMap {  // by the map's item id
  std::string id;
  std::string desc, target_desc, scene;
  int type = 1;
  double time = 0;
  int nandu = 1;  // the memory game has 4, 6 or 8 signs
  std::string enemy_node1, enemy_node2, enemy_node3;
  std::vector<std::string> random_node;
  std::string reward;
};

struct TimeLimitMap {  // "612": trial 1 (experience, copper, material, soul), difficulty 2
  std::string id;
  std::string name, desc, target_desc, scene, bgm;
  int icon = 1;
  int type = 2;
  double time = 0, per = 0;
  std::string enemy_node, reward;
};

struct TowerTime {
  std::string id;
  double time = 50;
};

struct TowerRatio {
  std::string id;
  int lvloffset = 0;
  double ratio = 100;
};

void read(const Row&, Offer&);
void read(const Row&, OfferCondition&);
void read(const Row&, TreasureMap&);
void read(const Row&, TimeLimitMap&);
void read(const Row&, TowerTime&);
void read(const Row&, TowerRatio&);

}  // namespace game
