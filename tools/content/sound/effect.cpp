/*
 * Makes a short sound from layers. makeEffect() goes through them in order, lets the layer's
 * "make" choose a generator, moves the result to its start and adds it to the wave, while a mono
 * sum of the lines feeds one shared echo at the end. The generators draw on one random sequence
 * seeded from the path of the effect, so a change to one layer can also change the noise of those
 * after it. Layers of the kind tune go to playScore() instead and bring their own echo.
 */
#include "tools/content/sound/effect.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <map>
#include <numbers>

#include "tools/content/sound/filters.h"
#include "tools/content/sound/score.h"
#include "tools/content/sound/voices.h"

namespace content {
namespace {

using engine::Random;
using engine::Value;

const std::map<std::string, std::vector<Partial>, std::less<>>& bodies() {
  static const std::map<std::string, std::vector<Partial>, std::less<>> all = {
      {"steel",
       {{1, 1, 1}, {1.73, 0.7, 0.8}, {2.76, 0.6, 0.7}, {3.94, 0.4, 0.5}, {5.4, 0.35, 0.4}, {7.2, 0.2, 0.25}}},
      {"bronze",
       {{0.5, 0.2, 1}, {1, 1, 1}, {1.2, 0.2, 0.6}, {2, 0.35, 0.6}, {2.7, 0.2, 0.4}, {4.1, 0.1, 0.2}}},
      {"wood", {{1, 1, 1}, {1.47, 0.5, 0.6}, {2.83, 0.3, 0.35}}},
      {"skin", {{1, 1, 1}, {1.59, 0.5, 0.6}, {2.14, 0.3, 0.4}, {2.92, 0.15, 0.25}}},
      {"coin", {{1, 1, 1}, {1.41, 0.6, 0.9}, {2.37, 0.5, 0.7}, {3.1, 0.3, 0.4}}}};
  return all;
}

// Holds references to its value and to the shared random, so it must not outlive them.
// makeEffect() keeps from and to at 20 or more, as glide() divides by from.
struct Layer {
  const Value& v;
  Place place;
  Random& random;
  double seconds, from, to;

  // Up to the loudest moment, then down: softly on both sides.
  double shape(double part) const {
    // Kept off 0 and 1, as the two sides divide by it and by 1 less it. With 0.3, part 0.15 gives
    // sin(45°) to the power 1.5, about 0.59, and part 0.65 gives 0.5.
    const double rise = std::clamp(v["rise"].number(0.3), 0.001, 0.999);
    if (part < rise) return std::pow(std::sin(part / rise * std::numbers::pi / 2), 1.5);
    return std::pow(std::cos((part - rise) / (1 - rise) * std::numbers::pi / 2), 2);
  }
  // Even steps to the ear: from 500 to 2000 it is at 1000 halfway, not 1250.
  double glide(double part) const { return from * std::pow(to / from, part); }

  Line wind() const {
    Line line(size_t(seconds * kRate));
    Band band(from, v["sharp"].number(1.6)), second(from, 0.8);
    for (size_t i = 0; i < line.size(); ++i) {
      const double part = double(i) / double(line.size());
      // Setting a band takes a tangent, so the middle moves only every 16 samples.
      if (i % 16 == 0) band.set(glide(part)), second.set(glide(part));
      line[i] = float(second(band(random.real() * 2 - 1)) * shape(part) * 2);
    }
    return line;
  }

  Line thud() const {
    Line line(size_t(seconds * kRate));
    double phase = 0;
    LowPass dull(from * 10);
    for (size_t i = 0; i < line.size(); ++i) {
      const double t = double(i) / kRate, part = double(i) / double(line.size());
      // Most of the fall is at the start: after 0.1 s about 6 % of the difference is left.
      phase += 2 * std::numbers::pi * (to + (from - to) * std::exp(-t * 28)) / kRate;
      const double noise = dull(random.real() * 2 - 1) * std::exp(-t * 70) * v["hard"].number(0.6) * 2;
      // The last factor brings the end to zero, so it doesn't click.
      line[i] =
          float((std::sin(phase) * std::exp(-part * 5) + noise) * std::min(1.0, t / 0.0015) * (1 - part));
    }
    return line;
  }

  void ringInto(Line& line, const std::string& of, double at, double pitch, double force,
                double length) const {
    const auto body = bodies().find(of);
    if (body == bodies().end()) throw Fault(place, "nothing rings like \"" + of + "\"");
    std::vector<Partial> partials = body->second;
    for (Partial& p : partials) p.ring *= length;
    strike(line, at, pitch, force * 0.4, partials, of == "skin" ? 0.3 : 0);
  }

  Line ring() const {
    Line line;
    ringInto(line, v["of"].text("steel"), 0, v["pitch"].number(800), 1, seconds);
    if (const double hard = v["hard"].number(0.4); hard > 0) {
      Band stick(v["pitch"].number(800) * 2.5, 0.8);
      // strike() has set the length, which may be less than these 20 ms.
      for (size_t i = 0; i < std::min(line.size(), size_t(0.02 * kRate)); ++i) {
        line[i] += float(stick(random.real() * 2 - 1) * hard * std::exp(-double(i) / (0.004 * kRate)));
      }
    }
    return line;
  }

