// Per-frame callbacks and timed schedules, in flat lists in the order of starting. What was started in a
// frame joins at the beginning of the next one; what was stopped is not called again.
#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/owner.h"
#include "engine/scene/timer.h"

namespace engine {

class Node;

class TimerList {
 public:
  Timer every(Node& node, double seconds, std::function<void()> f);
  Timer schedule(Owner owner, double seconds, std::function<void(double)> f, bool once);
  void onFrame(Node& node, std::function<void(double)> f);
  void setUpdates(Node& node, bool on);
  void setMoves(Node& node, bool on);
  bool isRunning(uint64_t id) const;
  void stop(uint64_t id);

  void join();
  void updates(double seconds, uint32_t frame, Node* first);
  void tick(double seconds, uint32_t frame);
  void motion(double seconds, uint32_t frame);
  void forget(const Node& node);
  void sweep();
  void stopGlobals();

 private:
  enum class Kind : uint8_t { Update, Frame, Motion, Every };
  struct Call {  // of a node
    uint64_t id;
    Node* node;
    Kind kind;
    bool stopped = false;
    double every = 0, elapsed = 0;
    std::function<void(double)> frame = {};
    std::function<void()> f = {};
  };
  struct Global {
    uint64_t id;
    Owner owner;
    double every, elapsed, since;
    bool once, stopped;
    std::function<void(double)> f;
  };
  void set(Node& node, Kind kind, bool on, std::function<void(double)> f = nullptr);
  std::vector<Call>& listOf(Kind kind) {
    return kind == Kind::Every ? timers_ : kind == Kind::Motion ? moves_ : updates_;
  }
  template <class F>
  void eachList(F f) {
    f(updates_), f(moves_), f(timers_), f(joining_);
  }
  void callFrame(Call& c, double seconds);

  std::vector<Call> updates_, moves_, timers_, joining_;
  std::vector<Global> globals_, joiningGlobals_;
  uint64_t last_ = 0;
  bool gaps_ = false;
};

}  // namespace engine
