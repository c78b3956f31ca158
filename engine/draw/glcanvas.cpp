#include "engine/draw/glcanvas.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <cstddef>
#include <cstring>

#include "engine/draw/surface.h"

namespace engine {
namespace {

const Texture& white() {
  static const Texture white = [] {
    Image one(1, 1);
    std::fill(one.pixels.begin(), one.pixels.end(), uint8_t(255));
    return Texture(std::move(one));
  }();
  return white;
}

Rect boundsOf(const std::vector<Vec2>& points) {
  float left = 1e9f, right = -1e9f, bottom = 1e9f, top = -1e9f;
  for (const Vec2 p : points) {
    left = std::min(left, p.x), right = std::max(right, p.x);
    bottom = std::min(bottom, p.y), top = std::max(top, p.y);
  }
  return {left, bottom, std::max(0.f, right - left), std::max(0.f, top - bottom)};
}

Vertex between(const Vertex& p, const Vertex& q, float t) {
  const auto mix = [t](uint8_t a, uint8_t b) { return uint8_t(float(a) + (float(b) - float(a)) * t + 0.5f); };
  return {p.x + (q.x - p.x) * t, p.y + (q.y - p.y) * t, p.u + (q.u - p.u) * t, p.v + (q.v - p.v) * t,
          mix(p.r, q.r),         mix(p.g, q.g),         mix(p.b, q.b),         mix(p.a, q.a)};
}
Vec2 between(Vec2 p, Vec2 q, float t) { return p + (q - p) * t; }

// Cuts a convex polygon by a convex outline, one edge after the other.
template <class Point>
void cutBy(std::vector<Point>& polygon, const std::vector<Vec2>& outline, std::vector<Point>& spare) {
  for (size_t i = 0; i < outline.size() && !polygon.empty(); ++i) {
    const Vec2 from = outline[i], along = outline[(i + 1) % outline.size()] - from;
    const auto inside = [&](const Point& p) { return along.x * (p.y - from.y) - along.y * (p.x - from.x); };
    spare.clear();
    for (size_t k = 0; k < polygon.size(); ++k) {
      const Point &p = polygon[k], &q = polygon[(k + 1) % polygon.size()];
      const float a = inside(p), b = inside(q);
      if (a >= 0) spare.push_back(p);
      if ((a > 0 && b < 0) || (a < 0 && b > 0)) spare.push_back(between(p, q, a / (a - b)));
    }
    polygon.swap(spare);
  }
}

}  // namespace

GlCanvas::GlCanvas() {
  std::vector<uint16_t> indices;
  indices.reserve(kQuads * 6);
  for (int i = 0; i < kQuads; ++i)
    for (const int corner : {0, 1, 2, 2, 1, 3}) indices.push_back(uint16_t(i * 4 + corner));
  glGenBuffers(1, &indices_);
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indices_);
  glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(indices.size() * 2), indices.data(), GL_STATIC_DRAW);
}

GlCanvas::~GlCanvas() {
  for (const auto& buffer : buffers_) {
    glDeleteBuffers(1, &buffer.vertices);
    glDeleteVertexArrays(1, &buffer.layout);
  }
  glDeleteBuffers(1, &indices_);
}

void GlCanvas::begin() {
  ++frame_;
  batches_.clear();
  used_.clear();
  at_ = nullptr;
  room_ = 0;
  fresh_ = true;
  clipDepth_ = 0;
  holeLevel_ = 0;
  holes_ = 0;
  cutting_ = false;
  statistics_ = {};
  toWorld = {};
  tint = {};
  blend = Blend::Normal;
  effect = nullptr;
}

