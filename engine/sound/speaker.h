// The machine's sound device. All its work, decoding too, is done on a thread of its own: the game only says
// what it wants. Short sounds are decoded whole and kept, long ones are streamed.
#pragma once
#include <functional>
#include <memory>
#include <string>

namespace engine {

class Speaker {
 public:
  static std::unique_ptr<Speaker> open();  // none on a machine without sound
  ~Speaker();

  struct Sound {
    std::string path;
    bool loop = false, stream = false;
    double volume = 1;
  };
  void start(int id, Sound sound);
  void setVolume(int id, double volume);
  void setPitch(int id, double pitch);
  void pause(int id);
  void resume(int id);
  void stop(int id);
  void seek(int id, double seconds);
  void preload(std::string path);
  void release(std::string path);

 private:
  struct Impl;
  std::unique_ptr<Impl> impl_;
  explicit Speaker(std::unique_ptr<Impl> impl);
};

}  // namespace engine
