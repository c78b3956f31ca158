// What a fighter is doing, and that nothing of it lasts longer than it should.
#include "tests/battle/onfield.h"

using namespace game;

// Puts one fighter into attacks, jumps, hurts, changes and throws, and checks that each of them
// ends and gives back what it took. attack() builds a skill whose event calls strike, which sets
// isSkillMove and leaves an undo with the running cast. Each blow adds to blows and each undo to
// undone, so the two are equal only when nothing a cast changed is still in force. The tests start
// a state, let time pass with run, and then read the fighter's state, look and motion.
class StatesTest : public OnField {
 protected:
  // An attack of so many rounds, which makes its caster untouchable and counts its blows.
  SkillRef attack(const char* ani) {
    SkillRef skill = blow();
    skill->id = 1;
    skill->ani = ani;
    skill->evt = "gongji";
    skill->invevt = {skill->evt, ""};
    // The skill keeps the address of a fixture member, so it must not be cast once the fixture is
    // gone.
    skill->functions = {&strike};
    return skill;
  }
  int blows = 0, undone = 0;
  const AttackFunction strike = [this](Attacker& attacker, CharacterBase*) {
    // The cast is unchecked: strike may serve only attackers that are a CharacterBase.
    auto& c = static_cast<CharacterBase&>(attacker);
    ++blows;
    c.motion.isSkillMove = true;
    // Registered anew at every blow, so an attack that strikes three times must also undo three
    // times.
    c.states.cast().atEnd([this, &c] { c.motion.isSkillMove = false, ++undone; });
  };
};

TEST_F(StatesTest, AnAttackStrikesAtItsEventAndEnds) {
  CharacterBase& c = enemy();
  EXPECT_TRUE(c.states.doAttack(attack("gongji_1"), nullptr));
  // The first attack is still under way, so a second one is refused and doesn't restart it.
  EXPECT_FALSE(c.states.doAttack(attack("gongji_1"), nullptr));
  run(0.1);
  EXPECT_EQ(blows, 0);
  run(2);
  EXPECT_GE(blows, 1);
  EXPECT_EQ(undone, blows);
  EXPECT_TRUE(c.states.is(State::idle));
  EXPECT_EQ(c.look.current(), "daiji");
}

TEST_F(StatesTest, EveryStageRepeats) {
  CharacterBase& c = enemy();
  SkillRef skill = attack("");
  skill->preani = "shengli";
  skill->mutiani = {"gongji_1", "gongji_2"};
  // Two animations at three loops each make six rounds between preani and endani.
  skill->loops = 3;
  skill->endani = "qishen";
  skill->evt = "";
  std::map<std::string, int> rounds;
  c.states.doAttack(skill, nullptr);
  struct Counts : Decision {
    Counts(CharacterBase& c, std::map<std::string, int>& rounds) : Decision(c), rounds(rounds) {}
    void onAnimComplete(const std::string& animation) override { ++rounds[animation]; }
    std::map<std::string, int>& rounds;
  };
  c.mDecision = std::make_unique<Counts>(c, rounds);
  run(15);
  EXPECT_EQ(rounds["gongji_1"], 3);
  EXPECT_EQ(rounds["gongji_2"], 3);
  EXPECT_TRUE(c.states.is(State::idle));
}

TEST_F(StatesTest, WhatACastChangedIsUndoneHoweverItEnds) {
  using How = std::function<void(CharacterBase&)>;
  const std::pair<const char*, How> ways[] = {{"finished", [&](CharacterBase&) { run(3); }},
                                              {"switched off", [](CharacterBase& c) { c.setActive(false); }},
                                              {"hurt", [](CharacterBase& c) { c.states.doEvent(Do::hurt); }},
                                              {"stunned", [](CharacterBase& c) { c.status.dizzy(); }},
                                              {"dead", [](CharacterBase& c) { c.death.doDie(); }},
                                              {"another", [&](CharacterBase& c) {
                                                 // An attack is refused while another runs, so the
                                                 // first cast has to be ended before the next can
                                                 // begin. The new one has not struck yet when the
                                                 // counts are compared.
                                                 c.states.doEvent(Do::stay);
                                                 c.states.doAttack(attack("gongji_1"), nullptr);
                                               }}};
  for (const auto& [name, end] : ways) {
    SCOPED_TRACE(name);
    // A new enemy for each way, as the one before may be dead or switched off.
    CharacterBase& c = enemy();
    blows = undone = 0;
    // Goes on frame by frame up to the first blow, so that the end comes while the change is still
    // in force.
    c.states.doAttack(attack("gongji_1"), nullptr);
    while (!blows) run(1 / 60.0);
    EXPECT_TRUE(c.motion.isSkillMove && c.isInvincible());
    end(c);
    EXPECT_FALSE(c.motion.isSkillMove || c.isInvincible());
    EXPECT_EQ(undone, blows);
  }
}

