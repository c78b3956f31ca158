/*
 * Plays timings on a Track and compares the notices it leaves with a short text. A test sets or
 * queues timings, advances by seconds and a scale, and reads through told(), which also empties
 * the notices, so the next reading tells just what came since.
 */
#include "engine/figure/track.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

// "S" start, "C" complete, "E" end, and the names of events.
std::string told(Track& track) {
  std::string text;
  double last = 0;
  for (const Notice& n : track.notices()) {
    EXPECT_GE(n.at, last);
    last = n.at;
    if (!text.empty()) text += ' ';
    switch (n.kind) {
      case Notice::Kind::Start:
        text += "S:" + n.animation->name;
        break;
      case Notice::Kind::Complete:
        text += "C:" + n.animation->name;
        break;
      case Notice::Kind::End:
        text += "E:" + n.animation->name;
        break;
      case Notice::Kind::Event:
        text += n.beat->name;
        break;
    }
  }
  track.notices().clear();
  return text;
}

// Keys at 0 and 1 both fall on the seam of a loop, where one is easily lost or told twice.
const Timing kWalk{"walk", 1, {{0, "first"}, {0.5, "step"}, {1, "last"}}};
const Timing kHit{"hit", 0.4, {{0.1, "hit"}}};

TEST(Track, LosesAndDoublesNoKeyWhateverTheStep) {
  for (const double step : {1.0 / 60, 1.0 / 30, 0.05, 0.07, 0.1, 0.5, 1.0, 2.5}) {
    for (const double scale : {0.3, 1.0, 1.3, 7.0}) {
      Track track;
      track.set(kWalk, true);
      // Ten and a quarter rounds.
      double left = 10.25 / scale;
      std::string all;
      while (left > 1e-9) {
        track.advance(std::min(step, left), scale);
        left -= step;
        if (const std::string t = told(track); !t.empty()) all += (all.empty() ? "" : " ") + t;
      }
      // The extra quarter stops between the keys at 0 and 0.5, clear of rounding. At scale 7 the
      // whole lasts 1.46 seconds, so a step of 2.5 covers ten rounds in one call.
      std::string expected = "S:walk first";
      for (int round = 0; round < 10; ++round) expected += " step last C:walk first";
      EXPECT_EQ(all, expected) << step << " at " << scale;
    }
  }
}

TEST(Track, NextOneWaitsForTheRoundAndItsDelay) {
  Track track;
  track.set(kWalk, true);
  track.advance(0.7, 1);
  told(track);
  track.queue(kHit, false, 0.2);
  track.queue(kWalk, true, 0);
  track.advance(0.4, 1);  // the round ends after 0.3, the delay runs on in the next
  EXPECT_EQ(told(track), "last C:walk first");
  // Half of this uses up the delay; the other 0.1 brings hit exactly to its key.
  track.advance(0.2, 1);
  EXPECT_EQ(told(track), "E:walk S:hit hit");
  EXPECT_NEAR(track.position(), 0.1, 1e-9);
  // Hit needs 0.3 to end, and the 0.2 left over go to walk.
  track.advance(0.5, 1);
  EXPECT_EQ(told(track), "C:hit E:hit S:walk first");
  EXPECT_NEAR(track.position(), 0.2, 1e-9);
}

TEST(Track, HoldsAtTheEndAndGoesOnFromThere) {
  Track track;
  track.queue(kHit, false, 5);  // nothing plays: at once
  track.advance(3, 1);
  EXPECT_EQ(told(track), "S:hit hit C:hit");
  // Exactly equal, as the time beyond the end is dropped.
  EXPECT_EQ(track.position(), kHit.length);
  track.queue(kWalk, false, 0);
  track.advance(0.1, 1);
  EXPECT_EQ(told(track), "E:hit S:walk first");
}

TEST(Track, StillPicturesEndOnceAStep) {
  const Timing still{"still", 0, {{0, "now"}}};
  Track track;
  track.set(still, true);
  // A looped timing of length 0 completes once per call instead of going round forever.
  track.advance(0.1, 1);
  EXPECT_EQ(told(track), "S:still now C:still");
  track.queue(kHit, false, 0.15);
  track.advance(0.1, 1);
  track.advance(0.1, 1);
  track.advance(0.1, 1);
  EXPECT_EQ(track.current(), &kHit);
}

TEST(Track, ReplacedOnesTellTheirEndAlone) {
  Track track;
  track.set(kWalk, true);
  track.advance(1.2, 1);
  // Replacing also drops the unread notices of the 1.2 seconds before.
  track.set(kHit, false);
  EXPECT_EQ(told(track), "E:walk S:hit");
  track.advance(0, 1);
  track.advance(1, 0);  // frozen
  EXPECT_EQ(told(track), "");
}

}  // namespace
}  // namespace engine
