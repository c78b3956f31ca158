// How a node's picture is changed as it is drawn. The values belong to the node, never to the shader: two figures with
// different hues keep them. They survive a change of picture, animation or skin and stack with colour and opacity.
#pragma once
#include <string>

#include "engine/base/geometry.h"

namespace engine {

enum class Blend : uint8_t { Normal, Additive, Multiply };  // Multiply: destination colour, one

struct Effect {
  enum class Kind : uint8_t { None, Grey, Ice, Fire, Electric, Bloom, Outline, Hue, Blur };
  Kind kind = Kind::None;
  Color color = {255, 0, 255, 255};          // Outline
  float threshold = 5, radius = 0.001f;      // Outline
  float angle = 0, alphaFactor = 1;          // Hue, in radians
  std::string mask;                          // Hue: a picture; only its opaque parts turn
  float horizontal = 0, vertical = 0;        // Blur
};

}  // namespace engine
