// What a hit costs, to the digit, and what else follows from it.
#include "game/player/competition.h"
#include "tests/battle/onfield.h"

using namespace game;

namespace {

// The two buff sums are references into the fighters themselves, so what a setup writes there is
// what the formula reads. They are bound from a and b, which therefore have to be declared before
// them.
struct Duel {
  CharacterBase &a, &b;  // who strikes, who is struck
  SkillRecord& s;
  BuffSum &his = a.buffs.info, &own = b.buffs.info;
};
using Setup = std::function<void(Duel d)>;

struct Hit {
  const char* what;
  Setup set;
  double life;  // at the middle of the spread
  HurtType type = HURT_NORMAL;
  Restriction restriction = RESTRICT_NONE;
};

struct Thrown {
  const char* what;
  Setup set;
  HurtLevel level;
};

// Adds up the changes it is told of, so a loss and the heals that make up for it leave 0.
struct Bars : engine::Node, Hud {
  void updateFriendHpView(CharacterBase&, double change) override { partner += change; }
  void updateBossHpView(CharacterBase&, double change) override { boss += change; }
  double partner = 0, boss = 0;
};

}  // namespace

class DamageTest : public OnField {};

TEST_F(DamageTest, FollowsTheFormula) {
  // The first pair is the element and level that the attacker strikes with, the second pair what
  // the struck one defends with.
  const auto elements = [](int attr, int attrlv, int dttr, int dttlv) {
    return [=](Duel d) {
      d.a.stats.mAttr = attr, d.a.stats.mAttrLv = attrlv;
      d.b.stats.mDttr = dttr, d.b.stats.mDttrLv = dttlv;
    };
  };
  // Each case starts from a blow that costs 100. Defence: 100 * 1.5 * 0.8 = 120. Attack: the flat
  // 20 goes in before the share, (100 + 20) * 1.5 = 180. Block: the share raises what is blocked,
  // 30 * 1.5 = 45, which leaves 55. Ailing: (100 + 10) * 1.5 = 165. The fixed part is added after
  // the share, 100 * 0.5 + 7 = 57. The two distance cases set the other distance's buff to 3, so
  // that a mix-up would show.
  const Hit hits[] = {
      {"defence is a share", [](Duel d) { d.s.per = 1.5, d.b.stats.mHurtAdd = -0.2; }, 120},
      {"attack", [](Duel d) { d.his[buff::at] = 20, d.his[buff::atp] = 0.5; }, 180},
      {"a skill's share", [](Duel d) { d.s.kind = 1, d.his[buff::skp] = 0.3; }, 130},
      {"no skill's share", [](Duel d) { d.s.kind = 2, d.his[buff::skp] = 0.3; }, 100},
      {"block", [](Duel d) { d.own[buff::gdper] = 1, d.own[buff::gd] = 30, d.own[buff::gdp] = 0.5; }, 55},
      {"block of it all", [](Duel d) { d.own[buff::gdper] = 1, d.own[buff::gd] = 900; }, 1},
      {"equal elements", elements(2, 5, 2, 1), 100},
      {"ice beats fire", elements(1, 3, 2, 5), 120, HURT_NORMAL, RESTRICT_ATTACKER},
      {"thunder beats ice", elements(3, 5, 1, 5), 130, HURT_NORMAL, RESTRICT_ATTACKER},
      {"fire yields to ice", elements(2, 5, 1, 2), 92, HURT_NORMAL, RESTRICT_DEFENDER},
      {"none against an element", elements(0, 1, 3, 5), 50, HURT_NORMAL, RESTRICT_DEFENDER},
      {"an element against none", elements(2, 4, 0, 1), 140, HURT_NORMAL, RESTRICT_ATTACKER},
      {"critical",
       [](Duel d) {
         // Half of the chance is the fighter's own and half comes from a buff, which makes it
         // certain. In the same way 1.5 and 0.5 make a factor of 2, hence 200.
         d.s.crit = true, d.a.stats.mCrit = 1.5, d.a.stats.mCritPer = 0.5, d.his[buff::bjv] = 0.5,
         d.his[buff::bjp] = 0.5;
       },
       200, HURT_CRITICAL},
      {"fierce", [](Duel d) { d.s.crit = true, d.a.stats.mCrit = 1.5, d.a.stats.fierceRate = 1; }, 250,
       HURT_CRITICAL},
      {"never critical", [](Duel d) { d.a.stats.mCrit = 2, d.a.stats.mCritPer = 1; }, 100},
      {"surely critical",
       [](Duel d) {
         // No chance is set in this case; the flag on what he wears makes the blow critical by
         // itself.
         d.s.crit = true, d.a.stats.mCrit = 2, d.a.eq = std::make_unique<Worn>(), d.a.eq->qinglingBJ = true;
       },
       200, HURT_CRITICAL},
      {"additions and factors",
       [](Duel d) {
         // The two shares multiply. Added up they would give 115 * 1.3 = 149.5, short of the 151
         // expected here.
         d.his[buff::sa] = 10, d.own[buff::js] = 5, d.his[buff::sap] = 0.1, d.own[buff::jsp] = 0.2;
       },
       151},
      {"from afar", [](Duel d) { d.s.far = true, d.own[buff::ycjsp] = 0.5, d.own[buff::jzjsp] = 3; }, 150},
      {"from near", [](Duel d) { d.own[buff::ycjsp] = 3, d.own[buff::jzjsp] = 0.25; }, 125},
      {"whom something ails",
       [](Duel d) { d.own[buff::sm] = 1, d.his[buff::ycv] = 10, d.his[buff::ycp] = 0.5; }, 165},
      {"whom nothing ails", [](Duel d) { d.his[buff::ycv] = 10, d.his[buff::ycp] = 0.5; }, 100},
      {"a chance to take more", [](Duel d) { d.own[buff::jsRate] = 1, d.own[buff::jsRateValue] = 0.5; }, 150},
      {"a straight run", [](Duel d) { d.a.eq = std::make_unique<Worn>(), d.a.eq->tyingSap = 0.2; }, 120},
      {"the flat part comes last", [](Duel d) { d.s.fixed = 7, d.b.stats.mHurtAdd = -0.5; }, 57},
      {"at least 1", [](Duel d) { d.b.stats.mHurtAdd = -4; }, 1},
  };
  for (const Hit& hit : hits) {
    SCOPED_TRACE(hit.what);
    CharacterBase &a = hero(), &b = enemy();
    SkillRecord skill;
    skill.per = 1;
    hit.set({a, b, skill});
    // Counts the chances that this case draws for, and therefore has to come after the setup. A
    // chance of 0 isn't drawn, and the two critical ones need a skill that can be critical at all.
    // "block" makes 1, "attack" makes 0. The number goes to load together with 0.5, the middle of
    // the spread.
    const int draws = (b.buffInfo()[buff::gdper] > 0) + (skill.crit && a.stats.fierceRate > 0) +
                      (skill.crit && a.getCritPer() > 0) + (b.buffInfo()[buff::jsRate] > 0);
    load(0.5, draws);
    const HurtLife hurt = getHurtLife(a, b, skill, skill.per);
    EXPECT_EQ(hurt.life, hit.life);
    EXPECT_EQ(hurt.type, hit.type);
    EXPECT_EQ(hurt.restriction, hit.restriction);
  }
}

