// The instruments: a plucked string, a bamboo flute, a soft reed, bells and drums, by plain synthesis. Each
// plays one line of notes into one channel; the room is added later.
#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/random.h"
#include "tools/content/sound/wave.h"

namespace content {

struct Note {
  double at = 0, length = 1;  // seconds
  double pitch = 440;         // drums: the number of the drum
  double force = 0.6;         // 0 to 1
  double slide = 0;           // semitones from which it comes
  bool trembles = false;      // plucked again and again
};

struct Voice {
  const char* name;
  void (*play)(Line& out, const std::vector<Note>& notes, engine::Random& random);
};
const Voice* findVoice(std::string_view name);  // none when there is no such instrument
std::string voiceNames();

// One hit of a body that rings: each partial has a ratio, a strength and the seconds until it is gone.
struct Partial {
  double ratio, strength, ring;
};
void strike(Line& out, double at, double pitch, double force, const std::vector<Partial>& partials,
            double bend = 0);  // bend: how much higher it begins, as a share

// How a room answers.
Wave reverberate(const Line& line, double seconds, double brightness = 0.5);

}  // namespace content
