// Looks that any thing can have, not fighters alone: lights of boxes and results, the burst of a struck trap.
#pragma once
#include "game/battle/world/oneshot.h"

namespace game::Effect {

// At the node, in the layer that holds it.
engine::Sprite& at(engine::Node& node, engine::Vec2 offset, const FrameShow& show,
                   std::function<void()> then = nullptr);

engine::Action redden(double seconds);  // of a thing that was struck: to red, and back
void onTrapHurted(engine::Node& trap, engine::Vec2 pos);

// Those that shine on until somebody removes them; the opening box calls back when it is open.
engine::Sprite& onBigBoxLight(engine::Node& box);
engine::Sprite& onSmallBoxLight(engine::Node& box);
engine::Sprite& onOpennedBoxEffect(engine::Node& box);
engine::Sprite& onOpenningBoxEffect(engine::Node& box, std::function<void()> then = nullptr);
void onChampionLight(engine::Node& node);
void onCommonLight(engine::Node& node);
void onVictoryLight(engine::Node& node);
void onDecorationLine(engine::Node& node, engine::Vec2 pos, std::function<void()> then = nullptr);
void onDecorationStar(engine::Node& node);

}  // namespace game::Effect
