/*
 * Turns rows of the item tables into records, one overload of read for each record. Most rows are
 * maps whose columns go by name into fields of the same name, and the type of the field decides
 * how the text or number is converted. Two kinds of row have no columns: that of EquipStart is a
 * list read by position, and that of StartItem is the bare number itself.
 */
#include "game/core/tables/items.h"

namespace game {

void read(const Row& row, Equip& e) {
  row.read("name", e.name).read("desc", e.desc).read("icon2", e.icon2);
  row.read("type", e.type).read("unique", e.unique).read("dropfromid", e.dropfromid);
  row.read("gj", e.gj).read("bj", e.bj).read("bjp", e.bjp);
  row.read("qx", e.qx).read("df", e.df).read("dfp", e.dfp);
  row.read("json0", e.json0).read("png0", e.png0).read("tietu", e.tietu);
  row.read("skfun", e.skfun).read("skfun2", e.skfun2);
  row.read("buffdesc1", e.buffdesc1).read("buffdesc2", e.buffdesc2).read("buffdesc3", e.buffdesc3);
  row.read("buffid1", e.buffid1).read("buffid2", e.buffid2).read("buffid3", e.buffid3);
  row.read("top", e.top).read("attack", e.attack).read("defend", e.defend).read("nameex", e.nameex);
  row.read("pnum", e.pnum).read("ptype", e.ptype);
  row.read("qhjy", e.qhjy).read("qhsjjy", e.qhsjjy).read("qhsjjy1", e.qhsjjy1);
  row.read("qh_cost_price", e.qh_cost_price).read("qh_cost_type", e.qh_cost_type).read("xx_time", e.xx_time);
}

// The meaning of a position depends on the kind of thing, so `s.id` must be set before this is
// called. Equipment has grade, experience, holes and limit at 0 to 3. A soul has its experience at
// 0 and its limit at 3; its grade and holes keep their defaults.
void read(const Row& row, EquipStart& s) {
  const engine::Value& list = row.value();
  // The limit stands at 3 for both kinds, so it is taken before they part.
  take(list.at(3), s.pjlimit);
  if (ItemId(s.id).isSoul()) {
    take(list.at(0), s.exp);
    return;
  }
  // A text such as "1#3" gives a range from 1 to 3, a single 2 the range from 2 to 2.
  take(list.at(0), s.grade);
  take(list.at(1), s.exp);
  take(list.at(2), s.holes);
}

void read(const Row& row, EquipModel& m) { row.read("jpmax", m.jpmax); }

void read(const Row& row, DecorationSet& s) {
  row.read("name", s.name).read("desc", s.desc).read("items", s.items);
  row.read("gj", s.gj).read("fx", s.fx).read("qx", s.qx).read("bj", s.bj);
  row.read("hurtadd", s.hurtadd).read("attackadd", s.attackadd).read("r_dmg", s.r_dmg);
  row.read("get_hp", s.get_hp).read("re_enemy", s.re_enemy).read("re_self", s.re_self);
  row.read("skill", s.skill).read("trirate", s.trirate).read("tritype", s.tritype);
}

void read(const Row& row, Material& m) {
  row.read("name", m.name).read("desc", m.desc).read("value_lvl", m.value_lvl);
  row.read("gj", m.gj)
      .read("bj", m.bj)
      .read("bjp", m.bjp)
      .read("qx", m.qx)
      .read("gd", m.gd)
      .read("dfp", m.dfp);
  row.read("fz", m.fz).read("gjjc", m.gjjc).read("bjjc", m.bjjc).read("qxjc", m.qxjc).read("gdjc", m.gdjc);
  row.read("jyjc", m.jyjc).read("nljc", m.nljc).read("hfqx", m.hfqx).read("clbuff", m.clbuff);
  row.read("cljy", m.cljy).read("jjlv", m.jjlv).read("dk", m.dk).read("pnum", m.pnum).read("ptype", m.ptype);
  row.read("hc_cost_num", m.hc_cost_num).read("hc_cost_type", m.hc_cost_type);
  row.read("xx_cost_num", m.xx_cost_num).read("xx_cost_type", m.xx_cost_type);
}

void read(const Row& row, HiddenWeaponInfo& w) {
  row.read("name", w.name).read("desc", w.desc).read("maxcount", w.maxcount).read("top", w.top);
  row.read("attr", w.attr).read("gj", w.gj).read("life", w.life).read("triggerrange", w.triggerrange);
  row.read("oncehit", w.oncehit).read("usetype", w.usetype).read("skill", w.skill);
}

void read(const Row& row, GrassInfo& g) { row.read("name", g.name); }

void read(const Row& row, GiftBag& g) {
  row.read("items", g.items).read("random", g.random).read("title", g.title).read("mark", g.mark);
}

void read(const Row& row, StartItem& s) { take(row.value(), s.num); }

}  // namespace game
