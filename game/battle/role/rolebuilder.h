// Makes everybody who comes onto the field. The caller puts him there.
#pragma once
#include "game/battle/fighter/enemy.h"
#include "game/battle/role/player.h"

namespace game {

void addRoles();  // decisions, buffs and worn powers into their registries, once at start

namespace RoleBuilder {

engine::New<Player> createPlayer(Placement placement = {});
engine::New<CharacterBase> createCompetitor(std::string_view id, Placement placement);  // the arena's rival
engine::New<CharacterBase> createConvoy(std::string_view id, Placement placement);
engine::New<CharacterBase> createDefend(std::string_view id, Placement placement);
engine::New<CharacterBase> createSteal(std::string_view id, Placement placement);  // the thief
engine::New<CharacterBase> createGM(std::string_view id, Placement placement);     // a helper
// A person of a story, who stands and walks and doesn't fight. By character.
engine::New<CharacterBase> createActor(std::string_view model, Placement placement);

}  // namespace RoleBuilder
}  // namespace game
