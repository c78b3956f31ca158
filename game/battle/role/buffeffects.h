// What buffs do by name: looks that last as long as a buff does, and deeds of each of its periods.
#pragma once

namespace game {

void addBuffEffects();  // both into their registries, once at start

}  // namespace game
