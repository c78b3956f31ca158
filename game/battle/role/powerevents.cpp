// Powers that work around their wearer, with time, and on what befalls her between two hits.
#include <algorithm>
#include <cmath>

#include "engine/base/random.h"
#include "game/battle/role/eqskill.h"
#include "game/battle/role/powers.h"
#include "game/core/resourcemgr.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/player/bag.h"

namespace game {
using namespace engine;
namespace {

using Fighter = CharacterBase;

// --- around her, each second

void weaken(Fighter& enemy, HeldBuff& held, double speed, double attack) {
  // The numbers are percentages, and a loss is a negative share: a speed of 30 becomes -0.3. They
  // are set rather than added, so a repeat each second doesn't deepen the loss.
  held.values[buff::msp] = -speed / 100;
  held.values[buff::atp] = -attack / 100;
  enemy.updateBuffInfo();
}

// The same buff is renewed each second on whoever is near, and it takes speed only: the attack is
// passed as 0.
struct Hanyue : Power {
  void eachSecond(Fighter& me) override {
    for (Fighter* enemy : enemiesWithin(me, {300, 120})) {
      HeldBuff& held = carrier(*enemy, "2079");
      held.renew();
      weaken(*enemy, held, a[1], 0);
    }
  }
};
// Enemies with a onehurt value are passed over. Mind the order: a[2] is the loss of speed and a[1]
// that of attack.
struct Rumeng : Power {
  void eachSecond(Fighter& me) override {
    for (Fighter* enemy : enemiesWithin(me, {300, 150}))
      if (enemy->buffInfo()[buff::onehurt] == 0) weaken(*enemy, enemy->buffs.addBuff("2088"), a[2], a[1]);
  }
};
struct Jiaomei : Power {
  void eachSecond(Fighter& me) override {
    for (Fighter* enemy : enemiesWithin(me, {300, 150}))
      if (enemy->buffInfo()[buff::onehurt] == 0) weaken(*enemy, enemy->buffs.addBuff("2091"), 0, a[1]);
  }
};
// The blow is struck at her ground height rather than her own, so it stays on the ground while she
// leaps. Its share is a[1] percent.
struct Pulse : Power {  // Bingsi, Shua
  void eachSecond(Fighter& me) override {
    const Vec2 here{me.getPositionX(), me.getGroundPos()};
    strikeExtra(me, {.share = a[1] / 100, .at = here, .depth = 120, .buff = 2087, .quiet = true});
  }
};

// --- around her, at each period of a buff that the item brings

struct Lf : Power {
  // Putting it on only adds the buff; the harm is done in period(), which is reached through
  // periodOf<Lf>.
  void putOn(Fighter& me) override { me.buffs.addBuff("2011"); }
  void period(Fighter& me) {
    for (Fighter* enemy : enemiesWithin(me, {a[1], a[1]})) {
      if (enemy->buffInfo()[buff::onehurt] > 0) continue;
      // A fixed amount of life, a[2], taken directly and not as a share of her attack.
      enemy->damage.subtractLife(a[2]);
      enemy->buffs.addBuff("2087");
    }
  }
};
struct Yuque : Power {
  void putOn(Fighter& me) override { me.buffs.addBuff("2055"); }
  void period(Fighter& me) {
    for (Fighter* enemy : enemiesWithin(me, {300, 150}))
      if (enemy->buffInfo()[buff::onehurt] == 0) enemy->damage.subtractLife(b[1]);
  }
};

// The distance is counted in the direction she faces. If she looks right from 100, with facing()
// at 1, an enemy at 160 who looks left is 60 ahead and counts; one at 105 is too close, and one
// behind her gives a negative number.
bool areFaceToFace(const Fighter& me, const Fighter& enemy) {
  const float ahead = (enemy.getPositionX() - me.getPositionX()) * me.facing();
  return me.isRight() != enemy.isRight() && ahead > 10;
}
struct Qguo : Power {
  void putOn(Fighter& me) override { me.buffs.addBuff("2014"); }
  void period(Fighter& me) {
    for (Fighter* enemy : enemiesWithin(me, {a[1], 150})) {
      if (!areFaceToFace(me, *enemy)) continue;
      enemy->buffs.addBuff("2015").values[buff::msp] = -a[2] / 100;
      enemy->updateBuffInfo();
    }
  }
};
// Who looks her in the face for too long turns to stone; who looks away begins anew.
struct Qcheng : Power {
  void putOn(Fighter& me) override { me.buffs.addBuff("2016"); }
  // The old list is taken away whole, and only those still face to face are written into the new
  // one, one period higher. Whoever turned or left is thereby forgotten. With b[1] at 3, an enemy
  // is counted as 1, 2 and 3, and the fourth period gives the buff; as no entry is written then,
  // the count starts again from nothing.
  void period(Fighter& me) {
    const std::vector<Face> before = std::exchange(faces, {});
    for (Fighter* enemy : enemiesWithin(me, {600, 100})) {
      if (!areFaceToFace(me, *enemy) || enemy->buffInfo()[buff::sh] > 0) continue;
      const auto seen = std::find_if(before.begin(), before.end(),
                                     [enemy](const Face& face) { return face.enemy.get() == enemy; });
      const int times = seen == before.end() ? 0 : seen->fTime;
      if (times < b[1])
        faces.push_back({*enemy, times + 1});
      else
        give(*enemy, "2017", b[2]);
    }
  }
  struct Face {
    // Entries outlast the period in which they were made, and an enemy may be gone by the next
    // one, so the list doesn't own them.
    Weak<Fighter> enemy;
    int fTime = 0;  // periods of it
  };
  std::vector<Face> faces;
};

// Makes a plain function for each power, to be entered in addPowerPeriods(). The power is looked
// up at every call, so a buff whose bearer doesn't wear it does nothing here.
template <class P>
void periodOf(Fighter& c, HeldBuff&) {
  if (P* worn = wornPower<P>(c)) worn->period(c);
}

// --- with time

// A ward that lies round her, full again or new.
void wardFor(Fighter& me, double share) {
  // The callers put this off to the next frame, and she may have died by then.
  if (me.isDead()) return;
  // She has one ward at a time. One that is there is filled up and `share` has no say; a new one
  // gets its strength from her greatest life: a share of 0.2 of 5000 makes 1000.
  if (me.mDun)
    me.mDun->resetHP();
  else
    me.mDun =
        &me.addChild(Node::make<Shield>(me, Shield::Settings{true, 50, 110, share * me.getMaxLife()}), 20);
}
struct Jiuxiao : Power {
  void update(Fighter& me, double seconds) override {
    jiuxiaoCount += seconds;
    if (jiuxiaoCount <= a[1]) return;
    jiuxiaoCount = 0;
    // The share is copied into the call, so that nothing is read from this power a frame later.
    me.doNextFrame([&me, share = a[2] / 100] { wardFor(me, share); });
  }
  double jiuxiaoCount = 0;
};
// Uses the same ward as Jiuxiao: if either has made one, the other only fills it up.
struct GenDun : Power {
  void enemyFell(Fighter& me) override {
    me.doNextFrame([&me, share = b[1] / 100] { wardFor(me, share); });
  }
};

// A straight run lends weight to her blows, until she turns.
struct Tying : Power {
  void putOn(Fighter& me) override { start(me); }
  void update(Fighter& me, double) override {
    // A turn makes her present place the new start and takes the gain away at once.
    if (me.isRight() != tyingR) return start(me);
    // Whole hundreds from the start count, not the way covered. With b[1] at 2 and b[2] at 10, a
    // distance of 350 gives 3 steps and 0.06, while 900 would give 18 and is held at 0.10.
    const double steps = std::floor(std::abs(me.getPositionX() - tyingX) / 100);
    me.eq->tyingSap = std::min(steps * b[1], b[2]) / 100;
  }
  void start(Fighter& me) {
    tyingX = me.getPositionX(), tyingR = me.isRight();
    me.eq->tyingSap = 0;
  }
  float tyingX = 0;
  bool tyingR = true;
};

// --- kills

constexpr const char* kSummoned = "41";

struct Huanling : Power {
  // The model is loaded when the item is put on, so that it needn't wait for the first summons. If
  // the tables lack the enemy or its model, nothing is loaded.
  void putOn(Fighter& me) override {
    const Enemy* row = CfgMgr::getEnemyInfo().find(kSummoned);
    const Character* model = row ? CfgMgr::getCharacter().find(row->model) : nullptr;
    if (model && !model->spine.empty())
      ResourceMgr::loadSpineAsync({{model->spine + ".json", model->spine + ".atlas", {}, {}}}, me, nullptr);
  }
  void takesSoul(Fighter& me, Fighter& dead) override {
    // One who was called himself brings no other, and a[2] limits how many she has at once. The
    // chance comes last, so it is drawn only when a summons is possible.
    if (dead.mCaller || me.callees().size() >= a[2] || !happens(a[1] / 100)) return;
    me.after(0.1, [&me, times = b[1] / 100] {
      Fighter* called = me.callEnemy(kSummoned, {me.getPositionX(), me.getGroundPos()}, 300);
      if (!called) return;
      // His own numbers give way to a share of hers: with b[1] at 50 he has half her greatest
      // life, and starts with all of it.
      Stats &his = called->stats, &hers = me.stats;
      his.mMaxLife = his.mLife = hers.mMaxLife * times;
      his.mDamage = hers.mDamage * times;
      his.mDefense = hers.mDefense * times, his.mDefensePer = hers.mDefensePer * times;
      his.mCrit = hers.mCrit * times, his.mCritPer = hers.mCritPer * times;
    });
  }
};

// A small share may round down to nothing, and then no healing is started.
void heal(Fighter& me, double life) {
  if (life > 0) me.damage.addLife(life);
}
// Measured by the life of the fallen, not hers: 2 percent of an enemy with 1500 gives 30.
struct Xzs : Power {
  void kills(Fighter& me, Fighter& dead) override { heal(me, wholePart(a[1] / 100 * dead.getMaxLife())); }
};
struct Jixing : Power {
  void kills(Fighter& me, Fighter&) override {
    // Each kill gives the buff again and writes its limit and values anew; updateBuffInfo() comes
    // last, when they are all in place.
    HeldBuff& held = give(me, "1030", a[3]);
    held.maxNums = int(a[4]);
    held.values[buff::sap] = a[1] / 100;
    held.values[buff::msp] = a[2] / 100;
    me.updateBuffInfo();
  }
};
// Unlike Xzs, the shares are of her own greatest life and magic, so the enemy's strength doesn't
// matter. addMp() keeps the magic within its maximum.
struct Xx1 : Power {
  void kills(Fighter& me, Fighter&) override {
    heal(me, wholePart(a[1] / 100 * me.getMaxLife()));
    me.addMp(wholePart(a[2] / 100 * me.getMaxMP()));
  }
};
struct Shenghua : Power {
  void kills(Fighter& me, Fighter& dead) override {
    // Ordinary enemies bring nothing.
    if (!dead.isElite() && !dead.isBoss()) return;
    HeldBuff& held = give(me, "2112", a[2]);
    held.maxNums = 5;
    held.values[buff::sap] = a[1] / 100;
    me.updateBuffInfo();
  }
};

// --- combo, gas, the number of enemies

void setNow(Fighter& me, std::string_view buff, buff::Field field, double value) {
  setCarrier(me, buff, field, value);
  me.updateBuffInfo();
}
struct Xl : Power {
  void combo(Fighter& me, int count) override {
    // The limit is applied before the division, so both numbers are percentages: at 1.5 a hit and
    // a limit of 15, twelve hits would make 18 and give 0.15. A count of 0 means that the combo
    // broke, and the buff goes.
    if (count > 0)
      setNow(me, "1014", buff::atp, std::min(count * a[1], a[2]) / 100);
    else
      me.buffs.removeBuff("1014");
  }
};
struct Chanyi : Power {
  void comboStep(Fighter& me, int count) override {
    // Here a[2] limits the finished value and isn't divided by 100. With a[1] at 300, five steps
    // give 5 * 300 / 100 / 30 = 0.5.
    setNow(me, "2031", buff::ms, std::min(count * a[1] / 100 / 30, a[2]));  // some combos never end
  }
};
struct Cy : Power {
  void putOn(Fighter& me) override { me.eq->cy = true; }
};

struct Nuhun : Power {
  // Worked out anew from the gas she has at each change, so the gain also shrinks when gas is
  // spent.
  void gasChanged(Fighter& me, double gas, double) override {
    setNow(me, "2044", buff::sap, a[2] / 100 * stepsOf(gas, a[1]));
  }
};
// The same rule as Nuhun under a buff of its own, so neither overwrites the other.
struct Yingnu : Power {
  void gasChanged(Fighter& me, double gas, double) override {
    setNow(me, "2085", buff::sap, a[2] / 100 * stepsOf(gas, a[1]));
  }
};
struct Shouxi : Power {
  void gasChanged(Fighter& me, double gas, double most) override {
    // With b[1] at 30, gas of 20 out of 100 is below the mark and 30 is not. Above it the buff
    // stays, with a value of 0.
    setNow(me, "2045", buff::jsp, gas / most < b[1] / 100 ? -b[2] / 100 : 0);
  }
};

struct Yuanhua : Power {
  void enemies(Fighter& me, int count) override {
    const bool few = count < a[1];
    // The buff itself remembers the last answer, so work is done only when the number of enemies
    // crosses a[1]. With a[1] at 3, two are few and three are not.
    if (few == (me.buffs.getBuff("1017") != nullptr)) return;
    if (!few) return me.buffs.removeBuff("1017");
    HeldBuff& held = me.buffs.addBuff("1017");
    held.values[buff::jsp] = -a[2] / 100;
    held.values[buff::sap] = a[3] / 100;
    me.updateBuffInfo();
  }
};

// --- buffs that come

struct Chantui : Power {
  bool refuses(const HeldBuff& held) override { return held.values[buff::ds] > 0; }
};
struct Kongling : Power {
  bool refuses(const HeldBuff& held) override { return held.values[buff::kj] > 0; }
};
struct Chadao : Power {
  bool refuses(const HeldBuff& held) override {
    // A loss of speed may be a share or a fixed amount; either is refused.
    return held.values[buff::msp] < 0 || held.values[buff::ms] < 0;
  }
};
struct Guhua : Power {
  void enemyTook(HeldBuff& held) override {
    // Only buffs that leave the enemy helpless last longer; others keep their time.
    if (isHelpless(held.values)) held.prolong(a[1]);
  }
};
// Her attack follows her speed.
struct Zfadd : Power {
  void putOn(Fighter& me) override { me.buffs.addBuff("1015"); }
  // Runs on sums already made, which include what this buff gave before. Only the difference is
  // therefore added, or the old value would count twice. With a speed of 300, a gain of 0.5 and
  // a[1] at 10, the value is 45; if it was 20 before, the sum grows by 25.
  void summed(Fighter& me) override {
    HeldBuff* held = me.buffs.getBuff("1015");
    if (!held) return;
    BuffSum& sum = me.buffs.info;
    const double speed = (me.motion.mXSpeed + sum[buff::ms]) * (1 + sum[buff::msp]);
    const double before = std::exchange(held->values[buff::at], a[1] / 100 * speed);
    sum[buff::at] += held->values[buff::at] - before;
  }
};

// --- skills, magic, food, finds

struct PaysWithLife : Power {
  // Only works out the price and takes nothing, so updateSkillBtn() can ask it for each button.
  Powers::Ranling pay(const Fighter& me, double magic) const {
    if (magic <= me.stats.mMagic) return {true, 0};
    // Both are divisors below; without them lacking magic can't be turned into life.
    if (a[3] <= 0 || me.getMaxMP() <= 0) return {};
    // Each a[3] percent of her greatest magic that is missing costs a[2] percent of her greatest
    // life. With 50 magic of 200 and a cost of 90, 0.2 is missing; at a[3] = 10, a[2] = 5 and a
    // life of 1000 that costs 100.
    const double missing = (magic - me.stats.mMagic) / me.getMaxMP();
    const double life = me.getMaxLife() * a[2] / 100 * (missing / (a[3] / 100));
    if (me.stats.mLife < life) return {};
    return {true, life};
  }
};
struct Sanhua : Power {
  void casts(Fighter& me) override {
    HeldBuff& held = give(me, "1031", a[2]);
    held.maxNums = int(a[3]);
    held.values[buff::sap] = a[1] / 100;
    me.updateBuffInfo();
  }
};
// The gain for skills lasts from the fifth blow until castOver() removes the buff.
struct Five : Power {
  void fifthBlow(Fighter& me) override {
    me.buffs.addBuff("1012").values[buff::skp] = a[1] / 100;
    me.updateBuffInfo();
  }
  void castOver(Fighter& me) override { me.buffs.removeBuff("1012"); }
};
struct Zhongqi : Power {
  void putOn(Fighter& me) override {
    me.buffs.addBuff("1023");
    // Called at once, or the buff would have no value until her magic next changed.
    magicChanged(me);
  }
  void magicChanged(Fighter& me) override {
    // The gain is the share of magic she has, up to a[1] percent: 60 of 200 is 0.3, held at 0.2 if
    // a[1] is 20. The test for a maximum above 0 keeps the division valid.
    if (me.buffs.getBuff("1023") && me.getMaxMP() > 0)
      setCarrier(me, "1023", buff::atp, std::min(me.stats.mMagic / me.getMaxMP(), a[1] / 100));
  }
};
// Has no events of its own; it is worn for its number, which Powers::baihua() reads.
struct Baihua : Power {};
struct Mzg : Power {
  void copper(Fighter& me, double count) override { heal(me, wholePart(b[1] / 100 * count)); }
};
struct Lingyu : Power {
  void putOn(Fighter& me) override { me.eq->lingyu = true; }
  int toldAt = 0;  // the bag's size when she was told that it is full
};
struct Yujianpei : Power {
  void putOn(Fighter& me) override {
    me.eq->yujianpei = true;
    me.buffs.addBuff("2100").values[buff::bjv] = b[1] / 100;
    me.updateBuffInfo();
  }
};
struct Lingjian : Power {
  void flyingSword(Fighter& me) override {
    // Added to what the buff already holds, where the other powers here set their value.
    me.buffs.addBuff("2101").values[buff::sap] += a[1] / 100;
    me.updateBuffInfo();
  }
};
struct Ljian : Power {
  int extraSwords() override { return int(a[1]); }
};

}  // namespace

// The list is static, so the span stays valid after the return. The names are keys and must keep
// their exact spelling, odd ones too. Two of them share Pulse and differ only in the numbers they
// bring.
std::span<const PowerName> eventPowers() {
  static constexpr PowerName all[] = {
      {"hanyueAttack", power<Hanyue>},
      {"bingsiAttack", power<Pulse>},
      {"rumengAttack", power<Rumeng>},
      {"jiaomeiAttack", power<Jiaomei>},
      {"shuaAttack", power<Pulse>},
      {"jiuxiaoAttack", power<Jiuxiao>},
      {"tyingAttack", power<Tying>},
      {"lfAttack", power<Lf>},
      {"qguoAttack", power<Qguo>},
      {"qchengAttack", power<Qcheng>},
      {"yuqueAttack", power<Yuque>},
      {"huanlingAttack", power<Huanling>},
      {"xzsAttack", power<Xzs>},
      {"jixingAttack", power<Jixing>},
      {"xx1Attack", power<Xx1>},
      {"shenghuaAttack", power<Shenghua>},
      {"xlAttack", power<Xl>},
      {"chanyiAttack", power<Chanyi>},
      {"cyAttack", power<Cy>},
      {"nuhunAttack", power<Nuhun>},
      {"yingnuAttack", power<Yingnu>},
      {"shouxiAttack", power<Shouxi>},
      {"yuanhuaAttack", power<Yuanhua>},
      {"genDunAttack", power<GenDun>},
      {"chantuiAttack", power<Chantui>},
      {"konglingAttack", power<Kongling>},
      {"chadaoAttack", power<Chadao>},
      {"guhuaAttack", power<Guhua>},
      {"zfaddAttack", power<Zfadd>},
      {"ranlingAttack", power<PaysWithLife>},
      {"sanhuaAttack", power<Sanhua>},
      {"fiveAttack", power<Five>},
      {"zhongqiAttack", power<Zhongqi>},
      {"baihuaAttack", power<Baihua>},
      {"mzgAttack", power<Mzg>},
      {"lingyuAttack", power<Lingyu>},
      {"yujianpeiAttack", power<Yujianpei>},
      {"lingjianAttck", power<Lingjian>},
      {"ljianAttack", power<Ljian>},
  };
  return all;
}

// Ties the names of buff periods to the powers above. A power with a period() needs its line here
// as well as its name in eventPowers(), or its period() is never reached.
void addPowerPeriods() {
  buffPeriods().add("onLFAttack", periodOf<Lf>);
  buffPeriods().add("onBurning", periodOf<Yuque>);
  buffPeriods().add("onQingguo", periodOf<Qguo>);
  buffPeriods().add("onQingcheng", periodOf<Qcheng>);
  addGuards();
}

namespace Powers {

// Without the power her magic alone decides, and magic equal to the cost is enough; with it, pay()
// may ask for life instead.
Ranling checkRanling(const CharacterBase& role, double magic) {
  const auto* worn = wornPower<PaysWithLife>(role);
  return worn ? worn->pay(role, magic) : Ranling{role.stats.mMagic >= magic, 0};
}
bool hasRanling(const CharacterBase& role) { return wornPower<PaysWithLife>(role); }

// Gives 0 when it isn't worn, so that addHP() multiplies by 1; with a[1] at 20 it multiplies by
// 1.2.
double baihua(const CharacterBase& role) {
  const auto* worn = wornPower<Baihua>(role);
  return worn ? worn->a[1] / 100 : 0;
}

// Without the power the answer is yes each time. With it she is told once for each size of the
// bag: the exchange stores the present size and hands back the one last told, so the answer is yes
// again only after the size has changed.
bool tellsFullBag(CharacterBase& role) {
  auto* worn = wornPower<Lingyu>(role);
  if (!worn) return true;
  return std::exchange(worn->toldAt, PackageDataManager::getMax()) != PackageDataManager::getMax();
}

}  // namespace Powers
}  // namespace game
