/*
 * Tells the game's audio little stories and checks what is heard at the end, on a clock moved by
 * hand, so that fades of seconds take no real time. act turns a word into a call or a switch, and
 * run then carries clock, audio and director forward frame by frame. The clock, the director and
 * the audio are shared by the whole process, so each test first lets old sounds run out, and
 * TearDown stops and unbinds what it can.
 */
#include "game/core/audio.h"

#include <sstream>

#include "engine/base/clock.h"
#include "engine/scene/director.h"
#include "tests/core/builtcontent.h"

namespace game {
namespace {

class Sound : public BuiltContent {
 protected:
  void SetUp() override {
    BuiltContent::SetUp();
    // A skip in the base's SetUp returns only from there, so it has to be asked for here.
    if (IsSkipped()) return;
    engine::clock().setByHand(1'700'000'000);
    // The switch is read through the fixture, so a change of isMusicOn counts from the next time
    // that the audio asks.
    audio::bindSwitches([this] { return isMusicOn; }, [] { return true; });
  }
  void TearDown() override {
    audio::stopAllSounds();
    // The bound function holds this fixture and must not outlive it.
    audio::bindSwitches(nullptr, nullptr);
    engine::director().clear();
    BuiltContent::TearDown();
  }
  void run(double seconds) {
    for (double passed = 0; passed < seconds; passed += engine::director().interval()) {
      engine::clock().advance(engine::director().interval());
      engine::audio().update(engine::director().interval());
      engine::director().frame();
      const bool mayBeHeard = isMusicOn && !engine::director().isAway();
      // Checked after every frame, so music that sounds even briefly while it is off or the game
      // is away fails, not only what is left at the end.
      ASSERT_TRUE(mayBeHeard || audio::heardMusic().empty());
    }
  }
  // Words that are no command are names of tracks under sound/bg/.
  void act(const std::string& word) {
    if (word == "on" || word == "off") return void(isMusicOn = word == "on");
    if (word == "away" || word == "back") return engine::director().background(word == "away");
    if (word == "pause") return audio::pauseMusic();
    if (word == "resume") return audio::resumeMusic();
    if (word == "stop") return audio::stopMusic();
    if (word == "...") return run(5);
    audio::playMusic("sound/bg/" + word);
  }
  bool isMusicOn = true;
};

// One thing after the other, half a second apart, in the midst of fades; "..." lets them end.
TEST_F(Sound, MusicEndsInTheTrackThatIsWantedOrInSilence) {
  // Switching off or going away keeps the wanted track, and a new wish made meanwhile replaces it;
  // stop forgets it. Pauses aren't counted: after two of them one resume is enough, but coming
  // back from away doesn't lift them.
  constexpr struct {
    const char *story, *heard;
  } cases[] = {
      {"JJC ... logo", "logo"},
      {"JJC ... logo PubScene", "PubScene"},
      {"off JJC on", "JJC"},
      {"JJC ... off logo ... on", "logo"},
      {"JJC ... logo off", ""},
      {"JJC ... logo off ... on", "logo"},
      {"JJC ... logo away", ""},
      {"JJC ... logo away back away back", "logo"},
      {"JJC ... logo away PubScene back", "PubScene"},
      {"JJC ... logo away off back", ""},
      {"away JJC ... back", "JJC"},
      {"JJC ... off pause ... resume", ""},
      {"JJC ... pause pause away back", ""},
      {"JJC ... pause pause away back resume", "JJC"},
      {"JJC ... pause logo", "logo"},
      {"JJC ... stop off on", ""},
      {"JJC ... logo stop", ""},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.story);
    std::istringstream words(c.story);
    for (std::string word; words >> word;) act(word), run(0.5);
    run(5);
    EXPECT_EQ(audio::heardMusic(), *c.heard ? std::string("sound/bg/") + c.heard : "");
    // Undoes whatever the story left behind, a pause or a switch too, before the next one starts.
    audio::stopMusic();
    isMusicOn = true;
    engine::director().background(false);
    run(0.1);
  }
}

TEST_F(Sound, SixSoundsStartAtOnceAndNoMore) {
  int played = 0, dropped = 0;
  // The seventh gets 0, and its callback is called at once, though no time has passed: whoever
  // waits for the end of a sound isn't left waiting when it is refused.
  for (int i = 0; i < 7; ++i)
    played += audio::playSound("sound/s/8", false, engine::kForever, [&] { ++dropped; }) != 0;
  EXPECT_EQ(played, 6);
  EXPECT_EQ(dropped, 1);
  engine::clock().advance(0.6);
  EXPECT_NE(audio::playSound("sound/s/8"), 0);
}

TEST_F(Sound, AButtonIsHeardOnce) {
  // Counts by what is left: the two seconds free all six places, act takes some, and the loop
  // fills the rest until it gets 0. If five still fit, one was taken.
  const auto soundsOf = [](const std::function<void()>& act) {
    engine::clock().advance(2);
    AudioUtil::press(act);
    int rest = 0;  // of six
    while (audio::playSound("sound/s/1")) ++rest;
    return 6 - rest;
  };
  EXPECT_EQ(soundsOf([] {}), 1);
  EXPECT_EQ(soundsOf([] { audio::playSound("sound/s/14"); }), 1);
}

TEST_F(Sound, TheUltimatesLastBlowIsHeardAmongManyOthers) {
  engine::clock().advance(2);
  while (audio::playSound("sound/s/1")) {
  }
  EXPECT_EQ(audio::playSound("sound/s/14"), 0);
  // Even with all common places taken, this sound gets through where the other is refused.
  EXPECT_NE(audio::playSound("sound/s/17"), 0);
}

TEST_F(Sound, NobodyIsCalledWhoIsGone) {
  int called = 0;
  engine::Token stays;
  {
    engine::Token goes;
    audio::playSound("sound/s/8", false, goes, [&] { called += 100; });
    audio::playSound("sound/s/8", false, stays, [&] { ++called; });
  }
  // By now "goes" has ended with its block. A call for it would add 100, so 1 means that only the
  // living one was called.
  run(5);
  EXPECT_EQ(called, 1);
}

}  // namespace
}  // namespace game
