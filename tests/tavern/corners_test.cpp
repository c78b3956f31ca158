/*
 * Checks two things in the tavern's corners: how an answer picks between its plain and its special
 * outcome, and when words start to fly across the screen.
 */
#include "engine/scene/director.h"
#include "game/player/profile.h"
#include "game/player/store.h"
#include "game/tavern/corners/pubchoices.h"
#include "game/tavern/corners/screenwordslayer.h"
#include "tests/player/fixture.h"

namespace game {
namespace {

using namespace engine;

TEST(Corners, AnAnswerNowAndThenBringsSomethingElse) {
  // The last number is the chance of the special outcome, tested at 0 and 1, where luck plays no
  // part.
  const PubQuestion::Answer never{"a", "plain", "special", 0}, always{"b", "plain", "special", 1};
  EXPECT_EQ(PubQALayer::outcome(never), "plain");
  EXPECT_EQ(PubQALayer::outcome(always), "special");
}

// Words wait while they are switched off; the player's own fly at once.
TEST_F(PlayerTest, WordsFlyOneByOne) {
  Scene& scene = *new Scene;
  director().replace(New<Scene>(&scene));
  director().frame();
  GameDataMgr::setCurBulletData(Value::Map{{"data", Value::List{Value::Map{{"uuid", "1"}, {"msg", "一"}},
                                                                Value::Map{{"uuid", "2"}, {"msg", "二"}}}}});
  auto& words = scene.add<ScreenWordsLayer>();
  const auto wait = [](double seconds) {
    // Counts thirty frames to the second.
    for (int i = 0; i < int(seconds * 30); ++i) director().frame();
  };
  GameDataMgr::record().flyword = false;
  wait(4);
  EXPECT_EQ(words.children().size(), 0u);
  words.pushWords(Value::Map{{"uuid", "3"}, {"content", "三"}});
  EXPECT_EQ(words.children().size(), 1u);
  GameDataMgr::record().flyword = true;
  // Each wait is long enough for one of the two stored words and too short for both, so the count
  // grows from 1 to 2 to 3.
  wait(1.6);
  EXPECT_EQ(words.children().size(), 2u);
  wait(1.6);
  EXPECT_EQ(words.children().size(), 3u);
}

}  // namespace
}  // namespace game
