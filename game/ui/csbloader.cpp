/*
 * Turns layout files into nodes: as a detached screen that the caller owns, or as an effect hung
 * on a parent and started at once. Both ways of playing go through place() and give null when it
 * has nothing to show; they differ in how the effect ends.
 */
#include "game/ui/csbloader.h"

#include "engine/system/files.h"
#include "game/core/switches.h"

namespace game {
using namespace engine;
namespace {

LayoutNode* place(Node& parent, std::string_view file, std::optional<Vec2> at, std::optional<float> angle) {
  if (!files().exists(file)) {
    debugLog("特效不存在===》" + std::string(file));
    return nullptr;
  }
  auto effect = loadLayout(file);
  if (!effect) return nullptr;
  if (at) effect->setPosition(*at);
  if (angle) effect->setRotation(*angle);
  return &parent.addChild(std::move(effect));
}

}  // namespace

New<LayoutNode> CsbLoader::createNode(std::string_view file) {
  auto layout = loadLayout(file);
  if (!layout) layout = Node::make<LayoutNode>();
  layout->setName(std::string(file));
  return layout;
}

// The node itself is left out. Its children are held weakly, because f may remove some of them
// while the walk goes on.
void CsbLoader::trvlChild(Node& node, const std::function<void(Node&)>& f) {
  for (const Weak<Node>& child : node.childrenNow())
    if (child) child->walk(f);
}

LayoutNode* CsbLoader::playCsbEffect(Node& parent, std::string_view file, std::optional<Vec2> pos,
                                     std::optional<float> angle, bool isloop) {
  LayoutNode* effect = place(parent, file, pos, angle);
  if (effect) effect->play(isloop);
  return effect;
}

LayoutNode* CsbLoader::playCsb(Node& parent, std::string_view file, const Play& settings) {
  LayoutNode* effect = place(parent, file, settings.pos, settings.angle);
  if (!effect) return nullptr;
  if (settings.scale) effect->setScale(*settings.scale);
  effect->play(settings.isloop, settings.timeSpeed);
  // The time counts from the start of play, not from its end: with 5 s, an animation of 2 s leaves
  // its node there for 3 s more, and one of 8 s is cut off.
  if (!settings.isloop) effect->run(sequence(delay(settings.stayT), removeSelf()));
  return effect;
}

}  // namespace game
