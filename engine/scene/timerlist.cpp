/*
 * Calls back nodes and owners, per frame or after a time. A new entry waits in a joining list
 * until join() moves it over, so a callback that starts something never makes the list being
 * walked grow. Stopping only marks an entry and raises gaps_; the next join() takes it out. The
 * walks skip marked entries, and those of nodes whose wakes_ frame hasn't come. One counter
 * numbers node calls and globals alike, so a Timer needs nothing but its id, and 0 means none.
 */
#include "engine/scene/timerlist.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/loop.h"
#include "engine/scene/node.h"

namespace engine {

Timer TimerList::every(Node& node, double seconds, std::function<void()> f) {
  Timer timer;
  if (node.gone_) return timer;
  node.later_ = true;
  timer.id_ = ++last_;
  Call& c = joining_.emplace_back(Call{last_, &node, Kind::Every});
  // Negative values and NaN become 0, which tick() takes as once a frame.
  c.every = seconds > 0 ? seconds : 0;
  c.f = std::move(f);
  return timer;
}

Timer TimerList::schedule(Owner owner, double seconds, std::function<void(double)> f, bool once) {
  Timer timer;
  timer.id_ = ++last_;
  joiningGlobals_.push_back(
      {last_, std::move(owner), seconds > 0 ? seconds : 0, 0, 0, once, false, std::move(f)});
  return timer;
}

void TimerList::set(Node& node, Kind kind, bool on, std::function<void(double)> f) {
  if (node.gone_) return;
  // Entries made here set later_, so a node without it is spared the search. Stopped ones don't
  // count as found: switched off and on again within a frame, a node gets a new entry.
  if (node.later_) {
    const auto mine = [&](const Call& c) { return c.node == &node && c.kind == kind && !c.stopped; };
    for (std::vector<Call>* list : {&listOf(kind), &joining_})
      for (Call& c : *list) {
        if (!mine(c)) continue;
        // Update and Motion carry no function, so the running entry will do. A Frame entry is
        // stopped instead, and one with the new function joins.
        if (on && kind != Kind::Frame) return;  // goes on
        c.stopped = gaps_ = true;
      }
  }
  if (!on) return;
  node.later_ = true;
  joining_.emplace_back(Call{++last_, &node, kind}).frame = std::move(f);
}

void TimerList::onFrame(Node& node, std::function<void(double)> f) {
  // Read before f is moved from.
  const bool on = bool(f);
  set(node, Kind::Frame, on, std::move(f));
}
void TimerList::setUpdates(Node& node, bool on) { set(node, Kind::Update, on); }
void TimerList::setMoves(Node& node, bool on) { set(node, Kind::Motion, on); }

bool TimerList::isRunning(uint64_t id) const {
  for (const std::vector<Call>* list : {&timers_, &joining_})
    for (const Call& c : *list)
      if (c.id == id) return !c.stopped && !c.node->gone_;
  for (const std::vector<Global>* list : {&globals_, &joiningGlobals_})
    for (const Global& g : *list)
      if (g.id == id) return !g.stopped && g.owner.alive();
  return false;
}

// The function is not destroyed here: it may be the very one that is running.
void TimerList::stop(uint64_t id) {
  if (!id) return;
  for (std::vector<Call>* list : {&timers_, &joining_})
    for (Call& c : *list)
      if (c.id == id) c.stopped = gaps_ = true;
  for (std::vector<Global>* list : {&globals_, &joiningGlobals_})
    for (Global& g : *list)
      if (g.id == id) g.stopped = gaps_ = true;
}

// Must not run inside updates(), motion() or tick(): they hold references into the lists that grow
// and shrink here.
void TimerList::join() {
  // What functions hold may call back into the engine as it goes: first out of the lists, then gone.
  std::vector<Call> dropped;
  std::vector<Global> droppedGlobals;
  if (gaps_) {
    gaps_ = false;
    const auto move = [](auto& list, auto& to) {
      std::erase_if(list, [&](auto& entry) {
        const bool stopped = entry.stopped;
        if (stopped) to.push_back(std::move(entry));
        return stopped;
      });
    };
    eachList([&](std::vector<Call>& list) { move(list, dropped); });
    move(globals_, droppedGlobals);
    move(joiningGlobals_, droppedGlobals);
  }
  for (Call& c : joining_) listOf(c.kind).push_back(std::move(c));
  joining_.clear();
  for (Global& g : joiningGlobals_) globals_.push_back(std::move(g));
  joiningGlobals_.clear();
}

void TimerList::callFrame(Call& c, double seconds) {
  safely([&] { c.kind == Kind::Frame ? c.frame(seconds) : c.node->update(seconds); });
}

void TimerList::updates(double seconds, uint32_t frame, Node* first) {
  // Asked right before each call, so what an earlier callback stopped in this pass is left out.
  // The stopped flag comes first, as the node behind a stopped entry may be gone.
  const auto due = [frame](const Call& c) { return !c.stopped && frame >= c.node->wakes_; };
  for (Call& c : updates_)
    if (c.node == first && due(c)) callFrame(c, seconds);
  for (Call& c : updates_)
    if (c.node != first && due(c)) callFrame(c, seconds);
}

void TimerList::motion(double seconds, uint32_t frame) {
  for (Call& c : moves_)
    if (!c.stopped && frame >= c.node->wakes_) safely([&] { c.node->motion(seconds); });
}

void TimerList::tick(double seconds, uint32_t frame) {
  for (Call& c : timers_) {
    if (c.stopped || frame < c.node->wakes_) continue;
    c.elapsed += seconds;
    // Surplus is carried over: a second's ticks come once a second, whatever the length of a frame.
    while (c.elapsed > c.every - kRounding && !c.stopped && frame >= c.node->wakes_) {
      // An interval of 0.1 s gets two calls out of a frame of 0.25 s and keeps 0.05. A call that
      // comes early by rounding leaves a tiny negative rest, so the error doesn't add up.
      c.elapsed = c.every > kRounding ? c.elapsed - c.every : 0;
      safely([&] { c.f(); });
      // Without this an interval of 0 would never leave the loop.
      if (c.every <= kRounding) break;
    }
  }
  for (Global& g : globals_) {
    if (g.stopped) continue;
    if (!g.owner.alive()) {
      g.stopped = gaps_ = true;
      continue;
    }
    // elapsed carries the surplus, since is the true time between calls. At an interval of 1 and
    // frames of 0.75, the second frame calls with 1.5 and the third with 0.75.
    g.elapsed += seconds, g.since += seconds;
    if (g.elapsed <= g.every - kRounding) continue;
    g.elapsed -= g.every;
    // After a frame of 3.5 s at an interval of 1, one call is made and 0.5 is kept. An interval of
    // 0 is set apart because fmod by 0 gives NaN.
    if (g.elapsed >= g.every) g.elapsed = g.every > 0 ? std::fmod(g.elapsed, g.every) : 0;  // no catching up
    const double since = g.since;
    g.since = 0;
    // Marked before the call, so within f its own timer no longer runs.
    if (g.once) g.stopped = gaps_ = true;
    safely([&] { g.f(since); });
  }
}

// Has to come before the node's memory goes: entries not marked as stopped are followed to their
// node.
void TimerList::forget(const Node& node) {
  eachList([&](std::vector<Call>& list) {
    for (Call& c : list)
      if (c.node == &node) c.stopped = gaps_ = true;
  });
}

void TimerList::sweep() {
  eachList([&](std::vector<Call>& list) {
    for (Call& c : list)
      if (!c.stopped && c.node->gone_) c.stopped = gaps_ = true;
  });
}

void TimerList::stopGlobals() {
  for (std::vector<Global>* list : {&globals_, &joiningGlobals_})
    for (Global& g : *list) g.stopped = gaps_ = true;
}

bool Timer::isRunning() const {
  // The kTimer bit says that the id belongs to the action list, which knows it without that bit.
  return id_ & ActionList::kTimer ? loop().actions.isRunning(id_ & ~ActionList::kTimer)
                                  : id_ && loop().timers.isRunning(id_);
}
void Timer::stop() const {
  if (id_ & ActionList::kTimer)
    loop().actions.stop(id_ & ~ActionList::kTimer);
  else
    loop().timers.stop(id_);
}

Timer schedule(Owner owner, double every, std::function<void(double)> f) {
  return loop().timers.schedule(std::move(owner), every, std::move(f), false);
}
Timer scheduleOnce(Owner owner, double after, std::function<void()> f) {
  return loop().timers.schedule(
      std::move(owner), after, [f = std::move(f)](double) { f(); }, true);
}

double timeScale() { return loop().timeScale; }
void setTimeScale(double scale) { loop().timeScale = scale > 0 ? scale : 0; }

}  // namespace engine
