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
};
struct Hearer {
  std::string name;
  Owner owner;
  std::function<void(double)> f;
  bool removed = false;
};

struct Countdowns {
  std::vector<std::shared_ptr<Countdown>> running;
  std::vector<std::shared_ptr<Hearer>> hearers;
  Timer timer;

  std::shared_ptr<Countdown> find(std::string_view name) const {
    for (const auto& c : running)
      if (c->name == name) return c;
    return nullptr;
  }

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

  void tick(double elapsed) {
    const auto now = running;
    for (const auto& c : now) {
      if (std::find(running.begin(), running.end(), c) == running.end()) continue;  // removed by a listener
      c->seconds -= elapsed;
      const auto mine = hearersOf(c->name);
      if (c->seconds > kRounding) {
        c->since += elapsed;
        if (c->since < c->interval - kRounding) continue;
        c->since = 0;
        tell(mine, c->seconds);
        continue;
      }
      // The end is told once. A listener may start the same name anew and listen to it: that one stays.
      std::erase(running, c);
      tell(mine, 0);
      drop(mine);
    }
  }
};

Countdowns& state() {
  static Countdowns* state = new Countdowns;
  return *state;
}

}  // namespace

void FrameworkTimer::start(std::string_view name, double seconds, double interval) {
  Countdowns& s = state();
  if (s.find(name)) return;
  interval = std::isnan(interval) ? 30 : std::clamp(std::floor(interval), 1.0, 120.0);
  s.running.push_back(std::make_shared<Countdown>(Countdown{std::string(name), seconds, interval}));
  if (!s.timer.isRunning()) s.timer = schedule(kForever, 1, [](double elapsed) { state().tick(elapsed); });
}

void FrameworkTimer::remove(std::string_view name) {
  if (const auto c = state().find(name)) std::erase(state().running, c);
}

void FrameworkTimer::listen(std::string_view name, Owner owner, std::function<void(double)> f) {
  state().drop({});
  state().hearers.push_back(
      std::make_shared<Hearer>(Hearer{std::string(name), std::move(owner), std::move(f)}));
}

void FrameworkTimer::removeListeners(std::string_view name) { state().drop(state().hearersOf(name)); }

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
