// Whatever plays is kept here with its time, which goes by the game's frames: so a sound ends in the same
// frame with a speaker, without one and in a scripted run.
#include "engine/sound/audio.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <string>
#include <vector>

#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/scene/director.h"
#include "engine/sound/soundfile.h"
#include "engine/sound/speaker.h"
#include "engine/system/files.h"

namespace engine {
namespace {

constexpr double kStreamFrom = 15;  // seconds; music streams always

// Equal sounds that begin together add up to one that is far too loud: the later ones are hardly heard.
constexpr double kTogether = 0.05, kEcho = 0.25;

// Seconds in which music steps back, stays there and returns, and what is left of it.
constexpr double kBack = 0.08, kStay = 0.6, kReturn = 0.8, kLeft = 0.5;
constexpr double kDucked = kBack + kStay + kReturn;

// Falls from 1 to 0.5 in the first 0.08 s, stays there until 0.68 and is back at 1 by 1.48. So
// 0.04 gives 0.75 on the way down, and 1.08 gives 0.75 on the way up.
double duckedShare(double time) {
  if (time < kBack) return 1 - (1 - kLeft) * time / kBack;
  return kLeft + (1 - kLeft) * std::clamp((time - kBack - kStay) / kReturn, 0.0, 1.0);
}

struct Playing {
  std::string path;
  bool loop = false, music = false, paused = false;
  bool held = false;  // by pauseAll
  double volume = 1, length = 0, position = 0, pitch = 1;
  double share = 1;  // of its volume, beside equal ones
  std::vector<std::pair<Owner, std::function<void()>>> ends;
};

}  // namespace

// The map decides what plays and how far it has got; the speaker is only told of changes and never
// asked. That is why each use of it copes with there being none.
struct Audio::Impl {
  std::map<Id, Playing> playing;
  std::map<std::string, double> lengths;  // by path; 0: broken
  std::unique_ptr<Speaker> speaker;
  bool asked = false;  // for the speaker
  double effectsVolume = 1;
  // Starts at the end of the curve, where music has its full volume.
  double ducked = kDucked;  // seconds since the music was asked to step back
  Id last = 0;

