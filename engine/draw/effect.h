// How a node's picture is changed as it is drawn. The values belong to the node, never to the shader: two
// figures with different hues keep them. They survive a change of picture, animation or skin and stack with
// colour and opacity.
#pragma once
#include <string>

#include "engine/base/geometry.h"

namespace engine {

enum class Blend : uint8_t { Normal, Additive, Multiply };  // Multiply: destination colour, one

struct Effect {
  enum class Kind : uint8_t { None, Grey, Ice, Fire, Electric, Bloom, Outline, Hue, Blur };
  Kind kind = Kind::None;
  Color color = {255, 0, 255, 255};      // Outline
  float threshold = 5, radius = 0.001f;  // Outline
  float angle = 0, alphaFactor = 1;      // Hue, in radians
  std::string mask = {};                 // Hue: a picture; only its opaque parts turn
  float horizontal = 0, vertical = 0;    // Blur, in pixels

  static Effect hue(float angle, float alphaFactor = 1, std::string mask = "") {
    Effect e{Kind::Hue};
    e.angle = angle, e.alphaFactor = alphaFactor, e.mask = std::move(mask);
    return e;
  }
  static Effect blur(float horizontal, float vertical) {
    Effect e{Kind::Blur};
    e.horizontal = horizontal, e.vertical = vertical;
    return e;
  }
  static Effect outline(Color color = {255, 0, 255, 255}, float threshold = 5, float radius = 0.001f) {
    Effect e{Kind::Outline};
    e.color = color, e.threshold = threshold, e.radius = radius;
    return e;
  }

  friend bool operator==(const Effect&, const Effect&) = default;
  // How many pixels it paints beyond the picture's edge.
  float reach() const { return kind == Kind::Outline ? radius * 4000 : kind == Kind::Bloom ? 10.f : 0.f; }
};

inline bool readsNeighbours(const Effect& e) {
  return e.kind == Effect::Kind::Outline || e.kind == Effect::Kind::Bloom || e.kind == Effect::Kind::Blur;
}

}  // namespace engine
