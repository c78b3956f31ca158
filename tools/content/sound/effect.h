// A short sound, put together from layers that each do one thing.
//
//   {"loudness": -20, "room": 0.1, "layers": [
//     {"make": "wind", "seconds": 0.25, "from": 500, "to": 2400},
//     {"make": "ring", "of": "steel", "pitch": 900, "seconds": 0.6, "at": 0.1, "volume": 0.5}]}
//
// wind: air along an edge that goes from one pitch to another; sharp: how narrow its band is.
// thud: a dull blow, falling from one pitch to another.
// ring: steel, bronze, wood or skin at a pitch; hard: how much of the stick is heard.
// grains: many small ones (count) over the seconds, of a kind of ring or of "paper", between from and to.
// cry: a voice from one pitch to another on the vowel a, e or o.
// tune: notes as in music, with the keys of a whole piece ("voices", "A", "tempo").
// Each layer takes at, volume and pan; rise is the share of its time after which it is loudest.
#pragma once
#include <string>

#include "engine/base/value.h"
#include "tools/content/fault.h"
#include "tools/content/sound/wave.h"

namespace content {

Wave makeEffect(const engine::Value& effect, const Place& place);  // throws a Fault

}  // namespace content
