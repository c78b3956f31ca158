/*
 * Mixes lines into a stereo wave, trims or loops its end, measures how loud it is, brings it to a
 * level and encodes it. Both channels must keep the same length, since length() looks at the left
 * one alone and the loops index both by it. Loudness and the loudest moment come from the same
 * overlapping blocks of weighted power. Finishing changes the samples in place, so measure first,
 * work out the gain from that, then finish and encode.
 */
#include "tools/content/sound/wave.h"

#include <sndfile.h>

#include <algorithm>
#include <cmath>
#include <cstring>
#include <numbers>
#include <stdexcept>

namespace content {
namespace {

constexpr double kPi = std::numbers::pi;

struct Biquad {
  // The five coefficients are given when it is made, the history starts at zero. A filter
  // therefore serves one channel for one pass, and power() makes new ones each time.
  double b0, b1, b2, a1, a2;
  double x1 = 0, x2 = 0, y1 = 0, y2 = 0;
  double operator()(double x) {
    const double y = b0 * x + b1 * x1 + b2 * x2 - a1 * y1 - a2 * y2;
    x2 = x1, x1 = x, y2 = y1, y1 = y;
    return y;
  }
};

// The ear's weighting of ITU-R BS.1770: a shelf for the head, then no rumble.
Biquad headShelf() {
  // The tan fits the corner frequency to kRate, so the curve stays where it is if the rate
  // changes.
  const double k = std::tan(kPi * 1681.974450955533 / kRate), q = 0.7071752369554196;
  const double high = std::pow(10, 3.999843853973347 / 20), band = std::pow(high, 0.4996667741545416);
  const double a0 = 1 + k / q + k * k;
  return {(high + band * k / q + k * k) / a0, 2 * (k * k - high) / a0, (high - band * k / q + k * k) / a0,
          2 * (k * k - 1) / a0, (1 - k / q + k * k) / a0};
}
Biquad noRumble() {
  const double k = std::tan(kPi * 38.13547087602444 / kRate), q = 0.5003270373238773;
  const double a0 = 1 + k / q + k * k;
  return {1, -2, 1, 2 * (k * k - 1) / a0, (1 - k / q + k * k) / a0};
}

std::vector<double> power(const Line& line, size_t step) {
  Biquad shelf = headShelf(), rumble = noRumble();
  // One sum more than the full steps, for the rest at the end. It is still divided by a whole
  // step, so a short rest counts as if silence filled it up.
  std::vector<double> sums(line.size() / step + 1);
  for (size_t i = 0; i < line.size(); ++i) {
    const double y = rumble(shelf(line[i]));
    sums[i / step] += y * y / double(step);
  }
  return sums;
}

double decibels(double power) { return power > 0 ? -0.691 + 10 * std::log10(power) : -100; }

// A file in memory.
struct Memory {
  // The library moves at by seeking and may write over earlier bytes; only writing past the end
  // makes the string grow.
  std::string bytes;
  sf_count_t at = 0;
};

SF_VIRTUAL_IO memoryFile() {
  SF_VIRTUAL_IO io{};
  io.get_filelen = [](void* m) { return sf_count_t(static_cast<Memory*>(m)->bytes.size()); };
  io.seek = [](sf_count_t to, int from, void* p) {
    auto* m = static_cast<Memory*>(p);
    return m->at = to + (from == SEEK_CUR ? m->at : from == SEEK_END ? sf_count_t(m->bytes.size()) : 0);
  };
  io.read = [](void* to, sf_count_t count, void* p) {
    auto* m = static_cast<Memory*>(p);
    count = std::clamp<sf_count_t>(sf_count_t(m->bytes.size()) - m->at, 0, count);
    std::memcpy(to, m->bytes.data() + m->at, size_t(count));
    m->at += count;
    return count;
  };
  io.write = [](const void* from, sf_count_t count, void* p) {
    auto* m = static_cast<Memory*>(p);
    if (size_t(m->at + count) > m->bytes.size()) m->bytes.resize(size_t(m->at + count));
    std::memcpy(m->bytes.data() + m->at, from, size_t(count));
    m->at += count;
    return count;
  };
  io.tell = [](void* m) { return static_cast<Memory*>(m)->at; };
  return io;
}

}  // namespace

void Wave::add(const Line& line, float volume, float pan) {
  if (line.size() > length()) left.resize(line.size()), right.resize(line.size());
  // The squares of cosine and sine add up to one, so a voice keeps its power wherever it stands:
  // in the middle both sides get 0.707, at -1 the left gets all.
  const double angle = (double(std::clamp(pan, -1.0f, 1.0f)) + 1) * kPi / 4;
  const float l = volume * float(std::cos(angle)), r = volume * float(std::sin(angle));
  for (size_t i = 0; i < line.size(); ++i) left[i] += line[i] * l, right[i] += line[i] * r;
}

void Wave::add(const Wave& wave, float volume) {
  if (wave.length() > length()) left.resize(wave.length()), right.resize(wave.length());
  for (size_t i = 0; i < wave.length(); ++i)
    left[i] += wave.left[i] * volume, right[i] += wave.right[i] * volume;
}

void Wave::closeLoop(size_t length) {
  for (Line* line : {&left, &right}) {
    // The remainder folds in tails longer than a round too: with length 100, sample 250 lands on
    // 50. So length must be above zero. The folding has to come before the resize, which drops the
    // tail.
    for (size_t i = length; i < line->size(); ++i) (*line)[i % length] += (*line)[i];
    line->resize(length);
  }
}

void Wave::cutSilence() {
  // 60 dB below the peak. In a wave of pure silence this is 0, nothing is less than that, and the
  // length stays.
  const float quiet = float(peak()) * 0.001f;
  size_t end = length();
  while (end > 1 && std::abs(left[end - 1]) < quiet && std::abs(right[end - 1]) < quiet) --end;
  end = std::min(length(), end + size_t(kRate / 50));
  left.resize(end), right.resize(end);
  // The fade runs backwards from the last sample, which becomes exactly 0, so the end does not
  // click.
  const size_t fade = std::min(end, size_t(kRate / 50));
  for (size_t i = 0; i < fade; ++i) {
    const float k = float(i) / float(fade);
    left[end - 1 - i] *= k, right[end - 1 - i] *= k;
  }
}

std::vector<double> Wave::blocks() const {
  const size_t step = kRate / 10;
  const std::vector<double> l = power(left, step), r = power(right, step);
  std::vector<double> blocks;
  // The first block is made even when there are fewer than four steps, so the result is never
  // empty and loudest() can take its maximum.
  for (size_t i = 0; i == 0 || i + 4 <= l.size(); ++i) {
    double sum = 0;
    for (size_t j = i; j < std::min(i + 4, l.size()); ++j) sum += (l[j] + r[j]) / 4;
    blocks.push_back(sum);
  }
  return blocks;
}

double Wave::loudness() const {
  const std::vector<double> all = blocks();
  const auto mean = [&](double gate) {
    double sum = 0;
    int count = 0;
    for (const double b : all) {
      if (b > gate) sum += b, ++count;
    }
    return count ? sum / count : 0;
  };
  // Two gates: blocks under -70 are left out first, then those more than 10 dB below the mean of
  // the rest, so pauses do not pull the value down.
  const double whole = mean(std::pow(10, (-70 + 0.691) / 10));
  return decibels(mean(whole / 10));
}

double Wave::loudest() const { return decibels(std::ranges::max(blocks())); }

double Wave::peak() const {
  float peak = 0;
  for (size_t i = 0; i < length(); ++i) peak = std::max({peak, std::abs(left[i]), std::abs(right[i])});
  return peak;
}

void Wave::finish(double gainDb, double ceilingDb) {
  const auto gain = float(std::pow(10, gainDb / 20));
  const double ceiling = std::pow(10, ceilingDb / 20);
  // Peaks above the ceiling are bent down with what is near them: slowly enough that nobody hears it.
  constexpr size_t kBlock = 128;
  // For each block, the factor that brings its highest peak down to the ceiling; 1 where nothing
  // has to give.
  std::vector<float> held(length() / kBlock + 2, 1);
  for (size_t i = 0; i < length(); ++i) {
    const float x = std::max(std::abs(left[i]), std::abs(right[i])) * gain;
    if (x > float(ceiling)) held[i / kBlock] = std::min(held[i / kBlock], float(ceiling) / x);
  }
  std::vector<float> smooth(held.size() + 1, 1);
  constexpr size_t kReach = 12;
  for (size_t i = 0; i < smooth.size(); ++i) {
    // Of blocks i - 1 and i, which meet here, and those around them; the nearest count whole.
    for (size_t j = i > kReach ? i - kReach : 0; j < std::min(held.size(), i + kReach); ++j) {
      // Both blocks that touch this edge have distance 0 and count whole, so the gain at either
      // edge of a block is no higher than the block needs. With held at 0.5, an edge six blocks
      // off still gets 0.75.
      const size_t far = j >= i ? j - i : i - 1 - j;
      const float k = 1 - float(far) / kReach;
      smooth[i] = std::min(smooth[i], 1 - (1 - held[j]) * k);
    }
  }
  for (size_t i = 0; i < length(); ++i) {
    // A straight line between the gains at the two edges never rises above the higher one, so the
    // ceiling holds inside the block as well.
    const float at = float(i % kBlock) / kBlock;
    const float g = gain * (smooth[i / kBlock] * (1 - at) + smooth[i / kBlock + 1] * at);
    left[i] *= g, right[i] *= g;
  }
}

std::string Wave::mp3(double quality) const {
  Memory memory;
  SF_VIRTUAL_IO io = memoryFile();
  SF_INFO info{};
  info.samplerate = kRate;
  info.channels = 2;
  info.format = SF_FORMAT_MPEG | SF_FORMAT_MPEG_LAYER_III;
  SNDFILE* file = sf_open_virtual(&io, SFM_WRITE, &info, &memory);
  if (!file) throw std::runtime_error(std::string("no mp3: ") + sf_strerror(nullptr));
  sf_command(file, SFC_SET_COMPRESSION_LEVEL, &quality, sizeof quality);
  std::vector<float> both(length() * 2);
  // The library wants left and right in turn; the count passed on below is of such pairs, not of
  // single floats.
  for (size_t i = 0; i < length(); ++i) both[2 * i] = left[i], both[2 * i + 1] = right[i];
  sf_writef_float(file, both.data(), sf_count_t(length()));
  // Closing writes out what the encoder still holds, so the bytes may be taken only afterwards,
  // and memory has to outlive the file.
  sf_close(file);
  return std::move(memory.bytes);
}

}  // namespace content
