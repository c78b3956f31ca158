// The older forge, which no screen opens any more: after paying, a trip hammer decides whether the experience
// counts once or twice. Gems and souls come out again in their own pop-ups. "app.layer.StrengthAllLayer_orig"
// takes "index", the page.
#pragma once
#include "game/growth/forge/strengthalllayer.h"

namespace game {

class OldForge : public StrengthAllLayer {
 public:
  explicit OldForge(const ScreenArguments& arguments);
  void onExit() override { MainEnterSceneLayer::onExit(); }  // nothing waits for what happened here

 protected:
  engine::New<ForgePage> makePage(int index, engine::Node& area) override;
  bool addGuide() override { return false; }
};

}  // namespace game
