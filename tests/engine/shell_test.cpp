/*
 * Tries the desktop shell's alerts, payments, address filter and stroke recognition inside a
 * running scene. The fixture installs the desktop shell once a scene runs, and puts a plain Shell
 * back before the stage counts what is left. Alerts and payments are answered by clicking real
 * buttons, with frames played before the result is checked.
 */
#include "engine/system/shell.h"

#include <algorithm>

#include "engine/widget/alertbox.h"
#include "tests/engine/stage.h"

using namespace engine;

namespace {

class Shells : public Stage {
 protected:
  void SetUp() override {
    Stage::SetUp();
    setShell(desktopShell());
  }
  void TearDown() override {
    setShell(std::make_unique<Shell>());
    Stage::TearDown();
  }
  // Numbers count from 1 in walk order. The click waits until the walk is over, because it can
  // take down the very nodes being walked.
  void press(int number) {
    std::vector<Button*> buttons;
    director().running()->child("alert")->walk([&](Node& node) {
      if (auto* button = dynamic_cast<Button*>(&node)) buttons.push_back(button);
    });
    buttons.at(size_t(number - 1))->click();
  }
};

std::vector<Vec2> stroke(Vec2 (*at)(float), float size, Vec2 from) {
  std::vector<Vec2> points;
  // 41 points, so that both t = 0 and t = 1 are drawn.
  for (int i = 0; i <= 40; ++i) points.push_back(from + at(float(i) / 40) * size);
  return points;
}
Vec2 line(float t) { return {t, 0.05f * std::sin(t * 20)}; }
Vec2 hook(float t) { return t < 0.5f ? Vec2{0, -2 * t} : Vec2{2 * t - 1, -1}; }
Vec2 circle(float t) { return {std::cos(6.28f * t), std::sin(6.28f * t)}; }

}  // namespace

TEST_F(Shells, AnAlertOutlivesItsSceneAndAnswersOnce) {
  int answers = 0, last = 0;
  shell().alert("title", "text", {"no", "yes"}, [&](int button) { ++answers, last = button; });
  run(0.1);
  ASSERT_TRUE(scene->child("alert"));
  director().replace(Node::make<Scene>());
  run(0.1);
  // Asked of the running scene, since the scene member still points to the one just replaced.
  ASSERT_TRUE(director().running()->child("alert"));
  EXPECT_EQ(answers, 0);
  press(2);
  run(0.1);
  EXPECT_FALSE(director().running()->child("alert"));
  EXPECT_EQ(answers, 1);
  EXPECT_EQ(last, 2);
}

TEST_F(Shells, ThePayDeskEndsWhatItBegan) {
  using Payment = Shell::Payment;
  const std::vector<Payment> told[] = {{Payment::Begin, Payment::End},
                                       {Payment::Begin, Payment::Fail, Payment::End},
                                       {Payment::Begin, Payment::Success, Payment::End}};
  for (int button = 1; button <= 3; ++button) {
    std::vector<Payment> states;
    // Set anew in each round, as it refers to that round's states.
    shell().onPayment = [&](const std::string& order, Payment state) {
      EXPECT_EQ(order, "o1");
      states.push_back(state);
    };
    shell().pay("o1", "code", 6, "sixty");
    EXPECT_TRUE(states.empty());  // never inside the asking call
    run(0.1);
    press(button);
    run(0.1);
    EXPECT_EQ(states, told[button - 1]);
  }
}

TEST_F(Shells, OpensWebAddressesOnly) {
  for (const char* bad :
       {"", "file:///etc/passwd", "javascript:alert(1)", "https://a b", "--help", "http://a\nb"})
    EXPECT_FALSE(shell().openAddress(bad)) << bad;
}

TEST_F(Shells, TellsStrokesApart) {
  const std::pair<const char*, Vec2 (*)(float)> all[] = {{"line", line}, {"hook", hook}, {"circle", circle}};
  EXPECT_EQ(shell().recognise(stroke(line, 300, {})).name, "");
  // Learned at size 200 and drawn below at 350 from another corner, so neither size nor place may
  // matter.
  for (const auto& [name, at] : all) shell().addStroke(name, stroke(at, 200, {500, 300}));
  for (const auto& [name, at] : all) {
    auto drawn = stroke(at, 350, {200, 100});
    for (size_t i = 0; i < drawn.size(); ++i)
      drawn[i] += Vec2{float(i * 7 % 11), float(i * 5 % 13)};  // an unsteady hand
    const Shell::Match match = shell().recognise(drawn);
    EXPECT_EQ(match.name, name);
    EXPECT_GT(match.score, 0.8);
  }
  // The same points in reverse order must score lower: direction counts.
  auto back = stroke(hook, 200, {500, 300});
  std::reverse(back.begin(), back.end());
  EXPECT_LT(shell().recognise(back).score, 0.8);
  EXPECT_EQ(shell().recognise({{5, 5}, {6, 6}}).name, "");
}
