// The stage's name on the sky, stroke by stroke, while she walks in.
#pragma once
#include <string>

#include "engine/scene/node.h"

namespace game {

void showStageTitle(engine::Node& layer, const std::string& name, int main, int sub);

}  // namespace game
