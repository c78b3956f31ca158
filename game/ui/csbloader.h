// Loads layout files as screens and plays them as effects.
#pragma once
#include <functional>
#include <optional>
#include <string_view>

#include "engine/widget/layout.h"

namespace game::CsbLoader {

// Never none: a missing file is logged and gives an empty layout.
engine::New<engine::LayoutNode> createNode(std::string_view file);
void trvlChild(engine::Node& node,
               const std::function<void(engine::Node&)>& f);  // all below it, parents first

// Effects; a missing file is logged and gives nothing. This one stays on its last frame.
engine::LayoutNode* playCsbEffect(engine::Node& parent, std::string_view file,
                                  std::optional<engine::Vec2> pos = {}, std::optional<float> angle = {},
                                  bool isloop = false);

struct Play {
  double timeSpeed = 1;
  bool isloop = false;
  std::optional<engine::Vec2> pos = {};
  std::optional<float> angle = {}, scale = {};
  double stayT = 5;  // seconds until one that doesn't loop is removed
};
engine::LayoutNode* playCsb(engine::Node& parent, std::string_view file, const Play& settings = {});

}  // namespace game::CsbLoader