TEST_F(DamageTest, SpreadsByATenth) {
  CharacterBase &a = hero(), &b = enemy();
  // The lowest draw takes a tenth off: 100 * 1.2 * 0.9 = 108.
  load(0);
  EXPECT_EQ(getHurtLife(a, b, *blow(), 1.2).life, 108);
  // Nearly the highest draw: 120 * (0.9 + 0.2 * 0.9997) is just below 132, and the fraction is
  // dropped instead of rounded, which leaves 131.
  load(0.9997);
  EXPECT_EQ(getHurtLife(a, b, *blow(), 1.2).life, 131);
}

TEST_F(DamageTest, ThrowsAsHardAsHisStateAllows) {
  // Puts a fighter in the middle of a blow of his own. A failed assertion leaves this lambda only,
  // and the case goes on.
  const auto attacks = [](CharacterBase& c) {
    SkillRef skill = blow();
    skill->ani = "gongji_1";
    c.states.doAttack(skill, nullptr);
    ASSERT_TRUE(c.states.is(State::attacking));
  };
  // Each case starts from a blow that interrupts and is sure to throw. Type 2 withstands both
  // while he strikes, unless jt is set on the attacker or the blow has isqte. Striking gives a
  // common fighter no such cover.
  const Thrown cases[] = {
      {"no interruption", [](Duel d) { d.s.interrupt = false; }, HURT_LEVEL_NONE},
      {"interruption", [](Duel d) { d.s.flyrate = 0; }, HURT_LEVEL_INTERRUPT},
      {"a throw", [](Duel) {}, HURT_LEVEL_HITFLY},
      {"steadfast", [](Duel d) { d.own[buff::spa] = 1; }, HURT_LEVEL_NONE},
      {"stunned", [](Duel d) { d.own[buff::xy] = 1; }, HURT_LEVEL_NONE},
      {"frozen", [](Duel d) { d.own[buff::dj] = 1; }, HURT_LEVEL_INTERRUPT},
      {"a common one strikes", [=](Duel d) { attacks(d.b); }, HURT_LEVEL_HITFLY},
      {"an elite strikes", [=](Duel d) { d.b.data.type = 2, attacks(d.b); }, HURT_LEVEL_NONE},
      {"an elite strikes and is broken into",
       [=](Duel d) { d.b.data.type = 2, attacks(d.b), d.his[buff::jt] = 1; }, HURT_LEVEL_HITFLY},
      {"an elite strikes, no throw", [=](Duel d) { d.b.data.type = 2, attacks(d.b), d.s.flyrate = 0; },
       HURT_LEVEL_NONE},
      {"the ultimate stops an elite",
       [=](Duel d) { d.b.data.type = 2, attacks(d.b), d.s.flyrate = 0, d.s.isqte = true; },
       HURT_LEVEL_INTERRUPT},
  };
  for (const Thrown& c : cases) {
    SCOPED_TRACE(c.what);
    CharacterBase &a = hero(), &b = enemy();
    SkillRecord skill;
    skill.interrupt = true;
    skill.flyrate = 1;
    c.set({a, b, skill});
    EXPECT_EQ(getHurtLevel(a, b, skill, true), c.level);
  }
  CharacterBase& boss = add(row("14001"), CAMP_ENEMY);
  // Type 3 comes off one level lower although he isn't striking: an interruption does nothing to
  // him, a throw merely interrupts, and he flies only if the blow has isqte as well.
  boss.data.type = 3;
  SkillRecord skill;
  skill.interrupt = true;
  EXPECT_EQ(getHurtLevel(hero(), boss, skill, true), HURT_LEVEL_NONE);
  skill.flyrate = 1;
  EXPECT_EQ(getHurtLevel(hero(), boss, skill, true), HURT_LEVEL_INTERRUPT);
  skill.isqte = true;
  EXPECT_EQ(getHurtLevel(hero(), boss, skill, true), HURT_LEVEL_HITFLY);
}

