// A text in columns that run downwards.
#pragma once
#include <string>

#include "engine/scene/node.h"

namespace game {

class VText : public engine::Node {
 public:
  enum Direction { LEFT_TO_RIGHT = 1, RIGHT_TO_LEFT = 2 };
  struct Settings {
    std::string content = {};
    std::string sep = "#";  // between columns
    float fontsize = 20;    // also the width of a column
    std::string fontname = {};
    float gap = 0;  // from column to column; 0: fontsize
    Direction direction = LEFT_TO_RIGHT;
    engine::Color color = {};
    float height = 200;  // of a column
  };
  explicit VText(const Settings& settings);
};

}  // namespace game
