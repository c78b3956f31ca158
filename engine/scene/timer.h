// Calls that come later or again and again. Those of a node are made by Node::after and Node::every; these
// outlive scenes. All follow the global time scale. Intervals are never lost to rounding: three seconds are
// three ticks.
#pragma once
#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

#include "engine/base/owner.h"

namespace engine {

class Timer {  // safe to keep for ever
 public:
  bool isRunning() const;
  void stop() const;

 private:
  friend class TimerList;
  friend class ActionList;
  uint64_t id_ = 0;
};

// Told the time since its last call; at most one call a frame, no catching up.
Timer schedule(Owner owner, double every, std::function<void(double)> f);
Timer scheduleOnce(Owner owner, double after, std::function<void()> f);

// Named countdowns, one tick a second, over all scenes. Starting a name that runs does nothing. Listeners are
// told the seconds that remain, every interval, and 0 once at the end; then countdown and listeners are
// dropped.
class FrameworkTimer {
 public:
  void start(std::string_view name, double seconds, double interval = 30);
  void remove(std::string_view name);
  void listen(std::string_view name, Owner owner, std::function<void(double countdown)> f);
  void removeListeners(std::string_view name);
  double remaining(std::string_view name) const;  // 0 when it doesn't run
  bool isRunning(std::string_view name) const;
};
FrameworkTimer& countdowns();

double timeScale();
void setTimeScale(double scale);  // 1 again when a scene exits

}  // namespace engine
