// The programs that run for each pixel, built when something is first drawn with them.
#pragma once
#include <array>

#include "engine/draw/canvas.h"

namespace engine {

// An effect as the graphics library sees it: which program, with which numbers.
struct Look {
  enum Program : uint8_t {
    Plain,
    Bare,
    Solid,
    Cut,
    Grey,
    Ice,
    Fire,
    Electric,
    Bloom,
    Outline,
    Hue,
    HueMask,
    Blur,
    kPrograms
  };
  Program program = Plain;
  bool multiply = false;
  std::array<float, 4> a{}, b{}, c{};
  const Texture* mask = nullptr;
};

Look lookOf(const Effect* effect, const Canvas::Source& source);  // none: drawn as it is

class Shaders {
 public:
  ~Shaders();
  void use(const Look& look);

 private:
  struct Built {
    unsigned id = 0;
    int a = -1, b = -1, c = -1;
  };
  const Built& built(Look::Program program);
  std::array<Built, Look::kPrograms> programs_;
};

}  // namespace engine
