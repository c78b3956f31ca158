/*
 * Plays sounds through OpenAL on one thread, so that decoding never holds up the caller. Each call
 * on a Speaker becomes an order in a queue; the thread takes the waiting orders, runs them, then
 * lets each voice go on and drops those that have ended. A whole sound plays from a buffer decoded
 * once and shared by its voices, a streamed one from a few small buffers filled again and again
 * from its file.
 */
#include "engine/sound/speaker.h"

#include <AL/al.h>
#include <AL/alc.h>
#include <fcntl.h>
#include <sys/mman.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <condition_variable>
#include <cstdlib>
#include <map>
#include <mutex>
#include <stop_token>
#include <string>
#include <thread>
#include <vector>

#include "engine/sound/soundfile.h"

namespace engine {
namespace {

constexpr double kPiece = 0.2;        // seconds of a streamed buffer
constexpr double kLongestWhole = 30;  // whatever a file says about its length

void fill(ALuint buffer, const std::vector<int16_t>& samples, const SoundFile& file) {
  alBufferData(buffer, file.channels() == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16, samples.data(),
               ALsizei(samples.size() * sizeof(int16_t)), file.rate());
}

// A machine without sound is no error: what the drivers say about it goes nowhere. By itself the library
// stays with the device it began with, and silent once that is unplugged; its settings can only be read from
// a file.
ALCdevice* openDevice() {
  setenv("ALSOFT_LOGLEVEL", "0", 0);
  const int settings = memfd_create("alsoft", MFD_CLOEXEC);
  const bool follows = !getenv("ALSOFT_CONF") && dprintf(settings, "[pulse]\nallow-moves = true\n") > 0;
  if (follows) setenv("ALSOFT_CONF", ("/proc/self/fd/" + std::to_string(settings)).c_str(), 1);
  const int errors = dup(STDERR_FILENO), nowhere = ::open("/dev/null", O_WRONLY);
  dup2(nowhere, STDERR_FILENO);
  ALCdevice* device = alcOpenDevice(nullptr);
  dup2(errors, STDERR_FILENO);
  close(nowhere), close(errors), close(settings);
  // The path names a descriptor that is closed by now.
  if (follows) unsetenv("ALSOFT_CONF");
  return device;
}

// One sound that plays.
class Voice {
 public:
  explicit Voice(bool loop) : loop_(loop) {
    alGenSources(1, &source_);
    alSourcei(source_, AL_SOURCE_RELATIVE, AL_TRUE);
  }
  Voice(const Voice&) = delete;
  Voice& operator=(const Voice&) = delete;
  // OpenAL deletes no buffer that still hangs on a source, so the source lets go first. The buffer
  // of a whole sound is left alone: it belongs to Impl::whole.
  ~Voice() {
    alSourceStop(source_);
    alSourcei(source_, AL_BUFFER, 0);
    alDeleteSources(1, &source_);
    if (file_) alDeleteBuffers(ALsizei(buffers_.size()), buffers_.data());
  }