TEST_F(DamageTest, TwoFightersLoseWhatTheFormulaSays) {
  CharacterBase &a = hero(), &b = enemy();
  a.stats.mSuckBlood = 0.29;  // 29 of 100, whatever the rounding says
  // Leaves room above, so that the life he sucks can be seen to arrive.
  a.stats.mLife = 5000;
  b.stats.mHurtBack = 0.1;
  load(0.5);
  SkillRef skill = blow();
  skill->kind = 2;
  b.doHurtEx(a, skill, false, true);
  EXPECT_EQ(b.stats.mLife, 9900);
  // He sucks 29 of the 100 dealt, and a tenth of the same 100 comes back at him, which makes 5019.
  EXPECT_EQ(a.stats.mLife, 5000 + 29 - 10);
  skill->kind = 1;  // of the player's blows only those of kind 2 come back
  load(0.5);
  b.doHurtEx(a, skill, false, true);
  EXPECT_EQ(a.stats.mLife, 5019 + 29);
  // Two blows of 100. The 10 that came back at the hero are not part of it.
  EXPECT_EQ(ground->hurtTotal, 200);

  load(0.5);
  a.doHurtEx(b, blow(), false, false);
  EXPECT_EQ(a.stats.mLife, 5048 - 100);
  // The 10 that came back earlier and the 100 of this blow. The life sucked in between takes
  // nothing off the count.
  EXPECT_EQ(a.damage.getDecreaseHpCount(), 110);
}

