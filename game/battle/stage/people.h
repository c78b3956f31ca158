// People of a story on the field, by their ids: a dialogue's lines may send them about.
#pragma once
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "game/player/enemies.h"

namespace game {

class CharacterBase;
class FieldScene;

class People {
 public:
  explicit People(FieldScene& scene);
  ~People();

  void add(const std::string& id, CharacterBase& person);
  void comeFor(const std::string& dialogue);  // whom it names and who isn't there yet, from outside
  CharacterBase* find(std::string_view id) const;

  NPCUtil::Npc* npc(std::string_view id) const;
  std::vector<NPCUtil::Npc*> npcs() const;

 private:
  struct Person;
  FieldScene& scene;
  std::map<std::string, std::unique_ptr<Person>, std::less<>> all_;
};

}  // namespace game
