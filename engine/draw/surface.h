// The graphics side of a picture. Nothing outside this folder looks in here; others pass Texture pointers on.
#pragma once
#include <cstdint>
#include <optional>
#include <string>

#include "engine/draw/pixels.h"
#include "engine/draw/texture.h"

namespace engine {

// The graphics library is ready on this thread. False in a run without drawing, and once the renderer has
// gone.
bool canDraw();
void setCanDraw(bool can);
uint32_t drawingLife();  // changes with each renderer: what an older one held is gone

class Texture {
 public:
  Texture(int width, int height) : width_(width), height_(height) {}  // empty; for upload and drawing into
  Texture(std::string file, int width, int height);  // its pixels are read when it is drawn first
  explicit Texture(Pixels image);
  ~Texture();
  Texture(const Texture&) = delete;
  Texture& operator=(const Texture&) = delete;

  int width() const { return width_; }
  int height() const { return height_; }
  const std::string& file() const { return file_; }

  // The library's number for it, made on first use.
  unsigned id() const {
    if (life_ != drawingLife()) upload();
    return id_;
  }
  bool covers() const { return covers_; }  // no pixel lets anything through; known once it was drawn
  // Read ahead by the worker; taken when it is drawn first.
  void give(Pixels image) const;
  // One byte a pixel: how much of white is there. For pages of letters.
  void makeMask() { mask_ = true; }
  void write(int x, int y, int width, int height, const uint8_t* rows) const;

 private:
  void upload() const;
  int width_, height_;
  bool mask_ = false;
  mutable bool covers_ = false;
  std::string file_;
  mutable std::optional<Pixels> image_;
  mutable unsigned id_ = 0;
  mutable uint32_t life_ = 0;
};

// A picture that can be drawn into.
class Target {
 public:
  Target(int width, int height) : texture_(std::make_shared<Texture>(width, height)) {}
  ~Target();
  Target(const Target&) = delete;
  Target& operator=(const Target&) = delete;
  const TextureRef& texture() const { return texture_; }
  void bind();

 private:
  TextureRef texture_;
  unsigned frame_ = 0;
  uint32_t life_ = 0;
};

}  // namespace engine
