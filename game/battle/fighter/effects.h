// The looks of the fight by name: dust, sparks, blood, bursts. Tables name most of them; fighters call the
// others. Each plays once and goes.
#pragma once
#include "game/battle/fighter/character.h"
#include "game/battle/world/lights.h"

namespace game::Effect {

void addEffects();  // into the registries, once at start

// Frames beside a fighter, in his layer and at his depth. Place, scale and turn are given for one who looks
// right, as the pictures do.
engine::Sprite& beside(Attacker& c, engine::Vec2 ahead, FrameShow show);

void onDestroy(CharacterBase& c);
void onDieBlast(CharacterBase& c);  // his body bursts into pieces
void onLandDust(CharacterBase& c);
void onJumpUpDust(CharacterBase& c);
void onRunDust(CharacterBase& c);
void onStopDust(CharacterBase& c);
void onDoorDestory(CharacterBase& c);
void onFlicker(CharacterBase& c, bool leaves);  // a puff of ink where he vanishes, another where he stands

// On the bone where he is hit.
enum class Wound { Poison, Ice, Fire, Arrow, Blade };
engine::Figure& show(CharacterBase& target, Wound wound, double seconds = 1, bool loop = false);

}  // namespace game::Effect