// A buffer rests for two frames, so that nobody waits until it was drawn.
void GlCanvas::nextBuffer() {
  if (at_) glUnmapBuffer(GL_ARRAY_BUFFER);
  size_t next = 0;
  while (next < buffers_.size() && buffers_[next].usedIn + 2 >= frame_) ++next;
  if (next == buffers_.size()) {
    Buffer made;
    glGenVertexArrays(1, &made.layout);
    glBindVertexArray(made.layout);
    glGenBuffers(1, &made.vertices);
    glBindBuffer(GL_ARRAY_BUFFER, made.vertices);
    glBufferData(GL_ARRAY_BUFFER, kQuads * 4 * sizeof(Vertex), nullptr, GL_STREAM_DRAW);
    glVertexAttribPointer(0, 2, GL_FLOAT, GL_FALSE, sizeof(Vertex), nullptr);
    glVertexAttribPointer(1, 2, GL_FLOAT, GL_FALSE, sizeof(Vertex), reinterpret_cast<void*>(offsetof(Vertex, u)));
    glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(Vertex), reinterpret_cast<void*>(offsetof(Vertex, r)));
    for (const unsigned i : {0u, 1u, 2u}) glEnableVertexAttribArray(i);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indices_);
    buffers_.push_back(made);
  }
  buffers_[next].usedIn = frame_;
  used_.push_back(int(next));
  glBindBuffer(GL_ARRAY_BUFFER, buffers_[next].vertices);
  at_ = static_cast<Vertex*>(glMapBufferRange(GL_ARRAY_BUFFER, 0, kQuads * 4 * sizeof(Vertex),
                                              GL_MAP_WRITE_BIT | GL_MAP_UNSYNCHRONIZED_BIT | GL_MAP_INVALIDATE_BUFFER_BIT));
  room_ = at_ ? kQuads : 0;
  fresh_ = true;
}

void GlCanvas::startBatch(const Texture* texture) {
  Batch batch{};
  batch.texture = texture ? texture : &white();
  batch.texture->id();
  if (cutting_) {
    batch.look.program = Look::Cut;
    batch.look.a = {threshold_};
    batch.cutLevel = uint8_t(1 << holeLevel_);
  } else {
    batch.look = lookOf(effect, source);
    batch.look.multiply = blend == Blend::Multiply;
  }
  batch.holes = holes_;
  batch.buffer = used_.back();
  batch.first = kQuads - room_;
  batches_.push_back(batch);
  texture_ = texture;
  batchBlend_ = blend;
  batchEffect_ = effect;
  fresh_ = effect && readsNeighbours(*effect);  // each picture has its own neighbours
}

void GlCanvas::put(const Vertex (&corners)[4]) {
  std::memcpy(at_, corners, sizeof corners);
  at_ += 4;
  --room_;
  ++batches_.back().count;
}

void GlCanvas::quad(const Texture* texture, const Vertex (&corners)[4]) {
  if (room_ == 0) {
    nextBuffer();
    if (room_ == 0) return;
  }
  if (fresh_ || texture != texture_ || effect != batchEffect_ || blend != batchBlend_) startBatch(texture);
  if (clipDepth_)
    putClipped(corners);
  else
    put(corners);
}

void GlCanvas::putClipped(const Vertex (&corners)[4]) {
  const Clip& clip = clips_[clipDepth_ - 1];
  float left = corners[0].x, right = left, bottom = corners[0].y, top = bottom;
  for (const auto& c : corners) {
    left = std::min(left, c.x), right = std::max(right, c.x);
    bottom = std::min(bottom, c.y), top = std::max(top, c.y);
  }
  const Rect& b = clip.bounds;
  if (left >= b.right() || right <= b.left() || bottom >= b.top() || top <= b.bottom()) return;
  if (clip.upright && left >= b.left() && right <= b.right() && bottom >= b.bottom() && top <= b.top())
    return put(corners);
  static std::vector<Vertex> polygon, spare;
  polygon.assign({corners[0], corners[1], corners[3], corners[2]});
  cutBy(polygon, clip.outline, spare);
  const Texture* texture = texture_;
  for (size_t i = 1; i + 1 < polygon.size(); i += 2) {  // a fan round the first corner, two triangles a quad
    if (room_ == 0) nextBuffer();
    if (room_ == 0) return;
    if (fresh_) startBatch(texture);
    put({polygon[i], polygon[i + 1], polygon[0], polygon[std::min(i + 2, polygon.size() - 1)]});
  }
}

