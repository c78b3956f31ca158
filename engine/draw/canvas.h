// Where nodes draw. Collects quads in drawing order and hands them on in as few batches as possible:
// neighbours with the same texture, blend mode and effect go together. Without a screen it takes everything
// and draws nothing.
#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/geometry.h"
#include "engine/draw/effect.h"
#include "engine/draw/texture.h"

namespace engine {

// A place in the picture (a node's own place has been applied) and in the texture.
struct Vertex {
  float x, y, u, v;
  uint8_t r, g, b, a;  // premultiplied
};

// What a node hands down to those below it.
struct DrawState {
  Affine toWorld;
  Color tint;  // colour and opacity that cascade
};

class Canvas {
 public:
  virtual ~Canvas() = default;
  // State of the node being drawn: place, then colour and opacity as they reach this node's own picture.
  Affine toWorld;
  Color tint;
  Blend blend = Blend::Normal;
  const Effect* effect = nullptr;

  // Corners: lower left, lower right, upper left, upper right.
  virtual void quad(const Texture* texture, const Vertex (&corners)[4]) = 0;
  // An upright one, by its lower left and upper right corner; the colour as a vertex has it. Nearly all
  // pictures are such, so this way is kept short: everything stays in registers.
  virtual void upright(const Texture* texture, float x0, float y0, float x1, float y1, float u0, float v0,
                       float u1, float v1, uint32_t color) = 0;
  virtual void triangles(const Texture* texture, const Vertex* vertices, size_t count) = 0;
  virtual bool sees(Rect) const {
    return false;
  }  // whether anything there, in the node's space, would be shown
  virtual void pushClip(const Affine& toWorld, Size size) = 0;
  virtual void popClip() = 0;
  virtual void beginHoles(float threshold) = 0;  // what is drawn now cuts holes …
  virtual void endHoles() = 0;                   // … out of what is drawn from here …
  virtual void popHoles() = 0;                   // … to here

  // What is drawn in between is laid on the picture as one: faded parts don't show through each other.
  virtual void beginGroup() = 0;
  virtual void endGroup(uint8_t opacity) = 0;

  // Where the picture being drawn lies in its texture, for effects that look at a pixel's neighbours.
  struct Source {
    float u0 = 0, v0 = 0, u1 = 1, v1 = 1;
    Vec2 perPixel;  // of the screen
    bool turned = false;
  };
  Source source;

  void frame(const Frame& frame, Rect to, bool flipX = false,
             bool flipY = false);  // a whole picture into a rectangle
  void nine(const Frame& frame, Rect to, bool flipX = false, bool flipY = false);
  void piece(const Frame& frame, Rect to,
             Rect share);  // share: fractions of what is stored, from its lower left
  // A convex part of a picture: its corners in order, as fractions of what is stored.
  void shape(const Frame& frame, Rect to, const std::vector<Vec2>& corners, bool flipX = false,
             bool flipY = false);
  Vertex corner(const Frame& frame, Vec2 at, Vec2 share) const;  // for shapes of one's own
  void letter(const Texture& page, Rect to, float u0, float v0, float u1, float v1);
  void fill(Rect to, Color color);

 private:
  void rectangle(const Texture* texture, Rect to, Vec2 lowerLeft, Vec2 upperRight);
};

struct DrawStatistics {
  int batches = 0, quads = 0;
};

enum class RenderMode { Window, Memory, Blind };

// The graphics side: in a window, in memory, or none. Made by the app, one at a time, before anything is
// drawn.
class Renderer {
 public:
  virtual ~Renderer() = default;
  virtual RenderMode mode() const = 0;
  virtual Canvas& begin() = 0;
  virtual void end() = 0;                                 // presents
  virtual bool savePicture(const std::string& path) = 0;  // what was drawn last, 1280 x 720 png
  virtual DrawStatistics statistics() const = 0;
  // A point of the window (as events tell it, y downwards) in the picture; on the black borders the nearest
  // one inside.
  virtual Vec2 toPicture(Vec2 window) const { return window; }
};

// Makes the window too. Where there is no display it draws into memory, and without any graphics library not
// at all.
std::unique_ptr<Renderer> makeRenderer(RenderMode mode, const std::string& title = "");

}  // namespace engine
