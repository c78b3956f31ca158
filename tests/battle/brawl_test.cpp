// All kinds of fighters against the heroine, with wills of their own: nobody may be stuck in what he does.
#include "game/battle/fighter/enemy.h"
#include "game/battle/role/inputdecision.h"
#include "game/battle/role/rolebuilder.h"
#include "game/battle/skill/spawn.h"
#include "game/core/constants.h"
#include "game/player/skills.h"
#include "tests/battle/onfield.h"

using namespace game;

// Lets fighters act freely for 40 seconds a round and reports whoever keeps one state and
// animation too long. The test feeds random input and newcomers, and calls watch for each fighter
// after each frame.
class Brawl : public OnField {
 protected:
  struct Watched {
    State state = State::idle;
    std::string animation;
    double since = 0;
  };
  // Kept by address, and therefore emptied after each round: a new fighter could get the address
  // of an old one and inherit his time.
  std::map<const CharacterBase*, Watched> seen;
  double now = 0;

  void watch(CharacterBase& c) {
    Watched& w = seen[&c];
    const State state = c.states.getMoveState();
    // The time starts anew when state or animation changes. Idle and running start it anew on
    // every look, as both may last as long as they like.
    if (w.state != state || w.animation != c.look.current() || state == State::idle ||
        state == State::running)
      w = {state, c.look.current(), now};
    if (now - w.since < 8) return;
    ADD_FAILURE() << c.data.name << " " << c.mModel.id << " is stuck in state " << int(state) << ", "
                  << w.animation << ", at " << c.getPositionX() << " " << c.getPositionY() << " ground "
                  << c.getGroundPos() << " vg0 " << c.motion.vg0 << " jump " << c.motion.isJump << " fly "
                  << c.motion.mHutrFly << " skill " << (c.mSkill ? c.mSkill->id : 0) << " dead "
                  << c.isDead();
    // Starts the 8 seconds again, so that someone who stays stuck is reported every 8 seconds and
    // not in every frame.
    w.since = now;
  }
};

TEST_F(Brawl, NobodyIsEverStuck) {
  SkillBook::addSkills();
  addRoles();
  ground->sceneWidth = 1600;
  ground->limitAreaBeginY = 36, ground->limitAreaEndY = 150;
  std::vector<std::string> kinds;
  for (const Enemy& row : CfgMgr::getEnemyInfo())
    if (row.id.ends_with("010")) kinds.push_back(row.id);
  ASSERT_GT(kinds.size(), 10u);
  const char* weapons[] = {"211050111-1", "212050111-1", "213050111-1", "214050111-1"};
  // A fixed seed repeats the same places and buttons on each run, so that a failure can be seen
  // again.
  engine::Random luck(3);
  // Each kind leads one round, and the weapon changes from round to round, the same one coming
  // back after four.
  for (size_t round = 0; round < kinds.size(); ++round) {
    SCOPED_TRACE(kinds[round]);
    GameDataMgr::record().curWeapons = weapons[round % 4];
    Player& role = ground->addChild(RoleBuilder::createPlayer({.pos = {800, 100}}));
    ground->role = role;
    ground->friends = {role};
    for (int frame = 0; frame < 60 * 40; ++frame, now += 1 / 60.0) {
      // Three more come every 10 seconds, 12 in a round. They are the round's own kind and the
      // next two, going round at the end of the list: of 11 kinds, round 10 sends 10, 0 and 1.
      if (frame % 600 == 0)
        for (int i = 0; i < 3; ++i) {
          auto made = RoleBuilder::createEnemy(kinds[(round + size_t(i)) % kinds.size()],
                                               {.pos = {float(luck.whole(100, 1500)), 100}});
          ground->enemys.push_back(ground->addChild(std::move(made)));
        }
      if (frame % 7 == 0) {
        // Attack stands here twice, so it is drawn twice as often as the others.
        constexpr int kCodes[] = {EVENT_TOUCH_LEFT,   EVENT_TOUCH_RIGHT, EVENT_TOUCH_JUMP,
                                  EVENT_TOUCH_UP,     EVENT_TOUCH_DOWN,  EVENT_TOUCH_ATTACK,
                                  EVENT_TOUCH_ATTACK, EVENT_TOUCH_SKILL};
        const int code = kCodes[luck.whole(0, 7)];
        // 0 lets go, 1 and 2 press. The skill belongs to the weapon of the round: 41001 to 41007
        // in the first, 42001 to 42007 in the second.
        if (luck.whole(0, 2))
          InputDecision::current()->onButtonPressed(code,
                                                    int(40001 + 1000 * (round % 4 + 1) + luck.whole(0, 6)));
        else
          InputDecision::current()->onButtonRelease(code);
      }
      // Filled up before every frame, so that she lasts through the round.
      role.stats.mLife = role.getMaxLife();
      // Single frames instead of run, because everybody has to be watched after each of them.
      engine::clock().advance(1 / 60.0);
      engine::director().frame();
      watch(role);
      for (CharacterBase* c : enemysOfField()) watch(*c);
    }
    // What their blows did to themselves ends with them.
    InputDecision::current()->onButtonRelease(EVENT_TOUCH_ATTACK);
    // The fighters start nothing new, and five seconds let what they had begun run out before they
    // are checked.
    for (CharacterBase* c : enemysOfField()) c->setActive(false);
    run(5);
    // What must have returned to normal after any attack: visible and opaque, on the ground,
    // without speed or a skill's invincibility.
    const auto rests = [](CharacterBase& c) {
      EXPECT_TRUE(c.states.is(State::idle)) << int(c.states.getMoveState());
      EXPECT_TRUE(c.look.mAniHolder->isVisible() && c.look.mAni->isVisible());
      EXPECT_EQ(c.look.mAni->opacity(), 255);
      EXPECT_FALSE(c.status.mSkillInvincible);
      EXPECT_FALSE(c.motion.isJump);
      EXPECT_EQ(c.motion.vx0, 0);
    };
    for (CharacterBase* c : enemysOfField()) {
      SCOPED_TRACE(c->data.name + " " + std::to_string(c->mSkill ? c->mSkill->id : 0));
      rests(*c);
    }
    seen.clear();
    ground->removeChildren();
    ground->enemys.clear();
    run(0.1);
  }
}
