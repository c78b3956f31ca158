// The same dice, the same fight: to the last digit, run after run.
#include "tests/battle/onfield.h"

using namespace game;

class SameFight : public OnField {
 protected:
  // Does whatever the dice say: runs, jumps, strikes who stands next to him.
  struct Brawler : Decision {
    using Decision::Decision;
    // One draw in 31 leads to a deed, so at 60 frames a second each fighter acts about twice a
    // second. The dice are the engine's own, so the order in which fighters draw is part of what
    // is tested.
    void update(double) override {
      engine::Random& dice = engine::dice();
      if (dice.whole(0, 30) > 0) return;
      Motion& m = mTarget.motion;
      // 640 is the middle of the field's 1280: whoever runs, runs towards the middle and stays
      // among the others.
      const bool right = mTarget.getPositionX() < 640;
      switch (dice.whole(0, 5)) {
        case 0:
          return mTarget.doJump(dice.whole(0, 1));
        case 1:
          return m.doStay();
        case 2:
          // A change of lane goes on into the run below, so both directions are set before doRun.
          m.moveUDTag = dice.whole(0, 1) ? Way::up : Way::down;
          [[fallthrough]];
        case 3:
          m.moveLRTag = right ? Way::right : Way::left;
          return mTarget.doRun(right);
        default:
          mTarget.states.doAttack(mTarget.mSkillList.front(), nullptr);
      }
    }
  };

  // Odd numbers are enemies and even ones friends, two to a slot number: 6 is friends[3] and 7 is
  // enemys[3]. They start 70 apart, from 300 to 930.
  CharacterBase& fighter(int i) {
    Enemy data = row(i % 2 ? "12001" : "12005");
    data.hp = 900, data.mvsp = 6, data.mvspg = 3, data.jumpsp = 26, data.df = 0.1, data.attr = 4;
    CharacterBase& c = add(data, i % 2 ? CAMP_ENEMY : CAMP_FRIEND, 300.f + 70 * i);
    SkillRef skill = blow();
    skill->ani = i % 3 ? "gongji_1" : "gongji_2";
    skill->evt = "gongji";
    skill->interrupt = true;
    skill->flyrate = 0.3, skill->flyx = 300, skill->flyy = 900;
    skill->hmvt = 0.1, skill->hmvx = 200, skill->stoptime = 0.05;
    skill->bleedrate = 0.2, skill->bleed = 0.3, skill->bleedtime = 3;
    skill->functions = {&strike};
    c.mSkillList = {skill};
    c.mDecision = std::make_unique<Brawler>(c);
    (i % 2 ? ground->enemys : ground->friends)[size_t(i / 2)] = c;
    return c;
  }
  // The skills keep only its address, so it has to outlive every fighter and is a member of the
  // fixture.
  const AttackFunction strike = [this](Attacker& a, CharacterBase*) {
    for (CharacterBase* c : a.getCamp() == CAMP_ENEMY ? friendsOfField() : enemysOfField())
      if (std::abs(c->getPositionX() - a.getPosition().x) < 150) c->doHurtEx(a, a.mSkill, true, a.isRight());
  };

  uint64_t fight(int frames) {
    engine::dice().reseed(11);
    field().sceneWidth = 1280;
    // fighter() writes into its slot by index, so the slots must be there first.
    ground->enemys.resize(5), ground->friends.resize(5);
    for (int i = 0; i < 10; ++i) fighter(i);
    uint64_t all = 0;
    for (int frame = 0; frame < frames; ++frame) {
      engine::clock().advance(1 / 60.0);
      engine::director().frame();
      for (int i = 0; i < 10; ++i)
        if (!(i % 2 ? ground->enemys : ground->friends)[size_t(i / 2)]) fighter(i);  // the next one
      // Order counts here, and since 31 is odd, a difference in one frame isn't wiped out by the
      // multiplications that follow.
      all = all * 31 + fightHash();
    }
    ground->removeChildren();
    return all;
  }
};

TEST_F(SameFight, EndsAlikeRunAfterRun) {
  const uint64_t once = fight(20000);
  // Without deaths, two idle fields would be alike too and prove little.
  EXPECT_GT(ground->kills, 20);
  run(1);
  // The clock isn't set back, so the second fight also shows that the hour at which it starts
  // doesn't matter.
  EXPECT_EQ(fight(20000), once);
}
