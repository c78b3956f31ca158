// Other players' words that fly over a screen ("app.layer.ScreenWordsLayer").
#pragma once
#include "engine/base/value.h"
#include "engine/scene/node.h"

namespace game {

// What that layer offers; it lives in a later room.
struct ScreenWords {
  virtual ~ScreenWords() = default;
  virtual void pushWords(const engine::Value& words) = 0;
};

namespace UIUtil {

void showFlyWords(engine::Node* target = nullptr);  // a second later, on the running scene without a target
void hideFlyWords(bool hide);
// Fetches those of the current screen (setCurBulletScreenId) and shows them over the target.
void requestScreenDataFromServer(engine::Node& target);
void pushFlyWords(const engine::Value& words);

}  // namespace UIUtil
}  // namespace game
