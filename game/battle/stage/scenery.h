// The single things that scenery is made of: pictures, groups of them, skeletons, particles.
#pragma once
#include "engine/scene/node.h"
#include "game/core/tables/maps.h"

namespace game {

// At its place and in its depth. None when the map names nothing that can be shown.
engine::New<engine::Node> makeScenery(const MapItem& item, int depth);
// A curtain that moves with its layer; "rain1" or "rain2".
void addRainEffect(engine::Node& layer, std::string_view kind);

}  // namespace game
