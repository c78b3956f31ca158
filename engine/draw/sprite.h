// Pictures as nodes.
#pragma once
#include "engine/draw/texture.h"
#include "engine/scene/node.h"

namespace engine {

class Sprite : public Node {
 public:
  Sprite() { setAnchor(0.5f, 0.5f); }
  explicit Sprite(std::string_view picture) : Sprite() { setPicture(picture); }

  bool setPicture(std::string_view name);  // missing: the old one stays
  void setFrame(FrameRef frame);
  const FrameRef& frame() const { return frame_; }
  void setFlip(bool x, bool y) {
    flipX_ = x, flipY_ = y;
  }  // the picture only: neither position, size nor children
  bool flipX() const { return flipX_; }
  bool flipY() const { return flipY_; }
  void setSize(Size s) override;  // stretches; as a nine-slice where the picture has margins
  void draw(Canvas& canvas) override;

 private:
  FrameRef frame_;
  bool flipX_ = false, flipY_ = false, sized_ = false;
};

// A rectangle of one colour, the screen's size to begin with.
class ColorLayer : public Layer {
 public:
  explicit ColorLayer(Color color, double opacity = 255) { setColor(color), setOpacity(opacity); }
  void draw(Canvas& canvas) override;
};

// A picture of which a share is shown: round from the top, or along an axis. Percent 0 to 100.
class ProgressSprite : public Sprite {
 public:
  enum class Way { Clockwise, Counter, FromLeft, FromRight, FromBottom };
  explicit ProgressSprite(std::string_view picture, Way way = Way::Clockwise) : Sprite(picture), way_(way) {}
  void setProgress(float percent) override;
  float percent() const { return percent_; }
  void draw(Canvas& canvas) override;

 private:
  Way way_;
  float percent_ = 0;
};

}  // namespace engine
