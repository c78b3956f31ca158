// What fingers and keys become, when controls answer, and what the display over a fight shows.
#include "game/battle/control/bossinfo.h"
#include "game/battle/control/controllayer.h"
#include "game/battle/role/rolebuilder.h"
#include "game/core/constants.h"
#include "game/player/achieve.h"
#include "game/player/currency.h"
#include "game/player/lessonmarks.h"
#include "game/player/skills.h"
#include "game/ui/bossbloodbar.h"
#include "tests/battle/onfield.h"

namespace game {
namespace {
using namespace engine;

// Builds the control layer in a scene and writes down each press and release it reports, so that
// tests can compare the order of codes as text.
class Controls : public OnField {
 protected:
  void SetUp() override {
    OnField::SetUp();
    if (IsSkipped()) return;
    for (const char* sheet : {"control/controlUI.plist", "ui/kit.plist"}) pictures().loadSheet(sheet);
    // Save data, level and skill slots are set before the layer is made, so that it starts with
    // skills 41001 to 41003.
    SaveManager::upgradeData();
    GameDataMgr::setPlayerLvl(30);
    for (int slot = 1; slot <= 3; ++slot) GameDataMgr::setCurSkill(slot, "4100" + std::to_string(slot));
    layer = &scene->add<ControlLayer>(1, 3);
    // A press of code 32 with skill 41001 becomes "+32:41001 ", a release of 128 becomes "-128 ".
    // The answer tells the layer whether the skill was cast, and so whether it has to cool.
    layer->setClickListener([this](bool pressed, int code, int skill) {
      told += pressed ? "+" : "-";
      told += std::to_string(code) + (skill ? ":" + std::to_string(skill) : "") + " ";
      return casts;
    });
    run(0.1);
  }
  // Empties the record as it hands it over, so each check sees what came since the last one. Of
  // the codes, 1 is left, 2 right, 8 down, 9 up, 4 jump and 128 attack.
  std::string heard() { return std::exchange(told, {}); }
  void key(const char* name, bool down) {
    director().key(name, down);
    director().frame();
  }
  // Goes through the whole scene for nodes of a type that can be seen at the moment; hidden ones
  // don't count.
  template <class T>
  std::vector<T*> shown() {
    std::vector<T*> found;
    scene->walk([&](Node& node) {
      if (auto* fits = dynamic_cast<T*>(&node); fits && node.isSeen()) found.push_back(fits);
    });
    return found;
  }
  static constexpr Vec2 kStick{160, 160}, kAttack{1180, 100}, kJump{1210, 260}, kSkill1{1022, 72},
      kUltimate{860, 90}, kSkip{640, 360};
  ControlLayer* layer = nullptr;
  std::string told;
  bool casts = false;
};

TEST_F(Controls, StickKnowsEightWays) {
  using enum CRocker::Status;
  // Each way covers 45 degrees around its middle, so the borders lie at 22.5, 67.5, 112.5 and so
  // on. The cases stand close on both sides of them: 22 is right, 23 is right_up.
  const struct {
    double degrees;
    CRocker::Status way;
  } cases[] = {{0, right},        {22, right},    {23, right_up},    {67, right_up}, {68, up},
               {112, up},         {113, left_up}, {158, left},       {180, left},    {-158, left},
               {-113, left_down}, {-90, down},    {-45, right_down}, {-22, right}};
  for (const auto& c : cases) {
    const double a = c.degrees * M_PI / 180;
    EXPECT_EQ(CRocker::statusOf({float(std::cos(a) * 50), float(std::sin(a) * 50)}), c.way) << c.degrees;
  }
  EXPECT_EQ(CRocker::statusOf({}), zero);
}

TEST_F(Controls, StickHoldsOneFingerAndLetsGoOfAllWays) {
  CharacterBase& role = hero();
  // 200 aside and 100 up is about 27 degrees, just past the border to right_up. The exact slope is
  // kept in motion.touch as well.
  touch(Phase::Began, kStick + Vec2{200, 100});
  EXPECT_EQ(heard(), "+9 +2 ");
  EXPECT_NEAR(role.motion.touch.x, 2 * role.motion.touch.y, 0.01);
  touch(Phase::Began, kStick + Vec2{0, 30}, 1);
  EXPECT_EQ(heard(), "") << "a second finger";
  touch(Phase::Moved, kStick - Vec2{60, 0});
  // Up and down are both let go, though down wasn't held; a release too many does no harm, one too
  // few would leave her walking.
  EXPECT_EQ(heard(), "-9 -8 +1 ") << "level: neither up nor down";
  touch(Phase::Moved, kStick + Vec2{0, 60});
  EXPECT_EQ(heard(), "+9 -2 -1 ") << "straight up: not aside any more";
  touch(Phase::Ended, kStick);
  EXPECT_EQ(heard(), "-9 -8 -2 -1 ");
  EXPECT_EQ(role.motion.touch, Vec2{});

  touch(Phase::Began, kStick + Vec2{50, 0});
  layer->hide("ultimate");
  EXPECT_TRUE(heard().ends_with("-9 -8 -2 -1 -128 ")) << "closing lets go first";
  // Time for the closed controls to slide away.
  run(0.3);
  touch(Phase::Moved, kStick + Vec2{60, 0});
  EXPECT_EQ(heard(), "");
  // The layer has followed the finger while closed, and takes up its way again without a new
  // touch.
  layer->show("ultimate");
  EXPECT_EQ(heard(), "-9 -8 +2 ") << "the finger has stayed there";

  touch(Phase::Ended, kStick);
  layer->hide("opening");
  heard();
  touch(Phase::Began, kStick + Vec2{50, 0});
  EXPECT_EQ(heard(), "");
  layer->show("opening");
  EXPECT_EQ(heard(), "-9 -8 +2 ") << "it waited for the start";
}

TEST_F(Controls, SheWalksWhereTheStickPoints) {
  CharacterBase& role = hero();
  role.motion.moveLRTag = Way::right, role.motion.moveUDTag = Way::up;
  // Returns the slope of her way with the different speeds of the two axes divided out, so that it
  // can be compared with the slope of the stick: 3 / 30 = 0.1.
  const auto step = [&](Vec2 stick) {
    role.motion.touch = stick;
    role.doRun(true);
    const Vec2 from = role.getPosition();
    run(0.1);
    const Vec2 way = role.getPosition() - from;
    return way.y / way.x * role.motion.mXSpeed / role.motion.mGSpeed;
  };
  EXPECT_NEAR(step({30, 3}), 0.1, 1e-3);
  // Without a stick the two tags count, right and up at full speed each, which makes 1.
  EXPECT_NEAR(step({}), 1, 1e-3) << "by keys";
}

TEST_F(Controls, TwoFingersRunAndStrike) {
  touch(Phase::Began, kStick + Vec2{50, 0});
  touch(Phase::Began, kAttack, 1);
  touch(Phase::Began, kJump, 2);
  // The finger is still down but 200 beside the button, and that alone must bring the -4.
  touch(Phase::Moved, kJump - Vec2{200, 0}, 2);
  touch(Phase::Ended, kAttack, 1);
  EXPECT_EQ(heard(), "-9 -8 +2 +128 +4 -4 -128 ") << "whoever slides off lets go";
}

// Each reason holds by itself, and letting go always counts.
TEST_F(Controls, ClosedControlsTakeNoPress) {
  // Two reasons close the controls and one is taken back; the other has to keep them closed.
  layer->hide("pause");
  layer->disable("talk");
  layer->show("pause");
  heard();
  tap(kAttack);
  for (const char* name : {"d", "j", "k", "space"}) key(name, true);
  EXPECT_EQ(heard(), "");
  // Its press was swallowed, yet the release is told, so that nothing can stay pressed by mistake.
  key("space", false);
  EXPECT_EQ(heard(), "-4 ");
  layer->enable("talk");
  // Movement and attack are taken up from keys still held. The skill on k is not: it would be cast
  // long after the key was struck.
  EXPECT_EQ(heard(), "+2 +128 ") << "keys that are still down";
  // Closes the ways alone, by stick or key.
  layer->disableMove();
  heard();
  key("a", true);
  EXPECT_EQ(heard(), "");
  run(0.3);
  touch(Phase::Began, kAttack);
  EXPECT_EQ(heard(), "+128 ") << "buttons go on";
}

TEST_F(Controls, AThumbStrikesThoughASkillSlidesPastIt) {
  // Hides and shows the controls to set the buttons sliding; the taps then come every 0.05 s while
  // they move.
  layer->hide("talk");
  run(0.3);
  layer->show("talk");
  for (int i = 0; i < 4; ++i) {
    run(0.05);
    heard();
    tap(kAttack);
    EXPECT_EQ(heard(), "+128 -128 ");
  }
}

TEST_F(Controls, AKeyHeldIntoTheNextSceneCounts) {
  key("d", true);
  auto next = Node::make<Scene>();
  ControlLayer& controls = next->add<ControlLayer>(1, 3);
  controls.setClickListener([this](bool pressed, int code, int) {
    told += (pressed ? "+" : "-") + std::to_string(code) + " ";
    return false;
  });
  // Closed before the scene begins, so the held key may be told no earlier than at show.
  controls.hide("opening");
  director().replace(std::move(next));
  run(0.1);
  heard();
  controls.show("opening");
  // No new press arrives in this scene, so the layer has to ask which keys are down.
  EXPECT_EQ(heard(), "+2 ");
  key("d", false);
  EXPECT_EQ(heard(), "-2 ");
}

TEST_F(Controls, KeysPlayAsPlayersExpect) {
  // Skills tell their press alone, the rest also the release. The key i tells nothing here.
  const struct {
    const char* name;
    const char *down, *up;
  } keys[] = {{"a", "+1 ", "-1 "},
              {"left", "+1 ", "-1 "},
              {"d", "+2 ", "-2 "},
              {"w", "+9 ", "-9 "},
              {"s", "+8 ", "-8 "},
              {"space", "+4 ", "-4 "},
              {"j", "+128 ", "-128 "},
              {"k", "+32:41001 ", ""},
              {"l", "+32:41002 ", ""},
              {"u", "+32:41003 ", ""},
              {"i", "", ""}};
  for (const auto& k : keys) {
    key(k.name, true);
    EXPECT_EQ(heard(), k.down) << k.name;
    key(k.name, false);
    EXPECT_EQ(heard(), k.up) << k.name;
  }
  // The second way replaces the first without a release of the first key; when it ends, the key
  // still down has to count again.
  key("d", true);
  key("a", true);
  heard();
  key("a", false);
  EXPECT_EQ(heard(), "-1 +2 ") << "runs on the way that is still held";
}

TEST_F(Controls, SkillCoolsOnlyWhenItWasCast) {
  tap(kSkill1);
  tap(kSkill1);
  // The listener said that nothing was cast, so the button stays ready and both taps are told.
  EXPECT_EQ(heard(), "+32:41001 +32:41001 ");
  casts = true;
  tap(kSkill1);
  tap(kSkill1);
  // Key and button share one cooling: after the cast neither the second tap nor the key gets
  // through.
  key("k", true);
  EXPECT_EQ(heard(), "+32:41001 ");
  layer->resetCooling();
  tap(kSkill1);
  EXPECT_EQ(heard(), "+32:41001 ");
}

TEST_F(Controls, UltimateWantsAFullGaugeAndALivingRole) {
  int released = 0;
  layer->onAoyi = [&] { ++released; };
  GameDataMgr::setGuide(7);
  CharacterBase& role = hero();
  layer->addLifeGas(99);
  tap(kUltimate);
  EXPECT_EQ(released, 0);
  layer->addLifeGas(30);
  layer->addLifeGas(30);
  // 99 + 30 + 30 stops at 100, so nothing is saved up for a second one.
  EXPECT_EQ(layer->lifegas, 100);
  // Refused in the middle of a skill and when dead. The gauge must stay full, or the tap after
  // these could not release it.
  role.mIsSkillAttack = true;
  tap(kUltimate);
  role.mIsSkillAttack = false;
  role.death.mDie = true;
  tap(kUltimate);
  EXPECT_EQ(released, 0);
  role.death.mDie = false;
  tap(kUltimate);
  // The first tap has emptied the gauge, so the second does nothing.
  tap(kUltimate);
  EXPECT_EQ(released, 1);
  EXPECT_EQ(layer->lifegas, 0);
}

TEST_F(Controls, FoodIsPaidForAndTakesItsTime) {
  addRoles();
  Player& role = ground->addChild(RoleBuilder::createPlayer());
  ground->role = role;
  const Vec2 kFood{75, 390};
  const int64_t price = GameDataMgr::getAddHpCost();
  // Enough for two meals, so money is never what stops the taps below.
  GameDataMgr::setItem(GameDataMgr::ID_TQ, 2 * price);
  role.stats.mLife = 1;
  tap(kFood);
  EXPECT_GT(role.stats.mLife, 1);
  tap(kFood);
  EXPECT_EQ(GameDataMgr::getCoin(), price) << "not while it cools";
  role.death.mDie = true;
  // With the cooling gone, death is the one reason left to refuse.
  layer->resetCooling();
  tap(kFood);
  EXPECT_EQ(GameDataMgr::getCoin(), price) << "nothing for the dead";
  role.death.mDie = false;
}

TEST_F(Controls, FoodBlinksAgainWhenItHasCooled) {
  addRoles();
  useHud(Weak<Hud>(layer));
  Player& role = ground->addChild(RoleBuilder::createPlayer({.pos = {600, 100}}));
  ground->role = role;
  const Vec2 kFood{75, 390};
  ControlButton* food = nullptr;
  // Buttons carry no name here, so the food is found by its place.
  for (ControlButton* button : shown<ControlButton>())
    if (button->position() == kFood) food = button;
  ASSERT_TRUE(food);
  GameDataMgr::setItem(GameDataMgr::ID_TQ, GameDataMgr::getAddHpCost());
  run(0.5);
  EXPECT_EQ(food->opacity(), 255);
  // She must have lost life for the food to be eaten, which starts the cooling. Then life is set
  // to 1, where the button would blink if it were ready.
  role.stats.mLife /= 2;
  tap(kFood);
  role.stats.mLife = 1;
  run(0.5);
  EXPECT_EQ(food->opacity(), 255) << "while it cools";
  layer->resetCooling();
  run(0.5);
  EXPECT_LT(food->opacity(), 200);
}

TEST_F(Controls, BossesTakeTurnsInTheCorner) {
  CharacterBase &one = enemy(400), &other = enemy(500);
  for (CharacterBase* boss : {&one, &other}) layer->initBossUIView(*boss, boss->data);
  EXPECT_TRUE(shown<BossInfo>().empty()) << "until one is hit";
  layer->updateBossHpView(one, -100);
  const auto first = shown<BossInfo>();
  // No time has passed since the first blow, so the corner keeps the boss it shows. A second later
  // a blow on the other one takes it over.
  layer->updateBossHpView(other, -100);
  EXPECT_EQ(shown<BossInfo>(), first) << "one blow met both";
  engine::clock().advance(1);
  layer->updateBossHpView(other, -100);
  // A change of 0 is no blow and must not bring him to the front.
  layer->updateBossHpView(one, 0);  // he only moves
  const auto views = shown<BossInfo>();
  ASSERT_EQ(views.size(), 1u);
  EXPECT_NE(views, first);
  // Taking away the one who is shown brings the other back into the corner.
  layer->removeBossHpView(other);
  ASSERT_EQ(shown<BossInfo>().size(), 1u);
  EXPECT_NE(shown<BossInfo>()[0], views[0]);
  layer->removeBossHpView(one);
  EXPECT_TRUE(shown<BossInfo>().empty());
  // A late blow on a boss already taken away has to pass without trouble; there is nothing more to
  // check.
  layer->updateBossHpView(one, -100);
}

TEST_F(Controls, VictoryCountsDownOnceAndCanBeSkipped) {
  int skipped = 0;
  layer->onSkip = [&] { ++skipped; };
  layer->showVictoryTime(3);
  // The second call must neither start again nor add a second number.
  layer->showVictoryTime(3);
  run(1.5);
  ASSERT_EQ(shown<BitmapLabel>().size(), 1u);
  // 1.5 s are left of 3, and a second that has begun is shown in full.
  EXPECT_EQ(shown<BitmapLabel>()[0]->text(), "2");
  layer->hide("pause");
  // Longer than what is left, so the number would be gone if the pause didn't hold it.
  run(5);
  layer->show("pause");
  run(0.3);
  ASSERT_EQ(shown<BitmapLabel>().size(), 1u) << "stands still in a pause";
  tap(kSkip);
  // The first tap ends the countdown, so the second must not skip again.
  tap(kSkip);
  EXPECT_EQ(skipped, 1);
  EXPECT_TRUE(layer->hasClickOver());
  EXPECT_TRUE(shown<BitmapLabel>().empty());
}

}  // namespace
}  // namespace game
