// A thousand fights by the dice: any weapon, any skills, any powers, three foes of any kind; whoever casts
// may fall, be stunned or be gone in the midst of it. Nobody may be left hidden, untouchable or without
// weight, and no value may stop being a number.
#include <algorithm>
#include <cmath>
#include <set>

#include "game/battle/fighter/enemy.h"
#include "game/battle/role/eqskill.h"
#include "game/battle/role/inputdecision.h"
#include "game/battle/role/powers.h"
#include "game/battle/role/rolebuilder.h"
#include "game/battle/skill/spawn.h"
#include "game/core/constants.h"
#include "game/core/tables/skills.h"
#include "tests/battle/onfield.h"

using namespace game;

// Plays random fights one after another on the same ground. Each sets up a player with a weapon
// and powers and three foes, then presses and releases random buttons in steps of a tenth of a
// second, now and then striking a foe with trouble(), while hasNumbers() checks the values. Then
// the keys are let go, and everybody has a while in which lacks() must once find nothing amiss.
// Whoever is left over is reported through tell().
class ThousandFights : public OnField {
 protected:
  static constexpr int kFights = 1000, kFoes = 3;
  static constexpr double kSeconds = 5, kRest = 12;
  // The seed is fixed and the dice run on through all fights, so a later fight can be repeated
  // only by playing those before it.
  engine::Random luck{5};

  template <class T>
  const T& pick(const std::vector<T>& all) {
    // Both ends of the range can come up, hence the minus one. The list must not be empty, or the
    // range would run from 0 to -1.
    return all[size_t(luck.whole(0, int64_t(all.size()) - 1))];
  }
  static std::string tell(const CharacterBase& c) {
    return c.data.name + " " + c.mModel.id + ", skill " + std::to_string(c.mSkill ? c.mSkill->id : 0) + ", " +
           c.look.current();
  }
  static void hasNumbers(const CharacterBase& c) {
    // A failed assertion leaves only this helper; the fight goes on to its end, and the loop over
    // the fights stops then.
    for (const double value :
         {c.stats.mLife, c.stats.mMagic, c.stats.mDamage, c.stats.mMaxLife, c.motion.vx0, c.motion.vg0,
          double(c.getPositionX()), double(c.getPositionY()), double(c.getGroundPos())})
      ASSERT_TRUE(std::isfinite(value)) << tell(c);
  }
  // What a cast may take for a while, and must give back.
  static std::string lacks(const CharacterBase& c) {
    // Names the first thing amiss; an empty answer means that he is well.
    if (!c.look.mAniHolder->isVisible() || !c.look.mAni->isVisible() || !c.isVisible()) return "is hidden";
    if (c.status.mSkillInvincible) return "can't be touched";
    if (!c.motion.haveGavity) return "has no weight";
    if (c.motion.isJump) return "never lands";
    const bool rests = c.states.is(State::idle) || (c.states.is(State::running) && !c.isPlayer());
    return rests ? "" : "never rests";  // her keys are all up
  }
  void frames(double seconds) {
    // The fraction is cut off: 0.1 seconds are 6 frames, and less than a sixtieth is none.
    for (int i = int(seconds * 60); i > 0; --i) {
      engine::clock().advance(1 / 60.0);
      engine::director().frame();
    }
  }
  void trouble(CharacterBase& c) {
    switch (luck.whole(0, 3)) {
      case 0:
        return c.damage.subtractLife(1e9);
      case 1:
        c.buffs.addBuff("1005").last(1);
        return;
      case 2:
        return c.setActive(false);
      case 3:
        if (!c.isPlayer()) c.removeFromParent();
    }
  }
};

