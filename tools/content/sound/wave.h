// Sound as numbers: two channels, 44100 a second.
#pragma once
#include <string>
#include <vector>

namespace content {

inline constexpr int kRate = 44100;

using Line = std::vector<float>;  // one channel

struct Wave {
  Line left, right;

  explicit Wave(size_t length = 0) : left(length), right(length) {}
  size_t length() const { return left.size(); }
  void add(const Line& line, float volume, float pan);  // pan: -1 left, 1 right
  void add(const Wave& wave, float volume);

  // What rings on after the end is heard at the beginning of the next round.
  void closeLoop(size_t length);
  void cutSilence();  // at the end

  double loudness() const;                       // LUFS, as broadcasters measure it: of the whole
  double loudest() const;                        // of the loudest 0.4 s, for short sounds
  double peak() const;                           // 0 to 1 and more
  void finish(double gainDb, double ceilingDb);  // nothing gets above the ceiling

  std::string mp3(double quality) const;  // 0 best and largest, 1 smallest

 private:
  std::vector<double> blocks() const;  // power of 0.4 s each, one every 0.1 s
};

}  // namespace content
