// Effects made of frames or of a skeleton: they play where they are put, and remove themselves. They are ink,
// never light: what is added to paper turns white.
//
//   play(layer, at, 1000 - ground, {.frames = "stone_crack_%02d.png", .count = 10, .each = 0.08});
#pragma once
#include <functional>
#include <string>

#include "engine/draw/sprite.h"
#include "engine/figure/figure.h"

namespace game {

struct FrameShow {
  std::string frames;  // a pattern with the frame's number, or a prefix to which two digits are added
  int first = 0, count = 1;
  double each = 0.06;  // seconds
  engine::Vec2 anchor{0.5f, 0.5f}, scale{1, 1};
  float rotation = 0;
  double opacity = 255;
  bool loop = false;       // until somebody removes it
  double rest = 0;         // seconds between two rounds of a loop
  bool stays = false;      // on its last frame, until then
  bool backwards = false;  // last frame first
  float hue = 0;           // radians
  std::string sheet = {};  // "animateframes/x": fetched first; the sprite stays empty until it is there
};
// The returned sprite is the parent's; keep it weakly.
engine::Sprite& play(engine::Node& parent, engine::Vec2 at, int z, const FrameShow& show,
                     std::function<void()> end = nullptr);

struct SpineShow {
  std::string skeleton, animation;  // "spine/MonstersDie": its .json and .atlas
  double stay = 1;                  // seconds until it goes
  bool loop = false;
  engine::Vec2 scale{1, 1};
};
engine::Figure& play(engine::Node& parent, engine::Vec2 at, int z, const SpineShow& show);

}  // namespace game
