// The data of one kind of figure: bones, slots and animations, shared by all who have them.
//
// An animation is kept as flat rows of bone matrices at an even rate, so that a pose is the mean of two rows:
// no angle is turned into a sine while the game runs. Rows are made when an animation is first asked for.
#pragma once
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/figure/track.h"

namespace engine {

class Value;

struct Bone {
  std::string name;
  int parent = -1;
  float x = 0, y = 0, angle = 0;  // degrees clockwise
};

struct Slot {
  std::string name;
  int bone = 0;
  int picture = -1;  // number in the skeleton's list
};

struct Animation : Timing {
  static constexpr int kBone = 6;  // floats of one bone: a b c d x y, as in Affine
  int rows = 1;
  double rate = 0;            // rows a second
  std::vector<float> bones;   // rows x bones x 6
  std::vector<float> alphas;  // rows x slots; empty: all are full
  std::vector<int> turning;   // bones that are mirrored on the way: nothing lies between two such rows
  struct PictureKey {
    double time;
    int slot, picture;
  };
  std::vector<PictureKey> pictures;  // in order of time
};

// Animations as they stand in a file, by bone and slot names.
struct Motion {
  struct Track {
    std::vector<float> angle, x, y, scaleX, scaleY;
  };
  struct Entry {
    double length = 0, rate = 30;
    std::vector<std::pair<std::string, Track>> tracks;
    std::vector<std::pair<std::string, std::vector<std::pair<double, std::string>>>> pictures;
    std::vector<std::pair<std::string, std::vector<float>>> alphas;
    std::vector<Beat> beats;
  };
  std::vector<std::pair<std::string, Entry>> entries;
  const Entry* find(std::string_view name) const;
  static Motion read(const Value& animations);
};

struct SkeletonData {
  std::vector<Bone> bones;  // parents first
  std::vector<Slot> slots;  // back to front
  std::vector<std::string> pictures;
  std::vector<float> rest;  // one row

  const std::vector<std::string>& names() const { return names_; }
  bool has(std::string_view animation) const;
  double length(std::string_view animation) const;
  const Animation* find(std::string_view animation);  // none when unknown; safe to keep as long as the data
  int bone(std::string_view name) const;              // -1: missing
  int slot(std::string_view name) const;

  // From a file's text; none when it is broken. Safe on a worker.
  static std::shared_ptr<SkeletonData> read(std::string_view text, std::string_view file);

 private:
  const Motion::Entry* entry(std::string_view animation) const;
  std::unique_ptr<Animation> build(std::string_view name, const Motion::Entry& entry);
  int picture(std::string_view name);

  std::shared_ptr<const Motion> shared_;
  Motion own_;
  std::vector<std::string> names_;
  std::map<std::string, std::string, std::less<>> aliases_;  // to the shared motion's names
  std::map<std::string, std::unique_ptr<Animation>, std::less<>> built_;
};
using SkeletonRef = std::shared_ptr<SkeletonData>;

SkeletonRef skeleton(std::string_view file);  // from the cache, or read at once; none when missing or broken

}  // namespace engine