TEST_F(DamageTest, MagicPaysItsShareAndLifeTheRest) {
  struct Mage : CharacterBase {
    using CharacterBase::CharacterBase;
    void addMp(double change) override { stats.mMagic += change; }
  };
  Mage& b = ground->add<Mage>(Placement{.camp = CAMP_ENEMY, .isWood = true}, row());
  // Half of each 100 is asked of magic. The first time it holds 30 of the 50 wanted, so life pays
  // 70 and stands at 9930. After that it is empty, and life pays the whole 100, down to 9830.
  b.buffs.info[buff::h2mp] = 0.5;
  b.stats.mMagic = 30;
  for (const double life : {9930, 9830}) {
    load(0.5);
    b.doHurtEx(hero(), blow(), false, true);
    EXPECT_EQ(b.stats.mLife, life);
    EXPECT_EQ(b.stats.mMagic, 0);
  }
}

TEST_F(DamageTest, WhoIsInTheAirBouncesAndLands) {
  CharacterBase &a = hero(), &b = enemy();
  SkillRef skill = blow();
  skill->interrupt = true;
  skill->flyrate = 1;
  skill->flyx = 320, skill->flyy = 1000;
  b.doHurtEx(a, skill, true, true);
  EXPECT_TRUE(b.states.is(State::hurting));
  EXPECT_FALSE(b.isRight());  // looks at whoever struck
  run(0.2);
  EXPECT_GT(b.getPositionY(), 170);
  EXPECT_GT(b.getPositionX(), 420);
  b.doHurtEx(a, skill, false, true);  // interrupts him, were he on the ground
  EXPECT_EQ(b.motion.vg0, 16);
  // Long enough for the bounce, the fall and getting up again, so he must be exactly on his line
  // and idle.
  run(4);
  EXPECT_EQ(b.getPositionY(), 100);
  EXPECT_TRUE(b.states.is(State::idle));
}

TEST_F(DamageTest, AStrokeKillsEvenWhoCantBeHurt) {
  CharacterBase &a = hero(), &b = enemy();
  a.mStandAttackList.assign(5, blow());
  // An ordinary blow can't hurt him in this state; the stroke has to kill him all the same, and
  // from full life.
  b.setActive(false);
  b.damage.quickHurt();
  EXPECT_TRUE(b.isDead());
  EXPECT_EQ(ground->kills, 1);
}

TEST_F(DamageTest, OnlyWhatHeHadIsLost) {
  CharacterBase &a = hero(), &b = enemy();
  a.stats.mLife = 30;
  a.doHurtEx(b, blow(), false, false);
  EXPECT_TRUE(a.isDead());
  // The blow was worth 100, but he had 30, and no more than that is counted.
  EXPECT_EQ(a.damage.getDecreaseHpCount(), 30);
}

TEST_F(DamageTest, TheBarsRiseByWhatAHealGave) {
  Bars& bars = ground->add<Bars>();
  // Has to be in place before the first loss, or the sum would miss the 100 that the heals make up
  // for.
  useHud(&bars);
  CharacterBase& partner = add(row(), CAMP_FRIEND);
  partner.damage.subtractLife(100);
  // From 9900 the first 70 lead to 9970, and of the second only 30 fit below 10000. The bar hears
  // of -100, 70 and 30, which make 0; had it heard of 70 twice, it would stand at 40.
  for (int i = 0; i < 2; ++i) partner.damage.addLife(70);
  EXPECT_EQ(partner.stats.mLife, 10000);
  EXPECT_EQ(bars.partner, 0);
  EXPECT_EQ(bars.boss, 0);
}

TEST_F(DamageTest, InTheFinalChallengeABossLosesNothingAtFirst) {
  Enemy data = row("14001");
  data.type = 3;
  CharacterBase &a = hero(), &boss = add(data, CAMP_ENEMY);
  ground->mBattleType = BattleType::Arena;
  GameDataMgr::setCompetitionMode(3);
  // Both blows add 100 to the score, but only the second, with damage counted, takes life: 10000
  // stays for the first pass and 9900 follows.
  for (const bool counts : {false, true}) {
    GameDataMgr::setCalcDamage(counts);
    load(0.5);
    boss.doHurtEx(a, blow(), false, true);
    EXPECT_EQ(boss.stats.mLife, counts ? 9900 : 10000);
    EXPECT_EQ(GameDataMgr::getCompetitionScore(), counts ? 200 : 100);
  }
}
