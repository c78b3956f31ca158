// Dialogues in the middle of a fight, and the people who stand about for them. Only one runs at a time; while
// it does, nobody fights.
#pragma once
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/node.h"
#include "game/player/enemies.h"

namespace game {

class BaseScene;
class CharacterBase;
class NPC;

class Talks {
 public:
  explicit Talks(BaseScene& scene);
  ~Talks();

  void addNpcs();                           // of the map
  void introduce(CharacterBase& newcomer);  // a banner for a boss, then his words
  // False when there is none of that name: nothing happens then.
  bool preDialog(std::string_view id, std::function<void()> end = nullptr);
  bool isTalking() const;                   // also: is about to
  void afterTalk(std::function<void()> f);  // at once when nobody talks

  NPCUtil::Npc* npc(std::string_view id);
  std::vector<NPCUtil::Npc*> npcs();

 private:
  struct Actor;
  void open(const std::string& id, std::function<void()> end);
  void closed(const std::string& id, const std::function<void()>& end);
  void meet(CharacterBase& boss);
  void addNpcByID(const std::string& id);
  BaseScene& scene;
  engine::Weak<engine::Node> npclayerdialog;
  engine::Weak<NPC> npc_;  // who stands in the map
  std::vector<std::function<void()>> afterwards_;
  std::map<std::string, std::unique_ptr<Actor>, std::less<>> actors_;
};

}  // namespace game
