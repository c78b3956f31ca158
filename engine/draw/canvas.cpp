/*
 * Turns pictures, stretchable frames, cut shapes, letters and plain fills into quads with texture
 * places and premultiplied colours. The drawing calls read shared state that must be set before
 * them: toWorld places the corners, tint and blend give the colour, and effect decides on the way
 * taken. Drawing ends in the virtual quad() or, for rectangles without rotation or skew, in
 * upright(). Where source is needed it is set before the quad goes out, since it describes the
 * picture being drawn.
 */
#include "engine/draw/canvas.h"

#include <algorithm>
#include <bit>

namespace engine {
namespace {

struct Rgba {
  uint8_t r, g, b, a;
};

// Additive drawing is premultiplied colour without any cover, so it needs no batch of its own.
inline Rgba premultiplied(Color c, Blend blend) {
  if (c.a == 255) return {c.r, c.g, c.b, uint8_t(blend == Blend::Additive ? 0 : 255)};
  // Adding 127 rounds to the nearest value: 200 at alpha 128 gives 25727 / 255 = 100.
  const auto times = [&](uint8_t part) { return uint8_t((part * c.a + 127) / 255); };
  return {times(c.r), times(c.g), times(c.b), blend == Blend::Additive ? uint8_t(0) : c.a};
}

// Where a point of the stored part (fractions from its lower left) lies in the texture.
inline Vec2 uvAt(const Frame& f, float x, float y) {
  // A turned picture has its width along v and its height along u, so x and y trade places.
  // Otherwise v grows downwards, and y = 0 takes v1.
  if (f.turned) return {f.u0 + (f.u1 - f.u0) * y, f.v0 + (f.v1 - f.v0) * x};
  return {f.u0 + (f.u1 - f.u0) * x, f.v1 + (f.v0 - f.v1) * y};
}

Canvas::Source sourceOf(const Frame& f) {
  const float width = f.turned ? f.part.height : f.part.width,
              height = f.turned ? f.part.width : f.part.height;
  // minmax gives references, here into f, which outlives them; it must not be handed temporaries.
  // With the ends sorted, perPixel can't be negative.
  const auto [left, right] = std::minmax(f.u0, f.u1);
  const auto [top, bottom] = std::minmax(f.v0, f.v1);
  if (width <= 0 || height <= 0) return {};
  return {left, top, right, bottom, {(right - left) / width, (bottom - top) / height}, f.turned};
}

}  // namespace

void Canvas::frame(const Frame& f, Rect to, bool flipX, bool flipY) {
  if (!f.texture || f.size.width <= 0 || f.size.height <= 0) return;
  if (f.part.x != 0 || f.part.y != 0 || !(Size{f.part.width, f.part.height} == f.size)) {  // trimmed
    // to is meant for the untrimmed size. With a size of 100, a stored part from 10 to 70 and a
    // target 200 wide, the part starts at 20, or at 60 when mirrored.
    const float kx = to.width / f.size.width, ky = to.height / f.size.height;
    const float left = flipX ? f.size.width - f.part.right() : f.part.x;
    const float bottom = flipY ? f.size.height - f.part.top() : f.part.y;
    to = {to.x + left * kx, to.y + bottom * ky, f.part.width * kx, f.part.height * ky};
  }
  // rectangle() can't swap u and v and doesn't set source, so these cases go through piece().
  // Mirrored, the share starts at 1 and runs by -1.
  if (effect || f.turned)
    return piece(f, to, {flipX ? 1.f : 0.f, flipY ? 1.f : 0.f, flipX ? -1.f : 1.f, flipY ? -1.f : 1.f});
  rectangle(f.texture.get(), to, {flipX ? f.u1 : f.u0, flipY ? f.v0 : f.v1},
            {flipX ? f.u0 : f.u1, flipY ? f.v1 : f.v0});
}

// By the texture's places at the lower left and upper right corner.
inline void Canvas::rectangle(const Texture* texture, Rect to, Vec2 p, Vec2 q) {
  const Rgba c = premultiplied(tint, blend);
  const Affine& t = toWorld;
  // Without rotation or skew two corners say everything. The bit_cast keeps the bytes in the order
  // r, g, b, a, as they lie in a Vertex.
  if (t.b == 0 && t.c == 0) {
    const float x = t.a * to.x + t.tx, y = t.d * to.y + t.ty;
    return upright(texture, x, y, x + t.a * to.width, y + t.d * to.height, p.x, p.y, q.x, q.y,
                   std::bit_cast<uint32_t>(c));
  }
  // An affine map keeps parallels parallel, so one mapped corner and two mapped edges give all
  // four corners.
  const Vec2 at = t.apply({to.x, to.y}), right{t.a * to.width, t.b * to.width},
             up{t.c * to.height, t.d * to.height};
  quad(texture, {{at.x, at.y, p.x, p.y, c.r, c.g, c.b, c.a},
                 {at.x + right.x, at.y + right.y, q.x, p.y, c.r, c.g, c.b, c.a},
                 {at.x + up.x, at.y + up.y, p.x, q.y, c.r, c.g, c.b, c.a},
                 {at.x + right.x + up.x, at.y + right.y + up.y, q.x, q.y, c.r, c.g, c.b, c.a}});
}

void Canvas::piece(const Frame& f, Rect to, Rect share) {
  if (effect && readsNeighbours(*effect)) {
    source = sourceOf(f);
    // Room for what reaches over the picture's edge; a piece from its middle has none there.
    const float margin = effect->reach();
    const auto widen = [margin](float& from, float& length, float& share, float& shares) {
      // Margin 4 on a whole picture 100 long: perPixel is 0.01, from moves back by 4, length
      // becomes 108, share -0.04 and shares 1.08. Mirrored, share goes from 1 to 1.04 and shares
      // to -1.08.
      const float perPixel = shares / length, low = std::min(share, share + shares),
                  high = std::max(share, share + shares);
      // The tolerance lets an outer piece count as such although its fractions were rounded.
      const bool atLow = low <= 0.001f, atHigh = high >= 0.999f, turned = shares < 0;
      const float before = (turned ? atHigh : atLow) ? margin : 0,
                  after = (turned ? atLow : atHigh) ? margin : 0;
      from -= before, length += before + after;
      share -= before * perPixel, shares += (before + after) * perPixel;
    };
    // widen() divides by the lengths, so they must not be 0.
    if (margin > 0 && to.width > 0 && to.height > 0) {
      widen(to.x, to.width, share.x, share.width);
      widen(to.y, to.height, share.y, share.height);
    }
  }
  const Rgba c = premultiplied(tint, blend);
  const Vec2 at = toWorld.apply({to.x, to.y});
  const Vec2 right{toWorld.a * to.width, toWorld.b * to.width},
      up{toWorld.c * to.height, toWorld.d * to.height};
  const Vec2 p = uvAt(f, share.x, share.y), q = uvAt(f, share.right(), share.top());
  // In a turned picture u follows y and v follows x, so the lower right corner takes u from p and
  // v from q.
  const Vec2 lowerRight = f.turned ? Vec2{p.x, q.y} : Vec2{q.x, p.y},
             upperLeft = f.turned ? Vec2{q.x, p.y} : Vec2{p.x, q.y};
  quad(f.texture.get(), {{at.x, at.y, p.x, p.y, c.r, c.g, c.b, c.a},
                         {at.x + right.x, at.y + right.y, lowerRight.x, lowerRight.y, c.r, c.g, c.b, c.a},
                         {at.x + up.x, at.y + up.y, upperLeft.x, upperLeft.y, c.r, c.g, c.b, c.a},
                         {at.x + right.x + up.x, at.y + right.y + up.y, q.x, q.y, c.r, c.g, c.b, c.a}});
}

void Canvas::nine(const Frame& f, Rect to, bool flipX, bool flipY) {
  if (!f.texture || f.part.width <= 0 || f.part.height <= 0) return;
  // What was trimmed off lies within the borders.
  const float cut[] = {f.part.x, f.size.height - f.part.top(), f.size.width - f.part.right(), f.part.y};
  // nine and cut both run left, top, right, bottom. A border of 20 with 5 trimmed off leaves 15;
  // more trimmed than the border leaves 0.
  float left = std::max(0.f, f.nine[0] - cut[0]), top = std::max(0.f, f.nine[1] - cut[1]);
  float right = std::max(0.f, f.nine[2] - cut[2]), bottom = std::max(0.f, f.nine[3] - cut[3]);
  to = {to.x + cut[flipX ? 2 : 0], to.y + cut[flipY ? 1 : 3], to.width - cut[0] - cut[2],
        to.height - cut[1] - cut[3]};
  // Smaller than its borders it shrinks them evenly.
  const float width = left + right, height = top + bottom;
  // Borders of 20 and 20 in a width of 30 give 0.75, so each takes 15 and the middle column is
  // skipped below. One factor serves both directions, which keeps the corners in proportion.
  const float shrink =
      std::min({1.f, width > 0 ? to.width / width : 1.f, height > 0 ? to.height / height : 1.f});
  const float u[] = {0, left / f.part.width, 1 - right / f.part.width, 1};
  const float v[] = {0, bottom / f.part.height, 1 - top / f.part.height, 1};
  // Swapped only after u and v are worked out: those count in the stored picture, while x and y
  // below follow the mirrored result.
  if (flipX) std::swap(left, right);
  if (flipY) std::swap(top, bottom);
  const float x[] = {0, left * shrink, to.width - right * shrink, to.width};
  const float y[] = {0, bottom * shrink, to.height - top * shrink, to.height};
  for (int row = 0; row < 3; ++row)
    for (int column = 0; column < 3; ++column) {
      const Rect place{to.x + x[column], to.y + y[row], x[column + 1] - x[column], y[row + 1] - y[row]};
      if (place.width <= 0 || place.height <= 0) continue;
      // Mirrored, the left column shows the stored right one, and its share runs backwards.
      const int s = flipX ? 2 - column : column, t = flipY ? 2 - row : row;
      Rect share{u[s], v[t], u[s + 1] - u[s], v[t + 1] - v[t]};
      if (flipX) share.x += share.width, share.width = -share.width;
      if (flipY) share.y += share.height, share.height = -share.height;
      piece(f, place, share);
    }
}

void Canvas::shape(const Frame& f, Rect to, const std::vector<Vec2>& corners, bool flipX, bool flipY) {
  if (!f.texture) return;
  source = sourceOf(f);
  const auto vertex = [&](Vec2 p) {
    return corner(f, {to.x + to.width * p.x, to.y + to.height * p.y},
                  {flipX ? 1 - p.x : p.x, flipY ? 1 - p.y : p.y});
  };
  // A fan around the first corner, which is why the outline must be convex: five corners give
  // three triangles, fewer than three draw nothing.
  for (size_t i = 1; i + 1 < corners.size(); ++i) {
    const Vertex last = vertex(corners[i + 1]);
    // The last corner is given twice, so the quad's second triangle has no area and one triangle
    // remains.
    quad(f.texture.get(), {vertex(corners[0]), vertex(corners[i]), last, last});
  }
}

// Being const it leaves source alone; shape() sets that itself before asking for corners.
Vertex Canvas::corner(const Frame& f, Vec2 at, Vec2 share) const {
  const Rgba c = premultiplied(tint, blend);
  const Vec2 place = toWorld.apply(at), uv = uvAt(f, share.x, share.y);
  return {place.x, place.y, uv.x, uv.y, c.r, c.g, c.b, c.a};
}

void Canvas::letter(const Texture& page, Rect to, float u0, float v0, float u1, float v1) {
  // Set here because rectangle() doesn't. v0 is the letter's upper edge, so the lower left corner
  // below takes v1.
  if (effect) source = {u0, v0, u1, v1, {(u1 - u0) / to.width, (v1 - v0) / to.height}};
  rectangle(&page, to, {u0, v1}, {u1, v0});
}

void Canvas::fill(Rect to, Color color) {
  // piece() reads the colour from tint, so the product is put there for one call and the old value
  // restored afterwards.
  const Color kept = tint;
  const auto times = [](uint8_t a, uint8_t b) { return uint8_t((a * b + 127) / 255); };
  tint = {times(tint.r, color.r), times(tint.g, color.g), times(tint.b, color.b), times(tint.a, color.a)};
  // An empty frame has no texture, so quad() gets a null one. frame() and nine() would return
  // early without drawing.
  piece({}, to, {0, 0, 1, 1});
  tint = kept;
}

}  // namespace engine
