// A stage where two fighters stand, for shows of what they do to one another: one whom the keys move, and
// another who takes it. Arrows walk, space jumps, J strikes, B shows the bodies.
#pragma once
#include "gallery/gallery.h"
#include "game/battle/fighter/character.h"

namespace gallery {

int controlOf(const std::string& key);  // what the fight's controls would send for it; 0: nothing

class Pit : public Node, public game::Field {
 public:
  explicit Pit(float width = kStage.width) { sceneWidth = width; }
  void init() override;
  void update(double seconds) override;
  Node* mainLayer() override { return layer_; }
  Node* enemyLayer() override { return layer_; }

  game::Actor* addEnemy(New<game::Actor> fighter, int z = 0) override;  // whom somebody calls

  // Who strikes; "0" to "3" are the heroine with each weapon. And against whom: an enemy who fights back, or
  // somebody who only stands there.
  void change(const std::string& model, const std::string& foe = "");
  game::CharacterBase& me() { return *me_; }
  game::CharacterBase& other() { return *other_; }
  bool stands() const { return me_ && other_; }

 private:
  game::CharacterBase* put(const std::string& model, float x, game::Camp camp);
  int codeOf(const std::string& key) const;
  void press(const std::string& key);
  void letGo(const std::string& key);

  std::string id_, foe_;
  Node *layer_ = nullptr, *bodies_ = nullptr;
  engine::Weak<game::CharacterBase> me_, other_;
};

}  // namespace gallery