  void playWhole(ALuint buffer) {
    alSourcei(source_, AL_BUFFER, ALint(buffer));
    alSourcei(source_, AL_LOOPING, loop_);
    alSourcePlay(source_);
  }
  // AL_LOOPING stays off: it would repeat the queued pieces, not the file. queue() makes the
  // rounds instead.
  void playStream(std::unique_ptr<SoundFile> file) {
    file_ = std::move(file);
    alGenBuffers(ALsizei(buffers_.size()), buffers_.data());
    refill();
    alSourcePlay(source_);
  }
  void setVolume(double volume) { alSourcef(source_, AL_GAIN, float(std::clamp(volume, 0.0, 1.0))); }
  void setPitch(double pitch) { alSourcef(source_, AL_PITCH, float(pitch)); }
  void pause() { paused_ = true, alSourcePause(source_); }
  void resume() { paused_ = false, alSourcePlay(source_); }
  void seek(double seconds) {
    if (!file_) return alSourcef(source_, AL_SEC_OFFSET, float(seconds));
    // Stopping marks the queued pieces as processed and the null buffer empties the queue, so that
    // all four are free for refill(). over_ must be cleared before that, or queue() would turn
    // back at once.
    alSourceStop(source_);
    alSourcei(source_, AL_BUFFER, 0);
    file_->seek(seconds);
    over_ = false;
    refill();
    if (!paused_) alSourcePlay(source_);
  }
  // Keeps a stream going; false when all has been heard.
  bool goOn() {
    ALint state = 0;
    if (file_) {
      ALint done = 0;
      alGetSourcei(source_, AL_BUFFERS_PROCESSED, &done);
      for (; done > 0; --done) {
        ALuint buffer = 0;
        alSourceUnqueueBuffers(source_, 1, &buffer);
        queue(buffer);
      }
    }
    // Stopped doesn't mean ended: a stream that starved stops too, and goes on with the fresh
    // pieces as long as over_ is unset.
    alGetSourcei(source_, AL_SOURCE_STATE, &state);
    if (state != AL_STOPPED) return true;
    if (!file_ || over_) return false;
    // A seek while paused leaves the source stopped as well; that one waits for resume().
    if (!paused_) alSourcePlay(source_);  // it ran dry
    return true;
  }

 private:
  void refill() {
    for (const ALuint buffer : buffers_) queue(buffer);
  }
  void queue(ALuint buffer) {
    if (over_) return;
    const auto whole = size_t(kPiece * file_->rate());
    auto samples = file_->read(whole);
    // The next round begins in the same piece: no gap is heard.
    for (int i = 0; loop_ && i < 100; ++i) {
      // A looped file of 1000 frames at 44100 Hz must fill a piece of 8820: eight rounds more, the
      // last giving 820, where the next piece then goes on. The cap on rounds ends the loop for a
      // file that decodes to nothing.
      const size_t got = samples.size() / size_t(file_->channels());
      if (got >= whole) break;
      file_->seek(0);
      const auto more = file_->read(whole - got);
      samples.insert(samples.end(), more.begin(), more.end());
    }
    if (samples.empty()) {
      over_ = true;
      return;
    }
    fill(buffer, samples, *file_);
    alSourceQueueBuffers(source_, 1, &buffer);
  }

  ALuint source_ = 0;
  bool loop_, paused_ = false, over_ = false;
  std::unique_ptr<SoundFile> file_;
  // Four pieces of 0.2 s hold 0.8 s ahead at normal pitch, against rounds of 50 ms in run().
  std::array<ALuint, 4> buffers_{};
};

}  // namespace

struct Speaker::Impl {
  ALCdevice* device = nullptr;
  ALCcontext* context = nullptr;
  std::map<int, std::unique_ptr<Voice>> voices;
  std::map<std::string, ALuint> whole;  // decoded sounds

  // Guards orders alone; voices and whole are touched by the thread, and by the destructor after
  // the join.
  std::mutex mutex;
  std::condition_variable_any wake;
  std::vector<std::function<void()>> orders;
  std::jthread thread;

  // The thread must be done before anything it uses goes. Voices fall next, since their sources
  // hold the decoded buffers; context and device come last, since deleting the others needs them.
  // After a failed open() there is no thread to join.
  ~Impl() {
    thread.request_stop();
    if (thread.joinable()) thread.join();
    voices.clear();
    for (const auto& [path, buffer] : whole) alDeleteBuffers(1, &buffer);
    alcMakeContextCurrent(nullptr);
    alcDestroyContext(context);
    alcCloseDevice(device);
  }

  void order(std::function<void()> f) {
    {
      const std::scoped_lock lock(mutex);
      orders.push_back(std::move(f));
    }
    wake.notify_one();
  }

