/*
 * Casts the skills of four weapons with the heroine and checks whom they hurt, how she moves
 * meanwhile and in what state they leave her. Three cases hand a lambda to the fixture's loop,
 * which gives it a fresh role for one skill after another, and two of these end in the same check
 * that nothing of the cast clings to her. One case fights nobody and compares the configured
 * levels. The moment of a press, a break or a removal is set by the seconds run before it, so
 * those numbers belong to what is tested.
 */
#include <algorithm>

#include "game/battle/role/eqskill.h"
#include "tests/battle/heroine.h"

namespace game {
namespace {

using namespace engine;

struct School {
  const char* weapon;
  // Both ends are tried: 41001 to 41009 makes nine skills.
  int first, last;
};
constexpr School kSchools[] = {{"211050111-1", 41001, 41009},
                               {"212010111-1", 42001, 42007},
                               {"213010111-1", 43001, 43009},
                               {"214010111-1", 44001, 44009}};

class WeaponArtsTest : public RoleTest {
 protected:
  // The role is made anew for each skill, so no buff or cooldown of the last cast reaches the
  // next. As she is removed after f, f must leave a living one in role.
  void each(const std::function<void(int skill)>& f) {
    for (const School& school : kSchools)
      for (int skill = school.first; skill <= school.last; ++skill) {
        come(school.weapon);
        role->resetMp();
        f(skill);
        role->removeFromParent();
        run(0.1);
      }
  }
  // Neither hidden nor out of reach, and nothing carries her.
  void expectWhole(int skill) {
    EXPECT_FALSE(role->status.mSkillInvincible) << skill;
    EXPECT_FALSE(role->motion.isSkillMove) << skill;
    EXPECT_TRUE(role->look.mAni->isVisible()) << skill;
    EXPECT_TRUE(role->motion.haveGavity) << skill;
    const float x = role->getPositionX();
    run(0.2);
    // Compared exactly: the slightest drift left over from a cast fails.
    EXPECT_EQ(role->getPositionX(), x) << skill;
  }
};

TEST_F(WeaponArtsTest, EachHurtsWhoFightsHerFromNear) {
  each([this](int skill) {
    std::vector<CharacterBase*> foes;
    for (float ahead : {130.f, 170.f}) foes.push_back(&foe(role->getPositionX() + ahead));
    const size_t held = role->buffs.list().size();
    EXPECT_TRUE(press(EVENT_TOUCH_SKILL, skill)) << skill;
    run(4);
    const bool hurt = std::ranges::any_of(foes, [](CharacterBase* c) { return c->stats.mLife < 10000; });
    // These two must hurt nobody and leave one buff more. Added to held, the bool counts as 1 or
    // 0.
    const bool strengthens = skill == 42004 || skill == 43007;
    EXPECT_EQ(hurt, !strengthens) << skill;
    EXPECT_EQ(role->buffs.list().size(), held + strengthens) << skill;
    expectWhole(skill);
    for (CharacterBase* c : foes) c->removeFromParent();
  });
}

// Those that only strengthen her, too.
TEST_F(WeaponArtsTest, EachLevelIsStrongerThanTheOneBefore) {
  // Both buff numbers are added into one id, which is right as long as one of them is 0. What jsp
  // gives is subtracted, so a lower value counts as stronger.
  const auto strength = [](const SkillLevel& level) {
    const HeldBuff given(std::to_string(level.tBuff + level.aBuff));
    return level.per + given.values[buff::sap] - given.values[buff::jsp];
  };
  for (const School& school : kSchools)
    for (int skill = school.first; skill <= school.last; ++skill) {
      const Skill* row = CfgMgr::getSkillConfig(std::to_string(skill));
      for (int lv = 2; lv <= row->top; ++lv)
        EXPECT_GT(strength(row->level(lv)), strength(row->level(lv - 1))) << skill << ", level " << lv;
    }
}

TEST_F(WeaponArtsTest, TheWhirlIsSteeredForAsLongAsItLasts) {
  come("212010111-1");
  role->resetMp();
  press(EVENT_TOUCH_ATTACK);  // and held
  press(EVENT_TOUCH_SKILL, 42002);
  while (!role->motion.isSkillMove) step();
  tap(EVENT_TOUCH_RIGHT);
  const float x = role->getPositionX();
  press(EVENT_TOUCH_LEFT);
  run(0.2);
  EXPECT_LT(role->getPositionX(), x - 40);
}

TEST_F(WeaponArtsTest, SheHangsInTheAirWhileSwordsFlyAndAPendantSteersHer) {
  for (const bool steers : {false, true}) {
    come();
    if (steers) Powers::putOn(*role, "yujianpeiAttack", {}, {});
    press(EVENT_TOUCH_JUMP);
    run(0.2);
    EXPECT_TRUE(press(EVENT_TOUCH_SKILL, 41005));
    press(EVENT_TOUCH_RIGHT);
    run(0.1);
    // Taken once the cast has begun; from here her height may not change at all, pendant or not.
    const Vec2 at = role->getPosition();
    run(0.5);
    EXPECT_EQ(role->getPositionY(), at.y);
    EXPECT_EQ(role->getPositionX() > at.x, steers);
    release(EVENT_TOUCH_RIGHT);
    run(2);
    expectWhole(41005);
    role->removeFromParent();
  }
}

TEST_F(WeaponArtsTest, WhatBreaksACastOffLeavesHerWhole) {
  each([this](int skill) {
    // The same role goes through all three breaks, so what one leaves behind also spoils the next.
    for (double after : {0.1, 0.35, 0.6}) {
      role->resetMp();
      role->applySkillAttack(false, skill);
      run(after);
      role->states.forceStay();
      run(1.5);
      expectWhole(skill);
    }
  });
}

TEST_F(WeaponArtsTest, ACasterMayVanishInTheMiddle) {
  each([this](int skill) {
    foe(role->getPositionX() + 200);
    role->applySkillAttack(false, skill);
    run(0.4);
    role->removeFromParent();
    run(2);
    // The loop in each removes role after this, so another must stand in for the one just removed.
    come();
  });
}

}  // namespace
}  // namespace game
