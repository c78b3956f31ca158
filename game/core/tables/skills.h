// Skills of players and enemies, the buffs that they leave, and the affixes that buffs are made of.
#pragma once
#include <map>

#include "game/core/tables/table.h"

namespace game {

// A push of the caster at an event of its animation.
struct SkillMove {
  double mvt = 0, mvx = 0, mvy = 0;  // seconds (0: one impulse), speed ahead, speed up
  int mvd = 0;                       // 1: without gravity meanwhile
};

// A skill at one level. Functions and effects stand by name.
struct SkillLevel {
  std::string desc1;
  ItemId cost;  // what reaching this level costs
  int64_t num = 0;

  double cd = 1, nlcost = 10;
  bool jumpuse = false;
  int next = 0;  // skill that an AI casts at once after this one
  bool farstay = false;
  double talkrate = 0;
  std::vector<std::string> talk;
  double xmin = 0, xmax = 100;  // distance at which an AI uses it
  bool far = false;
  int jump = 0;
  double jdelay = 0, skjoffset = 0;
  std::string sktevt;
  double tracetime = 0, tracespeed = 0;

  double per = 0, fixed = 0;  // damage: share of the attack, flat part
  bool crit = false;
  double suckblood = 0;
  bool interrupt = false, fallhit = false;
  double flyx = 0, flyy = 0, flyrate = 0;
  double hmvt = 0, hmvx = 0, hmvy = 0;  // push on an interrupting hit
  double stoptime = 0, shaketime = 0, shakerange = 0;
  double groundArea = 30;
  int tBuff = 0, aBuff = 0;

  double slowdown = 0.5, slowdowntime = 3, slowdownrate = 0;
  std::string slowdowneffect;
  double dizzy = 0, dizzyrate = 0;
  double bleed = 0, bleedtime = 0, bleedrate = 0;
  std::string bleedeffect;

  double hdelay = 0, hgap = 0;
  int htime = 1;  // -1: without end
  double hxstart = -50, hxend = 50;
  double addlifeper = 0, addlifefixed = 0, addlifegap = 0;
  int addlifetime = 0;
  int callid = 0, callnum = 0;
  double calltime = 0;

  std::string preani, ani, endani;
  std::vector<std::string> mutiani;
  int mutiTurn = 0, loops = 0;  // `loops`: times that ani, or each step of mutiani, plays
  bool landend = false;
  double landshaketime = 0, landshakerange = 0;
  std::string evt;  // "null": a skill that nobody can own
  std::vector<std::string> fun;
  std::map<std::string, SkillMove> mvevt;
  std::vector<std::string> invevt;
  bool invheft = false;
  std::string flickerevt;
  double fpos = 0;

  std::vector<std::string> anisd, sd, hitsd;  // paths
  double sdgap = 0;
  std::vector<std::string> hiteft, hurteft;
  double hurtrot = 0;
};

struct Skill {
  std::string id;
  // Looks by the element of the worn weapon's soul: 0 none, 1 ice, 2 fire, 3 thunder.
  std::array<std::string, 5> name, desc, icon;
  std::vector<double> hue;
  int type = 0;  // 0 plain, 1 range, 2 direct hit, 4 passive (of a school: its ultimate)
  int kind = 3;  // 1 player's skill, 2 may be reflected, 4 power attack
  int top = 1, unlock = 0;
  std::string spine;
  std::vector<std::string> res;  // sheets of its effects, below "animateframes/"
  std::vector<SkillLevel> data;

  // The level's numbers; beyond the list, a skill that does nothing.
  const SkillLevel& level(int lv) const;
};

struct Buff {
  std::string id;
  std::string name, desc, res;  // res: icon
  int lv = 1, bType = 0, area = 0, chufa = 0, canbreak = 0;
  int type = 0;  // 0 until removed, 1 for totalTime, 2 for totalCount uses
  double totalTime = 0;
  int totalCount = 0;
  int fugai = 0;  // a second one: 0 renews the time, 1 stacks, else stands beside it
  double gap = 0;
  std::string gapfun, skfun;
  int showicon = 0;
  KeyValues cts;                         // affix and value; later ones win
  Rewards replacebuffs, noreplacebuffs;  // buffs that it removes, buffs that refuse it
};

struct Affix {
  std::string id;
  std::string ckey;  // the field of a buff that it sets
};

std::map<std::string, SkillMove> parseMoveEvent(std::string_view text);

void read(const Row&, SkillLevel&);
void read(const Row&, Skill&);
void read(const Row&, Buff&);
void read(const Row&, Affix&);

}  // namespace game
