// A player of middling skill, for plays and for weighing the game: "do fight" lets him fight the running
// battle to its end with the keys that everybody has. He runs up to whoever is nearest, strikes, casts what
// is ready, jumps over what is in the way, eats when little life is left, and takes what lies there at last.
// "do read" reads on through whatever is said in the running scene. "do dream 1" leads where a portal does.
#pragma once

namespace game {

class BaseScene;

void fightOn(BaseScene& battle);
void standStill(BaseScene& battle);  // the same player only listens to what people say
void addFightWord();                 // once, at start

}  // namespace game
