// Fighting with the finger alone: a trial of three strokes to copy, and the window after it, in which whoever
// the finger passes over falls.
#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/draw/streak.h"
#include "engine/system/strokes.h"
#include "game/battle/fighter/character.h"

namespace game {

class GestureDetectorLayer : public engine::Layer {
 public:
  void init() override;
  void update(double seconds) override;
  void addEnemy(CharacterBase& enemy) { enemys.push_back({enemy}); }

 private:
  void moved(engine::Vec2 at);
  struct Target {
    engine::Weak<CharacterBase> enemy;
    bool containsPoint = false;  // the finger is on him: each entry counts once
  };
  std::vector<Target> enemys;
  engine::Streak* streak_ = nullptr;
};

// Opens such a window over the fight for so many seconds, for one enemy or for all that can be seen. While it
// is open, they only join.
void addGesture(CharacterBase* enemy, double seconds);

// To be placed on the battle's scene; it begins at once and ends by itself.
class GestureRecognizer : public engine::Layer {
 public:
  void init() override;
  void onEnter() override;
  int success = 0;

 private:
  std::vector<std::string> getKey() const;
  void showNext();
  void judge();
  void bossQTEPrompt(std::string_view text);
  engine::Sprite& dot(engine::Vec2 at, engine::Action life);

  std::map<std::string, std::vector<engine::Vec2>> temp;  // what there is to copy
  engine::Strokes strokes_;
  std::vector<std::string> keys;
  size_t currentKeyIndex = 0;  // from 1; 0 before the first
  std::vector<engine::Vec2> points;
};

}  // namespace game
