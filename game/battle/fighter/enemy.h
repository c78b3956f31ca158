// Enemies from their table. Hard mode has a table of its own, on the story's stages.
#pragma once
#include <string_view>

#include "game/battle/fighter/character.h"

namespace game {

class EnemyRole : public CharacterBase {  // `Enemy` is the table's row
 public:
  using CharacterBase::CharacterBase;
};

namespace RoleBuilder {

const Enemy* enemyData(std::string_view id);
// None for an unknown id, which is logged once.
engine::New<CharacterBase> createEnemy(std::string_view id, Placement placement);

}  // namespace RoleBuilder
}  // namespace game