  Line grains() const {
    Line line(size_t(seconds * kRate));
    const int count = int(v["count"].integer(8));
    const std::string of = v["of"].text("coin");
    for (int i = 0; i < count; ++i) {
      // Thick where the layer is loud.
      double part = random.real();
      // Draws again where the layer is soft: at shape 0.5 about half the draws stay. After 20
      // tries the last one is taken, so the loop ends.
      for (int tries = 0; tries < 20 && random.real() > shape(part); ++tries) part = random.real();
      const double pitch = from * std::pow(to / from, random.real()), force = 0.35 + 0.65 * random.real();
      if (of != "paper") {
        ringInto(line, of, part * seconds, pitch, force, v["ring"].number(0.15));
        continue;
      }
      const auto start = size_t(part * seconds * kRate),
                 length = size_t((0.002 + 0.012 * random.real()) * kRate);
      // A grain near the end may run past the layer's seconds.
      if (line.size() < start + length) line.resize(start + length);
      Band band(pitch, 1.2);
      for (size_t j = 0; j < length; ++j) {
        const double k = std::sin(double(j) / double(length) * std::numbers::pi);
        line[start + j] += float(band(random.real() * 2 - 1) * force * k);
      }
    }
    return line;
  }

  // A throat that buzzes behind a mouth of one shape.
  Line cry() const {
    static const std::map<std::string, std::array<double, 3>> mouths = {
        {"a", {820, 1250, 2700}}, {"e", {560, 1750, 2500}}, {"o", {480, 880, 2500}}};
    const auto mouth = mouths.find(v["vowel"].text("a"));
    if (mouth == mouths.end()) throw Fault(place, "no such vowel");
    const double size = from > 260 ? 1.16 : 1;
    Band one(mouth->second[0] * size, 6), two(mouth->second[1] * size, 9), three(mouth->second[2] * size, 10);
    LowPass soft(5000), waver(12);
    Line line(size_t(seconds * kRate));
    double phase = 0;
    for (size_t i = 0; i < line.size(); ++i) {
      const double part = double(i) / double(line.size()), white = random.real() * 2 - 1;
      phase += glide(part) * (1 + 1.2 * waver(white)) / kRate;
      phase -= std::floor(phase);
      const double open = phase < 0.6 ? phase / 0.6 : 0;  // a throat shuts at once
      // 0.2 is the mean of open * open over a cycle (0.6 / 3), so the buzz has no constant part;
      // the breath in it grows from 0.12 to 0.32.
      const double throat = soft(open * open - 0.2 + white * (0.12 + 0.2 * part));
      line[i] = float((one(throat) + 0.6 * two(throat) + 0.35 * three(throat)) * shape(part) * 3);
    }
    return line;
  }
};

}  // namespace

Wave makeEffect(const Value& effect, const Place& place) {
  // The same path gives the same noise; | 1 keeps the seed from being 0.
  Random random(std::hash<std::string>()(place.path) | 1);
  Wave wave;
  Line echoes;
  const Value& layers = effect["layers"];
  if (layers.size() == 0) throw Fault(place, "has no layers");
  for (size_t i = 0; i < layers.size(); ++i) {
    const Value& v = layers.at(i);
    const Place at{place.file, place.path + "/layers/" + std::to_string(i)};
    const std::string make = v["make"].text();
    const double from = std::max(20.0, v["from"].number(600));
    const Layer layer{v,      at,
                      random, std::clamp(v["seconds"].number(0.3), 0.005, 20.0),
                      from,   std::max(20.0, v["to"].number(from))};
    const auto offset = size_t(std::max(0.0, v["at"].number()) * kRate);
    const auto volume = float(v["volume"].number(1));
    if (make == "tune") {
      // Without a loop playScore() cuts the silence instead of closing a loop, and without beats
      // it checks no bars.
      Value once = v;
      once.set("loop", false);
      once.set("beats", 0);
      Wave tune = playScore(once, place.file);
      for (Line* line : {&tune.left, &tune.right}) line->insert(line->begin(), ptrdiff_t(offset), 0);
      wave.add(tune, volume);
      continue;
    }
    Line line =
        make == "wind"     ? layer.wind()
        : make == "thud"   ? layer.thud()
        : make == "ring"   ? layer.ring()
        : make == "grains" ? layer.grains()
        : make == "cry"
            ? layer.cry()
            : throw Fault(at, "can't make \"" + make + "\"; there are wind, thud, ring, grains, cry, tune");
    line.insert(line.begin(), ptrdiff_t(offset), 0);
    wave.add(line, volume, float(v["pan"].number()));
    if (echoes.size() < line.size()) echoes.resize(line.size());
    for (size_t j = 0; j < line.size(); ++j) echoes[j] += line[j] * volume;
  }
  const double room = effect["room"].number(0.08);
  if (room > 0 && !echoes.empty())
    wave.add(reverberate(echoes, effect["echo"].number(0.8), 0.7), float(room));
  wave.cutSilence();
  // Measured last, when all is added and cut: at -30 with -22 wanted, 8 is passed on.
  wave.finish(effect["loudness"].number(-22) - wave.loudest(), -4);
  return wave;
}

}  // namespace content
