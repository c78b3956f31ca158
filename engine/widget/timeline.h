// Key frames of a layout's nodes, as read from its file. Only what has keys is written.
#pragma once
#include <string>
#include <vector>

#include "engine/base/geometry.h"
#include "engine/base/value.h"

namespace engine {

class Node;

struct Timeline {
  enum class Property { At, Scale, Rotation, Opacity, Color, Visible, Picture };
  struct Key {
    double frame = 0;
    float value[3] = {0, 0, 0};
    std::string picture;
  };
  struct Curve {
    Property property;
    std::vector<Key> keys;  // by frame, at least one
    void show(Node& node, double frame) const;
  };
  struct Track {
    std::string path;
    std::vector<Curve> curves;
  };
  double rate = 60, length = 0;  // frames a second, frames
  bool loop = false;
  std::vector<Track> tracks;

  // Complaints name the file.
  static Timeline read(const Value& source, const std::string& file);
};

}  // namespace engine
