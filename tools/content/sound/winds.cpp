// Breath: a tone that swells with it, and the air that is heard beside the tone.
#include <algorithm>
#include <cmath>
#include <numbers>

#include "tools/content/sound/filters.h"
#include "tools/content/sound/instruments.h"

namespace content {
namespace {

constexpr double kTurn = 2 * std::numbers::pi;

}  // namespace

// One player: notes that touch are played on one breath.
void playFlute(Line& out, const std::vector<Note>& notes, engine::Random& random) {
  if (notes.empty()) return;
  const double end = notes.back().at + notes.back().length + 0.5;
  if (out.size() < size_t(end * kRate)) out.resize(size_t(end * kRate));
  LowPass breath(12), drift(1.5), hiss(5200);
  Band air(600, 5), mouth(2400, 1.2), paper(4300, 0.8);
  double phase = 0, pitch = notes[0].pitch, shake = 0, rich = 0;
  size_t n = 0;
  for (size_t i = size_t(notes[0].at * kRate); i < size_t(end * kRate); ++i) {
    const double now = double(i) / kRate;
    while (n + 1 < notes.size() && now >= notes[n + 1].at) ++n;
    const Note& note = notes[n];
    const double t = now - note.at;
    const bool sounds = t < note.length * 0.97;
    const bool tied = n > 0 && notes[n - 1].at + notes[n - 1].length > note.at - 0.02;
    // The tongue marks each note of a breath a little.
    double want = sounds ? note.force : 0;
    if (sounds && t < 0.03) want *= tied ? 0.72 : 0.5;
    if (sounds) want *= 1 + 0.12 * std::sin(std::min(1.0, t / std::max(0.3, note.length)) * kTurn / 2);
    const double loud = breath(want);

    double target = note.pitch;
    if (note.slide != 0) target *= std::exp2(note.slide / 12 * (1 - std::clamp(t / 0.11, 0.0, 1.0)));
    pitch += (target - pitch) * (tied ? 0.0025 : 0.004);
    const double white = random.real() * 2 - 1;
    shake += kTurn * (4.9 + 8 * drift(white)) / kRate;
    const double depth = std::clamp((t - 0.3) / 0.6, 0.0, 1.0);
    phase += kTurn * pitch * (1 + 0.0065 * depth * std::sin(shake)) / kRate;
    if (phase > kTurn) phase -= kTurn;

    if (i % 32 == 0) {
      air.set(pitch * 1.01);
      rich = std::exp(-pitch / 2600);
    }
    const double l2 = loud * loud, tremble = 1 + 0.09 * depth * std::sin(shake + 0.6);
    const double s = std::sin(phase), c = std::cos(phase);
    // Overtones by the angles' sums; they come with the breath, and low notes have more of them.
    const double second = 2 * s * c, third = s * (3 - 4 * s * s), fourth = 2 * second * (1 - 2 * s * s);
    // The paper over a hole buzzes with all of them, the more the harder the player blows.
    const double buzz = paper(rich * s / (1 + rich * (rich - 2 * c))) * l2;
    const double tone =
        s + rich * (second * 0.85 * loud + third * (0.1 + 0.4 * l2) + fourth * 0.2 * l2) + buzz * 0.5;
    const double wind = air(white) * 0.6 + hiss(mouth(white)) * 0.16;
    out[i] += float(loud * tremble * (0.55 * tone + (0.22 + 0.5 * std::exp(-t * 22)) * wind));
  }
}

// Many small reeds at once, far away: harmony without edges.
void playReed(Line& out, const std::vector<Note>& notes, engine::Random& random) {
  for (const Note& n : notes) {
    const double rise = std::min(0.9, n.length * 0.4), fall = std::min(1.4, n.length * 0.6);
    const auto from = size_t(n.at * kRate), count = size_t((n.length + fall) * kRate);
    if (out.size() < from + count) out.resize(from + count);
    double phases[3], steps[3];
    for (int v = 0; v < 3; ++v) {
      phases[v] = random.real() * kTurn;
      steps[v] = kTurn * n.pitch * std::exp2((v - 1) * 5.5 / 1200) / kRate;
    }
    const double slow = 0.11 + 0.1 * random.real(), start = random.real() * kTurn;
    LowPass dull(std::min(2600.0, n.pitch * 3.5));
    for (size_t i = 0; i < count; ++i) {
      const double t = double(i) / kRate;
      double loud = std::min(1.0, t / rise) * std::clamp((n.length + fall - t) / fall, 0.0, 1.0);
      loud = loud * loud * (3 - 2 * loud) * (0.85 + 0.15 * std::sin(start + t * kTurn * slow));
      double sum = 0;
      for (int v = 0; v < 3; ++v) {
        phases[v] += steps[v];
        const double s = std::sin(phases[v]), c = std::cos(phases[v]), two = 2 * s * c;
        const double tone = s + 0.5 * two + 0.3 * s * (3 - 4 * s * s) + 0.16 * 2 * two * (1 - 2 * s * s);
        sum += tone * (v == 1 ? 1.5 : 0.5);  // the outer ones only warm it
      }
      out[from + i] += float(dull(sum) * loud * n.force * 0.2);
    }
  }
}

}  // namespace content
