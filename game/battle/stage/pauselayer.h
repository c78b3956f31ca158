// A rest in the middle of a fight: she drinks tea, the goals hang on a scroll, and the lanterns in the pine
// are the switches of what is heard.
#pragma once
#include "engine/widget/widget.h"
#include "game/core/audio.h"
#include "game/ui/baselayer.h"

namespace game {

class BaseScene;

class PauseLayer : public BaseLayer {
 public:
  PauseLayer();
  void onEnter() override;
  void onExit() override;

 private:
  void showHer();
  void showGoals();
  void addLantern(const char* name, const char* word, bool& setting, std::function<void()> changed = nullptr);
  void btn_resume();
  void btn_back();
  void goHome();
  void playTune();  // of the rest
  BaseScene& battle_;
  engine::Node& page_;
  audio::Id soundid = 0;
};

}  // namespace game
