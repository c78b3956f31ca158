// The base of the menus that choose a fight: a place of its own below the hub's bar.
#pragma once
#include <functional>
#include <string_view>

#include "engine/base/value.h"
#include "game/player/preload.h"
#include "game/ui/baselayer.h"

namespace game {

class ModeLayer : public MainEnterSceneLayer {
 public:
  void onEnter() override;

 protected:
  // `page` is the node of the layout that holds everything; `ground` another layout, which lives behind it.
  ModeLayer(std::string_view layout, std::string_view page, std::string_view ground = "");

  virtual void showCounts() {}  // of the day and of the bag: written again when either changes
  void press(std::string_view button, std::function<void()> act);
  void write(std::string_view text, std::string_view words);
  void showText(std::string_view file);  // of the folder "info"
  // Whoever pays for the way asks isGoing() before: the button answers once.
  void fight(Util::BattleType type, engine::Value::Map with = {});
  bool isGoing() const { return isGoing_; }

  engine::Node& page_;

 private:
  bool isGoing_ = false;
};

}  // namespace game
