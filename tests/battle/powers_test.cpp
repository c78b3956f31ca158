// The powers of worn equipment: what each makes of a hit, a kill, a second or a cast.
#include "game/battle/role/powers.h"

#include <set>
#include <sstream>

#include "game/battle/role/eqskill.h"
#include "game/player/offers.h"
#include "tests/battle/heroine.h"
#include "tools/content/functions.h"

using namespace game;

class PowersTest : public RoleTest {
 protected:
  void SetUp() override {
    RoleTest::SetUp();
    if (IsSkipped()) return;
    // Without this the powers of her weapon would mix with those a test puts on, and the expected
    // numbers would not hold.
    role->eq = nullptr;  // what the weapon brings
    enemy = &foe(500);
  }
  // Adds one power with its two rows of numbers. Places left out are zero.
  void wear(const char* name, std::array<double, 5> a, std::array<double, 5> b = {}) {
    Powers::putOn(*role, name, a, b);
  }
  // Calls the powers' part of a hit directly, without doHurtEx, and then brings the buff sums of
  // both up to date, so that a test can read them at once.
  void hit(CharacterBase& attacker, CharacterBase& hurt, int skill = 1001) {
    EQSkill::hurtFun(attacker, hurt, *SkillBook::loadSkill(skill));
    attacker.updateBuffInfoIfNeeded();
    hurt.updateBuffInfoIfNeeded();
  }
  CharacterBase* enemy = nullptr;
};

TEST_F(PowersTest, EquipmentCanNameEachAndNoOther) {
  std::set<std::string> listed;
  std::istringstream in{std::string(content::functionNames().at("equipment skill"))};
  for (std::string name; in >> name;) listed.insert(name);
  const std::vector<std::string> names = powerNames();
  EXPECT_EQ(std::set<std::string>(names.begin(), names.end()), listed);
  // A set swallows doubles, so the sizes are compared too: a power named twice would pass the
  // check above but not this one.
  EXPECT_EQ(names.size(), listed.size());
}

// She has half of her life, he a quarter of his; she stands at his back, 100 away.
TEST_F(PowersTest, ABlowCountsWithWhatItFinds) {
  // The numbers differ so that reading the wrong place shows. A 20 read as percent gives 0.2,
  // while qianhuanAttack adds 20 but is held to its limit of 7. Both rows are alike, so it makes
  // no difference here which of them a power reads.
  constexpr std::array<double, 5> k = {0, 20, 3, 7, 5};
  const struct {
    const char* name;
    // 'r' for her, 'e' for him: the one whose buffs are read after the hit. A value of 0 says that
    // the power must stay silent here, as zjjaddAttack does with skill 1001 but not with 1005.
    char whose;
    buff::Field field;
    double value;
    int skill = 1001;
  } strikes[] = {
      {"qianhuanAttack", 'e', buff::js, 7},
      {"zhengqiAttack", 'e', buff::jsp, 0.2},
      {"zhipiAttack", 'r', buff::at, 3},
      {"xishaAttack", 'r', buff::atp, 0.2},
      {"longdanAttack", 'r', buff::sap, 0},
      {"zzyyAttack", 'r', buff::sap, 0.09},
      {"bszhanyiAttack", 'r', buff::sap, 0.06},
      {"xx11Attack", 'r', buff::sap, 0},
      {"xx7Attack", 'e', buff::msp, -0.2},
      {"meihuoAttack", 'e', buff::atp, -0.2},
      {"shengnuAttack", 'r', buff::sap, 0.06},
      {"guanggunAttack", 'r', buff::sap, 0.2},
      {"mieAttack", 'r', buff::sap, 0},
      {"ldssAttack", 'e', buff::jsp, 0},
      {"snsqAttack", 'r', buff::sap, 0.2},
      {"zjjaddAttack", 'r', buff::sap, 0},
      {"zjjaddAttack", 'r', buff::sap, 0.2, 1005},
      {"zzjSkillAttack", 'r', buff::skp, 0.2, 3004},
      {"huashangAttack", 'r', buff::sap, 0},
      {"touxiAttack", 'r', buff::bjp, 0},
      {"zhongqiAttack", 'r', buff::atp, 0.2},
  };
  enemy->setRight(true);
  enemy->stats.mLife = enemy->getMaxLife() / 4;
  for (const auto& c : strikes) {
    SCOPED_TRACE(c.name);
    role->eq = nullptr;
    role->buffs.clearAllBuff(), enemy->buffs.clearAllBuff();
    role->stats.mLife = role->getMaxLife() / 2;
    // She may have a share of her own in this field, so only the growth counts. His buffs have
    // just been cleared, and his value is taken whole.
    const double before = role->buffInfo()[c.field];
    wear(c.name, k, k);
    hit(*role, *enemy, c.skill);
    const bool hers = c.whose == 'r';
    EXPECT_NEAR((hers ? *role : *enemy).buffInfo()[c.field] - (hers ? before : 0), c.value, 1e-9);
  }

  const struct {
    const char* name;
    buff::Field field;
    double value;
  } struck[] = {{"dpoAttack", buff::jsp, -0.03},
                {"shixueAttack", buff::atp, 0.06},
                {"youlingAttack", buff::jsp, -0.06},
                {"xx12Attack", buff::msp, 0}};
  for (const auto& c : struck) {
    SCOPED_TRACE(c.name);
    role->eq = nullptr;
    role->buffs.clearAllBuff();
    role->stats.mLife = role->getMaxLife() / 2;
    wear(c.name, k, k);
    hit(*enemy, *role);
    EXPECT_NEAR(role->buffInfo()[c.field], c.value, 1e-9);
  }
}

