// What voices.cpp lists.
#pragma once
#include <array>

#include "tools/content/sound/voices.h"

namespace content {

// One shape for all, as playScore() calls whichever findVoice() gives, with an empty line and
// notes sorted by start.
void playZither(Line& out, const std::vector<Note>& notes, engine::Random& random);
void playLute(Line& out, const std::vector<Note>& notes, engine::Random& random);
void playOldZither(Line& out, const std::vector<Note>& notes, engine::Random& random);
void playFlute(Line& out, const std::vector<Note>& notes, engine::Random& random);
void playReed(Line& out, const std::vector<Note>& notes, engine::Random& random);
void playBells(Line& out, const std::vector<Note>& notes, engine::Random& random);
// pitch is the number of a drum here, 1 to 9, not a frequency.
void playDrums(Line& out, const std::vector<Note>& notes, engine::Random& random);

}  // namespace content
