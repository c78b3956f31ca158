// What buffs show and do by name.
#include <iterator>
#include <sstream>

#include "engine/draw/sprite.h"
#include "game/battle/role/buffview.h"
#include "game/battle/role/eqskill.h"
#include "game/battle/role/rolebuilder.h"
#include "game/battle/skill/spawn.h"
#include "tests/battle/onfield.h"
#include "tools/content/functions.h"

namespace game {
namespace {

// Adds the game's own roles to the field and works with real effects and periods, partly through
// tables made for the test.
class BuffEffectTest : public OnField {
 protected:
  void SetUp() override {
    OnField::SetUp();
    if (IsSkipped()) return;
    addRoles();
  }
  // The number of living nodes, compared before and after a buff, shows whether a look was added
  // twice or left behind.
  static int nodes() { return engine::director().nodes(); }
};

// The builder lets tables name what it lists: all of that must be there.
TEST_F(BuffEffectTest, WhateverTablesMayNameIsThere) {
  // A family's names stand in one text with white space between them, which the stream iterator
  // cuts up.
  const auto listed = [](const char* family) {
    std::istringstream in{std::string(content::functionNames().at(family))};
    return std::vector<std::string>(std::istream_iterator<std::string>(in), {});
  };
  for (const std::string& name : listed("buff effect")) EXPECT_TRUE(buffEffects().find(name)) << name;
  for (const std::string& name : listed("buff period")) EXPECT_TRUE(buffPeriods().find(name)) << name;
  for (const std::string& name : listed("decision")) EXPECT_TRUE(decisions().find(name)) << name;
}

// However many buffs call for a look, it is there once; and it ends with the last of them, also when its
// owner leaves the field.
TEST_F(BuffEffectTest, EveryLookEndsWithItsLastBuff) {
  for (const std::string& name : buffEffects().names()) {
    SCOPED_TRACE(name);
    // Both buffs name the effect under test: 7 for 2 s and 8 for 1 s. The table is replaced for
    // each name.
    ASSERT_TRUE(CfgMgr::install("buff.txt", R"({"1000":{"data":[{}]},"7":{"type":1,"totalTime":2,"skfun":")" +
                                                name +
                                                R"(","data":[{}]},"8":{"type":1,"totalTime":1,"skfun":")" +
                                                name + R"(","data":[{}]}})"));
    CharacterBase& c = hero();
    CharacterBase& other = enemy();
    // Lets the fighters finish appearing, so that nodes and looks from that don't get into the
    // numbers to compare with.
    run(1.5);
    const int before = nodes();
    const engine::Effect plain = c.look.mAni->effect();
    c.buffs.addBuff("7");
    const int shown = nodes();
    c.buffs.addBuff("8");
    EXPECT_EQ(nodes(), shown);
    // After 1.5 s buff 8 is over and 7 is not, so the shared look has to stay. 2 s later both are
    // over.
    run(1.5);
    EXPECT_EQ(nodes(), shown);
    run(2);
    EXPECT_LE(nodes(), before + 1);  // the looks' own node stays
    EXPECT_EQ(c.look.mAni->effect(), plain);
    EXPECT_EQ(c.look.mAni->opacity(), 255);
    EXPECT_TRUE(c.status.isCanMove());
    EXPECT_TRUE(c.states.is(State::idle));

    // Now the owner leaves while the buff is running. A look that hung on the ground instead of on
    // him would remain among its children; the empty ground also serves the next name.
    c.buffs.addBuff("7");
    c.removeFromParent();
    other.removeFromParent();
    run(0.1);
    EXPECT_EQ(ground->children().size(), 0u);
  }
}

TEST_F(BuffEffectTest, IceStaysWhenStoneEnds) {
  CharacterBase& c = enemy();  // who is only appearing
  c.buffs.addBuff("2010").last(3);
  c.buffs.addBuff("2017").last(1);
  // Stone hides the ice while both last. Its end at 1 s must bring back the ice, which has 3 s,
  // and not the plain look.
  run(0.6);
  EXPECT_EQ(c.look.mAni->effect().kind, engine::Effect::Kind::Grey);
  run(1);
  EXPECT_EQ(c.look.mAni->effect().kind, engine::Effect::Kind::Ice);
}

TEST_F(BuffEffectTest, IceAndStoneHoldHimStill) {
  for (const char* id : {"2010", "2017"}) {
    CharacterBase &c = enemy(), &role = hero();
    // He has to have appeared before he can attack.
    run(1);
    const double pace = c.look.mAni->timeScale();
    ASSERT_TRUE(c.states.doAttack(SkillBook::loadSkill(1200101), &role)) << id;
    ASSERT_TRUE(c.states.is(State::attacking));
    c.buffs.addBuff(id).last(2);
    // Checked before any time has passed: the buff itself breaks the cast off.
    EXPECT_FALSE(c.states.is(State::attacking));  // the blow doesn't come
    // A blow during the hold must not set his animation going again; it is still at 0 a second
    // later.
    c.doHurtEx(role, blow(), false, true);
    run(1);
    EXPECT_EQ(c.look.mAni->timeScale(), 0);
    // 2.1 s after the buff of 2 s he has his old pace, and a second later he rests.
    run(1.1);
    EXPECT_EQ(c.look.mAni->timeScale(), pace);
    run(1);
    EXPECT_TRUE(c.states.is(State::idle));
    c.removeFromParent();
    role.removeFromParent();
  }
}

