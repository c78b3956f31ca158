// Reads descriptions of pictures: sheets and atlases (one picture with many frames) and single files.
#pragma once
#include <map>
#include <optional>
#include <string>
#include <string_view>

#include "engine/draw/pixels.h"
#include "engine/draw/texture.h"

namespace engine {

class Sheet : public Atlas {
 public:
  FrameRef find(std::string_view name) const override;  // with or without "#"
  std::map<std::string, FrameRef, std::less<>> frames;
  TextureRef texture;
};

// Both touch no graphics library, so a worker may call them. None when missing or broken; the reason is
// logged.
std::shared_ptr<Sheet> readSheet(std::string_view file);
FrameRef readPicture(std::string_view file);

}  // namespace engine
