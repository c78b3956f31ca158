// What changes a fighter for a while: some seventy numbers and flags, given by rows of the buff table, summed
// over all that he holds. Everybody else reads the sum:  c.buffs.info[buff::msp]
#pragma once
#include <array>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "game/core/tables/skills.h"

namespace game {

class CharacterBase;

namespace buff {

enum Field : uint8_t {
  // Numbers: counted once for each of the buff's stacks.
  mhp,
  mhpp,
  hp,
  hpp,  // most life; life each period
  at,
  atp,
  dt,
  dtp,  // attack
  gd,
  gdp,
  gdper,  // block: amount, share, chance
  bjp,
  bjv,  // critical chance and multiplier
  ms,
  msp,
  as,
  asp,  // speed: pixels a frame, share
  js,
  jsp,
  sa,
  sap,  // damage taken, damage dealt
  xh,
  xhp,
  xmp,
  xmpp,  // life and magic stolen
  sk,
  skp,
  fs,
  fsp,  // skills; reflection
  ycv,
  ycp,  // damage to whom something ails
  xinh,
  h2mp,
  ycjsp,
  jzjsp,  // burn; hurt paid by magic; taken from afar, from near
  maxmp,
  maxmpp,
  mp,
  mpp,  // magic
  expp,
  goldp,
  ht2hp,
  jsde,
  mpaddp,
  xjp,  // rewards; hurt that heals; slowing damped; magic that returns
  jsRate,
  jsRateValue,
  cl1,
  cl2,
  cl3,
  // Flags: counted once a buff.
  hl,
  xy,
  sm,
  dj,
  zl,
  jg,
  sh,
  noturn,
  mb,
  kj,
  xr,
  ds,
  fy,
  jt,
  spa,
  onehurt,
  dhurt,
  kFields
};
inline constexpr Field kFirstFlag = hl;

// By the name that the affix table uses; kFields for none.
Field byName(std::string_view name);
std::string_view nameOf(Field field);

}  // namespace buff

class BuffSum {
 public:
  double operator[](buff::Field f) const { return values_[f]; }
  double& operator[](buff::Field f) { return values_[f]; }
  void add(const BuffSum& other, int stacks);

 private:
  std::array<double, buff::kFields> values_{};
};

inline constexpr int BUFF_TYPE_ALWAYS = 0, BUFF_TYPE_TIME = 1, BUFF_TYPE_COUNT = 2;

// One buff on one fighter. Whoever added it may change its numbers; he then calls updateBuffInfo().
struct HeldBuff {
  explicit HeldBuff(std::string_view id);  // a missing row gives one that does nothing
  std::string id;
  const Buff* row = nullptr;
  BuffSum values;
  int cnums = 1, maxNums = 1;  // stacks
  int type = 0;
  double time = 0, totalTime = 0;
  int count = 0, totalCount = 0;
  double gap = 0, gapTime = 0;
  bool showIcon = false, isDie = false;
  bool hasGuhua = false;  // was lengthened once
};

// The buffs of one fighter.
class Buffs {
 public:
  explicit Buffs(CharacterBase& me) : me(me) {}

  // The buff that now carries the id. When it is refused: a blank one that changes nothing.
  HeldBuff& addBuff(std::string_view id);
  HeldBuff* getBuff(std::string_view id) const;  // the first of that id
  void removeBuff(std::string_view id);
  void end(HeldBuff& buff);  // its effect ends; gone from the list after the walk
  void clearShortBuff();     // keeps those that last for ever, and those with an icon
  void clearAllBuff();
  void updateBuffInfo();
  void update(double seconds);
  const std::vector<std::shared_ptr<HeldBuff>>& list() const { return buffList; }

  BuffSum info;
  bool needUpdateBuff = false;  // numbers were changed in place: the next hit sums anew
  bool nobuff = false;          // takes none

 private:
  void finish(HeldBuff& buff);
  void clearBuff();
  CharacterBase& me;
  std::vector<std::shared_ptr<HeldBuff>> buffList;
  std::shared_ptr<HeldBuff> blank_;
};

}  // namespace game
