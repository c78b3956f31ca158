// Dialogues in the middle of a fight, and the people who stand about for them. Only one runs at a time; while
// it does, nobody fights.
#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/node.h"
#include "game/battle/stage/people.h"

namespace game {

class BaseScene;
class CharacterBase;
class NPC;
struct Dialogue;

class Talks {
 public:
  explicit Talks(BaseScene& scene);

  void addNpcs();                           // of the map
  void introduce(CharacterBase& newcomer);  // a banner for a boss, then his words
  // False when there is none of that name: nothing happens then.
  bool preDialog(std::string_view id, std::function<void()> end = nullptr);
  bool isTalking() const;                   // also: is about to
  void afterTalk(std::function<void()> f);  // at once when nobody talks

  People people;

 private:
  void open(const std::string& id, std::function<void()> end);
  void closed(const std::string& id, const std::function<void()>& end);
  void gather(const Dialogue& talk);
  void callOver(CharacterBase& speaker, float x);
  float freePlace(const CharacterBase& newcomer) const;
  void makeRoom();
  void meet(CharacterBase& speaker, float x);
  BaseScene& scene;
  engine::Weak<engine::Node> npclayerdialog;
  std::vector<engine::Weak<NPC>> npcs_;  // who stand in the map
  std::vector<std::function<void()>> afterwards_;
};

}  // namespace game
