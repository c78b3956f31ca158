// Skins, wood and bronze: bodies that ring at a few pitches of their own, and the noise of the stick.
#include <algorithm>
#include <cmath>
#include <numbers>

#include "tools/content/sound/filters.h"
#include "tools/content/sound/instruments.h"

namespace content {
namespace {

// Noise through a band around the pitch. seconds is the time in which it falls to 1/e, not its
// length: it runs four times as long, to about 0.018 of its strength. at must not be negative, as
// it becomes an index.
void tap(Line& out, double at, double pitch, double force, double seconds, engine::Random& random) {
  const auto from = size_t(at * kRate), count = size_t(seconds * 4 * kRate);
  // Strokes overlap, so the line only grows and each is added to what is there.
  if (out.size() < from + count) out.resize(from + count);
  Band band(pitch, 0.9);
  for (size_t i = 0; i < count; ++i) {
    const double t = double(i) / kRate;
    const double loud = std::min(1.0, t / 0.001) * std::exp(-t / seconds);
    out[from + i] += float(band(random.real() * 2 - 1) * loud * force);
  }
}

const std::vector<Partial> kBigSkin = {
    {1, 1, 1.1}, {1.59, 0.45, 0.55}, {2.14, 0.25, 0.35}, {2.65, 0.12, 0.22}};
const std::vector<Partial> kSmallSkin = {
    {1, 1, 0.4}, {1.59, 0.5, 0.25}, {2.14, 0.3, 0.16}, {2.92, 0.15, 0.1}};
const std::vector<Partial> kWood = {{1, 1, 0.13}, {1.47, 0.6, 0.08}, {2.83, 0.25, 0.04}};
const std::vector<Partial> kGong = {{1, 1, 5},      {1.48, 0.6, 4},   {1.93, 0.5, 3.2}, {2.41, 0.35, 2.6},
                                    {2.98, 0.3, 2}, {3.71, 0.2, 1.5}, {4.9, 0.12, 1}};
const std::vector<Partial> kSmallBell = {{1, 1, 2.2}, {2.71, 0.4, 1.2}, {5.2, 0.12, 0.5}};
// Two tones live in a bronze chime, a third apart; the deep hum comes late.
const std::vector<Partial> kChime = {{0.5, 0.22, 3.2}, {1, 1, 2.6},     {1.2, 0.16, 1.4}, {2, 0.3, 1.5},
                                     {2.7, 0.2, 0.9},  {4.1, 0.1, 0.5}, {5.6, 0.05, 0.3}};

}  // namespace

// Adds one sine for each partial, each with a fall of its own. The pitch starts at 1 + bend times
// its value and settles within a few times 45 ms: 68 with a bend of 0.5 starts at 102.
void strike(Line& out, double at, double pitch, double force, const std::vector<Partial>& partials,
            double bend) {
  for (const Partial& p : partials) {
    const auto from = size_t(at * kRate), count = size_t(p.ring * kRate);
    // Above half the sample rate a sine would fold back as a false lower tone; this stops a little
    // short of it.
    if (pitch * p.ratio > kRate * 0.45) continue;
    if (out.size() < from + count) out.resize(from + count);
    double phase = 0;
    // Per sample, so that after p.ring seconds a thousandth of the strength is left.
    const double fall = std::pow(10, -3 / (p.ring * kRate)),
                 step = 2 * std::numbers::pi * pitch * p.ratio / kRate;
    double loud = force * p.strength, high = bend;
    const double settle = std::exp(-1 / (0.045 * kRate));
    for (size_t i = 0; i < count; ++i) {
      phase += step * (1 + high);
      high *= settle;
      // Rises over 30 samples, for a sudden start would click.
      out[from + i] += float(std::sin(phase) * loud * std::min(1.0, double(i) / 30));
      loud *= fall;
    }
  }
}

void playBells(Line& out, const std::vector<Note>& notes, engine::Random& random) {
  for (const Note& n : notes) {
    strike(out, n.at, n.pitch, n.force * 0.5, kChime);
    // The stick's noise sits two octaves above the note, at most at 6000: 1000 gives 4000, 2000
    // the limit.
    tap(out, n.at, std::min(6000.0, n.pitch * 4), n.force * 0.08, 0.008, random);
  }
}

// 1 the big drum, 2 its rim, 3 a small drum, 4 a wood block, 5 a high block, 6 a small bell, 7 a gong,
// 8 cymbals, 9 a rattle.
void playDrums(Line& out, const std::vector<Note>& notes, engine::Random& random) {
  for (const Note& n : notes) {
    const double f = n.force * 2;
    // For drums Part::pitch() gives the digit of the score itself, so pitch is a number here and
    // no frequency. Other numbers are silent.
    switch (int(n.pitch)) {
      case 1:
        // A harder blow on a skin also bends the pitch further.
        strike(out, n.at, 68, f, kBigSkin, 0.5 * n.force);
        tap(out, n.at, 320, f * 0.5, 0.02, random);
        break;
      case 2:
        strike(out, n.at, 310, f * 0.4, kWood);
        tap(out, n.at, 1500, f * 0.3, 0.012, random);
        break;
      case 3:
        strike(out, n.at, 175, f * 0.7, kSmallSkin, 0.25 * n.force);
        tap(out, n.at, 900, f * 0.4, 0.015, random);
        break;
      case 4:
        strike(out, n.at, 780, f * 0.5, kWood);
        break;
      case 5:
        strike(out, n.at, 1180, f * 0.4, kWood);
        break;
      case 6:
        strike(out, n.at, 2350, f * 0.22, kSmallBell);
        break;
      case 7:
        strike(out, n.at, 132, f * 0.5, kGong, 0.02);
        tap(out, n.at, 500, f * 0.2, 0.1, random);
        break;
      case 8:
        strike(out, n.at, 1130, f * 0.05, kSmallBell);
        tap(out, n.at, 6500, f * 0.5, 0.09, random);
        break;
      case 9:
        tap(out, n.at, 8000, f * 0.3, 0.018, random);
        break;
      default:
        break;
    }
  }
}

}  // namespace content