  // Opened when first needed, and tried only once, as asked is set before the result is known.
  // While the clock goes by hand nothing is opened, and asked stays false.
  Speaker* device() {
    if (!asked && !clock().isByHand()) {
      asked = true;
      speaker = Speaker::open();
      if (!speaker) logInfo("no sound device: playing in silence");
    }
    return speaker.get();
  }
  Playing* find(Id id) {
    const auto it = playing.find(id);
    return it == playing.end() ? nullptr : &it->second;
  }
  // Stepping back concerns music alone; the echo share and the effects volume concern all the
  // rest.
  double heard(const Playing& p) const {
    return p.volume * (p.music ? duckedShare(ducked) : p.share * effectsVolume);
  }
  double lengthOf(const std::string& path) {
    const auto it = lengths.find(path);
    if (it != lengths.end()) return it->second;
    const auto file = SoundFile::open(path);
    // A file that can't be opened is remembered as 0 and not opened again.
    return lengths[path] = file ? file->length() : 0;
  }
  // Returns 0 when there is nothing to play. Real ids begin at 1, so the other methods find
  // nothing under 0 and do nothing.
  Id start(std::string_view file, bool loop, double volume, bool music) {
    const std::string path = files().fullPath(file);
    const double length = path.empty() ? 0 : lengthOf(path);
    if (length <= 0) {
      logOnce("no sound " + std::string(file));
      return 0;
    }
    Playing p;
    p.path = path, p.loop = loop, p.music = music, p.length = length;
    p.volume = std::clamp(volume, 0.0, 1.0);
    for (const auto& [id, other] : playing) {
      // Positions move only in update(), so sounds started in the same frame all stand at 0 and
      // count as together. The second and later ones get a quarter of their volume for their whole
      // length.
      if (!music && !loop && other.path == path && other.position < kTogether) p.share = kEcho;
    }
    // Comes before the emplace, which moves p away; last + 1 is the id given there.
    if (device()) speaker->start(last + 1, {path, loop, music || length > kStreamFrom, heard(p)});
    playing.emplace(++last, std::move(p));
    return last;
  }
  void hold(Id id, Playing& p, bool pause) {
    // The speaker hears only of real changes, so pausing twice needs one resume.
    if (p.paused == pause) return;
    p.paused = pause;
    if (speaker) pause ? speaker->pause(id) : speaker->resume(id);
  }
};

Audio::Audio() : impl_(std::make_unique<Impl>()) {}
Audio::~Audio() = default;

Audio& audio() {
  static Audio audio;
  return audio;
}

Audio::Id Audio::play(std::string_view file, bool loop, double volume) {
  return impl_->start(file, loop, volume, false);
}
Audio::Id Audio::playMusic(std::string_view file, bool loop, double volume) {
  return impl_->start(file, loop, volume, true);
}

void Audio::setVolume(Id id, double volume) {
  Playing* p = impl_->find(id);
  if (!p) return;
  p->volume = std::clamp(volume, 0.0, 1.0);
  if (impl_->speaker) impl_->speaker->setVolume(id, impl_->heard(*p));
}

void Audio::setPitch(Id id, double pitch) {
  Playing* p = impl_->find(id);
  if (!p) return;
  p->pitch = std::clamp(pitch, 0.5, 2.0);
  if (impl_->speaker) impl_->speaker->setPitch(id, p->pitch);
}

void Audio::pause(Id id) {
  // Clearing held makes the pause the caller's own: resumeAll() will not end it.
  if (Playing* p = impl_->find(id)) impl_->hold(id, *p, true), p->held = false;
}
void Audio::resume(Id id) {
  if (Playing* p = impl_->find(id)) impl_->hold(id, *p, false), p->held = false;
}

void Audio::stop(Id id) {
  // Functions given to onEnd() go with the entry, uncalled.
  if (impl_->playing.erase(id) && impl_->speaker) impl_->speaker->stop(id);
}

bool Audio::isPlaying(Id id) const {
  const Playing* p = impl_->find(id);
  return p && !p->paused;
}
double Audio::length(Id id) const {
  const Playing* p = impl_->find(id);
  return p ? p->length : -1;
}
double Audio::position(Id id) const {
  const Playing* p = impl_->find(id);
  return p ? p->position : -1;
}

void Audio::setPosition(Id id, double seconds) {
  Playing* p = impl_->find(id);
  // NaN would pass through clamp unchanged.
  if (!p || !std::isfinite(seconds)) return;
  p->position = std::clamp(seconds, 0.0, p->length);
  if (impl_->speaker) impl_->speaker->seek(id, p->position);
}

void Audio::onEnd(Id id, Owner owner, std::function<void()> f) {
  // With an unknown id f is dropped uncalled. A looping sound doesn't reach its end in update(),
  // so there f isn't called either.
  if (Playing* p = impl_->find(id)) p->ends.emplace_back(std::move(owner), std::move(f));
}

void Audio::pauseAll() {
  for (auto& [id, p] : impl_->playing) {
    // What was paused already isn't marked, so resumeAll() leaves it paused.
    if (!p.paused) impl_->hold(id, p, true), p.held = true;
  }
}

void Audio::resumeAll() {
  for (auto& [id, p] : impl_->playing) {
    // Music stays paused, and with held cleared it needs a resume() of its own.
    if (p.held && !p.music) impl_->hold(id, p, false);
    p.held = false;
  }
}

void Audio::stopAll() {
  while (!impl_->playing.empty()) stop(impl_->playing.begin()->first);
}

void Audio::setEffectsVolume(double volume) {
  impl_->effectsVolume = std::clamp(volume, 0.0, 1.0);
  for (const auto& [id, p] : impl_->playing) {
    if (!p.music && impl_->speaker) impl_->speaker->setVolume(id, impl_->heard(p));
  }
}

void Audio::duckMusic() {
  // Asked again on its way back, it turns round where it is.
  impl_->ducked = kBack * (1 - duckedShare(impl_->ducked)) / (1 - kLeft);
}

void Audio::preload(std::string_view file) {
  const std::string path = files().fullPath(file);
  if (!path.empty() && impl_->lengthOf(path) > 0 && impl_->device()) impl_->speaker->preload(path);
}

void Audio::release(std::string_view file) {
  if (impl_->speaker) impl_->speaker->release(files().fullPath(file));
}

void Audio::update(double seconds) {
  // Tested before the time is added, so the step that passes the end still sends the full volume.
  if (impl_->ducked < kDucked) {
    impl_->ducked += seconds;
    for (const auto& [id, p] : impl_->playing) {
      if (p.music && impl_->speaker) impl_->speaker->setVolume(id, impl_->heard(p));
    }
  }
  for (auto it = impl_->playing.begin(); it != impl_->playing.end();) {
    Playing& p = it->second;
    if (!p.paused) p.position += seconds * p.pitch;
    // The tolerance takes up rounding: summed frame times may fall just short of the length.
    if (p.position < p.length - 1e-9 || p.paused) {
      ++it;
    } else if (p.loop) {
      // Keeps the overshoot, so loops don't drift: 2.1 in a sound of 2 s goes on at 0.1.
      p.position = std::fmod(p.position, p.length);
      ++it;
    } else {
      // Posted instead of called on the spot, since f may play or stop sounds while this loop
      // holds an iterator into the map.
      for (auto& [owner, f] : p.ends) director().post(guarded(std::move(owner), std::move(f)));
      it = impl_->playing.erase(it);  // the speaker plays out what little may be left
    }
  }
}

}  // namespace engine
