// What the forge has made, told over the whole screen; any tap closes it. After an advance the smith and the
// heroine hold a feast for it.
#pragma once
#include <optional>

#include "engine/scene/node.h"
#include "game/core/itemid.h"

namespace game {

class DlgStrengthEnd : public engine::Node {
 public:
  enum Type { kStrengthened = 1, kAdvanced, kInlaid, kBound, kCombined };
  struct Settings {
    ItemId id;
    int type = kAdvanced;
    std::string info = {};  // kInlaid: what the gem gives
    ItemId subId = {};      // kBound: the soul
    std::optional<engine::Vec2> pos = {};
  };
  explicit DlgStrengthEnd(Settings settings) : settings_(std::move(settings)) {}
  void init() override;
  void onExit() override;

 private:
  void fill();
  void fillPiece(engine::Node& area);
  void celebrate();
  void showFeast();

  const Settings settings_;
  engine::Node *layout_ = nullptr, *content_ = nullptr;
};

}  // namespace game
