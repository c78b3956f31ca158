// Powers that are a buff with the item's numbers and nothing more.
#include <cmath>

#include "game/battle/role/powers.h"
#include "game/core/schools.h"
#include "game/player/forge.h"

namespace game {
namespace {

// One number of a buff: a key of the item's first or second list, times so much.
struct Part {
  buff::Field field;
  char list;
  int key;
  double times = 0.01;
};
enum Extra {
  none,
  refill,  // magic, whose most has grown
  beats    // gives back every a[1] seconds
};

struct Stat {
  const char* name;
  const char* buff;
  std::vector<Part> parts;
  Extra extra = none;
  int school = 0;  // the first part counts with this weapon alone
};

constexpr double kWhole = 1, kLess = -0.01;

// What raises attack, life or magic at once is told on the character page, too: WornGains in player/fighting.
const std::vector<Stat>& stats() {
  using namespace buff;
  static const std::vector<Stat> all = {
      {"xx2Attack", "2065", {{atp, 'a', 1}}},
      {"xx3Attack", "2066", {{maxmpp, 'a', 1}}, refill},
      {"xx4Attack", "2067", {{xhp, 'a', 1}}},
      {"xx5Attack", "2068", {{xmpp, 'a', 1}}},
      {"xx10Attack", "2071", {{bjp, 'a', 1}, {bjv, 'b', 1}}},
      {"jsAttack", "1021", {{jsp, 'a', 1, kLess}}},
      {"farjsAttack", "1022", {{ycjsp, 'a', 1, kLess}}},
      {"xhongAttack", "2009", {{ht2hp, 'a', 1}}},
      {"wzhiAttack", "2012", {{jsde, 'b', 1}}},
      {"shunAttack", "2013", {{maxmpp, 'a', 1}}, refill},
      {"huquAttack", "2029", {{mhpp, 'a', 1}}},
      {"bsyizhanAttack", "2052", {{mhpp, 'b', 1}}},
      {"gongshengAttack", "2075", {{mhpp, 'a', 1}}},
      {"lingbanAttack", "2076", {{maxmpp, 'a', 1}}, refill},
      {"chichanAttack", "2077", {{msp, 'a', 1}}},
      {"lingtiAttack", "2078", {{jsp, 'a', 1, kLess}}},
      {"cengjiAttack", "2080", {{ycjsp, 'a', 1, kLess}}},
      {"shanghangAttack", "2083", {{fsp, 'a', 1}}},
      {"zuiwugAttack", "2084", {{atp, 'a', 1}}},
      {"mozongAttack", "2086", {{jsp, 'a', 1, kLess}}},
      {"duoqingAttack", "2090", {{h2mp, 'a', 1}}},
      {"fuchouAttack", "2093", {{fsp, 'a', 1}}},
      {"bsaddAttack", "1016", {{sap, 'a', 1}, {jsp, 'a', 2}}},
      {"miemoAttack", "1018", {{ycp, 'a', 1}}},
      {"shemingAttack", "1020", {{xhp, 'a', 1}}},
      {"ningxiAttack", "2027", {{maxmp, 'a', 1, kWhole}}, refill},
      {"qulingAttack", "2028", {{mpaddp, 'b', 1}}},
      {"nulongAttack", "2032", {{bjv, 'a', 1}}},
      {"zhimingAttack", "2034", {{bjp, 'b', 1}}},
      {"msiAttack", "2035", {{bjv, 'a', 1}}},
      {"mzouAttack", "2036", {{mhpp, 'b', 1}}},
      {"qddAttack", "2037", {{goldp, 'a', 1}}},
      {"jianrenAttack", "2039", {{xjp, 'b', 1, kLess}}},
      {"juranAttack", "2042", {{sap, 'a', 1}}},
      {"ningxinAttack", "2047", {{mhpp, 'b', 1}}},
      {"biyuAdd", "2056", {{at, 'a', 1, kWhole}}},
      {"zhuziAdd", "2057", {{mhp, 'a', 1, kWhole}}},
      {"jinzanAdd", "2058", {{maxmp, 'a', 1, kWhole}}},
      {"lijianAttack", "2102", {{at, 'b', 1, kWhole}}},
      {"jianlingAttack", "2103", {{bjp, 'b', 1}}},
      {"dingshenAttack", "2104", {{skp, 'a', 1}}},
      {"poAttack", "2106", {{mhpp, 'a', 1}}},
      {"wunaoAttack", "2111", {{bjv, 'a', 1}, {bjp, 'a', 2, kLess}}},
      {"gubenAttack", "2115", {{jsp, 'b', 1, kLess}}},
      {"hyAttack", "1013", {{hp, 'a', 2, kWhole}}, beats},
      {"guiyiAttack", "2081", {{hpp, 'a', 2}}, beats},
      {"lengxiangAttack", "2082", {{mpp, 'a', 2}}, beats},
      {"huiyangAttack", "2089", {{hpp, 'a', 2}, {mpp, 'a', 3}}, beats},
      {"jianjtAttack", "2108", {{sap, 'a', 1}, {mhpp, 'b', 1}}, none, School::Sword},
      {"daojtAttack", "2110", {{sap, 'a', 1}, {mhpp, 'b', 1}}, none, School::Blades},
      {"qiangjtAttack", "2109", {{sap, 'a', 1}, {mhpp, 'b', 1}}, none, School::Spear},
  };
  return all;
}

struct StatPower : Power {
  explicit StatPower(const Stat& stat) : stat(stat) {}
  void putOn(CharacterBase& me) override {
    HeldBuff& held = me.buffs.addBuff(stat.buff);
    const bool trained = !stat.school || stat.school == GameDataMgr::getCurWeaponIndex();
    for (const Part& part : stat.parts)
      if (trained || &part != &stat.parts.front())
        held.values[part.field] = (part.list == 'a' ? a : b)[part.key] * part.times;
    if (stat.extra == beats) held.gap = a[1];
    me.updateBuffInfo();
    if (stat.extra == refill) me.stats.mMagic = me.getMaxMP();
  }
  const Stat& stat;
};

// Life for the attack that she has by now: what was put on before it counts.
struct Fanyin : Power {
  void putOn(CharacterBase& me) override {
    const double life = std::floor(me.getDamage() * a[1] / 100);
    me.buffs.addBuff("2064").values[buff::mhp] = life;
    me.updateBuffInfo();
  }
};

// Second halves of items whose first power reads both lists, and some that rest.
constexpr const char* kNothing[] = {"xx10Attack2",  "yulingAttack", "dashiAttack",  "dashi2Attack",
                                    "dashi3Attack", "jiyangAttack", "kaitaiAttack", "jingxinAttack"};

}  // namespace

std::unique_ptr<Power> statPower(std::string_view name) {
  for (const Stat& stat : stats())
    if (stat.name == name) return std::make_unique<StatPower>(stat);
  return name == "fanyinAttack" ? std::make_unique<Fanyin>() : nullptr;
}

std::vector<std::string> statPowerNames() {
  std::vector<std::string> all{"fanyinAttack"};
  for (const Stat& stat : stats()) all.push_back(stat.name);
  all.insert(all.end(), std::begin(kNothing), std::end(kNothing));
  return all;
}

}  // namespace game
