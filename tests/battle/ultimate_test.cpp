// The ultimate, from its first light to the last blow.
#include "game/battle/control/lifegasqte.h"
#include "game/core/notification.h"
#include "tests/battle/onfield.h"

namespace game {
namespace {
using namespace engine;

// Plays the ultimate against a foe that only records how it is struck. SetUp places the hero, the
// foe and the controls, begin() starts the event with a time of 8, and the tests tap the screen as
// it runs. Blows with nohurt count as taps, the others as last; presses tells whether a tap
// reached the controls instead.
class UltimateTest : public OnField {
 protected:
  struct Struck : CharacterBase {
    using CharacterBase::CharacterBase;
    void doHurtEx(Attacker&, const SkillRef& skill, bool, bool flyright) override {
      skill->nohurt ? ++taps : ++last;
      // Overwritten by every blow, so after the last one they hold its values.
      per = skill->per, right = flyright;
    }
    int taps = 0, last = 0;
    double per = 0;
    bool right = false;
  };
  void SetUp() override {
    OnField::SetUp();
    // A skip in the base's SetUp leaves only that function, so this one must stop by itself.
    if (IsSkipped()) return;
    for (const char* sheet : {"control/controlUI.plist", "animateframes/lgqte.plist"})
      pictures().loadSheet(sheet);
    CharacterBase& role = hero();
    role.mStandAttackList = {blow()};
    foe = &ground->add<Struck>(Placement{.pos = {500, 100}, .camp = CAMP_ENEMY, .isWood = true}, row());
    ground->enemys = {*foe};
    controls = &scene->add<ControlLayer>(0, 0);
    useHud(Weak<Hud>(controls));
    controls->setClickListener([this](bool pressed, int, int) { return pressed && ++presses, false; });
  }
  LifeGasQTE& begin() {
    ScreenArguments arguments{{"time", 8}};
    arguments.on("closed", [this] { ++closed; });
    return scene->addChild(Node::make<LifeGasQTE>(LifeGasQTE::Sword, arguments));
  }
  Struck* foe = nullptr;
  ControlLayer* controls = nullptr;
  int presses = 0, closed = 0;
};

TEST_F(UltimateTest, EachTapMakesTheLastBlowHarder) {
  int finished = 0;
  const Token token;
  EventMgr().add(
      GB_EVENT_LIFE_GAS_QTE_FINISHED, [&](const Event&) { ++finished; }, token);
  begin();
  run(1);
  tap({300, 300});  // before its time
  run(0.9);
  // One volley falls, yet all five taps count towards the last blow: 5 * 0.6 = 3. The early tap
  // adds nothing.
  for (int i = 0; i < 5; ++i) tap({1180, 100});
  EXPECT_EQ(foe->taps, 1) << "at most one volley in a tenth of a second";
  // Stops at 7.8 seconds, just short of the end.
  run(5.9);
  EXPECT_GT(foe->taps, 5) << "blows fall by themselves, too";
  EXPECT_EQ(foe->last, 0);
  run(1);
  EXPECT_EQ(foe->last, 1);
  EXPECT_NEAR(foe->per, 5 * 0.6, 1e-9);
  EXPECT_TRUE(foe->right) << "away from where he looks";
  EXPECT_EQ(closed, 1);
  EXPECT_EQ(finished, 1);
  EXPECT_EQ(presses, 0);
  run(0.3);
  tap({1180, 100});
  EXPECT_EQ(presses, 1) << "the controls are back";
}

TEST_F(UltimateTest, EndsWithTheFight) {
  LifeGasQTE& event = begin();
  run(2);
  const int before = director().nodes();
  event.removeFromParent();
  // Well past the time when the last blow would have fallen.
  run(8);
  EXPECT_LT(director().nodes(), before);
  EXPECT_EQ(closed + foe->last, 0);
  tap({1180, 100});
  EXPECT_EQ(presses, 1);
}

}  // namespace
}  // namespace game
