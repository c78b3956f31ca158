/*
 * Turns rows of the skill, buff and affix tables into structs. Reading a skill takes its shared
 * columns first, then hands each item of its "data" list to the reader for a single level. That
 * reader spreads packed columns over several fields through readNumbers, and gets the pushes tied
 * to animation events from parseMoveEvent.
 */
#include "game/core/tables/skills.h"

#include "game/core/texts.h"

namespace game {
namespace {

// Spreads one "a#b" column over separate fields, in order. With "50" for skrange, xmin becomes 50
// and xmax keeps its 100; surplus numbers are dropped. N has to be written at the call, since it
// can't be deduced from a braced list, and must match the count of pointers: a slot left out would
// be null.
template <size_t N>
void readNumbers(const Row& row, std::string_view column, std::array<double*, N> fields) {
  std::vector<double> values;
  row.read(column, values);
  for (size_t i = 0; i < N && i < values.size(); i++) *fields[i] = values[i];
}

}  // namespace

// Entries are split at "#", their parts at "*": "hit*0.2*300*0*1" gives the event "hit" mvt 0.2,
// mvx 300, mvy 0 and mvd 1. Parts left out count as 0, and a repeated event keeps its last entry.
std::map<std::string, SkillMove> parseMoveEvent(std::string_view text) {
  std::map<std::string, SkillMove> moves;
  for (const engine::Value& entry : listOf(engine::Value(text))) {
    const std::vector<std::string> parts = Util::split(entry.text(), "*");
    if (parts.empty()) continue;
    const auto number = [&](size_t i) { return i < parts.size() ? engine::Value(parts[i]).number() : 0; };
    moves[parts[0]] = {number(1), number(2), number(3), int(number(4))};
  }
  return moves;
}

void read(const Row& row, SkillLevel& s) {
  row.read("desc1", s.desc1).read("cost", s.cost).read("num", s.num);
  row.read("cd", s.cd).read("nlcost", s.nlcost).read("jumpuse", s.jumpuse).read("next", s.next);
  // Set by the column being there at all, whatever it holds.
  s.farstay = row.value().has("farstay");
  row.read("talkrate", s.talkrate).read("talk", s.talk);
  readNumbers<2>(row, "skrange", {&s.xmin, &s.xmax});
  row.read("skfar", s.far).read("skjump", s.jump).read("skjdelay", s.jdelay).read("skjoffset", s.skjoffset);
  row.read("sktevt", s.sktevt);
  readNumbers<2>(row, "sktc", {&s.tracetime, &s.tracespeed});

  row.read("per", s.per).read("fixed_dmg", s.fixed).read("canbj", s.crit).read("canxx", s.suckblood);
  row.read("interrupt", s.interrupt).read("fallhit", s.fallhit);
  readNumbers<2>(row, "fly", {&s.flyx, &s.flyy});
  row.read("fly_rate", s.flyrate);
  readNumbers<3>(row, "hmvparam", {&s.hmvt, &s.hmvx, &s.hmvy});
  row.read("stoptime", s.stoptime);
  readNumbers<2>(row, "hitshake", {&s.shaketime, &s.shakerange});
  row.read("gArea", s.groundArea).read("tBuff", s.tBuff).read("aBuff", s.aBuff);

  row.read("jx", s.slowdown).read("jx_duration", s.slowdowntime).read("jx_rate", s.slowdownrate);
  row.read("jx_eft", s.slowdowneffect).read("dizzy", s.dizzy).read("dizzy_rate", s.dizzyrate);
  row.read("dmg", s.bleed).read("dmg_duration", s.bleedtime).read("dmg_rate", s.bleedrate);
  row.read("dmg_eft", s.bleedeffect);

  row.read("hdelay", s.hdelay).read("hgap", s.hgap).read("htime", s.htime);
  row.read("hxstart", s.hxstart).read("hxend", s.hxend);
  row.read("addlifeper", s.addlifeper).read("addlifefixed", s.addlifefixed);
  row.read("addlifegap", s.addlifegap).read("addlifetime", s.addlifetime);
  row.read("callid", s.callid).read("callnum", s.callnum).read("calltime", s.calltime);

  row.read("skpreani", s.preani).read("skani", s.ani).read("skendani", s.endani).read("mutiani", s.mutiani);
  row.read("mutiTurn", s.mutiTurn).read("skaninum", s.loops).read("landend", s.landend);
  readNumbers<2>(row, "landshake", {&s.landshaketime, &s.landshakerange});
  row.read("skevt", s.evt).read("skfun", s.fun);
  std::string moves;
  row.read("move", moves);
  // Without the column the text stays empty and the skill has no pushes.
  if (!moves.empty()) s.mvevt = parseMoveEvent(moves);
  row.read("ievt", s.invevt).read("iheft", s.invheft).read("fevt", s.flickerevt).read("fpos", s.fpos);

  readSounds(row, "anisound", s.anisd);
  readSounds(row, "evtsound", s.sd);
  readSounds(row, "hitsound", s.hitsd);
  row.read("soundgap", s.sdgap)
      .read("hiteft", s.hiteft)
      .read("hurteft", s.hurteft)
      .read("hurtrot", s.hurtrot);
}

void read(const Row& row, Skill& s) {
  // The columns count from 0, name0 to name4, to match the places in the arrays.
  for (size_t i = 0; i < s.name.size(); i++) {
    const std::string n = std::to_string(i);
    row.read("name" + n, s.name[i]).read("desc" + n, s.desc[i]).read("icon" + n, s.icon[i]);
  }
  row.read("hue", s.hue)
      .read("type", s.type)
      .read("kind", s.kind)
      .read("top", s.top)
      .read("unlock", s.unlock);
  row.read("spine", s.spine).read("res", s.res);
  // Levels are appended in list order, so the first item becomes level 1; each is read under the
  // skill's id.
  for (const engine::Value& level : row.value()["data"].items())
    read(Row(row.id(), level), s.data.emplace_back());
}

// level(1) is data[0]. Zero, negatives and numbers past the end give one shared default, so
// callers always get a level to read. The lower bound also guards the subtraction: without it, 0
// would index far outside the list.
const SkillLevel& Skill::level(int lv) const {
  static const SkillLevel none;
  return lv >= 1 && size_t(lv) <= data.size() ? data[size_t(lv - 1)] : none;
}

void read(const Row& row, Buff& b) {
  row.read("name", b.name).read("desc", b.desc).read("res", b.res).read("lv", b.lv).read("bType", b.bType);
  row.read("area", b.area).read("chufa", b.chufa).read("canbreak", b.canbreak).read("type", b.type);
  row.read("totalTime", b.totalTime).read("totalCount", b.totalCount).read("fugai", b.fugai);
  row.read("gap", b.gap).read("gapfun", b.gapfun).read("skfun", b.skfun).read("showicon", b.showicon);
  // The affixes and the two buff lists sit one step deeper, in the first item of "data"; further
  // items aren't read.
  const Row data(row.id(), row.value()["data"].at(0));
  data.read("cts", b.cts).read("replacebuffs", b.replacebuffs).read("noreplacebuffs", b.noreplacebuffs);
}

void read(const Row& row, Affix& a) { row.read("ckey", a.ckey); }

}  // namespace game
