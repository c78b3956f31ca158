/*
 * Fills the records of growth.h from rows of their tables, with one overload of read for each
 * record, chosen by the type of the second argument. A column goes into the field of the same name
 * as it stands: nothing is summed, and neither ranges nor order are checked. None of the overloads
 * writes `id`, so it has to be set elsewhere.
 */
#include "game/core/tables/growth.h"

namespace game {

// `ids` is the one column here that becomes a list of things with their counts; the others are
// single numbers.
void read(const Row& row, EquipLevel& l) {
  row.read("jjlv", l.jjlv).read("lv", l.lv).read("ind", l.ind).read("exp", l.exp).read("expall", l.expall);
  row.read("fz", l.fz).read("ids", l.ids).read("typejj", l.typejj).read("numjj", l.numjj);
  row.read("type", l.type).read("num", l.num).read("ratiosub", l.ratiosub);
}

void read(const Row& row, PlayerLevel& l) {
  row.read("lvlexp", l.lvlexp).read("life", l.life).read("magic", l.magic);
  row.read("power", l.power).read("equip", l.equip);
}

void read(const Row& row, FightRank& r) {
  row.read("level", r.level).read("name", r.name).read("need1", r.need1).read("need2", r.need2);
  row.read("reward", r.reward);
}

void read(const Row& row, CalcFight1& c) { row.read("lv1", c.lv1).read("lv2", c.lv2).read("sall", c.sall); }

void read(const Row& row, CalcFight2& c) {
  row.read("lv", c.lv).read("s_stone", c.s_stone).read("s_hole", c.s_hole);
  row.read("s_soul_weapon", c.s_soul_weapon).read("s_soul_cloth", c.s_soul_cloth).read("s_skill", c.s_skill);
}

void read(const Row& row, CalcFight3& c) {
  row.read("r1", c.r1).read("r2", c.r2).read("r3", c.r3).read("r4", c.r4);
  row.read("r5", c.r5).read("r6", c.r6).read("r7", c.r7);
}

void read(const Row& row, Vip& v) {
  row.read("cost", v.cost).read("items", v.items);
  row.read("dropAdd", v.dropAdd).read("ysAdd", v.ysAdd).read("streng", v.streng);
  row.read("resetWDH", v.resetWDH).read("relives", v.relives);
  row.read("sdTimes", v.sdTimes).read("buySD", v.buySD).read("restSD", v.restSD);
}

}  // namespace game
