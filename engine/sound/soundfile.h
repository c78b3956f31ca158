// A sound file, opened for reading.
#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace engine {

class SoundFile {
 public:
  static std::unique_ptr<SoundFile> open(const std::string& path);  // none when missing or broken
  ~SoundFile();
  int rate() const { return rate_; }
  int channels() const { return channels_; }  // 1 or 2
  double length() const { return double(frames_) / rate_; }
  // Fewer samples than asked for: the end.
  std::vector<int16_t> read(size_t frames);
  void seek(double seconds);

 private:
  SoundFile() = default;
  void* file_ = nullptr;
  int rate_ = 0, channels_ = 0;
  int64_t frames_ = 0;
};

}  // namespace engine
