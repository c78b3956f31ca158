// The forge's furnace. Its 0,0 is the middle of the mouth, where the chosen thing lies in the flames. For
// souls the fire is cold, and the soul rises from the censer as a beast and coils round the piece.
#pragma once
#include <optional>

#include "engine/draw/particles.h"
#include "engine/draw/sprite.h"
#include "game/core/itemid.h"

namespace game {

class Furnace : public engine::Node {
 public:
  void init() override;
  void setCold(bool on);
  // Flies there from a point of the screen; an empty one takes it out.
  void take(const ItemId& id, std::optional<engine::Vec2> from = {});
  void pulse();
  void flare();  // the fire leaps up once
  void glint();  // flashes on the piece, one after another, as long as it lies there
  // 1 ice, 2 fire, 3 thunder; 0 none. Before it is bound the beast still hangs on to the censer.
  void showSpirit(int element, bool isBound);
  const ItemId& taken() const { return taken_; }

 private:
  void burn(const char* flames, double time, engine::Vec2 sway);

  bool isCold_ = false;
  int element_ = 0;
  bool isBound_ = false;
  ItemId taken_;
  engine::Node *fires_ = nullptr, *behind_ = nullptr, *before_ = nullptr, *place_ = nullptr;
  std::vector<engine::Sprite*> iron_;
  engine::Sprite *mouth_ = nullptr, *frost_ = nullptr;
  engine::Particles* embers_ = nullptr;
  engine::Weak<engine::Sprite> piece_;
};

}  // namespace game
