/*
 * Plays notes and short scores into memory and measures the samples, so nothing has to be heard.
 * Single notes go straight from findVoice into a Line, where share looks for their pitch; whole
 * scores go as JSON through playScore, whose Wave is checked for length, loudness and a seamless
 * loop. Strokes vary a little, so sounds are compared within a tolerance and not sample by sample.
 * Sources with a mistake must end in a Fault that names the place.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "tools/content/fault.h"
#include "tools/content/sound/effect.h"
#include "tools/content/sound/score.h"
#include "tools/content/sound/voices.h"

namespace content {
namespace {

using engine::Value;

// Unlike a fallback value, this throws on text that doesn't parse, so a broken source ends the
// test at once.
Value json(const char* text) { return Value::parse(text).value(); }

// How much of a pitch there is in part of a line.
double share(const Line& line, double from, double seconds, double pitch) {
  // Multiplies the line by a cosine and a sine of the pitch and sums each; the length of the two
  // sums together doesn't depend on the phase in which the note began.
  double re = 0, im = 0;
  const auto first = size_t(from * kRate), count = size_t(seconds * kRate);
  for (size_t i = 0; i < count; ++i) {
    // Rises from 0 to 1 in the middle and falls again, so that the hard ends of the cut don't
    // smear neighbouring pitches into the result.
    const double window = 0.5 - 0.5 * std::cos(6.283185307 * double(i) / double(count));
    re += window * line.at(first + i) * std::cos(6.283185307 * pitch * double(i) / kRate);
    im += window * line.at(first + i) * std::sin(6.283185307 * pitch * double(i) / kRate);
  }
  return std::hypot(re, im);
}

TEST(Sound, InstrumentsAreInTune) {
  for (const char* name : {"zither", "lute", "oldzither", "flute", "reed", "bells"}) {
    for (const double pitch : {220.0, 440.0, 880.0}) {
      engine::Random random(5);
      Line line;
      findVoice(name)->play(line, {{0, 1.2, pitch, 0.6, 0, false}}, random);
      // Measured from 0.2 s on, past the stroke. The true pitch must outweigh both neighbours, for
      // 440 those at 433.4 and 446.6, so the peak lies between them.
      const double right = share(line, 0.2, 0.5, pitch);
      for (const double off : {-0.015, 0.015}) {  // a quarter of a semitone
        EXPECT_GT(right, share(line, 0.2, 0.5, pitch * (1 + off))) << name << ' ' << pitch;
      }
    }
  }
}

TEST(Sound, MusicLoopsAndKeepsItsLoudness) {
  const Value score = json(R"({"seconds": 12, "beats": 4, "loudness": -21,
    "voices": {"zither": {}, "low": {"play": "zither", "octave": -1, "figure": "0 2 - 3"}, "drums": {}},
    "form": "A A", "A": {"zither": "f 1 2/ 3/ 5- | 6--- | %5--- ", "low": "1 6, 5,", "drums": "1 0 3/ 3/ 1 | 1--- | 0---"}})");
  const Wave wave = playScore(score, "x.json");
  // Exactly the seconds asked for: the last notes may ring on, but they can't lengthen the loop.
  EXPECT_EQ(wave.length(), size_t(12 * kRate));
  EXPECT_NEAR(wave.loudness(), -21, 0.7);
  EXPECT_LT(wave.peak(), 0.709);  // 3 dB below the top
  double jump = 0;                // from the last sample to the first no more than anywhere else
  for (size_t i = 1; i < wave.length(); ++i)
    jump = std::max(jump, double(std::abs(wave.left[i] - wave.left[i - 1])));
  EXPECT_LE(std::abs(wave.left.front() - wave.left.back()), jump);
}

TEST(Sound, ShortPartsBeginAnewAndFiguresFollowOtherVoices) {
  // Fills two gaps in one score: further settings for the voice "low", and the remaining parts of
  // section A.
  const auto play = [](const char* low, const char* rest) {
    return playScore(json((std::string(R"({"seconds": 8, "beats": 4,
      "voices": {"zither": {"figure": "0 2"}, "low": {"play": "oldzither", "figure": "0 3" )") +
                           low + R"(}, "drums": {}}, "A": {"zither": "1 6, 5, 1", )" + rest + "}}")
                              .c_str()),
                     "x.json");
  };
  // Here "low" takes its roots from the zither and the drums have one bar for four; the second
  // score writes both out in full.
  const Wave brief = play(R"(, "roots": "zither")", R"("drums": "mf 1 9/ 9/ 3 8")");
  const Wave whole =
      play("", R"("low": "1 6, 5, 1", "drums": "mf 1 9/ 9/ 3 8 | 1 9/ 9/ 3 8 | 1 9/ 9/ 3 8 | 1 9/ 9/ 3 8")");
  // No two strokes are alike: what sounds at the same moments is equally loud.
  for (size_t bar = 0; bar < 4; ++bar) {
    // The energy of one bar of two seconds, in decibels. It isn't divided by the number of
    // samples, as that is the same for both waves and drops out of the comparison.
    const auto loud = [&](const Wave& w) {
      double sum = 0;
      for (size_t i = 0; i < 2 * kRate; ++i) sum += std::pow(w.left[bar * 2 * kRate + i], 2);
      return 10 * std::log10(sum);
    };
    EXPECT_NEAR(loud(brief), loud(whole), 1.5) << bar;
  }
}

// A part may be shorter than its section only if it fits in evenly: one bar goes into four, as
// above, but two bars don't go into three. The message must begin with the given words and may go
// on after them.
TEST(Sound, FaultsSayWhereTheyAre) {
  const struct {
    const char *score, *path, *what;
  } cases[] = {
      {R"({"voices": {"lute": {}}, "A": {"lute": "1 2 3 | 5---"}})", "A/lute", "bar 1 has 3 beats"},
      {R"({"voices": {"lute": {}}, "A": {"lute": "1 2 8 1"}})", "A/lute", "\"8\" is no note"},
      {R"({"voices": {"lute": {}, "drums": {}}, "A": {"lute": "1--- | 1--- | 1---", "drums": "1--- | 1---"}})",
       "A/drums", "its bars don't fill the section"},
      {R"({"voices": {"harp": {}}, "A": {"harp": "1---"}})", "voices/harp", "no instrument \"harp\""},
      {R"({"voices": {"lute": {}}, "form": "A B", "A": {"lute": "1---"}})", "form",
       "there is no section \"B\""}};
  for (const auto& c : cases) {
    try {
      playScore(json(c.score), "x.json");
      ADD_FAILURE() << c.what;
    } catch (const Fault& fault) {
      EXPECT_EQ(fault.place.path, c.path);
      EXPECT_EQ(std::string(fault.what()).find(c.what), 0u) << fault.what();
    }
  }
  EXPECT_THROW(makeEffect(json(R"({"layers": [{"make": "boom"}]})"), {"x.json", "s/1"}), Fault);
}

}  // namespace
}  // namespace content
