// A piece of music, written in numbers as the old books do: 1 2 3 5 6 are the steps of the scale.
//
//   {"seconds": 96, "beats": 4, "key": "D4", "loop": true, "loudness": -21, "room": 2.6,
//    "voices": {"zither": {"volume": 1, "pan": -0.2, "room": 0.3},
//               "bass": {"play": "oldzither", "octave": -1, "figure": "0 2 4 2"}},
//    "form": "A A B A",
//    "A": {"zither": "5, 1 2 3- | 5 3/ 2/ 1 0", "bass": "1 6,"}}
//
// A note is a step with ' for each octave up and , for each down, then its length: one beat, - for each beat
// more, / for half, . for half as much again. 0 is a rest, + joins notes that sound together. Before a note:
// ^ slides up to it, v down, ~ trembles, % runs down to it. pp p mp mf f set how loud the following are. |
// ends a bar, and what stands between must fill it. A voice with a "figure" has one step a bar in its part:
// the figure's numbers are steps of the five-tone scale above that, spread evenly over the bar, - for a rest.
// "roots": "bass" lets a figure stand on the steps of another voice. A part shorter than its section begins anew.
#pragma once
#include <string>

#include "engine/base/value.h"
#include "tools/content/sound/wave.h"

namespace content {

Wave playScore(const engine::Value& score, const std::string& file);  // throws a Fault

}  // namespace content