TEST_F(ThousandFights, LeaveEverybodyWell) {
  SkillBook::addSkills();
  addRoles();
  ground->sceneWidth = 1600;
  ground->limitAreaBeginY = 36, ground->limitAreaEndY = 150;
  std::vector<std::string> kinds;
  std::set<ItemId> models;
  // One kind for each model, the first row that has it; allies are left out.
  for (const Enemy& row : CfgMgr::getEnemyInfo())
    if (!row.ally && models.insert(row.model).second) kinds.push_back(row.id);
  ASSERT_GT(kinds.size(), 20u);
  const std::vector<std::string> powers = powerNames();
  const std::vector<std::string> weapons = {"211050111-1", "212050111-1", "213050111-1", "214050111-1"};
  constexpr int kCodes[] = {EVENT_TOUCH_LEFT, EVENT_TOUCH_RIGHT,  EVENT_TOUCH_JUMP, EVENT_TOUCH_UP,
                            EVENT_TOUCH_DOWN, EVENT_TOUCH_ATTACK, EVENT_TOUCH_SKILL};
  for (int fight = 0; fight < kFights && !HasFailure(); ++fight) {
    SCOPED_TRACE("fight " + std::to_string(fight));
    // Chooses the weapon and its skills together: school 2 presses skills 43001 to 43007.
    const int64_t school = luck.whole(0, 3);
    GameDataMgr::record().curWeapons = weapons[size_t(school)];
    Player& role = ground->addChild(RoleBuilder::createPlayer({.pos = {800, 100}}));
    ground->role = role;
    ground->friends = {role};
    for (int i = 0; i < 3; ++i)
      Powers::putOn(role, pick(powers), {double(luck.whole(0, 100)), 5, 5, 5, 5},
                    {10, double(luck.whole(0, 5)), 3, 3, 3});
    for (int i = 0; i < kFoes; ++i)
      ground->enemys.push_back(ground->addChild(RoleBuilder::createEnemy(
          pick(kinds), {.pos = {float(luck.whole(400, 1200)), float(luck.whole(40, 150))}})));
    for (int step = 0; step < int(kSeconds * 10); ++step) {
      const int code = kCodes[luck.whole(0, 6)];
      // Two times in three a press, otherwise a release, perhaps of a button that isn't down.
      if (luck.whole(0, 2))
        InputDecision::current()->onButtonPressed(code, int(40001 + 1000 * (school + 1) + luck.whole(0, 6)));
      else
        InputDecision::current()->onButtonRelease(code);
      if (!role.isDead()) role.stats.mLife = role.getMaxLife();
      frames(0.1);
      for (CharacterBase* c : enemysOfField()) hasNumbers(*c);
      hasNumbers(role);
      // Asked for again at every step, since a foe may have been removed; trouble() comes last
      // because it can remove the one it is given.
      const auto here = enemysOfField();
      if (!here.empty() && luck.whole(0, 19) == 0) trouble(*pick(here));
    }
    for (const int code : kCodes) InputDecision::current()->onButtonRelease(code);
    if (role.eq) role.eq->powers.clear();  // some hold their foes for good
    // Weak, as fighters may vanish while they are waited for.
    std::vector<engine::Weak<CharacterBase>> unwell = {role};
    for (CharacterBase* c : enemysOfField()) {
      // Trouble may have switched him off, and he could not recover that way.
      c->setActive(true);
      unwell.push_back(*c);
    }
    for (double left = kRest; left > 0 && !unwell.empty(); left -= 0.05) {
      if (!role.isDead()) role.stats.mLife = role.getMaxLife();
      frames(0.05);
      // Being well once is enough, so a foe who attacks again later isn't held against it. The
      // gone and the dead drop out too, so those left can be asked safely below.
      std::erase_if(unwell, [](const auto& c) { return !c || c->isDead() || lacks(*c).empty(); });
    }
    for (const auto& c : unwell) ADD_FAILURE() << tell(*c) << " " << lacks(*c);
    ground->removeChildren();
    ground->enemys.clear();
    engine::audio().stopAll();
    frames(0.1);
  }
  // Shows that the dice led to real fighting: over 500 combos and 100 kills in all.
  EXPECT_GT(ground->combos, kFights / 2);
  EXPECT_GT(ground->kills, kFights / 10);
}