TEST_F(PowersTest, HitsThatKeepComingCostMore) {
  // 10 more with each hit, for 3 seconds, up to 25. Hits 2 seconds apart renew the time, so it
  // runs out only in the 1.1 seconds after the loop, 3.1 after the last hit.
  wear("qianhuanAttack", {0, 10, 3, 25});
  for (const double more : {10, 20, 25, 25}) {
    hit(*role, *enemy);
    EXPECT_EQ(enemy->buffInfo()[buff::js], more);
    run(2);
  }
  run(1.1);
  EXPECT_EQ(enemy->buffInfo()[buff::js], 0);
}

TEST_F(PowersTest, ChancesAreDrawnBelowTheirNumber) {
  // A number of 1 must never succeed and 101 must always do so; the 500 tries make a rare success
  // show itself.
  wear("jianguAttack", {0, 1});
  for (int i = 0; i < 500; i++) EXPECT_FALSE(EQSkill::isJiangu(*enemy, *role));
  wear("jianguAttack", {0, 101});  // the later item's numbers hold
  EXPECT_TRUE(EQSkill::isJiangu(*enemy, *role));
}

TEST_F(PowersTest, DeathIsTurnedAwayOnceAndThenAfterAWhile) {
  wear("wanranAttack", {0, 30});
  wear("guhunAttack", {}, {0, 10, 50});
  EXPECT_NEAR(role->buffInfo()[buff::jsp], -0.1, 1e-9);
  const SkillRef blow = SkillBook::loadSkill(1001);
  blow->fixed = 1e9;
  const auto strike = [&] {
    // A rescue may leave her invincible for a while, and the next strike would then prove nothing.
    role->status.closeInvincible();
    role->doHurtEx(*enemy, blow, false, true);
  };
  strike();
  EXPECT_EQ(role->stats.mLife, 1);
  // wanranAttack rests for 30 seconds after the first strike, so guhunAttack steps in and adds
  // half of her full life to the 1 she had. It does so once only, which is why the fourth strike
  // kills.
  strike();
  EXPECT_EQ(role->stats.mLife, 1 + std::floor(role->getMaxLife() / 2));
  engine::clock().advance(31);
  strike();
  EXPECT_EQ(role->stats.mLife, 1);
  strike();
  EXPECT_TRUE(role->stats.mLife <= 0);
}

TEST_F(PowersTest, WhoIsSavedFromAWoundBleedsNoMore) {
  wear("wanranAttack", {0, 30});
  role->stats.mLife = 10;
  role->status.bleed(4, 50);
  run(5);
  // The rescue must also end the wound. Another 50 from it would kill her, since the power rests
  // for 30 seconds.
  EXPECT_EQ(role->stats.mLife, 1);
}

TEST_F(PowersTest, WhoIsSavedDoesNotFallByThePriceOfHerOwnBlow) {
  wear("wanranAttack", {0, 30});
  wear("nxAttack", {}, {0, 1});
  role->damage.subtractLife(role->stats.mLife);
  // The price of nxAttack falls due while the rescue still protects her, so the 1 stays. Once that
  // protection is closed, the same blow kills her.
  hit(*role, *enemy);
  EXPECT_EQ(role->stats.mLife, 1);
  role->status.closeInvincible();
  hit(*role, *enemy);
  EXPECT_TRUE(role->isDead());
}

