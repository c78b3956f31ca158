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

// The fields by name. Numbers count once for each of a buff's stacks, flags once a buff. Nothing reads those
// marked -, though tables may name them.
// clang-format off
#define BUFF_NUMBERS(F) \
  F(mhp) F(mhpp)              /* most life: amount, share */ \
  F(hp) F(hpp)                /* life each period, by the row's `gap` and `gapfun` */ \
  F(at) F(atp) F(dt) F(dtp)   /* attack: amount, share; -, - */ \
  F(gd) F(gdp) F(gdper)       /* block: amount, share, chance */ \
  F(bjp) F(bjv)               /* critical chance and multiplier */ \
  F(ms) F(msp) F(as) F(asp)   /* speed: pixels a frame, share; -, - */ \
  F(js) F(jsp) F(sa) F(sap)   /* damage taken, damage dealt */ \
  F(xh) F(xhp) F(xmp) F(xmpp) /* life and magic stolen */ \
  F(sk) F(skp)                /* -, damage of skills */ \
  F(fs) F(fsp)                /* damage returned */ \
  F(ycv) F(ycp)               /* damage to whom something ails */ \
  F(xinh) F(h2mp)             /* inner fire; share of a hurt that magic pays */ \
  F(ycjsp) F(jzjsp)           /* taken from afar, from near */ \
  F(maxmp) F(maxmpp) F(mp) F(mpp) \
  F(expp) F(goldp)            /* rewards */ \
  F(ht2hp) F(jsde) F(mpaddp)  /* hurt that heals; slowing damped; magic that returns */ \
  F(xjp)                      /* on damage given as a share of life */ \
  F(jsRate) F(jsRateValue)    /* a chance to take more, and how much */ \
  F(cl1) F(cl2) F(cl3)        /* materials picked up */
#define BUFF_FLAGS(F) \
  F(hl) F(xy) F(sm)           /* confused, stunned, ailing */ \
  F(dj) F(zl) F(jg) F(sh)     /* frozen, -, can't run, stone */ \
  F(noturn) F(mb) F(kj) F(xr) /* -, held, afraid, weak */ \
  F(ds) F(fy) F(jt) F(spa)    /* rooted; no strong blows; breaks into blows; is never thrown off */ \
  F(onehurt) F(dhurt)         /* each hit takes 1; - */
// clang-format on

enum Field : uint8_t {
#define FIELD(name) name,
  BUFF_NUMBERS(FIELD) BUFF_FLAGS(FIELD)
#undef FIELD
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
class HeldBuff {
 public:
  explicit HeldBuff(std::string_view id);  // a missing row gives one that does nothing

  // How long it lasts. Where nobody says so, its row does.
  void last(double seconds) { totalTime_ = seconds; }  // from its beginning
  void prolong(double seconds) { longer_ = seconds; }  // beyond that; a second time adds nothing
  void renew(double ago = 0) { time_ = ago; }          // as if it had begun just now, or so many seconds ago
  void forever() { type_ = BUFF_TYPE_ALWAYS; }
  double seconds() const { return totalTime_ + longer_; }
  bool isForever() const { return type_ == BUFF_TYPE_ALWAYS; }
  bool pass(double seconds);                      // true when it is over
  bool use() { return ++count_ >= totalCount_; }  // true after the last time

  std::string id;
  const Buff* row = nullptr;
  BuffSum values;
  int cnums = 1, maxNums = 1;  // stacks
  double gap = 0, gapTime = 0;
  bool showIcon = false, isDie = false;

 private:
  int type_ = 0;
  double time_ = 0, totalTime_ = 0, longer_ = 0;
  int count_ = 0, totalCount_ = 0;
};

// The buffs of one fighter.
class Buffs {
 public:
  explicit Buffs(CharacterBase& me) : me(me) {}

  // The buff that now carries the id. When it is refused: a blank one that changes nothing.
  HeldBuff& addBuff(std::string_view id);
  HeldBuff* getBuff(std::string_view id) const;  // the first of that id
  void removeBuff(std::string_view id);
  void end(HeldBuff& buff);       // its effect ends; gone from the list after the walk
  void addCount(HeldBuff& buff);  // it was used once
  void clearShortBuff();          // keeps those that last for ever, and those with an icon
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
  std::vector<std::shared_ptr<HeldBuff>> buffList, walk_;
  std::shared_ptr<HeldBuff> blank_;
};

}  // namespace game
