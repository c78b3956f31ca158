// Small decorations: petals, snow, sparks.
//
// A description file holds the fields of ParticleSpec by name; each "…Spread" is drawn evenly in plus or
// minus.
#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/random.h"
#include "engine/draw/texture.h"
#include "engine/scene/node.h"

namespace engine {

struct ParticleSpec {
  std::string picture;
  int most = 100;       // alive at once
  float rate = 10;      // a second
  float duration = -1;  // below 0: endless
  float life = 1, lifeSpread = 0;
  float speed = 0, speedSpread = 0;
  float angle = 90, angleSpread = 0;                        // degrees counter-clockwise from the right
  Vec2 gravity, area;                                       // area: half sizes in which they appear
  float startSize = 16, startSizeSpread = 0, endSize = 16;  // pixels
  float spin = 0, spinSpread = 0;                           // degrees a second
  float sway = 0, swaySeconds = 2;                          // sideways drift of falling leaves
  Color startColor, endColor;                               // of the grain's begin and end, alpha too
  bool follows = false;                                     // move with the node after they were emitted
  Blend blend = Blend::Normal;
};

class Particles : public Node {
 public:
  explicit Particles(std::string_view file);  // missing: draws nothing
  explicit Particles(ParticleSpec spec);
  ParticleSpec& spec() { return spec_; }
  void stopEmitting() { emitting_ = false; }
  int alive() const;
  void motion(double seconds) override;
  void draw(Canvas& canvas) override;

 private:
  void emit();
  ParticleSpec spec_;
  FrameRef frame_;
  bool emitting_ = true;
  struct Grain {
    Vec2 at, speed;
    float age, life, size, turn, spin, phase;
  };
  std::vector<Grain> grains_;
  double time_ = 0, due_ = 0;
  Random luck_;  // its own: what is only seen must not move the game's dice
};

}  // namespace engine