TEST_F(BuffEffectTest, PeriodsWorkOnWhomTheyShould) {
  // She stands at 500: near and behind are 100 away on either side, far is 700 away and out of
  // every reach below.
  CharacterBase& role = hero(500);
  CharacterBase& near = enemy(600);
  CharacterBase& far = enemy(1200);
  CharacterBase& behind = enemy(400);
  for (CharacterBase* c : {&near, &far, &behind}) ground->enemys.push_back(c);
  // Turned towards her, as some of the periods ask which way he looks.
  near.setRight(false);
  Powers::putOn(role, "lfAttack", {0, 200, 50}, {});
  Powers::putOn(role, "yuqueAttack", {}, {0, 7});
  Powers::putOn(role, "qguoAttack", {0, 300, 40}, {});
  Powers::putOn(role, "qchengAttack", {}, {0, 2, 5});
  Powers::putOn(role, "shouhuAttack", {0, 10, 2, 3}, {});
  // Runs a period's function once with a buff made for the purpose, so that turns can be counted
  // without the clock.
  const auto turn = [&](std::string_view period) {
    HeldBuff buff("1000");
    (*buffPeriods().find(period))(role, buff);
  };
  const double life = near.stats.mLife;
  turn("onLFAttack");
  turn("onBurning");
  // 50 from lfAttack and 7 from yuqueAttack. Behind is met too, so the way she looks doesn't
  // matter here.
  EXPECT_EQ(near.stats.mLife, life - 57);
  EXPECT_EQ(behind.stats.mLife, life - 57);
  EXPECT_EQ(far.stats.mLife, life);

  turn("onQingguo");
  // The 40 of qguoAttack are per cent, and slow him.
  EXPECT_DOUBLE_EQ(near.buffs.getBuff("2015")->values[buff::msp], -0.4);
  EXPECT_FALSE(behind.buffs.getBuff("2015"));  // looks the same way as she

  turn("onQingcheng");
  // Looking away for one turn wipes out the turn before. The two that follow are too few; the
  // third in a row brings buff 2017, for the 5 s named last in qchengAttack.
  near.setRight(true);
  turn("onQingcheng");  // he looked away: from the beginning
  near.setRight(false);
  for (int i = 0; i < 2; i++) turn("onQingcheng");
  EXPECT_FALSE(near.buffs.getBuff("2017"));
  turn("onQingcheng");
  ASSERT_TRUE(near.buffs.getBuff("2017"));
  EXPECT_EQ(near.buffs.getBuff("2017")->seconds(), 5);

  for (int i = 0; i < 2; i++) turn("onChongneng");
  EXPECT_EQ(role.eq->shouhuCur, 3);
}

TEST_F(BuffEffectTest, ARowOfIconsLeavesNoGaps) {
  CharacterBase& c = hero();
  for (const char* id : {"3001", "2005", "3002"}) c.buffs.addBuff(id);
  BuffView& view = ground->add<BuffView>();
  // The second update must find the icons already there and not add them again.
  for (int i = 0; i < 2; i++) view.update(c.buffs.list());
  // Three buffs but two icons: the one without an icon takes no place, so the second stands right
  // at 32.
  ASSERT_EQ(view.children().size(), 2u);
  EXPECT_EQ(view.children()[0]->x(), 0);
  EXPECT_EQ(view.children()[1]->x(), 32);
}

// --- elites

TEST_F(BuffEffectTest, ElitesBlinkPullAndDriveTheirSideWild) {
  // Fills the attack functions that cast looks up by name.
  SkillBook::addSkills();
  CharacterBase& role = hero(800);
  CharacterBase& elite = enemy(300);
  CharacterBase& other = enemy(350);
  const auto cast = [&](std::string_view name, CharacterBase* target) {
    (*attackFunctions().find(name))(elite, target);
  };
  elite.setRight(true);
  cast("onShanxianAttack", &role);  // she looks right
  // He appears at her back: 800 - 140, as she looks to the right, and turned towards her.
  EXPECT_EQ(elite.getPositionX(), 660);
  EXPECT_TRUE(elite.isRight());
  cast("onLaquAttack", &role);
  // She is drawn to 60 in front of him: 660 + 60.
  EXPECT_EQ(role.getPositionX(), 720);
  // Whoever is to be defended can't be pulled, so she stays at 900.
  ground->defend = &role;
  role.putAt({900, 100});
  cast("onLaquAttack", &role);
  EXPECT_EQ(role.getPositionX(), 900);

  // Once on a foe, once on his own side, once on nobody: buffs come to the foe alone, and a
  // missing target must do no harm.
  for (CharacterBase* target : {&role, &other, (CharacterBase*)nullptr}) {
    cast("onKongjuAttack", target);
    cast("onHunluanAttack", target);
  }
  EXPECT_TRUE(role.buffs.getBuff("2006") && role.buffs.getBuff("2007"));
  EXPECT_FALSE(other.buffs.getBuff("2006") || other.buffs.getBuff("2007"));

  // The same check before and after the cast: it gives nothing until an elite has called for it,
  // then the buff goes to him and to the others beside him.
  SkillBook::checkKuangbao({&elite, &other});
  EXPECT_FALSE(other.buffs.getBuff("2008"));
  cast("onKuangbaoAttack", nullptr);
  SkillBook::checkKuangbao({&elite, &other});
  EXPECT_TRUE(elite.buffs.getBuff("2008") && other.buffs.getBuff("2008"));
}

}  // namespace
}  // namespace game
