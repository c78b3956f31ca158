// A string is a loop of delay: what was plucked into it comes round again, a little weaker and duller each
// time.
#include <algorithm>
#include <cmath>

#include "tools/content/sound/filters.h"
#include "tools/content/sound/instruments.h"

namespace content {
namespace {

constexpr size_t kLine = 2048;   // power of two; down to 22 Hz
constexpr double kDamp = 0.604;  // a low pass at 3536 Hz

class Loop {
 public:
  // ring: seconds until the tone is gone, dull: until what lies at 2500 Hz is; far above, a third of that.
  Loop(double pitch, double ring, double dull, double touch, double soft, double force,
       engine::Random& random) {
    const double period = kRate / pitch;
    gain_ = std::pow(10, -3 / (pitch * ring));
    loss_ = 1 - std::pow(10, -9 / (pitch * dull));
    lag_ = loss_ * kDamp / (1 - kDamp);
    // The finger pulls the string aside at one point: at the bridge that is a pulse of this width.
    const auto length = size_t(std::ceil(period * 1.25)) + 6;  // a slide begins on a longer string
    LowPass first(soft), second(soft * 1.3);
    for (int round = 0; round < 2; ++round) {  // twice, so that the filter has settled
      for (size_t i = 0; i < length; ++i) {
        const double pulse = std::fmod(double(i), period) < touch * period ? 1 - touch : -touch;
        const double x = second(first(pulse + 0.06 * (random.real() * 2 - 1)));
        if (round) line_[i] = float(x * force);
      }
    }
    at_ = length;
  }

  float next(double period) {
    const double back = std::clamp(period - lag_, 4.0, double(kLine - 4));
    const double from = double(at_) - back;
    const auto i = size_t(from);
    const double t = from - double(i);
    const auto s = [&](size_t n) { return double(line_[n & (kLine - 1)]); };
    const double a = s(i - 1), b = s(i), c = s(i + 1), d = s(i + 2);
    // Cubic through four points.
    const double y = b + 0.5 * t * (c - a + t * (2 * a - 5 * b + 4 * c - d + t * (3 * (b - c) + d - a)));
    last_ = y * (1 - kDamp) + last_ * kDamp;
    const auto out = float((y + loss_ * (last_ - y)) * gain_);
    line_[at_++ & (kLine - 1)] = out;
    return out;
  }

 private:
  float line_[kLine] = {};
  size_t at_ = 0;
  double gain_, loss_, lag_, last_ = 0;
};

struct String {
  double ring, dull;  // seconds at 220 Hz
  double touch;       // where it is plucked, as a share of its length
  double bright;
  double linger;  // how long it rings on after its note
};

void pluck(Line& out, const Note& n, const String& s, engine::Random& random) {
  const double ring = s.ring * std::pow(220 / n.pitch, 0.5), dull = s.dull * std::pow(220 / n.pitch, 0.25);
  // Loud notes are brighter, not only louder.
  const double soft = std::min(9000.0, n.pitch + s.bright * (150 + 6000 * n.force * n.force));
  // A string swings up and down and to and fro, not quite alike: that is what makes it alive.
  Loop one(n.pitch, ring, dull, s.touch, soft, n.force, random);
  Loop two(n.pitch, ring * 0.55, dull * 0.8, s.touch * 1.3, soft * 0.8, n.force * 0.7, random);
  const double seconds = std::min(ring, n.length + s.linger);
  const auto from = size_t(n.at * kRate), count = size_t(seconds * kRate), fade = size_t(0.25 * kRate);
  if (out.size() < from + count) out.resize(from + count);
  const double period = kRate / n.pitch;
  HighPass nail(2600);
  for (size_t i = 0; i < count; ++i) {
    const double t = double(i) / kRate;
    double bend = 0;  // semitones
    if (n.slide != 0)
      bend = n.slide * (0.5 + 0.5 * std::cos(3.14159 * std::clamp((t - 0.05) / 0.14, 0.0, 1.0)));
    if (n.length > 0.9) {  // the left hand presses a long note to and fro
      bend += 0.13 * std::clamp((t - 0.35) / 0.5, 0.0, 1.0) * std::exp(-t * 0.5) * std::sin(t * 6.2832 * 4.7);
    }
    const double now = bend == 0 ? period : period * std::exp2(-bend / 12);
    float y = one.next(now) + two.next(now * 1.0011);
    if (i < 40) y *= float(i) / 40;
    if (t < 0.012)
      y += float(nail(random.real() * 2 - 1) * s.bright * n.force * n.force * 0.06 * std::exp(-t * 420));
    if (i + fade > count) y *= float(count - i) / float(fade);
    out[from + i] += y;
  }
}

void play(Line& out, const std::vector<Note>& notes, const String& s, engine::Random& random) {
  for (const Note& n : notes) {
    if (!n.trembles) {
      pluck(out, n, s, random);
      continue;
    }
    // Twelve strokes a second that swell and die down.
    const int count = std::max(2, int(n.length * 12));
    for (int i = 0; i < count; ++i) {
      const double part = double(i) / count;
      Note stroke = n;
      stroke.at = n.at + n.length * part + 0.006 * random.real();
      stroke.length = 0.02;
      stroke.slide = 0;
      stroke.force = n.force * (0.32 + 0.3 * std::sin(3.1 * std::sqrt(part))) * (i % 2 ? 0.85 : 1);
      String damped = s;
      damped.linger = i + 1 == count ? s.linger : 0.4;
      pluck(out, stroke, damped, random);
    }
  }
}

// The wood below the strings.
void body(Line& line, double volume, const std::vector<std::array<double, 3>>& peaks) {
  std::vector<Band> bands;
  for (const auto& [pitch, sharp, strength] : peaks) bands.emplace_back(pitch, sharp);
  HighPass rumble(55);
  for (float& x : line) {
    double y = x;
    for (size_t i = 0; i < bands.size(); ++i) y += bands[i](x) * peaks[i][2];
    x = float(rumble(y) * volume);
  }
}

}  // namespace

void playZither(Line& out, const std::vector<Note>& notes, engine::Random& random) {
  play(out, notes, {5.2, 2.6, 0.13, 2.3, 1.9}, random);
  body(out, 1, {{185, 4, 0.5}, {330, 5, 0.4}, {610, 5, 0.3}, {1250, 3, 0.2}});
}

void playLute(Line& out, const std::vector<Note>& notes, engine::Random& random) {
  play(out, notes, {2.2, 1.5, 0.08, 2.6, 0.12}, random);
  body(out, 2.3, {{240, 4, 0.6}, {480, 5, 0.5}, {920, 4, 0.4}, {1900, 3, 0.25}});
}

void playOldZither(Line& out, const std::vector<Note>& notes, engine::Random& random) {
  play(out, notes, {6.5, 1, 0.2, 0.9, 3}, random);
  body(out, 1, {{110, 4, 0.5}, {220, 5, 0.4}, {420, 5, 0.2}});
}

}  // namespace content
