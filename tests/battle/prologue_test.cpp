// The first road has no pause menu and no way back: whatever a newcomer does there, in any order, it leads
// on.
#include "engine/draw/label.h"
#include "tests/battle/onstage.h"

using namespace game;

class FirstRoad : public OnStage {
 protected:
  // The dice are seeded once for all roads and never reseeded in the loop, so a failing road
  // number comes up again on the next run, but only if the roads before it are played as well.
  static constexpr int kRoads = 1000, kSteps = 12;
  static constexpr double kEnough = 60;  // seconds in which who follows the goal arrives
  engine::Random luck{11};

  // Goes on frame by frame and stops as soon as ways_ has an entry, so nothing more is played once
  // the road has been left. At an interval of 0.05, 0.4 seconds are about eight frames.
  void frames(double seconds) {
    for (double left = seconds; left > 0 && ways_.empty(); left -= engine::director().interval()) {
      engine::clock().advance(engine::director().interval());
      engine::director().frame();
    }
  }
  void hold(const char* key, bool on) { engine::director().key(key, on); }
  // Fells at most one enemy, the first one found nearer than 300, and does nothing where nobody is
  // in reach.
  void strike() {
    for (CharacterBase* enemy : standing())
      if (std::abs(enemy->getPositionX() - battle->player->getPositionX()) < 300) return fell(*enemy);
  }
  void eat() { tap({75, 390}); }
  // One thing that a newcomer may try.
  std::string tryOut() {
    switch (luck.whole(0, 6)) {
      case 0:
        return strike(), frames(0.4), "strike ";
      case 1:
        return eat(), frames(0.4), "eat ";
      case 2:
        hold("space", true), frames(0.2), hold("space", false), frames(0.3);
        return "jump ";
      case 3:
        // Which of the two keys went down isn't remembered, so both are let go.
        hold(luck.whole(0, 1) ? "w" : "s", true), frames(0.6), hold("w", false), hold("s", false);
        return "lane ";
      case 4:
        hold("a", true), frames(luck.real()), hold("a", false);
        return "back ";
      // Five and six both land here, so going on has two of the seven numbers and each other try
      // has one.
      default:
        hold("d", true), frames(2 * luck.real());
        if (luck.whole(0, 1)) hold("space", true), frames(0.5), hold("space", false);
        hold("d", false);
        return "on ";
    }
  }
  // Gives back the goal that is on show, or an empty string where none of the three is.
  std::string goal() {
    std::string found;
    battle->ctrlLayer->walk([&](engine::Node& node) {
      const auto* label = dynamic_cast<engine::Label*>(&node);
      for (const char* text : {"击退所有敌人", "往前走", "吃一口再走"})
        if (label && label->text() == text) found = text;
    });
    return found;
  }
};

TEST_F(FirstRoad, LeadsOnWhateverSheDoes) {
  for (int road = 0; road < kRoads && !HasFailure(); ++road) {
    // A way left over from the road before would end frames() and both loops at once.
    ways_.clear();
    engine::audio().stopAll();
    enter(1, 0);
    engine::director().setInterval(0.05);
    frames(5);
    std::string done;
    for (int step = 0; step < kSteps && ways_.empty(); ++step) done += tryOut();
    for (double left = kEnough; left > 0 && ways_.empty(); left -= 0.5) {
      strike();
      if (battle->isTalking()) tap({640, 60});
      if (goal() == "吃一口再走") eat();
      // Set anew each half second: she walks only while the goal says so, and stands still to
      // fight, eat or listen.
      hold("d", goal() == "往前走");
      frames(0.5);
    }
    hold("d", false);
    // It has to be an ASSERT, because the next check reads ways_[0].
    ASSERT_EQ(ways_.size(), 1u) << "road " << road << ": " << done << "at " << battle->player->getPositionX()
                                << ", goal " << goal();
    EXPECT_EQ(ways_[0]["sub"].integer(), 1);
  }
}
