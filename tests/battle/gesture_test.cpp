// Strokes of the finger: the trial, the window that it opens, and the single swipe.
#include "engine/base/value.h"
#include "game/battle/control/gestures.h"
#include "game/battle/control/qte.h"
#include "tests/battle/onfield.h"

namespace game {
namespace {
using namespace engine;

class Gestures : public OnField {
 protected:
  // A whole stroke with one finger. The first point comes twice, as the touch and as the first
  // move.
  void follow(const std::vector<Vec2>& line) {
    touch(Phase::Began, line.front());
    for (const Vec2 at : line) director().touch(Phase::Moved, 0, at);
    touch(Phase::Ended, line.back());
  }
};

TEST_F(Gestures, CopiedStrokesOpenTheWindowForLonger) {
  std::map<std::string, std::vector<Vec2>> known;
  const Value stored = Value::parse(files().read("ges/gesture")).value_or(Value());
  for (const auto& [name, stroke] : stored.entries())
    for (const Value& point : stroke.items())
      known[name].push_back({float(point["x"].number()), float(point["y"].number())});
  // An unreadable file ends up as an empty value, and it is here that this would be noticed.
  ASSERT_GE(known.size(), 3u);

  auto& trial = scene->add<GestureRecognizer>();
  // All known strokes are drawn one after the other, so the one on show is certainly among them,
  // and the rest must not count.
  for (const auto& [name, line] : known) follow(line);
  EXPECT_EQ(trial.success, 1) << "only the one on show";
  follow({{100, 100}, {103, 100}});
  EXPECT_EQ(trial.success, 1) << "a tap";
  const Weak<Node> left = trial;
  run(6.1);
  EXPECT_FALSE(left);
  EXPECT_TRUE(scene->child("gesture"));
  // The trial is gone at 6.1 seconds and its window has opened by then. This looks at 9.5 and the
  // next step at 10.1, on either side of the four seconds that the window lasts.
  run(3.4);
  EXPECT_TRUE(scene->child("gesture")) << "three seconds, and one for the stroke";
  run(0.6);
  EXPECT_FALSE(scene->child("gesture"));
}

TEST_F(Gestures, TrialWithNothingToCopyEndsAtOnce) {
  // Without a search path the file with the strokes can't be found.
  files().setSearchPath({});
  const Weak<Node> trial = scene->add<GestureRecognizer>();
  run(0.1);
  EXPECT_FALSE(trial);
}

TEST_F(Gestures, WhoeverTheFingerPassesOverFallsOnce) {
  hero(100).mStandAttackList = std::vector<SkillRef>(5, blow());
  CharacterBase &one = enemy(400), &other = enemy(700);
  ground->enemys = {one, other};
  addGesture(&one, 5);
  // Refused while a window is open; the shorter time must not replace the first either.
  addGesture(nullptr, 1);
  EXPECT_EQ(scene->children().size(), 2u) << "the first window stays";
  const Vec2 over = one.getWorldRect().center(), beside = over - Vec2{200, 0};
  // The finger sets down beside him and moves over him, twice, so the second pass meets somebody
  // who is already dead.
  for (const Vec2 at : {beside, over, beside, over}) touch(at == beside ? Phase::Began : Phase::Moved, at);
  touch(Phase::Began, beside);
  EXPECT_TRUE(one.isDead());
  EXPECT_FALSE(other.isDead());
}

TEST_F(Gestures, SwipeHasItsLengthAndItsTime) {
  struct Owner : Node, QTEOwner {
    void qteSuccess() override { told += "+"; }
    void qteFail() override { told += "-"; }
    std::string told;
  };
  Owner& owner = scene->add<Owner>();
  QTE& prompt = scene->add<QTE>(Weak<QTEOwner>(&owner));
  const auto swipe = [&](float length) {
    drag({300, 300}, {300 + length, 300}, 2);
    touch(Phase::Ended, {300 + length, 300});
  };
  swipe(200);
  EXPECT_EQ(owner.told, "") << "nobody asked";
  // A swipe has to be longer than 100: exactly 100 fails and 101 succeeds. Each answer closes the
  // prompt, which is why it is opened anew every time.
  for (const float length : {100.f, 101.f, 0.f}) prompt.activeQTE(), swipe(length);
  EXPECT_EQ(owner.told, "-+-");
  prompt.activeQTE(3);
  run(1);
  // Asking again replaces the time left by one second from now. The prompt is still open after 0.9
  // and fails at 1.1, and the three seconds asked for first bring no second failure later on.
  prompt.activeQTE(1);
  run(0.9);
  EXPECT_EQ(owner.told, "-+-");
  run(0.2);
  EXPECT_EQ(owner.told, "-+--");
  run(3);
  EXPECT_EQ(owner.told, "-+--");
}

}  // namespace
}  // namespace game
