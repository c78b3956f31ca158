// A movement as a person writes it: poses at times.
//
//   "cut": {"length": 0.5, "keys": [[0, "guard"], [0.14, "raised", "out"], [0.2, "low", {"lean": 9}, "hit"]],
//           "events": [[0.2, "gongji"]], "ink": [[0.2, "cut"]], "then": "stand"}
//
// A key names a pose, changes single values of it, or both; what it doesn't mention flows on to the next key
// that does. Ways to reach a key: "flow" (default), "out" starts fast, "in" ends fast, "hit" ends very fast,
// "hold" jumps at the end, "even".
//
// "like" starts from another movement, or from the one of the same name in an earlier book, at another
// "speed"; "more" then gives new keys only for the values that it mentions. In a loop "twin": 0.5 lets the
// far limbs do half a round later what the near ones do. "pictures" exchange what a slot shows.
#pragma once
#include <map>
#include <string>
#include <vector>

#include "tools/content/rig/pose.h"

namespace content::rig {

enum class Way { Flow, Out, In, Hit, Hold, Even };

struct Key {
  double time, value;
  Way way;
};
Way readWay(const std::string& word);  // throws for another word
double valueAt(const std::vector<Key>& keys, double time, double length, bool loop);

// Ink that a blow leaves behind: [0.15, "cut"] follows the blade's way around that time, "thrust" its
// direction; "far-cut" and "far-thrust" the other hand's; "glint" is at its tip. Any other picture stands
// where "place" says, forward and up.
struct Stroke {
  double time = 0;
  std::string picture = "cut";
  Point place;
  double angle = 0, size = 1;
};

// From here to there a movement takes so much longer than written.
struct Linger {
  double from, to, more;
  double asWritten(double time) const;
  double asPlayed(double time) const;
};

struct Move {
  std::string name;
  double length = 1;
  bool loop = false;
  std::array<std::vector<Key>, kChannels> keys;
  std::vector<std::pair<double, std::string>> events;
  std::map<std::string, std::vector<std::pair<double, std::string>>> pictures;
  std::vector<Stroke> strokes;
  std::string after, then;      // the movements that usually come before and after: loose parts join there
  std::vector<Linger> lingers;  // the latest in time first
  double raised = 0;            // for how much longer the weapon is

  Pose at(double time) const;
  void linger(const Linger& where);
};

// A book of poses and movements. Books build on one another: what a later one doesn't have comes from the
// earlier.
class Moves {
 public:
  // Later books win. Throws with "moves/cut: what is wrong".
  explicit Moves(const std::vector<const Value*>& books);
  std::vector<std::string> names() const;
  double blade() const;  // "blade": length of the weapon that these movements are for
  const Move& operator[](const std::string& name);
  // So that whoever watches has time to step aside: the weapon stays raised before the first rush or strike,
  // and after the last one he is as slow to gather himself.
  void announce(const std::string& name, double raised, double open);

 private:
  std::map<Channel, double> pose(const std::string& name, int depth = 0) const;
  Move read(const std::string& name, size_t below, int depth = 0) const;
  const Value* find(const char* kind, const std::string& name, size_t below, size_t* where) const;

  std::vector<const Value*> books_;
  std::map<std::string, Move> read_;
};

}  // namespace content::rig
