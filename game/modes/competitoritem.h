// One fighter's place in the arena's bracket: his head, or crossed swords while nobody has won it yet.
#pragma once
#include <string>
#include <string_view>

#include "engine/draw/sprite.h"
#include "engine/widget/widget.h"

namespace game {

class CompetitorItem : public engine::Node {
 public:
  void init() override;
  void setId(std::string_view id);  // an enemy's; "-1" is the player
  void reset();
  void setLock(bool lock);
  void setDefeated(bool is);
  // He moves up: the card shakes and swells, then shows him.
  void winEffect(std::string_view id, float scale);
  void loseEffect(bool needAnim, bool is);
  void setIcon(std::string_view picture);  // a missing one leaves it as it is
  const std::string& id() const { return _id; }

 private:
  std::string _id;
  engine::Image *bg = nullptr, *fg = nullptr;
  engine::Sprite* icon = nullptr;
  engine::Node *mask = nullptr, *defeated_state = nullptr;
};

std::string nameOfCompetitor(std::string_view id);
// The fighter himself, on his feet. None for nobody.
engine::Node* showCompetitor(engine::Node& place, std::string_view id, bool facesRight, float size = 1);

}  // namespace game
