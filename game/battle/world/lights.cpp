/*
 * Ready-made shows for boxes, results and struck traps, all started through play(). Most go
 * through at(), which makes the picture a neighbour of the node, not its child, so it neither
 * moves nor vanishes with the node. Shows with loop set run until somebody removes the returned
 * sprite; the other frame shows remove themselves after one round.
 */
#include "game/battle/world/lights.h"

namespace game::Effect {
using namespace engine;

Sprite& at(Node& node, Vec2 offset, const FrameShow& show, std::function<void()> then) {
  // Position and depth are the node's own at this moment; later moves are not followed. A node
  // without a parent holds the picture itself.
  Node& layer = node.parent() ? *node.parent() : node;
  return play(layer, node.position() + offset, node.z(), show, std::move(then));
}

Action redden(double seconds) {
  // Takes twice the given time plus 0.1: redden(0.05) lasts 0.2 seconds. It ends at white, which
  // is no tint, whatever tint the node had before.
  return sequence(tintTo(seconds, {255, 0, 0}), delay(0.1), tintTo(seconds, {255, 255, 255}));
}

void onTrapHurted(Node& trap, Vec2 pos) {
  // A child of the trap, unlike the lights: `pos` counts from the trap's point, and the burst goes
  // when the trap goes.
  play(trap, pos, 10, {.skeleton = "traps/effect/UnderAttackTrap", .animation = "UnderAttackTrap"});
}

Sprite& onBigBoxLight(Node& box) {
  // A round is 13 frames of 0.06 seconds, about 0.78, then 0.8 of rest.
  return at(box, {}, {.frames = "bigbox_%02d.png", .first = 1, .count = 13, .loop = true, .rest = 0.8});
}

Sprite& onSmallBoxLight(Node& box) {
  return at(box, {}, {.frames = "smallbox_%02d.png", .first = 1, .count = 20, .each = 0.05, .loop = true});
}

Sprite& onOpennedBoxEffect(Node& box) {
  return at(box, {10, 30},
            {.frames = "openbox_%02d.png",
             .first = 1,
             .count = 14,
             .each = 0.04,
             .scale = {1.1f, 1.1f},
             .loop = true});
}

Sprite& onOpenningBoxEffect(Node& box, std::function<void()> then) {
  // Plays once, 10 frames of 0.08 seconds, so `then` comes after about 0.8 seconds, plus any wait
  // for the pictures.
  return at(box, {},
            {.frames = "mysterbox_%02d.png", .first = 1, .count = 10, .each = 0.08, .scale = {1.6f, 1.6f}},
            std::move(then));
}

void onChampionLight(Node& node) {
  // One round of 8 frames at 0.06 seconds, about half a second.
  at(node, {},
     {.frames = "championlight_%02d.png",
      .first = 1,
      .count = 8,
      .scale = {1.4f, 1.4f},
      .sheet = "animateframes/championlight"});
}

void onCommonLight(Node& node) {
  at(node, {},
     {.frames = "commonlight_%02d.png",
      .first = 1,
      .count = 8,
      .scale = {1.3f, 1.3f},
      .sheet = "animateframes/commonlight"});
}

void onVictoryLight(Node& node) {
  at(node, {},
     {.frames = "victorylight_%02d.png",
      .first = 1,
      .count = 7,
      .scale = {1.3f, 1.3f},
      .sheet = "animateframes/victorylight"});
}

void onDecorationLine(Node& node, Vec2 pos, std::function<void()> then) {
  // Multiply darkens what lies beneath. It can be set at once, because play() returns the sprite
  // even while its sheet is still loading.
  play(node, pos, 1,
       {.frames = "decoration_%02d.png",
        .first = 1,
        .count = 11,
        .each = 0.1,
        .sheet = "animateframes/decoration"},
       std::move(then))
      .setBlend(Blend::Multiply);
}

void onDecorationStar(Node& node) {
  at(node, {-30, -44},
     {.frames = "decoration2_%02d.png", .first = 1, .count = 12, .sheet = "animateframes/decoration"});
}

}  // namespace game::Effect