TEST_F(StatesTest, NoStateHoldsForEver) {
  const std::pair<State, std::function<void(CharacterBase&)>> ways[] = {
      {State::prejump, [](CharacterBase& c) { c.doJump(false); }},
      {State::jumpup, [&](CharacterBase& c) { c.doJump(false), run(0.3); }},
      {State::running, [](CharacterBase& c) { c.doRun(true); }},
      {State::attacking, [&](CharacterBase& c) { c.states.doAttack(attack("gongji_1"), nullptr); }},
      {State::hurting, [](CharacterBase& c) { c.states.doEvent(Do::hurt); }},
      {State::changing, [](CharacterBase& c) { c.states.doChange("gongji_1", nullptr); }}};
  for (const auto& [state, begin] : ways) {
    SCOPED_TRACE(int(state));
    CharacterBase& c = enemy();
    begin(c);
    ASSERT_TRUE(c.states.is(state));
    // Switching off must lead to idle at once, before any time passes; the run after it shows that
    // nothing left over wakes the old state again.
    c.setActive(false);
    EXPECT_TRUE(c.states.is(State::idle));
    run(2);
    EXPECT_TRUE(c.states.is(State::idle));
    EXPECT_EQ(c.look.current(), "daiji");

    // And animations that he lacks end what waits for them.
    c.setActive(true);
    c.look.mAniName = {};
    c.states.doAttack(attack("none"), nullptr);
    c.states.doChange("none", nullptr);
    run(0.1);
    EXPECT_TRUE(c.states.is(State::idle));
    // The jump has no animation to wait for either, yet he must come down to 100 and not hang in
    // the air.
    c.doJump(false);
    run(2);
    EXPECT_TRUE(c.states.is(State::idle));
    EXPECT_EQ(c.getPositionY(), 100);
  }
  // Death is the exception: switching off turns the other states to idle but must not revive the
  // dead.
  CharacterBase& dead = enemy();
  dead.death.doDie();
  dead.setActive(false);
  EXPECT_TRUE(dead.states.is(State::dead));
}

// His will waits for the last animation of a cast.
TEST_F(StatesTest, ACastThatCantBeShownIsToldToHisWill) {
  CharacterBase& c = enemy();
  struct Listens : Decision {
    using Decision::Decision;
    void onAnimComplete(const std::string& animation) override { heard += animation + " "; }
    std::string heard;
  };
  auto will = std::make_unique<Listens>(c);
  // Taken before the move, since the fighter owns the decision afterwards; it holds as long as
  // mDecision isn't replaced.
  Listens& listens = *will;
  c.mDecision = std::move(will);
  c.states.doAttack(attack("none"), nullptr);
  run(0.1);
  // Each call appends the name and a space, so being told twice would read "none none ".
  EXPECT_EQ(listens.heard, "none ");
  EXPECT_TRUE(c.states.is(State::idle));
}

TEST_F(StatesTest, AThrowThatDoesNotLiftHimEnds) {
  CharacterBase& c = enemy();
  c.states.doEvent(Do::hurt);
  c.look.playAnimation("jifei_1", false);
  // Marked as flying by hand, with no speed given, so the state must end without a rise and a
  // fall.
  c.motion.mHutrFly = true;
  run(4);
  EXPECT_TRUE(c.states.is(State::idle));
}

TEST_F(StatesTest, AppearsBesideHisTarget) {
  field().sceneWidth = 1000;
  CharacterBase& c = enemy(100);
  SkillRef skill = attack("gongji_1");
  skill->flickerevt = "gongji";
  skill->fpos = 100;
  // With fpos 100, a target at 500 puts him at 600, looking left. For 950 the place would be 1050,
  // past the width of 1000, so he comes out at 850, looking right.
  for (const float x : {500.f, 950.f}) {  // beyond the field's end: on the other side
    CharacterBase& target = hero(x);
    c.states.doAttack(skill, &target);
    run(2);
    EXPECT_NEAR(c.getPositionX(), x == 500 ? 600 : 850, 1);
    EXPECT_EQ(c.isRight(), x == 950);
  }
}