  void run(const std::stop_token& stop) {
    while (!stop.stop_requested()) {
      std::vector<std::function<void()>> now;
      {
        std::unique_lock lock(mutex);
        wake.wait_for(lock, stop, std::chrono::milliseconds(voices.empty() ? 1000 : 50),
                      [this] { return !orders.empty(); });
        // Taken out in one go and run without the lock, so that order() doesn't wait while a file
        // is decoded.
        now.swap(orders);
      }
      for (const auto& f : now) f();
      std::erase_if(voices, [](const auto& v) { return !v.second->goOn(); });
    }
  }

  // Gives 0 for a file that won't open and keeps no entry, so that the next call tries again. 30 s
  // of stereo at 44100 Hz make 5292000 bytes; what goes beyond is cut off.
  ALuint decoded(const std::string& path) {
    if (const auto it = whole.find(path); it != whole.end()) return it->second;
    const auto file = SoundFile::open(path);
    if (!file) return 0;
    ALuint buffer = 0;
    alGenBuffers(1, &buffer);
    fill(buffer, file->read(size_t(std::min(file->length(), kLongestWhole) * file->rate())), *file);
    return whole[path] = buffer;
  }

  void with(int id, void (*f)(Voice&, double), double value) {
    order([this, id, f, value] {
      if (const auto it = voices.find(id); it != voices.end()) f(*it->second, value);
    });
  }
};

std::unique_ptr<Speaker> Speaker::open() {
  auto impl = std::make_unique<Impl>();
  impl->device = openDevice();
  if (impl->device) impl->context = alcCreateContext(impl->device, nullptr);
  if (!impl->context || !alcMakeContextCurrent(impl->context)) return nullptr;
  // Begun last, on a finished Impl. The reference holds because Impl stays where it is on the heap
  // while its pointer moves on to the Speaker.
  impl->thread = std::jthread([&i = *impl](const std::stop_token& stop) { i.run(stop); });
  return std::unique_ptr<Speaker>(new Speaker(std::move(impl)));
}

Speaker::Speaker(std::unique_ptr<Impl> impl) : impl_(std::move(impl)) {}
Speaker::~Speaker() = default;

void Speaker::start(int id, Sound sound) {
  impl_->order([i = impl_.get(), id, sound = std::move(sound)] {
    auto voice = std::make_unique<Voice>(sound.loop);
    // Set before the source starts, or its first moment would sound at full volume.
    voice->setVolume(sound.volume);
    if (sound.stream) {
      auto file = SoundFile::open(sound.path);
      if (!file) return;
      voice->playStream(std::move(file));
    } else {
      const ALuint buffer = i->decoded(sound.path);
      if (!buffer) return;
      voice->playWhole(buffer);
    }
    i->voices[id] = std::move(voice);
  });
}

void Speaker::setVolume(int id, double volume) {
  impl_->with(
      id, [](Voice& v, double to) { v.setVolume(to); }, volume);
}
void Speaker::setPitch(int id, double pitch) {
  impl_->with(
      id, [](Voice& v, double to) { v.setPitch(to); }, pitch);
}
void Speaker::pause(int id) {
  impl_->with(
      id, [](Voice& v, double) { v.pause(); }, 0);
}
void Speaker::resume(int id) {
  impl_->with(
      id, [](Voice& v, double) { v.resume(); }, 0);
}
void Speaker::seek(int id, double seconds) {
  impl_->with(
      id, [](Voice& v, double to) { v.seek(to); }, seconds);
}
void Speaker::stop(int id) {
  impl_->order([i = impl_.get(), id] { i->voices.erase(id); });
}
void Speaker::preload(std::string path) {
  impl_->order([i = impl_.get(), path = std::move(path)] { i->decoded(path); });
}
void Speaker::release(std::string path) {
  impl_->order([i = impl_.get(), path = std::move(path)] {
    const auto it = i->whole.find(path);
    if (it == i->whole.end()) return;
    // Clears an older error, so that the check below speaks of this deletion alone.
    alGetError();
    alDeleteBuffers(1, &it->second);  // refused while it sounds: then it stays
    if (alGetError() == AL_NO_ERROR) i->whole.erase(it);
  });
}

}  // namespace engine
