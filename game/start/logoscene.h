// The first picture of the game: the maker's seal and the title, then the opening film where there is one.
// After that the application begins.
#pragma once
#include "engine/draw/label.h"
#include "engine/scene/director.h"

namespace game {

class LogoScene : public engine::Scene {
 public:
  LogoScene();
  void init() override;
  void gameVideo();
  void finish();  // only once, whoever asks

 private:
  engine::Node& showLogo(double from, std::string_view file);
  void skip();
  engine::Label* skipLabel_ = nullptr;
  bool isforddidenJump_ = true, isFinished_ = false;
};

}  // namespace game
