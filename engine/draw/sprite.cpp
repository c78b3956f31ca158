/*
 * Draws a frame as a node: whole, as a nine-slice, or only a share of it. Sprite holds the frame
 * and decides whether the node's size follows it, and ProgressSprite cuts a polygon out of the
 * same frame. Polygon corners are shares from 0 to 1 of the frame's visible part, and become
 * places and texture coordinates only when drawn.
 */
#include "engine/draw/sprite.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/draw/canvas.h"

namespace engine {

bool Sprite::setPicture(std::string_view name) {
  FrameRef found = pictures().find(name);
  // Has to be read before the move below empties found.
  const bool good = found != nullptr;
  setFrame(std::move(found));
  return good;
}

void Sprite::setFrame(FrameRef frame) {
  if (!frame) return;
  frame_ = std::move(frame);
  // Until setSize is called the node follows each new frame's size. The base version is called
  // here, as the override would set sized_ and end that.
  if (!sized_ && !(size_ == frame_->size)) Node::setSize(frame_->size);
}

void Sprite::setSize(Size s) {
  sized_ = true;
  Node::setSize(s);
}

void Sprite::draw(Canvas& canvas) {
  if (!frame_) return;
  const Rect whole{0, 0, size_.width, size_.height};
  if (sized_ && frame_->stretches())
    canvas.nine(*frame_, whole, flipX_, flipY_);
  else
    canvas.frame(*frame_, whole, flipX_, flipY_);
}

void ColorLayer::draw(Canvas& canvas) { canvas.fill({0, 0, size_.width, size_.height}, {}); }

void ProgressSprite::setProgress(float percent) {
  percent_ = std::isfinite(percent) ? std::clamp(percent, 0.f, 100.f) : 0.f;
}

void ProgressSprite::draw(Canvas& canvas) {
  // Full goes the ordinary way, which can also draw a nine-slice.
  if (percent_ >= 100) return Sprite::draw(canvas);
  if (!frame() || percent_ <= 0) return;
  const float share = percent_ / 100;
  std::vector<Vec2> corners;
  switch (way_) {
    case Way::FromLeft:
      corners = {{0, 0}, {share, 0}, {share, 1}, {0, 1}};
      break;
    case Way::FromRight:
      corners = {{1 - share, 0}, {1, 0}, {1, 1}, {1 - share, 1}};
      break;
    case Way::FromBottom:
      corners = {{0, 0}, {1, 0}, {1, share}, {0, share}};
      break;
    case Way::Clockwise:
    case Way::Counter: {
      const float angle = share * 2 * std::numbers::pi_v<float>, x = std::sin(angle), y = std::cos(angle);
      // The larger of the two is at least 0.7, so this never divides by zero; it stretches the
      // hand until it meets the square's edge.
      const float reach = 0.5f / std::max(std::abs(x), std::abs(y));  // to the edge
      corners = {{0.5f, 0.5f}, {0.5f, 1}};
      const Vec2 edges[] = {{1, 1}, {1, 0}, {0, 0}, {0, 1}};
      // The hand passes the square's corners at 1/8, 3/8, 5/8 and 7/8 of the round. At 50 percent
      // the first two are added and the hand ends at (0.5, 0).
      for (size_t i = 0; i < 4 && share > float(2 * i + 1) / 8; ++i) corners.push_back(edges[i]);
      corners.push_back({0.5f + x * reach, 0.5f + y * reach});
      if (way_ == Way::Counter)
        for (Vec2& corner : corners) corner.x = 1 - corner.x;
    }
  }
  const Frame& f = *frame();
  const float kx = size_.width / f.size.width, ky = size_.height / f.size.height;
  // A flip also mirrors the empty border. In a frame 100 wide, a part from 10 to 70 starts at 30
  // when flipped.
  const float left = flipX() ? f.size.width - f.part.right() : f.part.x;
  const float bottom = flipY() ? f.size.height - f.part.top() : f.part.y;
  const Rect place{left * kx, bottom * ky, f.part.width * kx, f.part.height * ky};
  canvas.shape(f, place, corners, flipX(), flipY());
  if (way_ != Way::Clockwise && way_ != Way::Counter) return;
  // The hand that goes round is slanted: a soft edge ahead of it keeps it from looking like stairs.
  const Vec2 from = corners.front(), to = corners.back();
  const Vec2 along{(to.x - from.x) * place.width, (to.y - from.y) * place.height};
  const float length = std::max(1.f, along.length()), side = way_ == Way::Clockwise ? 1.f : -1.f;
  // Square to the hand, on the side not yet shown. Clockwise with the hand straight up gives (1,
  // 0), one unit to the right.
  const Vec2 ahead{along.y / length * side, -along.x / length * side};
  const Color tint = canvas.tint;
  // Changes canvas.tint as it goes: full alpha on the hand, none one unit ahead. The clamp keeps
  // the soft edge inside the picture.
  const auto corner = [&](Vec2 share, bool soft) {
    canvas.tint.a = soft ? 0 : tint.a;
    if (soft) share += Vec2{ahead.x / place.width, ahead.y / place.height};
    share = {std::clamp(share.x, 0.f, 1.f), std::clamp(share.y, 0.f, 1.f)};
    const Vec2 at{place.x + share.x * place.width, place.y + share.y * place.height};
    return canvas.corner(f, at, {flipX() ? 1 - share.x : share.x, flipY() ? 1 - share.y : share.y});
  };
  canvas.quad(f.texture.get(),
              {corner(from, false), corner(to, false), corner(from, true), corner(to, true)});
  canvas.tint = tint;
}

}  // namespace engine
