// Music and sounds by file name. Without a sound device everything plays in silence, ends included.
#pragma once
#include <functional>
#include <memory>
#include <string_view>

#include "engine/base/owner.h"

namespace engine {

class Audio {
 public:
  using Id = int;  // 0: nothing; an ended or absent id does nothing
  Audio();
  ~Audio();
  Id play(std::string_view file, bool loop = false, double volume = 1);
  // Marked as music: streamed, not in the effects' volume, and never brought back by resumeAll().
  Id playMusic(std::string_view file, bool loop = true, double volume = 1);
  void setVolume(Id id, double volume);  // changes each frame make no clicks
  void setPitch(Id id, double pitch);    // 1: as recorded; of short sounds
  void pause(Id id);
  void resume(Id id);
  void stop(Id id);
  bool isPlaying(Id id) const;
  double length(Id id) const;  // below 0: unknown
  double position(Id id) const;
  void setPosition(Id id, double seconds);
  void onEnd(Id id, Owner owner, std::function<void()> f);  // natural end only, on the game's thread

  void pauseAll();   // what sounds now, music included
  void resumeAll();  // exactly those, but never music
  void stopAll();
  void setEffectsVolume(double volume);
  void duckMusic();  // all music steps back for a moment, so that something great is heard
  void preload(std::string_view file);
  void release(std::string_view file);
  void update(double seconds);  // by the loop

 private:
  struct Impl;
  std::unique_ptr<Impl> impl_;
};
Audio& audio();

}  // namespace engine
