// Powers that work when their wearer strikes or is struck. What they change counts for that very hit.
#include <algorithm>
#include <cmath>
#include <optional>

#include "engine/base/clock.h"
#include "engine/base/random.h"
#include "game/battle/role/powers.h"
#include "game/battle/world/oneshot.h"
#include "game/core/schools.h"

namespace game {
using namespace engine;
namespace {

using Skill = const SkillRecord&;
using Fighter = CharacterBase;

// The last blow of a combo on the ground; no arrow is one.
bool isLastSkill(Skill skill) {
  // The steps of a combo have consecutive ids, so the last is firstStep + ground - 1: a first step
  // of 100 with 4 ground steps ends at 103.
  return std::ranges::any_of(schools(), [&](const School& school) {
    return school.number != School::Bow && skill.id == school.firstStep + school.ground - 1;
  });
}
bool isStrong(const Fighter& c) { return c.isBoss() || c.isElite(); }
double lifeShare(const Fighter& c) { return 1 - missingLife(c); }

// --- she strikes: what it does to him

// Each hit makes the next ones cost more, as long as they keep coming; the ultimate begins anew.
struct Qianhuan : Power {
  void strikes(Fighter&, Fighter& hurt, Skill skill) override {
    // carrier makes the buff on the first hit, so there is always one to write to. more refers to
    // the number inside it, and the assignment below changes the buff itself. With a[1] = 5 and
    // a[3] = 12, successive hits leave 5, 10 and 12; a skill marked isqte puts it back to 0.
    HeldBuff& held = carrier(hurt, "1019");
    held.last(a[2]);
    held.renew();
    double& more = held.values[buff::js];
    more = skill.isqte ? 0 : std::min(a[3], more + a[1]);
    hurt.buffs.needUpdateBuff = true;
  }
};

struct Zhengqi : Power {
  void strikes(Fighter&, Fighter& hurt, Skill) override {
    // While the buff is on him, a hit only renews its time. The number stays that of the first hit
    // and never adds up.
    if (HeldBuff* held = hurt.buffs.getBuff("1025")) {
      held->renew();
      return;
    }
    give(hurt, "1025", a[2]).values[buff::jsp] = a[1] / 100;
    hurt.buffs.needUpdateBuff = true;
  }
};

struct Huanse : Power {
  void strikes(Fighter&, Fighter& hurt, Skill) override {
    // The draw must lie below a[1], so 20 passes on 1 to 19, which is 19 times in 100.
    if (!drawnBelow(a[1])) return;
    give(hurt, "1028", a[2]).values[buff::jg] = 1;
    hurt.buffs.needUpdateBuff = true;
  }
};

// Burns that neither last longer nor grow hotter while they last.
struct Burn : Power {
  explicit Burn(const char* buff) : buff(buff) {}
  void ignite(Fighter& hurt, double share, double seconds) {
    // The buff is looked for first because give would start its time anew. A hit during the burn
    // therefore adds nothing, and only one after its end lights it again. A share of 5 is stored
    // as 0.05.
    if (!hurt.buffs.getBuff(buff)) give(hurt, buff, seconds).values[buff::xinh] = share / 100;
  }
  // Only the pointer is kept, so the text must outlive the power; the literals passed by the
  // derived structs do.
  const char* buff;
};
struct Xinhuo : Burn {
  Xinhuo() : Burn("2043") {}
  void strikes(Fighter&, Fighter& hurt, Skill) override { ignite(hurt, b[1], b[2]); }
};
// Has a buff id other than Xinhuo's, so neither burn keeps the other from being lit on the same
// target.
struct Huowu : Burn {
  Huowu() : Burn("2062") {}
  void strikes(Fighter&, Fighter& hurt, Skill) override { ignite(hurt, a[1], a[2]); }
};

struct Meihuo : Power {
  void strikes(Fighter&, Fighter& hurt, Skill) override {
    // Must be asked before give, which puts the buff on: asked afterwards, it would always be
    // false and the number would never be set. Later hits only prolong the time. With a[1] = 20
    // the number is -0.2.
    const bool first = !hurt.buffs.getBuff("2061");
    HeldBuff& held = give(hurt, "2061", a[2]);
    if (first) held.values[buff::atp] = -a[1] / 100;
    hurt.buffs.needUpdateBuff = true;
  }
};

struct Duoxin : Power {
  void strikes(Fighter&, Fighter& hurt, Skill) override {
    if (drawnBelow(a[1])) give(hurt, "2063", a[2]);
  }
};
struct Xx6 : Power {
  void strikes(Fighter&, Fighter& hurt, Skill) override {
    if (drawnBelow(a[1])) give(hurt, "2069", a[2]);
  }
};
struct Xx7 : Power {
  void strikes(Fighter&, Fighter& hurt, Skill) override {
    // The number is written, not added, so repeated hits prolong the slowdown at the same
    // strength: a[1] = 30 gives -0.3 however often she strikes.
    give(hurt, "2097", a[2]).values[buff::msp] = -a[1] / 100;
    hurt.buffs.needUpdateBuff = true;
  }
};
struct Xx8 : Power {
  void strikes(Fighter&, Fighter& hurt, Skill) override {
    // Whoever still has the buff isn't given it again, so it runs out before another hit can start
    // it. Bosses are left out altogether.
    if (!hurt.isBoss() && !hurt.buffs.getBuff("2074")) give(hurt, "2074", a[1]);
  }
};
struct Ldss : Power {
  void strikes(Fighter&, Fighter& hurt, Skill) override {
    // The buff sits on the one who is struck, unlike Mie's, which sits on her. Anyone neither boss
    // nor elite gets 0.
    setCarrier(hurt, "2113", buff::jsp, isStrong(hurt) ? b[1] / 100 : 0);
  }
};

// An extra blow before her, which calls no further one.
struct Yanyu : Power {
  void strikes(Fighter& me, Fighter&, Skill skill) override {
    // The blow from strikeExtra carries norepeat, and this test stops it from drawing for another
    // one.
    if (!skill.norepeat && drawnBelow(a[1])) strikeExtra(me, blow(me));
  }
  ExtraBlow blow(const Fighter& me) const {
    // The point lies 150 to the side she faces, on her ground line: at x = 400 and facing() = -1
    // it is 250.
    const Vec2 at{me.getPositionX() + 150 * me.facing(), me.getGroundPos()};
    return {.share = a[2] / 100, .at = at, .depth = 100, .buff = 2060, .buffTime = a[3], .norepeat = true};
  }
};
struct Xxf : Yanyu {
  void strikes(Fighter& me, Fighter&, Skill skill) override {
    if (skill.norepeat || !drawnBelow(a[1])) return;
    // Place, depth and share are Yanyu's; only the buff is cleared, so the blow puts none on whom
    // it hits. This is why strikes is written again here instead of being inherited.
    ExtraBlow plain = blow(me);
    plain.buff = 0;
    strikeExtra(me, plain);
  }
};

// --- she strikes: what it does for her

struct Xixi : Power {
  void strikes(Fighter& me, Fighter&, Skill) override { me.addMp(b[1]); }
};

// Pays each hit with life, and strikes the harder the less is left.
struct Nx : Power {
  void strikes(Fighter& me, Fighter&, Skill skill) override {
    if (skill.nohurt) return;  // the many touches before her ultimate's last blow
    // With b[1] = 2 and a most of 1250 life the price is 25. A small most can bring it down to 0,
    // and then nothing is taken.
    const double price = wholePart(b[1] / 100 * me.getMaxLife());
    const bool mayFall = !me.isInvincible();  // whom another power has just rescued lives on
    // The payment can kill her unless she is invincible. Then a price of 25 is skipped at 20 life
    // and taken at 26.
    if (price > 0 && (mayFall || price < me.stats.mLife)) me.damage.subtractLife(price);
    // Set after the payment, so the life just paid already counts as missing. With half her life
    // gone the number is 0.5.
    setCarrier(me, "1024", buff::atp, missingLife(me));
  }
};

struct Zhiji : Power {
  void strikes(Fighter& me, Fighter&, Skill) override {
    // The chance is fixed here and not read from the item. A draw of 30 still passes, whereas
    // drawnBelow(30) would refuse it.
    if (dice().whole(1, 100) > 30) return;
    give(me, "1027", b[2]).values[buff::at] = b[1];
    me.buffs.needUpdateBuff = true;
  }
};

struct Zhipi : Power {
  void putOn(Fighter& me) override { me.buffs.addBuff("1026"); }
  void strikes(Fighter& me, Fighter& hurt, Skill) override {
    // Only fills a buff that is still there: setCarrier alone would bring back one that has been
    // removed since putOn. The number is a share of his present life with a[2] as its cap: 8000
    // life and a[1] = 5 make 400, which a[2] = 300 cuts to 300.
    if (me.buffs.getBuff("1026"))
      setCarrier(me, "1026", buff::at, std::min(hurt.stats.mLife * a[1] / 100, a[2]));
  }
};

struct Xisha : Power {
  void strikes(Fighter& me, Fighter& hurt, Skill) override {
    // Multiplying by facing() makes the distance positive when he is in front of her, whichever
    // way she looks. At 500 with facing() = -1 and him at 460 it is 40. She is at his back when
    // both look the same way and he is more than 10 ahead.
    const float past = (hurt.getPositionX() - me.getPositionX()) * me.facing();
    const bool behind = me.isRight() == hurt.isRight() && past > 10;
    setCarrier(me, "1029", buff::atp, behind ? b[1] / 100 : 0);
  }
};

struct Longdan : Power {
  void strikes(Fighter& me, Fighter& hurt, Skill) override {
    // Measured between the two places on the ground, so the height of a jump doesn't count. 30
    // across and 40 in depth make 50, which is not below a b[1] of 50.
    const double away =
        std::hypot(me.getPositionX() - hurt.getPositionX(), me.getGroundPos() - hurt.getGroundPos());
    setCarrier(me, "2030", buff::sap, away < b[1] ? b[2] / 100 : 0);
  }
};

struct Zzyy : Power {
  void strikes(Fighter& me, Fighter& hurt, Skill) override {
    // Counts whole steps of the target's missing life: 0.35 missing with a[1] = 10 is 3 steps, and
    // a[2] = 5 makes that 0.15. An a[1] of 0 gives no steps.
    setCarrier(me, "2033", buff::sap, stepsOf(missingLife(hurt), a[1] / 100) * a[2] / 100);
  }
};

struct Huashang : Power {
  void strikes(Fighter& me, Fighter& hurt, Skill) override {
    setCarrier(me, "2046", buff::sap, isHelpless(hurt.buffInfo()) ? b[1] / 100 : 0);
  }
};

// Out of hiding, and hard.
void leaveHiding(Fighter& me) {
  // Status and buff go together, so that the healing Xiaoshi put into 2049 doesn't go on once she
  // is seen.
  me.status.removeQianxing();
  me.buffs.removeBuff("2049");
}
struct Touxi : Power {
  void strikes(Fighter& me, Fighter&, Skill) override {
    // Read before leaveHiding, which clears the status. The blow out of hiding sets 1, and the
    // next ordinary one sets it back to 0.
    const bool hidden = me.status.isQianxing();
    if (hidden) leaveHiding(me);
    setCarrier(me, "2048", buff::bjp, hidden ? 1 : 0);
  }
};

struct Bszhanyi : Power {
  void strikes(Fighter& me, Fighter&, Skill) override {
    // The same count of steps as in Zzyy, but of her own missing life.
    setCarrier(me, "2053", buff::sap, stepsOf(missingLife(me), a[1] / 100) * a[2] / 100);
  }
};
struct Xx11 : Power {
  void strikes(Fighter& me, Fighter&, Skill) override {
    setCarrier(me, "2072", buff::sap, lifeShare(me) <= a[1] / 100 ? a[2] / 100 : 0);
  }
};
struct Shengnu : Power {
  void strikes(Fighter& me, Fighter&, Skill) override {
    setCarrier(me, "2094", buff::sap, stepsOf(missingLife(me), b[1] / 100) * b[2] / 100);
  }
};

struct Zjjadd : Power {
  void strikes(Fighter& me, Fighter&, Skill skill) override {
    // Written on each hit, so the number from a last blow doesn't stay for the first blow of the
    // next combo.
    setCarrier(me, "2095", buff::sap, isLastSkill(skill) ? b[1] / 100 : 0);
  }
};
// A combo brought to its end strengthens the next skill.
struct ZzjSkill : Power {
  void strikes(Fighter& me, Fighter&, Skill skill) override {
    if (!isLastSkill(skill)) return;
    // No time is given here; the buff is taken off by castOver.
    me.buffs.addBuff("2096").values[buff::skp] = a[1] / 100;
    me.buffs.needUpdateBuff = true;
  }
  void castOver(Fighter& me) override { me.buffs.removeBuff("2096"); }
};

struct Guanggun : Power {
  void strikes(Fighter& me, Fighter&, Skill) override {
    // Counted anew at each hit, so the bonus comes and goes with the number of enemies: there with
    // 3, gone with 2, back with 1.
    setCarrier(me, "2098", buff::sap, enemysOfField().size() % 2 == 1 ? a[1] / 100 : 0);
  }
};
struct Mie : Power {
  void strikes(Fighter& me, Fighter& hurt, Skill) override {
    setCarrier(me, "2107", buff::sap, isStrong(hurt) ? b[1] / 100 : 0);
  }
};
struct Snsq : Power {
  void strikes(Fighter& me, Fighter&, Skill skill) override {
    setCarrier(me, "2114", buff::sap, skill.kind == 2 ? a[1] / 100 : 0);
  }
};

struct Qingling : Power {
  void hasHit(Fighter& me, bool critical) override {
    // Counts hits in a row that weren't critical. With b[1] = 3 the flag is false after two of
    // them and true after the third, and stays so until a critical hit clears both count and flag.
    hits = critical ? 0 : hits + 1;
    me.eq->qinglingBJ = !critical && hits >= b[1];
  }
  int hits = 0;
};

struct Yinu : Power {
  double gasOfHit() override { return a[1]; }
};

// --- she is struck

void freeze(Attacker& attacker, double seconds) {
  // An attacker need not be a fighter: a Prop is an Attacker but no CharacterBase. Then there is
  // nobody to freeze.
  if (Fighter* by = asFighter(&attacker)) give(*by, "2010", seconds);
}
struct Fshang : Power {
  void isStruck(Fighter&, Attacker& attacker, Skill skill) override {
    if (!skill.far && drawnBelow(b[1])) freeze(attacker, b[2]);
  }
};
struct Bingshang : Power {
  void isStruck(Fighter&, Attacker& attacker, Skill skill) override {
    if (!skill.far && happens(a[1] / 100)) freeze(attacker, a[2]);
  }
};

struct Shouhu : Power {
  // The buff's period is a[1]. Each blow she takes sets the elapsed time back to 0, so charging
  // needs a full period without being struck.
  void putOn(Fighter& me) override { me.buffs.addBuff("2038").gap = a[1]; }
  void isStruck(Fighter& me, Attacker&, Skill) override {
    if (HeldBuff* held = me.buffs.getBuff("2038")) held->gapTime = 0;
  }
  // Adds a[2] up to a[3]: with 1 and 3 the charge goes 1, 2, 3 and stays at 3. The conversion to
  // int drops a fraction.
  void charge(Fighter& me) { me.eq->shouhuCur = int(std::min(me.eq->shouhuCur + a[2], a[3])); }
};

// Whom nobody hits for a while is no longer seen.
struct Xiaoshi : Power {
  void update(Fighter& me, double seconds) override {
    if (me.isDead() || me.status.isQianxing()) return;
    qianxingCount += seconds;
    if (qianxingCount <= a[1]) return;
    // Cleared on hiding, so when it ends the whole wait has to pass again. A blow clears it too,
    // even before she was hidden.
    qianxingCount = 0;
    give(me, "2049", a[3]).values[buff::hpp] = a[2] / 100;
    me.updateBuffInfo();
  }
  void isStruck(Fighter& me, Attacker&, Skill) override {
    qianxingCount = 0;
    if (me.status.isQianxing()) leaveHiding(me);
  }
  double qianxingCount = 0;
};

struct Dpo : Power {
  void isStruck(Fighter& me, Attacker& attacker, Skill) override {
    // Distance along x alone, to either side. It is taken from the attacker itself, so it works
    // for a missile too. With b[2] = 20 a far blow sets -0.2, and a near one sets 0.
    const bool far = std::abs(attacker.getPosition().x - me.getPositionX()) > b[1];
    setCarrier(me, "2051", buff::jsp, far ? -b[2] / 100 : 0);
  }
};
struct Shixue : Power {
  void isStruck(Fighter& me, Attacker&, Skill) override {
    setCarrier(me, "2059", buff::atp, stepsOf(missingLife(me), a[1] / 100) * a[2] / 100);
  }
};
struct Youling : Power {
  void isStruck(Fighter& me, Attacker&, Skill) override {
    // Negative, because less jsp is what helps her: 0.45 missing with b[1] = 20 is 2 steps, and
    // b[2] = 5 makes -0.1.
    setCarrier(me, "2092", buff::jsp, -stepsOf(missingLife(me), b[1] / 100) * b[2] / 100);
  }
};
struct Xx12 : Power {
  void isStruck(Fighter& me, Attacker&, Skill) override {
    setCarrier(me, "2073", buff::msp, lifeShare(me) <= b[1] / 100 ? b[2] / 100 : 0);
  }
};

struct Jiangu : Power {
  bool shrugsOff() override { return drawnBelow(a[1]); }
};

// Back from death, again and again; the first time at once.
struct Wanran : Power {
  bool rescues() override {
    const double now = engine::clock().monotonic();
    // Empty until the first rescue, which therefore needs no wait. With a[1] = 60 and a rescue at
    // 100, death at 160 is refused and at 161 prevented. A refusal leaves last alone, so it
    // doesn't lengthen the wait.
    if (last && now - *last <= a[1]) return false;
    last = now;
    return true;
  }
  std::optional<double> last;
};
struct Guhun : Power {
  void putOn(Fighter& me) override {
    me.eq->guhunHP = b[2] / 100;
    me.buffs.addBuff("2105").values[buff::jsp] = -b[1] / 100;
    me.updateBuffInfo();
  }
  // exchange returns the old value while setting the new one: true on the first call, false from
  // then on, for as long as this power object lives.
  bool rescuesOnce() override { return !std::exchange(used, true); }
  bool used = false;
};

// Looks along x only, to both sides, whatever the depth. The callers get a list of their own to go
// through while they hurt or freeze those in it.
std::vector<Fighter*> enemiesBeside(const Fighter& me, double reach) {
  std::vector<Fighter*> near;
  for (Fighter* enemy : enemysOfField())
    if (std::abs(enemy->getPositionX() - me.getPositionX()) < reach) near.push_back(enemy);
  return near;
}

struct Fanshang : Power {
  void suffers(Fighter& me, double life) override {
    // Each enemy loses the full share, not a part of it: 30 life with a[1] = 10 costs everyone
    // near 3. A share below 1 is raised to 1.
    for (Fighter* enemy : enemiesBeside(me, a[2]))
      enemy->damage.subtractLife(std::max(1.0, wholePart(life * a[1] / 100)));
  }
};

// Pain gathers and bursts into ice.
struct Xuanjie : Power {
  void suffers(Fighter& me, double life) override {
    curHurt += life;
    if (curHurt < b[1]) return;
    // What exceeds b[1] is lost: with b[1] = 100, losses of 60 and 70 burst once and leave 0, not
    // 30.
    curHurt = 0;
    for (Fighter* enemy : enemiesBeside(me, b[2])) give(*enemy, "2010", b[3]);
    // One z below hers, so the ice is drawn behind her. 16 pictures of 0.06 seconds run for 0.96
    // seconds.
    play(me.layer(), {me.getPositionX(), me.getGroundPos()}, me.z() - 1,
         {.frames = "IceBombExport_%03d.png",
          .count = 16,
          .each = 0.06,
          .anchor = {0.5f, 107.f / 300},
          .scale = {2, 2},
          .sheet = "animateframes/IceBomb"});
  }
  double curHurt = 0;
};

void onChongneng(Fighter& c, HeldBuff&) {
  // Null if no Shouhu is worn when the period comes round, and then nothing is charged.
  if (auto* worn = wornPower<Shouhu>(c)) worn->charge(c);
}

}  // namespace

// The order of the rows matters: Nx takes its price before Bszhanyi, Xx11 and Shengnu read her
// missing life, so moving it changes their numbers. The table is static because the span only
// points to it.
std::span<const PowerName> hitPowers() {
  static constexpr PowerName all[] = {
      {"qianhuanAttack", power<Qianhuan>},
      {"xixiAttack", power<Xixi>},
      {"nxAttack", power<Nx>},
      {"zhengqiAttack", power<Zhengqi>},
      {"zhijiAttack", power<Zhiji>},
      {"zhipiAttack", power<Zhipi>},
      {"huanseAttack", power<Huanse>},
      {"xishaAttack", power<Xisha>},
      {"fshangAttack", power<Fshang>},
      {"bingshangAttack", power<Bingshang>},
      {"longdanAttack", power<Longdan>},
      {"zzyyAttack", power<Zzyy>},
      {"shouhuAttack", power<Shouhu>},
      {"xinhuoAttack", power<Xinhuo>},
      {"huashangAttack", power<Huashang>},
      {"xiaoshiAttack", power<Xiaoshi>},
      {"dpoAttack", power<Dpo>},
      {"touxiAttack", power<Touxi>},
      {"bszhanyiAttack", power<Bszhanyi>},
      {"shixueAttack", power<Shixue>},
      {"yanyuAttack", power<Yanyu>},
      {"xxfAttack", power<Xxf>},
      {"meihuoAttack", power<Meihuo>},
      {"huowuAttack", power<Huowu>},
      {"duoxinAttack", power<Duoxin>},
      {"youlingAttack", power<Youling>},
      {"xx6Attack", power<Xx6>},
      {"xx7Attack", power<Xx7>},
      {"xx8Attack", power<Xx8>},
      {"xx11Attack", power<Xx11>},
      {"xx12Attack", power<Xx12>},
      {"zjjaddAttack", power<Zjjadd>},
      {"zzjSkillAttack", power<ZzjSkill>},
      {"shengnuAttack", power<Shengnu>},
      {"guanggunAttack", power<Guanggun>},
      {"mieAttack", power<Mie>},
      {"ldssAttack", power<Ldss>},
      {"snsqAttack", power<Snsq>},
      {"jianguAttack", power<Jiangu>},
      {"wanranAttack", power<Wanran>},
      {"guhunAttack", power<Guhun>},
      {"qinglingAttack", power<Qingling>},
      {"fanshangAttack", power<Fanshang>},
      {"xuanjieAttack", power<Xuanjie>},
      {"yinuAttack", power<Yinu>},
  };
  return all;
}

// Ties the name to the function that leads to Shouhu's charge.
void addGuards() { buffPeriods().add("onChongneng", onChongneng); }

}  // namespace game
