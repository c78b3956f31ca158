// Everything that runs on nodes, in one flat list in the order of starting. What was started in a frame joins
// at the beginning of the next one, so that callbacks may start and stop actions as they like.
#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

#include "engine/scene/action.h"
#include "engine/scene/timer.h"

namespace engine {

class ActionList {
 public:
  Running run(Node& node, Action action, int tag);
  Timer after(Node& node, double seconds, std::function<void()> f);
  void stopAll(const Node& node);
  void stopTagged(const Node& node, int tag);
  bool isRunning(const Node& node, int tag) const;
  bool isRunning(uint64_t id) const;
  void stop(uint64_t id);

  void join();  // at the beginning of a frame
  void tick(double seconds, uint32_t frame);
  void forget(const Node& node);
  void sweep();  // drops what belongs to removed nodes

  static constexpr uint64_t kTimer = uint64_t(1) << 63;  // marks the ids of delayed calls

 private:
  struct Cell {  // one action being played
    explicit Cell(const ActionSpec* s = nullptr) : spec(s) {}
    const ActionSpec* spec;
    double elapsed = 0;
    bool begun = false, ended = false;
    int index = 0;
    float from[4] = {};
    std::vector<Cell> parts;
  };
  struct Track {
    uint64_t id;
    Node* node;
    Cell cell;
    std::shared_ptr<const ActionSpec> spec;
    int tag;
    bool stopped = false;
  };
  struct Shaken {  // a node's place without its shakes
    Node* node;
    Vec2 base, offset, shown;
    int count;
  };

  // Moves on by `left` seconds; true when it ended, with the time that is left over.
  bool advance(Track& track, Cell& cell, double& left);
  bool advanceTimed(Track& track, Cell& cell, double& left);
  bool advanceGroup(Track& track, Cell& cell, double& left);
  void begin(Node& node, Cell& cell);
  void apply(Node& node, Cell& cell, float t, bool last);
  void undo(Node& node, Cell& cell);
  Track* find(uint64_t id);
  void end(Track& track);
  template <class F>
  void each(const Node& node, F f);

  Shaken& shakenOf(Node& node);
  Vec2 placeOf(Node& node);
  void place(Node& node, Vec2 p);

  std::vector<Track> tracks_, joining_;
  std::vector<Shaken> shaken_;
  uint64_t last_ = 0;
  bool gaps_ = false;
};

}  // namespace engine
