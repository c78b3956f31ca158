// Unpacks a zip file into a folder. Names that would leave the folder, absolute ones and links refuse the
// whole archive before anything is written; sizes are capped.
#pragma once
#include <cstdint>
#include <functional>
#include <string>

#include "engine/base/owner.h"

namespace engine {

struct UnpackEvents {
  std::function<void()> begin, end;
  std::function<void(int done, int all)> progress;
  std::function<void(const std::string& why)> failure;
};

// On a worker; the events come on the game's thread. Both names are in the writable folder.
void unpack(std::string archive, std::string folder, Owner owner, UnpackEvents events,
            uint64_t most = 1u << 30);

}  // namespace engine
