// Things that a player can own: equipment, souls, materials, hidden weapons, packs.
#pragma once
#include "game/core/tables/table.h"

namespace game {

// A model of weapon, clothes, decoration or soul, by base id ("21105"). Lists of equipment go by the place
// that its grade and level have in EquipLevel (`ind`); lists of souls go by the soul's level.
struct Equip {
  std::string id;
  std::string name, desc, icon2;
  int type = 0;                                 // school: 1 great sword, 2 twin blades, 3 spear, 4 bow
  int unique = 0;                               // decorations: 0 = several may be worn
  int dropfromid = 1;                           // where it is found, as the atlas tells it
  ByLevel<double> gj, bj, bjp;                  // attack, critical damage in percent, critical chance
  ByLevel<double> qx, df, dfp;                  // life, defence, defence in percent
  ByLevel<std::string> json0, png0;             // clothes: skeleton and atlas
  ByLevel<std::string> tietu;                   // weapons: picture
  std::string skfun, skfun2;                    // special skills that it installs in its wearer
  std::string buffdesc1, buffdesc2, buffdesc3;  // "[3]" stands for the value of parameter 3
  ByLevel<KeyValues> buffid1, buffid2, buffid3;

  int top = 5;                     // souls: highest level
  ByLevel<double> attack, defend;  // restraint in percent, worn in a weapon, in clothes
  ByLevel<std::string> nameex;
  ByLevel<int> pnum;  // sale
  ByLevel<ItemId> ptype;
  ByLevel<double> qhjy, qhsjjy, qhsjjy1;  // experience: given when eaten, of the level, at which it begins
  ByLevel<int> qh_cost_price;             // for taking it off at once
  ByLevel<ItemId> qh_cost_type;
  ByLevel<double> xx_time;  // seconds until it comes off free of charge
};

// What a granted piece starts with, by drop id ("211050111").
struct EquipStart {
  std::string id;
  Range grade, exp, holes;  // souls have experience only
  int pjlimit = 1;          // highest grade that it can reach
};

struct EquipModel {  // by base id
  std::string id;
  int jpmax = 7;  // highest grade that any piece of the model reaches
};

struct DecorationSet {
  std::string id;
  std::string name, desc;
  std::vector<ItemId> items;
  double gj = 0, fx = 0, qx = 0, bj = 0;  // attack, defence, life, critical
  double hurtadd = 0, attackadd = 0, r_dmg = 0, get_hp = 0;
  double re_enemy = 0;  // chance that a killed enemy rises as a friend
  int re_self = 0;      // revivals of one's own
  int skill = 0;
  double trirate = 0;
  int tritype = 0;  // 1 by chance on a combo's hits, 2 running all the time
};

// Everything held in stacks. A bonus of 0 means that the thing has none.
struct Material {
  std::string id;
  std::string name, desc;
  int value_lvl = 1;                                                            // grade shown, 1 to 7
  double gj = 0, bj = 0, bjp = 0, qx = 0, gd = 0, dfp = 0, fz = 0;              // gems
  double gjjc = 0, bjjc = 0, qxjc = 0, gdjc = 0, jyjc = 0, nljc = 0, hfqx = 0;  // food and medicine
  int clbuff = 0;                                                               // buff that eating it gives
  double cljy = 0;   // experience that it gives to equipment
  std::string jjlv;  // grades that it advances, as they are told
  double dk = 0;     // drill stones: chance in percent
  int pnum = 0;      // sale
  ItemId ptype;
  int hc_cost_num = 1, xx_cost_num = 1;  // gems: combining five, taking one out
  ItemId hc_cost_type = "92000", xx_cost_type = "92000";
};

struct HiddenWeaponInfo {
  std::string id;
  std::string name, desc;
  int maxcount = 0, top = 5;
  int attr = 0;  // 1 ice, 2 fire, 3 thunder
  ByLevel<double> gj, life, triggerrange;
  ByLevel<int> oncehit, usetype;  // usetype: 1 thrown, 2 charm, 3 trap
  ByLevel<int> skill;
};

struct GrassInfo {  // things picked for the collection
  std::string id;
  std::string name;
};

struct GiftBag {
  std::string id;
  Rewards items;
  std::string random;       // any text adds three drawn things
  std::string title, mark;  // pictures
};

struct StartItem {  // what a new player owns
  std::string id;
  int64_t num = 0;
};

void read(const Row&, Equip&);
void read(const Row&, EquipStart&);
void read(const Row&, EquipModel&);
void read(const Row&, DecorationSet&);
void read(const Row&, Material&);
void read(const Row&, HiddenWeaponInfo&);
void read(const Row&, GrassInfo&);
void read(const Row&, GiftBag&);
void read(const Row&, StartItem&);

}  // namespace game
