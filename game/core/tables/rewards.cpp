/*
 * Reads the tables of drops and draws. Here one table row is a list of entries, so a list record
 * hands each entry to the overload of read for its element type, while those overloads copy
 * columns by name.
 */
#include "game/core/tables/rewards.h"

namespace game {
namespace {

// Each entry becomes a Row of its own under the id of the whole list. New elements are appended,
// so what `rows` already holds stays.
template <class T>
void readRows(const Row& row, std::vector<T>& rows) {
  for (const engine::Value& entry : row.value().items()) read(Row(row.id(), entry), rows.emplace_back());
}

}  // namespace

void read(const Row& row, Drop& d) {
  row.read("type", d.type).read("id", d.id).read("num", d.num).read("zone", d.zone);
  row.read("per", d.per).read("boss", d.boss);
}

void read(const Row& row, DropList& list) { readRows(row, list.rows); }

void read(const Row& row, LotteryRow& l) {
  row.read("zone", l.zone).read("type", l.type).read("per", l.per);
  row.read("itemid", l.itemid).read("itemnum", l.itemnum);
}

void read(const Row& row, LotteryPool& pool) { readRows(row, pool.rows); }

void read(const Row& row, DivinationRow& d) {
  row.read("id", d.id).read("itemid", d.itemid).read("itemnum", d.itemnum);
  row.read("weight", d.weight).read("totoalweight", d.totoalweight);
}

void read(const Row& row, Divination& d) { readRows(row, d.rows); }

}  // namespace game
