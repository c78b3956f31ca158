// What the items of the game do on a field of battle, and a few pictures of them that screens put together.
#pragma once
#include <optional>

#include "engine/base/value.h"
#include "game/core/reward.h"
#include "game/player/rewards.h"
#include "game/ui/itemtip.h"

namespace game {

// The things themselves belong to the battle, a later room, which binds this. Without it nothing appears.
struct BattleThings {
  struct Bounds {
    float width = 0, limitAreaEndY = 250, limitAreaBeginY = 0;
  };
  virtual ~BattleThings() = default;
  // Lies where it fell and can't be taken yet.
  virtual engine::Node* addPickUp(engine::Node& /*parent*/, const Reward&, engine::Vec2 /*at*/) {
    return nullptr;
  }
  virtual void setCanTake(engine::Node& /*pickUp*/) {}
  virtual engine::Node* addPortal(engine::Node& /*parent*/, const engine::Value& /*settings*/) {
    return nullptr;
  }
  virtual std::optional<Bounds> bounds() { return {}; }  // of the running field
};

namespace UIUtil {

void bindBattleThings(BattleThings* things);  // none: the one that does nothing

engine::Node* addPortal(const engine::Value& settings, engine::Node& parent);
// Draws what the fallen one leaves behind and scatters it from that point.
void addDropItem(const GameDataMgr::DropRequest& request, engine::Vec2 pos, engine::Node& parent);
void scatter(const Rewards& items, engine::Vec2 pos, engine::Node& parent);
void showBigSwordAnimation();  // over all the screen

engine::New<engine::Node> createEnemyIcon(std::string_view enemy);
engine::New<engine::Node> getTowerRewardNode(const Rewards& rewards, bool noname = false);
// The set that an accessory belongs to: its pieces, which of them the player has, and what it gives.
ItemTip& showDecDes(const ItemId& accessory, engine::Vec2 position);

}  // namespace UIUtil
}  // namespace game
