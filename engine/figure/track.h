// The time of one figure: which animation plays, what follows, and what there is to tell. Knows nothing of
// bones.
//
// No notice is lost or doubled, whatever the step: a key at 0 and one at the very end fire once a round, and
// in a round's last frame events come before its end.
#pragma once
#include <cstdint>
#include <deque>
#include <string>
#include <vector>

namespace engine {

struct Beat {  // a named key
  double time = 0;
  std::string name;
};

struct Timing {
  std::string name;
  double length = 0;
  std::vector<Beat> beats;  // in order of time, within the length
};

struct Notice {
  enum class Kind : uint8_t { Start, Complete, End, Event };
  Kind kind;
  uint32_t run;  // a notice of an earlier run is stale, unless it is its end
  double at;     // seconds into the step
  const Timing* animation;
  const Beat* beat = nullptr;
};

class Track {
 public:
  void set(const Timing& animation, bool loop);
  void queue(const Timing& animation, bool loop,
             double delay);  // at the end of the current round, then the delay
  void clear();
  void advance(double seconds, double scale);

  const Timing* current() const { return current_; }
  double position() const { return position_; }  // within the round
  bool isStale(const Notice& n) const { return n.kind != Notice::Kind::End && n.run != run_; }
  std::vector<Notice>& notices() { return notices_; }

 private:
  struct Next {
    const Timing* animation;
    bool loop;
    double delay;
  };
  void begin(const Timing& animation, bool loop);
  void tell(Notice::Kind kind);
  void moveTo(double position, double scale);
  void startNext();
  void forgetStale();

  const Timing* current_ = nullptr;
  bool loop_ = false, finished_ = false, counting_ = false;  // counting: the delay of what comes next runs
  double position_ = 0, delay_ = 0, at_ = 0;
  size_t beat_ = 0;  // the next to fire
  uint32_t run_ = 0;
  std::deque<Next> next_;
  std::vector<Notice> notices_;
};

}  // namespace engine
