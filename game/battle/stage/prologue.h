// The very first stage: a few bandits, a healing herb by the road, a bite of food; then the first chapter
// begins. It isn't won by fighting.
#pragma once

namespace game {

class BaseScene;

void tellPrologue(BaseScene& scene);

}  // namespace game
