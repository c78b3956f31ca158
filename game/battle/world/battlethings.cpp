/*
 * Hands the item code in UIUtil a way to put pick-ups and portals under a node and to ask how far
 * the field reaches. Its calls end in DropItem, Portal and the running field().
 */
#include "game/battle/world/battlethings.h"

#include "game/battle/world/dropitem.h"
#include "game/battle/world/field.h"
#include "game/battle/world/portal.h"
#include "game/ui/util/drops.h"

namespace game {
using namespace engine;

void bindBattleThings() {
  // Static, because UIUtil is given its address and calls it long after this function has
  // returned.
  static struct : BattleThings {
    Node* addPickUp(Node& parent, const Reward& item, Vec2 at) override {
      return &parent.add<DropItem>(item, at);
    }
    void setCanTake(Node& pickUp) override { static_cast<DropItem&>(pickUp).setCanTake(true); }
    Node* addPortal(Node& parent, const Value& settings) override {
      const Value& pos = settings["pos"];
      return &parent.add<Portal>(Vec2{float(pos["x"].number()), float(pos["y"].number())},
                                 int(settings["type"].number()));
    }
    std::optional<Bounds> bounds() override {
      if (field().sceneWidth <= 0) return {};
      return Bounds{field().sceneWidth, field().limitAreaEndY, field().limitAreaBeginY};
    }
  } things;
  UIUtil::bindBattleThings(&things);
}

}  // namespace game
