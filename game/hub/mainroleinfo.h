// The hub's top left corner: who the player is. Her portrait in a ring that fills with experience, name and
// level, and stamina with the time to its next point.
#pragma once
#include "engine/draw/sprite.h"
#include "engine/widget/widget.h"

namespace game {

class MainRoleInfo : public engine::Node {
 public:
  void init() override;
  void onEnter() override;

  void updateUI();
  void settiao(double percent);
  void settiaoNum(int64_t value);
  void hideHead() { showHead(false); }
  void showHead(bool on = true);
  void refreshView();  // the name

 private:
  void showName(std::string_view name);
  void tick();
  void widenSeal();
  void showFreeStamina();
  engine::Node* layout_ = nullptr;
  engine::ProgressSprite* ring_ = nullptr;
  engine::Text *txt_level = nullptr, *txt_name = nullptr, *tiaoNum = nullptr, *countdown = nullptr;
  engine::LoadingBar* tiao = nullptr;
  engine::Node *ui_tili_back3 = nullptr, *full_ = nullptr;
};

}  // namespace game
