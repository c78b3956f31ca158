// Work beside the game: reading, unpacking. Results come back through Director::post.
#pragma once
#include <functional>

namespace engine {

// One after the other on one thread. In scripted runs it is done at once, so that its answer comes in the
// same frame every time.
void inBackground(std::function<void()> work);

}  // namespace engine
