/*
 * Copies the fields of a row into the structs for characters, enemies, enemy waves and talk. The
 * overloads of read() are told apart by the struct they fill. The quoted names have to match the
 * data files, while the members may be called differently.
 */
#include "game/core/tables/fighters.h"

namespace game {
void read(const Row& row, Character& c) {
  row.read("name", c.name).read("spine", c.spine).read("eftspinedata", c.eftspinedata);
  row.read("eftbottom", c.eftbottom).read("width", c.width).read("height", c.height);
  row.read("decision", c.decision).read("movetype", c.movetype).read("dietype", c.dietype);
  row.read("canrelive", c.canrelive).read("bosspa", c.bosspa);
  row.read("diedebris", c.diedebris).read("diedebrisnum", c.diedebrisnum);
  row.read("hurteffect", c.hurteffect).read("dieeffect", c.dieeffect);
  row.read("anistay", c.anistay).read("anirun", c.anirun).read("aniprejump", c.aniprejump);
  row.read("anijumpup", c.anijumpup).read("anijumpdown", c.anijumpdown).read("anijumpland", c.anijumpland);
  row.read("anijumprunland", c.anijumprunland).read("anirunprejump", c.anirunprejump);
  row.read("aniruntostay", c.aniruntostay).read("anistaytorun", c.anistaytorun).read("anihurt", c.anihurt);
  row.read("anihurtfly", c.anihurtfly).read("anihurtfall", c.anihurtfall).read("anihurtland", c.anihurtland);
  row.read("anihurtstand", c.anihurtstand).read("anidizzy", c.anidizzy);
  // Sound fields go through readSounds() instead of Row::read(); a new one belongs in this group.
  readSounds(row, "sdborn", c.sdborn);
  readSounds(row, "sddie", c.sddie);
  readSounds(row, "sdmove", c.sdmove);
  readSounds(row, "sdjump", c.sdjump);
  readSounds(row, "sdland", c.sdland);
  readSounds(row, "sdhurt", c.sdhurt);
  row.read("runtalk", c.runtalk)
      .read("encounterruntalk", c.encounterruntalk)
      .read("pursuetalk", c.pursuetalk);
  row.read("runtalkrate", c.runtalkrate).read("encountertalkrate", c.encountertalkrate);
}

void read(const Row& row, Enemy& e) {
  // The field "id" lands in model, so it is not to be taken for the key of the row.
  row.read("id", e.model).read("name", e.name).read("type", e.type).read("lv", e.lv);
  row.read("hp", e.hp)
      .read("ak", e.ak)
      .read("df", e.df)
      .read("dfp", e.dfp)
      .read("bj", e.bj)
      .read("bjp", e.bjp);
  row.read("xx", e.xx).read("fs", e.fs).read("dunhp", e.dunhp).read("attr", e.attr).read("attrlv", e.attrlv);
  row.read("coin", e.coin).read("exp", e.exp);
  row.read("mvsp", e.mvsp).read("mvspg", e.mvspg).read("jumpsp", e.jumpsp).read("hue", e.hue);
  // The member has another name because friend is a C++ keyword.
  row.read("friend", e.ally);
  row.read("attack", e.attack).read("skill", e.skill).read("jyskills", e.jyskills);
  row.read("standattack", e.standattack).read("bdlg", e.bdlg).read("edlg", e.edlg);
  row.read("pst", e.pst).read("pstr", e.pstr).read("pag", e.pag).read("pagr", e.pagr).read("psx", e.psx);
  row.read("pex", e.pex).read("pv", e.pv).read("psg", e.psg).read("par", e.par).read("phbr", e.phbr);
  row.read("pstalk", e.pstalk);
}

// "data" is a list of waves, each a list of groups. [[{id 5, count 2}, {id 6, count 1}], [{id 5,
// count 3}]] gives two waves, the first with two groups. Waves are appended, so n has to arrive
// with empty data.
void read(const Row& row, EnemyNode& n) {
  row.read("max", n.max).read("gap", n.gap);
  for (const engine::Value& wave : row.value()["data"].items()) {
    // Added before its groups are read, so an empty wave keeps its place in the order. The
    // reference holds only until the next emplace_back on n.data, which may move the waves.
    auto& groups = n.data.emplace_back();
    for (const engine::Value& group : wave.items()) {
      EnemyNode::Group& g = groups.emplace_back();
      take(group["id"], g.id);
      take(group["count"], g.count);
    }
  }
}

void read(const Row& row, Talk& t) { row.read("rate", t.rate).read("talk", t.talk); }

}  // namespace game