TEST_F(PowersTest, AGuardStopsAHitAndGathersInPeace) {
  wear("shouhuAttack", {0, 2, 1, 2});
  run(2.1);
  EXPECT_EQ(role->eq->shouhuCur, 1);
  OfferManager::pushConditon(1020);
  const double life = role->stats.mLife;
  role->doHurtEx(*enemy, SkillBook::loadSkill(1001), false, true);
  EXPECT_EQ(role->stats.mLife, life);
  EXPECT_FALSE(OfferManager::isFail(1020)) << "she has no wound";
  EXPECT_EQ(role->eq->shouhuCur, 0);
  // Four hits 1.5 seconds apart: 6 seconds in all, but never the 2 in a row that a new guard
  // takes.
  for (int i = 0; i < 4; i++) {  // a hit that lands begins anew
    hit(*enemy, *role);
    run(1.5);
  }
  EXPECT_EQ(role->eq->shouhuCur, 0);
}

TEST_F(PowersTest, KillsStackUpWhileTheyLast) {
  // 5 percent a kill, at most 3 times, for 4 seconds. Kills 3 seconds apart keep it alive, and 4.1
  // seconds after the last it is gone.
  wear("jixingAttack", {0, 5, 10, 4, 3});
  for (const double share : {0.05, 0.1, 0.15, 0.15}) {
    EQSkill::killed(*role, *enemy);
    EXPECT_NEAR(role->buffInfo()[buff::sap], share, 1e-9);
    run(3);
  }
  run(1.1);
  EXPECT_EQ(role->buffInfo()[buff::sap], 0);
}

TEST_F(PowersTest, WhatSheIsImmuneToNeverComes) {
  CfgMgr::install("buff.txt", R"({"1000": {"data": [{}]}, "slow": {"data": [{"cts": ["18*-0.5"]}]},
                                  "stun": {"type": 1, "totalTime": 1, "data": [{"cts": ["55*1"]}]}})");
  wear("chadaoAttack", {});
  role->buffs.addBuff("slow");
  EXPECT_EQ(role->buffInfo()[buff::msp], 0);
  wear("guhuaAttack", {0, 2});
  // Once, and also when who stuns says how long.
  for (int i = 0; i < 2; i++) enemy->buffs.addBuff("stun").last(1.5);
  role->buffs.addBuff("stun");
  run(1.1);
  EXPECT_FALSE(role->buffs.getBuff("stun"));
  // His stun was set to 1.5 seconds and guhuaAttack adds 2, which makes 3.5. After 3.4 it still
  // holds, after 3.6 it does not; an addition made twice would last until 5.5. Her own stun keeps
  // its 1 second.
  run(2.3);
  EXPECT_TRUE(enemy->buffs.getBuff("stun"));
  run(0.2);
  EXPECT_FALSE(enemy->buffs.getBuff("stun"));
}

TEST_F(PowersTest, AStraightRunLendsWeightUntilSheTurns) {
  wear("tyingAttack", {}, {0, 2, 10});
  const float start = role->getPositionX();
  for (const auto& [run, share] : {std::pair{250.f, 0.04}, {600.f, 0.1}}) {
    // Both distances count from the same start, as she has not turned: 250 earns two shares of 2
    // percent, and 600 reaches the limit of 10.
    role->putAt({start + run, 100});
    EQSkill::update(*role, 0.01);
    EXPECT_NEAR(role->eq->tyingSap, share, 1e-9);
  }
  role->setRight(!role->isRight());
  EQSkill::update(*role, 0.01);
  EXPECT_EQ(role->eq->tyingSap, 0);
}

TEST_F(PowersTest, LifePaysForMagicThatIsMissing) {
  wear("ranlingAttack", {0, 0, 10, 10});
  role->stats.mMagic = 0;
  // The power trades 10 percent of life for 10 percent of magic, so a missing twentieth of the one
  // costs a twentieth of the other.
  const double magic = role->getMaxMP() / 20, price = role->getMaxLife() / 20;
  EXPECT_TRUE(Powers::checkRanling(*role, magic).can);
  EXPECT_NEAR(Powers::checkRanling(*role, magic).life, price, 1e-6);
  role->stats.mLife = price - 1;
  EXPECT_FALSE(Powers::checkRanling(*role, magic).can);
  wear("ranlingAttack", {0, 0, 10, 0});  // no division by a step of nothing
  EXPECT_FALSE(Powers::checkRanling(*role, magic).can);
}

TEST_F(PowersTest, AWardIsFullAgainWithEachOneThatFalls) {
  wear("genDunAttack", {}, {0, 20});
  EQSkill::checkGenDun(*role);
  run(0.1);
  ASSERT_TRUE(role->mDun);
  const double full = role->mDun->getHP();
  EXPECT_NEAR(full, role->getMaxLife() / 5, 1e-6);
  role->mDun->subHP(5);
  // A second call fills the ward up and does not add another 20 percent of her life on top.
  EQSkill::checkGenDun(*role);
  run(0.1);
  EXPECT_EQ(role->mDun->getHP(), full);
}
