// The colours that the game writes in.
#pragma once
#include "engine/base/geometry.h"

namespace game {

inline constexpr engine::Color kInk = engine::Color::hex(0x1c1a19),  // on paper
    kGrey = engine::Color::hex(0x57504a),                            // there, too: what matters less
    kPaper = engine::Color::hex(0xf6ecd3),                           // the edge round ink
    kGold = engine::Color::hex(0xf0d08a),                            // on dark wood
    kCream = engine::Color::hex(0xfdf2d4),                           // on red
    kJade = engine::Color::hex(0x3f7a68),                            // what is gained
    kVermilion = engine::Color::hex(0xc23a22);                       // what is lacking

// What the grades 1 to 7 of a thing are dyed in.
inline constexpr engine::Color kGradeColors[] = {engine::Color::hex(0x8f877b), engine::Color::hex(0x6b8f4e),
                                                 engine::Color::hex(0x3f7399), engine::Color::hex(0x7f5391),
                                                 engine::Color::hex(0xd0982f), engine::Color::hex(0xc23a22),
                                                 engine::Color::hex(0x3fa08a)};

// A colour made for dark grounds, as ink on paper shows it: dark enough to be read, and half as bright a hue.
constexpr engine::Color inked(engine::Color c) {
  const int light = (c.r * 30 + c.g * 59 + c.b * 11) / 100;  // green and yellow are far lighter than blue
  const int share = light > 96 ? 60 * 256 / light : 160;
  const auto mixed = [share](int part, int grey) { return uint8_t((part * share / 256 + grey) / 2); };
  return {mixed(c.r, kGrey.r), mixed(c.g, kGrey.g), mixed(c.b, kGrey.b)};
}

}  // namespace game
