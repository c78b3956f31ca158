// Pictures, sheets and the frames in them: loaded in the background or on first use, shared by all who draw
// with them. Every request reports exactly once, after it has returned, also for what is missing, broken or
// there already.
#pragma once
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/geometry.h"
#include "engine/base/owner.h"

namespace engine {

class Texture;  // texture.cpp: the picture on the graphics side
using TextureRef = std::shared_ptr<Texture>;

// A picture to draw: a whole file or a frame of a sheet. Sizes are pixels of the screen.
struct Frame {
  TextureRef texture;
  Size size;  // the whole, untrimmed picture
  Rect part;  // what is stored of it, from the lower left of the whole
  float u0 = 0, v0 = 0, u1 = 1,
        v1 = 1;  // of the part, v downwards; when turned the picture lies a quarter clockwise
  bool turned = false;
  Vec2 pivot;                    // from the lower left of the whole
  float nine[4] = {0, 0, 0, 0};  // left, top, right, bottom
  bool stretches() const { return nine[0] + nine[1] + nine[2] + nine[3] > 0; }
};
using FrameRef = std::shared_ptr<const Frame>;

class Pictures {
 public:
  Pictures();
  ~Pictures();

  // "#name.png" is a frame of a loaded sheet, anything else a file; a name without "#" is looked for in both.
  // Endings other than .png fall back to .png. Missing: logged once, gives none.
  FrameRef find(std::string_view name);
  FrameRef frame(std::string_view name) const;  // loaded sheets only, with or without "#"; no complaint

  bool loadSheet(std::string_view plist);  // at once
  void dropSheet(std::string_view plist);
  void dropPicture(std::string_view file);
  void dropUnused();

  using Report = std::function<void(const std::string& name, bool good)>;
  void load(std::string_view name, Owner owner, Report report);  // .png or .plist, in the background

  // One sheet or atlas by itself, not in the common pool: skeletons look their pictures up in it.
  std::shared_ptr<const class Atlas> atlas(std::string_view file);

 private:
  struct State;
  std::unique_ptr<State> state_;
};
Pictures& pictures();

class Atlas {
 public:
  virtual ~Atlas() = default;
  virtual FrameRef find(std::string_view name) const = 0;
};

}  // namespace engine
