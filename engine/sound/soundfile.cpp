/*
 * Decodes a sound file through libsndfile, piece by piece, into interleaved 16-bit samples, going
 * on from wherever the last read or seek left off.
 */
#include "engine/sound/soundfile.h"

#include <sndfile.h>

#include <algorithm>

namespace engine {

std::unique_ptr<SoundFile> SoundFile::open(const std::string& path) {
  SF_INFO info{};
  SNDFILE* file = sf_open(path.c_str(), SFM_READ, &info);
  if (!file) return nullptr;
  std::unique_ptr<SoundFile> sound(new SoundFile);
  sound->file_ = file;
  sound->rate_ = info.samplerate;
  sound->channels_ = info.channels;
  sound->frames_ = info.frames;
  // Tested once the handle lies in the object, so that refusing also closes it. The rate comes
  // first: length() divides by it.
  if (info.samplerate < 1000 || info.samplerate > 400000 || info.channels < 1 || info.channels > 2 ||
      info.frames <= 0 || sound->length() > 24 * 3600) {
    return nullptr;
  }
  return sound;
}

SoundFile::~SoundFile() { sf_close(static_cast<SNDFILE*>(file_)); }

std::vector<int16_t> SoundFile::read(size_t frames) {
  std::vector<int16_t> samples(frames * size_t(channels_));
  const sf_count_t got = sf_readf_short(static_cast<SNDFILE*>(file_), samples.data(), sf_count_t(frames));
  samples.resize(size_t(std::max<sf_count_t>(0, got) * channels_));
  return samples;
}

void SoundFile::seek(double seconds) {
  // Needs at least one frame, which open() has made sure of; a time past the end lands on the last
  // frame.
  const auto frame = std::clamp<int64_t>(int64_t(seconds * rate_), 0, frames_ - 1);
  sf_seek(static_cast<SNDFILE*>(file_), frame, SEEK_SET);
}

}  // namespace engine
