// Short words of other players, one after the other across the upper half of the screen. The player's own are
// red.
#pragma once
#include <deque>

#include "game/ui/util/flywords.h"

namespace game {

class ScreenWordsLayer : public engine::Layer, public ScreenWords {
 public:
  void onEnter() override;                              // begins with what was fetched for this screen
  void pushWords(const engine::Value& words) override;  // at once, whether words are switched on or not

 private:
  void createItem(const engine::Value& words);
  std::deque<engine::Value> waiting_;
};

}  // namespace game
