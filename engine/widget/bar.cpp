// Bars that tell a share: filled by code, or dragged by a knob.
#include <algorithm>
#include <cmath>

#include "engine/draw/canvas.h"
#include "engine/widget/widget.h"

namespace engine {
namespace {

// Infinity and not-a-number count as 0; clamp alone would let the latter through.
double percentOf(double p) { return std::isfinite(p) ? std::clamp(p, 0.0, 100.0) : 0; }

// The piece of a picture between two shares of its width.
Frame cut(const Frame& whole, float from, float to) {
  Frame piece = whole;
  const Rect& part = whole.part;
  // The shares count the whole width, while only the part has pixels. A picture 100 wide with its
  // part from 10 to 90, cut from 0 to 0.5, keeps 10 to 50, which is half of its texture range.
  const float left = std::clamp(from * whole.size.width, part.left(), part.right());
  const float right = std::clamp(to * whole.size.width, left, part.right());
  piece.part.x = left, piece.part.width = right - left;
  if (part.width > 0) {
    // On the sheet, the width of a turned picture runs along v.
    float& first = whole.turned ? piece.v0 : piece.u0;
    float& last = whole.turned ? piece.v1 : piece.u1;
    const float start = first, length = last - first;
    first = start + length * (left - part.x) / part.width;
    last = start + length * (right - part.x) / part.width;
  }
  return piece;
}

}  // namespace

LoadingBar::LoadingBar(std::string_view picture) {
  setAnchor(0.5f, 0.5f);
  if (!picture.empty()) setPicture(picture);
}

// A name that isn't found leaves the old picture in place.
bool LoadingBar::setPicture(std::string_view name) {
  auto found = pictures().find(name);
  if (!found) return false;
  picture_ = std::move(found);
  // Goes past the bar's own setSize(), which would set sized_ and keep later pictures from
  // deciding the size.
  if (!sized_) Node::setSize(picture_->size);
  return true;
}

void LoadingBar::setPercent(double percent) { percent_ = percentOf(percent); }

void LoadingBar::setSize(Size s) {
  sized_ = true;
  Node::setSize(s);
}

void LoadingBar::draw(Canvas& canvas) {
  if (!picture_ || percent_ <= 0) return;
  const Rect all{0, 0, size_.width, size_.height};
  const float share = float(percent_ / 100), from = fromRight_ ? 1 - share : 0;
  if (!picture_->stretches()) return canvas.frame(cut(*picture_, from, from + share), all);
  Affine shown = canvas.toWorld;
  // Shifts the clip along the bar's own x axis, so that it also fits a rotated bar. Filled to 30
  // percent from the right, a bar 200 wide is shown from 140 on.
  shown.tx += shown.a * from * size_.width, shown.ty += shown.b * from * size_.width;
  canvas.pushClip(shown, {size_.width * share, size_.height});
  canvas.nine(*picture_, all);
  canvas.popClip();
}

Slider::Slider(std::string_view bar, std::string_view fill, std::string_view knob) {
  setAnchor(0.5f, 0.5f);
  bar_ = &add<Sprite>();
  fill_ = &add<LoadingBar>(fill);
  knob_ = &add<Sprite>();
  for (Node* part : {static_cast<Node*>(bar_), static_cast<Node*>(fill_), static_cast<Node*>(knob_)})
    part->setPart(true);
  if (!bar.empty()) bar_->setPicture(bar);
  if (!knob.empty()) knob_->setPicture(knob);
  Node::setSize(bar_->size());
  place();
  setTouchable(true);
}

void Slider::setSize(Size s) {
  // Measured before either size changes, so the rim stays as wide as it was: with a bar of 300 and
  // a fill of 280, a new width of 400 gives a fill of 380.
  const Size rim{bar_->width() - fill_->width(), bar_->height() - fill_->height()};
  Node::setSize(s);
  bar_->setSize(s);
  fill_->setSize({s.width - rim.width, s.height - rim.height});
  place();
}

void Slider::place() {
  const Vec2 middle{size_.width / 2, size_.height / 2};
  bar_->setPosition(middle);
  fill_->setPosition(middle);
  fill_->setPercent(percent_);
  // At 25 percent of a fill 200 wide, the knob stands 50 left of the middle.
  knob_->setPosition(middle.x + fill_->width() * float(percent_ / 100 - 0.5), middle.y);
}

void Slider::setPercent(double percent) {
  percent_ = percentOf(percent);
  place();
}

bool Slider::hits(Vec2 local) const { return Node::hits(local) || knob_->box().contains(local); }

// A finger that goes along it stays; any other may belong to a list around it, and moves nothing yet.
bool Slider::takesTouch(const Touch& touch) {
  constexpr float kAlong = 5;
  const Vec2 way = toLocal(touch.point) - toLocal(touch.start);
  // Kept for touched(). 8 across and 3 up is taken; 8 across and 10 up isn't, nor is 4 across.
  return drawn_ = std::abs(way.x) > std::max(kAlong, std::abs(way.y));
}

void Slider::touched(Phase phase, const Touch& touch) {
  // The end counts without drawn_, so a plain tap moves the knob as well.
  const bool counts = phase == Phase::Ended || (phase == Phase::Moved && drawn_);
  if (!counts || fill_->width() <= 0) return;
  const float left = (size_.width - fill_->width()) / 2;
  const double before = percent_;
  setPercent((toLocal(touch.point).x - left) / fill_->width() * 100);
  // Compared after clamping, so a finger that goes on beyond the end reports nothing more.
  if (percent_ == before) return;
  if (const auto change = change_) change(percent_);
}

}  // namespace engine
