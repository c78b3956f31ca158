// What drops, and what draws give.
#pragma once
#include "game/core/tables/table.h"

namespace game {

struct Drop {
  int type = 1;  // 1 always, 2 one by weight, 3 by its own chance
  ItemId id;     // "-2": any decoration that the player lacks; empty: nothing
  Range num;
  int zone = 0;    // weighted group
  double per = 0;  // weight, or chance in percent
  int boss = 0;    // treasure maps: 1 for the boss's death
};

struct DropList {
  std::string id;
  std::vector<Drop> rows;
};

struct LotteryRow {
  int zone = 1;
  int type = 2;    // 1: chance in percent to pass the zone over, 2 a prize
  double per = 0;  // the chance, or the prize's weight
  ItemId itemid;
  int64_t itemnum = 0;
};

struct LotteryPool {  // "1" the common pool, "2" first prizes of a golden hammer
  std::string id;
  std::vector<LotteryRow> rows;
};

struct DivinationRow {
  ItemId id, itemid;
  int64_t itemnum = 0;  // below 0: a loss
  double weight = 0, totoalweight = 0;
};

struct Divination {  // "1" for premium money, "2" for copper
  std::string id;
  std::vector<DivinationRow> rows;
};

void read(const Row&, Drop&);
void read(const Row&, DropList&);
void read(const Row&, LotteryRow&);
void read(const Row&, LotteryPool&);
void read(const Row&, DivinationRow&);
void read(const Row&, Divination&);

}  // namespace game
