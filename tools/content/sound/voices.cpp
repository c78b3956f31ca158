/*
 * Ties each instrument's name to the function that plays it, and gives a line of sound its room.
 * Lookup and the list of names both read the one table, so a new entry shows up in both. The room
 * takes a finished mono line and returns a new stereo wave that holds the echoes alone, so the
 * caller has to mix in the line itself.
 */
#include "tools/content/sound/voices.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "tools/content/sound/filters.h"
#include "tools/content/sound/instruments.h"

namespace content {
namespace {

constexpr Voice kVoices[] = {
    {"zither", playZither}, {"lute", playLute},   {"oldzither", playOldZither}, {"flute", playFlute},
    {"reed", playReed},     {"bells", playBells}, {"drums", playDrums},
};

}  // namespace

const Voice* findVoice(std::string_view name) {
  const auto* it =
      std::find_if(std::begin(kVoices), std::end(kVoices), [&](const Voice& v) { return v.name == name; });
  return it == std::end(kVoices) ? nullptr : it;
}

std::string voiceNames() {
  std::string names;
  for (const Voice& v : kVoices) names += (names.empty() ? "" : ", ") + std::string(v.name);
  return names;
}

// Eight echoes that feed one another: soon too many to be told apart.
Wave reverberate(const Line& line, double seconds, double brightness) {
  constexpr std::array<size_t, 8> kPaths = {1423, 1637, 1877, 2087,
                                            2351, 2621, 2903, 3271};  // primes, 32 to 74 ms
  const size_t before = kRate / 50;
  Wave out(line.size() + size_t(seconds * kRate));
  std::array<Line, 8> paths;
  std::array<double, 8> gains{}, state{};
  const double dull = std::exp(-2 * 3.14159 * (1500 + 6500 * brightness) / kRate);
  for (size_t p = 0; p < 8; ++p) {
    paths[p].assign(kPaths[p], 0);
    // Each round loses its share of 60 dB, so long and short paths fade together: with 2 seconds
    // the 1423 path keeps about 0.895.
    gains[p] = std::pow(10, -3 * double(kPaths[p]) / (seconds * kRate));
  }
  HighPass rumble(150);
  std::array<size_t, 8> at{};
  for (size_t i = 0; i < out.length(); ++i) {
    const double in = i >= before && i - before < line.size() ? rumble(line[i - before]) : 0;
    double sum = 0;
    std::array<double, 8> heard;
    for (size_t p = 0; p < 8; ++p) {
      state[p] = paths[p][at[p]] * (1 - dull) + state[p] * dull;
      heard[p] = state[p] * gains[p];
      sum += heard[p];
    }
    for (size_t p = 0; p < 8; ++p) {
      // A quarter is 2 / 8: with eight paths this mixing neither adds nor loses energy, so gains
      // and the low pass alone decide the fading. Another number of paths needs another divisor.
      paths[p][at[p]] = float(in + heard[p] - sum / 4);
      if (++at[p] == kPaths[p]) at[p] = 0;
    }
    out.left[i] = float(heard[0] - heard[2] + heard[4] - heard[6]);
    out.right[i] = float(heard[1] - heard[3] + heard[5] - heard[7]);
  }
  return out;
}

}  // namespace content