void GlCanvas::triangles(const Texture* texture, const Vertex* v, size_t count) {
  for (size_t i = 0; i + 2 < count; i += 3) quad(texture, {v[i], v[i + 1], v[i + 2], v[i + 2]});
}

void GlCanvas::pushClip(const Affine& t, Size size) {
  if (clipDepth_ == clips_.size()) clips_.emplace_back();
  Clip& clip = clips_[clipDepth_];
  clip.outline = {t.apply({0, 0}), t.apply({size.width, 0}), t.apply({size.width, size.height}), t.apply({0, size.height})};
  if (t.a * t.d - t.b * t.c < 0) std::reverse(clip.outline.begin(), clip.outline.end());
  clip.upright = (t.b == 0 && t.c == 0) || (t.a == 0 && t.d == 0);
  if (clipDepth_) {
    std::vector<Vec2> spare;
    cutBy(clip.outline, clips_[clipDepth_ - 1].outline, spare);
    clip.upright = clip.upright && clips_[clipDepth_ - 1].upright;
  }
  clip.bounds = boundsOf(clip.outline);
  ++clipDepth_;
}

void GlCanvas::popClip() { --clipDepth_; }

void GlCanvas::beginHoles(float threshold) {
  cutting_ = true;
  threshold_ = threshold;
  fresh_ = true;
}

void GlCanvas::endHoles() {
  cutting_ = false;
  holes_ |= uint8_t(1 << holeLevel_++);
  fresh_ = true;
}

void GlCanvas::popHoles() {
  Batch batch{};
  batch.cutLevel = uint8_t(1 << --holeLevel_);
  batch.clears = true;
  batches_.push_back(batch);
  holes_ &= uint8_t(~batch.cutLevel);
  fresh_ = true;
}

void GlCanvas::end(int x, int y, int width, int height, bool upsideDown) {
  if (at_) glUnmapBuffer(GL_ARRAY_BUFFER);
  at_ = nullptr;
  room_ = 0;
  glViewport(x, y, width, height);
  glEnable(GL_BLEND);
  const float up = upsideDown ? -1.f : 1.f;
  for (const auto& batch : batches_) draw(batch, {2 / kScreen.width, up * 2 / kScreen.height, -1, -up});
  glBindVertexArray(0);
}

void GlCanvas::draw(const Batch& batch, Shaders::Projection projection) {
  if (batch.clears) {
    glStencilMask(batch.cutLevel);
    glClear(GL_STENCIL_BUFFER_BIT);
    return;
  }
  if (batch.count == 0) return;
  if (batch.cutLevel) {
    glEnable(GL_STENCIL_TEST);
    glStencilMask(batch.cutLevel);
    glStencilFunc(GL_ALWAYS, 0xff, 0xff);
    glStencilOp(GL_KEEP, GL_KEEP, GL_REPLACE);
    glColorMask(GL_FALSE, GL_FALSE, GL_FALSE, GL_FALSE);
  } else if (batch.holes) {
    glEnable(GL_STENCIL_TEST);
    glStencilMask(0);
    glStencilFunc(GL_EQUAL, 0, batch.holes);
  }
  shaders_.use(batch.look, projection);
  glBlendFunc(batch.look.multiply ? GL_DST_COLOR : GL_ONE, batch.look.multiply ? GL_ONE : GL_ONE_MINUS_SRC_ALPHA);
  glBindTexture(GL_TEXTURE_2D, batch.texture->id());
  glBindVertexArray(buffers_[size_t(batch.buffer)].layout);
  glDrawElements(GL_TRIANGLES, batch.count * 6, GL_UNSIGNED_SHORT,
                 reinterpret_cast<void*>(size_t(batch.first) * 6 * sizeof(uint16_t)));
  if (batch.cutLevel) glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
  if (batch.cutLevel || batch.holes) glDisable(GL_STENCIL_TEST);
  ++statistics_.batches;
  statistics_.quads += batch.count;
}

}  // namespace engine
