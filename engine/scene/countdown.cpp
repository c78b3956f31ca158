/*
 * Runs countdowns known by name and reports the remaining seconds to listeners. start() gives each
 * countdown a repeating timer whose calls arrive in Countdowns::tick(), which takes off the
 * elapsed time, tells the listeners at each interval and finally reports 0. Listeners belong to a
 * name and not to one run, so they may be added before the countdown starts; they are dropped once
 * its end was told. Lists are copied before listeners are called, so these may add and remove
 * freely.
 */
#include <algorithm>
#include <cmath>
#include <memory>
#include <vector>

#include "engine/scene/loop.h"

namespace engine {
namespace {

struct Countdown {
  std::string name;
  double seconds, interval, since = 0;
  Timer timer;  // its own, so that each begins with a whole second
};
struct Hearer {
  std::string name;
  Owner owner;
  std::function<void(double)> f;
  // Needed because tell() walks a copy: a listener removed by an earlier one in the same round is
  // still in it.
  bool removed = false;
};

struct Countdowns {
  std::vector<std::shared_ptr<Countdown>> running;
  std::vector<std::shared_ptr<Hearer>> hearers;

  std::shared_ptr<Countdown> find(std::string_view name) const {
    for (const auto& c : running)
      if (c->name == name && c->timer.isRunning()) return c;
    return nullptr;
  }

  void end(Countdown& countdown) {
    countdown.timer.stop();
    std::erase_if(running, [](const auto& c) { return !c->timer.isRunning(); });
  }

  // With an empty list this only clears out listeners whose owner is gone.
  void drop(const std::vector<std::shared_ptr<Hearer>>& some) {
    for (const auto& h : some) h->removed = true;
    std::erase_if(hearers, [](const auto& h) { return h->removed || !h->owner.alive(); });
  }

  std::vector<std::shared_ptr<Hearer>> hearersOf(std::string_view name) const {
    std::vector<std::shared_ptr<Hearer>> found;
    for (const auto& h : hearers)
      if (h->name == name) found.push_back(h);
    return found;
  }

  static void tell(const std::vector<std::shared_ptr<Hearer>>& hearers, double left) {
    for (const auto& h : hearers)
      if (!h->removed && h->owner.alive()) safely([&] { h->f(left); });
  }

  void tick(Countdown& c, double elapsed) {
    c.seconds -= elapsed;
    // Taken before the end is told, so that drop() below spares listeners added meanwhile.
    const auto mine = hearersOf(c.name);
    if (c.seconds > kRounding) {
      c.since += elapsed;
      // With 10 seconds and an interval of 3, one-second steps report 7, 4, 1 and then 0.
      if (c.since < c.interval - kRounding) return;
      c.since = 0;
      return tell(mine, c.seconds);
    }
    // The end is told once. A listener may start the same name anew and listen to it: that one stays.
    end(c);
    tell(mine, 0);
    drop(mine);
  }
};

Countdowns& state() {
  // Allocated and not deleted, so that it outlasts the destruction of other statics at exit.
  static Countdowns* state = new Countdowns;
  return *state;
}

}  // namespace

void FrameworkTimer::start(std::string_view name, double seconds, double interval) {
  Countdowns& s = state();
  // A countdown already running under this name goes on unchanged.
  if (s.find(name)) return;
  // NaN is caught first, as clamping would let it through. 0.5 becomes 1 and 500 becomes 120.
  interval = std::isnan(interval) ? 30 : std::clamp(std::floor(interval), 1.0, 120.0);
  const auto c = std::make_shared<Countdown>(Countdown{std::string(name), seconds, interval, 0, {}});
  c->timer = schedule(kForever, 1, [c](double elapsed) { state().tick(*c, elapsed); });
  s.running.push_back(c);
}

void FrameworkTimer::remove(std::string_view name) {
  if (const auto c = state().find(name)) state().end(*c);
}

void FrameworkTimer::listen(std::string_view name, Owner owner, std::function<void(double)> f) {
  state().drop({});
  state().hearers.push_back(
      std::make_shared<Hearer>(Hearer{std::string(name), std::move(owner), std::move(f)}));
}

void FrameworkTimer::removeListeners(std::string_view name) { state().drop(state().hearersOf(name)); }

// The value changes only with a tick, so it is as old as the last one; an unknown name gives 0.
double FrameworkTimer::remaining(std::string_view name) const {
  const auto c = state().find(name);
  return c ? std::max(0.0, c->seconds) : 0;
}

bool FrameworkTimer::isRunning(std::string_view name) const { return bool(state().find(name)); }

FrameworkTimer& countdowns() {
  static FrameworkTimer timer;
  return timer;
}

}  // namespace engine
