// The player's head in the corner of a fight: life, magic, level, and the ring of experience.
#pragma once
#include "engine/draw/sprite.h"
#include "engine/widget/widget.h"

namespace game {

class RoleInfo : public engine::Node {
 public:
  void init() override;
  void changeHp(double change);
  void setCurHP(double life);
  void changeMp();   // as the role has it now
  void reset();      // life and magic are full
  void updateUI();   // both maxima, level and experience
  double curHP = 0;  // as it is shown

 private:
  void show();
  double initHP = 0, initMP = 0, curMP = 0;
  engine::Sprite* portrait_ = nullptr;
  engine::LoadingBar *bar_hp = nullptr, *bar_mp = nullptr;
  engine::Text *txt_hp = nullptr, *txt_mp = nullptr, *txt_level = nullptr;
  engine::Node* seal_ = nullptr;  // behind the level
  engine::ProgressSprite* ring_ = nullptr;
};

// A head that was hit: shakes and reddens.
void flinch(engine::Node& portrait);

}  // namespace game
