/*
 * Gathers the quads of a frame into batches and draws them with OpenGL ES at its end. begin resets
 * everything and pushes the screen as the first clip. A quad then passes ready, which may start a
 * batch or fetch a buffer, is cut by the top clip and is written into mapped memory. Groups and
 * holes add batches that open and close layers. end walks the list, switches between layers and
 * calls draw. Batches hold bare pointers, so textures must live until then, and each push or begin
 * needs its counterpart.
 */
#include "engine/draw/glcanvas.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <array>
#include <bit>
#include <cmath>
#include <cstddef>
#include <cstring>
#include <utility>

#include "engine/draw/surface.h"

namespace engine {
namespace {

GlCanvas* canvasNow = nullptr;

const Texture& white() {
  static const Texture white = [] {
    Pixels one(1, 1);
    std::fill(one.pixels.begin(), one.pixels.end(), uint8_t(255));
    return Texture(std::move(one));
  }();
  return white;
}

}  // namespace

GlCanvas* GlCanvas::current() { return canvasNow; }

GlCanvas::GlCanvas() {
  canvasNow = this;
  // Mesa's software renderer has a much faster way for upright rectangles, but cuts long lists of triangles
  // after 341: in the middle of a rectangle, and then draws all as triangles. Shorter lists keep it on the
  // fast way.
  const char* name = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
  // 170 quads are 340 triangles, one below the cut.
  if (name && std::strstr(name, "llvmpipe")) piece_ = 170;
  std::vector<uint16_t> indices;
  indices.reserve(kQuads * 6);
  for (int i = 0; i < kQuads; ++i)
    for (const int corner : {0, 1, 2, 2, 1, 3}) indices.push_back(uint16_t(i * 4 + corner));
  glGenBuffers(1, &indices_);
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indices_);
  glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(indices.size() * 2), indices.data(), GL_STATIC_DRAW);
}

GlCanvas::~GlCanvas() {
  canvasNow = nullptr;
  for (const auto& buffer : buffers_) {
    glDeleteBuffers(1, &buffer.vertices);
    glDeleteVertexArrays(1, &buffer.layout);
  }
  glDeleteBuffers(1, &indices_);
}

void GlCanvas::begin(int width, int height) {
  width_ = width, height_ = height;
  ++frame_;
  batches_.clear();
  firstSeen_ = 0;
  used_.clear();
  if (at_) glUnmapBuffer(GL_ARRAY_BUFFER);  // a frame that was broken off
  at_ = nullptr;
  room_ = 0;
  fresh_ = true;
  clipDepth_ = 0;
  groups_.clear();
  cutting_ = false;
  statistics_ = {};
  // This clip has to stay for the whole frame: the drawing methods read clips_[clipDepth_ - 1]
  // without asking whether there is one.
  pushClip({}, kScreen);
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
    glVertexAttribPointer(1, 2, GL_FLOAT, GL_FALSE, sizeof(Vertex),
                          reinterpret_cast<void*>(offsetof(Vertex, u)));
    glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(Vertex),
                          reinterpret_cast<void*>(offsetof(Vertex, r)));
    for (const unsigned i : {0u, 1u, 2u}) glEnableVertexAttribArray(i);
    // The index buffer's binding is stored in the vertex array, so it is made once here and draw
    // need only bind the layout.
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indices_);
    buffers_.push_back(made);
  }
  buffers_[next].usedIn = frame_;
  used_.push_back(int(next));
  glBindBuffer(GL_ARRAY_BUFFER, buffers_[next].vertices);
  // Unsynchronized: the driver does not wait for earlier draws from this buffer, which is why it
  // had to rest. If mapping fails, room_ is 0 and prepare turns the quad away.
  at_ = static_cast<Vertex*>(
      glMapBufferRange(GL_ARRAY_BUFFER, 0, kQuads * 4 * sizeof(Vertex),
                       GL_MAP_WRITE_BIT | GL_MAP_UNSYNCHRONIZED_BIT | GL_MAP_INVALIDATE_BUFFER_BIT));
  room_ = at_ ? kQuads : 0;
  // A batch names one buffer only, so a new buffer needs a new batch.
  fresh_ = true;
}

void GlCanvas::startBatch(const Texture* texture) {
  Batch batch;
  // With no texture a white pixel is bound, so that an effect's shader has something to read as
  // well.
  batch.texture = texture ? texture : &white();
  batch.texture->id();
  if (cutting_) {
    // end passes over this kind in its walk and draws it when the layer closes.
    batch.kind = Batch::Cut;
    batch.look.program = Look::Cut;
    batch.look.a = {groups_.back().threshold};
  } else {
    batch.look = lookOf(effect, source);
    batch.look.multiply = blend == Blend::Multiply;
    if (!texture && batch.look.program == Look::Plain) batch.look.program = Look::Solid;
  }
  batch.buffer = used_.back();
  // Quads already in the buffer: with room for 16000 left, the batch starts at 384.
  batch.first = kQuads - room_;
  batches_.push_back(batch);
  texture_ = texture;
  batchEffect_ = effect;
  fresh_ = effect && readsNeighbours(*effect);  // each picture has its own neighbours
}

void GlCanvas::put(const Vertex (&corners)[4]) {
  std::memcpy(at_, corners, sizeof corners);
  at_ += 4;
  --room_;
  Batch& batch = batches_.back();
  ++batch.count;
  for (const Vertex& corner : corners)
    batch.colors &= std::bit_cast<uint32_t>(std::array{corner.r, corner.g, corner.b, corner.a});
}

bool GlCanvas::prepare(const Texture* texture) {
  if (room_ == 0) nextBuffer();
  if (room_ == 0) return false;
  // Added colours need no batch of their own: the corners' colours say how much they cover.
  const bool sameBlend = blend == blend_ || (blend != Blend::Multiply && blend_ != Blend::Multiply);
  // Compared by value, so nodes with equal effects share a batch though their pointers differ.
  const bool sameEffect = effect == batchEffect_ || (effect && batchEffect_ && *effect == *batchEffect_);
  if (fresh_ || texture != texture_ || !sameEffect || !sameBlend) startBatch(texture);
  blend_ = blend;
  return true;
}

void GlCanvas::quad(const Texture* texture, const Vertex (&corners)[4]) {
  if (ready(texture)) putClipped(corners);
}

void GlCanvas::upright(const Texture* texture, float x0, float y0, float x1, float y1, float u0, float v0,
                       float u1, float v1, uint32_t color) {
  if (!ready(texture)) return;
  const float left = std::min(x0, x1), right = std::max(x0, x1);
  const float bottom = std::min(y0, y1), top = std::max(y0, y1);
  const Outline::Part part = clips_[clipDepth_ - 1].holds(left, bottom, right, top);
  // ready may have started a batch by now; if it stays empty, draw skips it.
  if (part == Outline::None) return;
  // An opaque picture over the whole screen hides all that came before, so end can start at its
  // batch. With no group open, the batches left out hold only complete pairs of opened and closed
  // layers.
  if (texture && texture->covers() && color >> 24 == 255 && !effect && blend != Blend::Multiply &&
      groups_.empty() && clipDepth_ == 1 && left < 0.5f && bottom < 0.5f && right > kScreen.width - 0.5f &&
      top > kScreen.height - 0.5f)
    firstSeen_ = batches_.size() - 1;
  const auto vertex = [&](Vertex& to, float x, float y, float u, float v) {
    to.x = x, to.y = y, to.u = u, to.v = v;
    std::memcpy(&to.r, &color, 4);
  };
  const auto all = [&](Vertex* to) {
    vertex(to[0], x0, y0, u0, v0);
    vertex(to[1], x1, y0, u1, v0);
    vertex(to[2], x0, y1, u0, v1);
    vertex(to[3], x1, y1, u1, v1);
  };
  // Partly outside: the corners are needed in memory that can be read and changed, not in the
  // mapped buffer.
  if (part == Outline::Some) {
    Vertex corners[4];
    all(corners);
    return putClipped(corners);
  }
  if (!groups_.empty()) touch(left, bottom, right, top);
  all(at_);
  at_ += 4;
  --room_;
  Batch& batch = batches_.back();
  ++batch.count;
  batch.colors &= color;
}

// Tries the cheap ways first: drop the quad, keep it whole, trim an upright one where it is, and
// only then cut it as a polygon.
void GlCanvas::putClipped(const Vertex (&corners)[4]) {
  const Outline& clip = clips_[clipDepth_ - 1];
  const auto& c = corners;
  const float left = std::min(std::min(c[0].x, c[1].x), std::min(c[2].x, c[3].x));
  const float right = std::max(std::max(c[0].x, c[1].x), std::max(c[2].x, c[3].x));
  const float bottom = std::min(std::min(c[0].y, c[1].y), std::min(c[2].y, c[3].y));
  const float top = std::max(std::max(c[0].y, c[1].y), std::max(c[2].y, c[3].y));
  const Outline::Part part = clip.holds(left, bottom, right, top);
  if (part == Outline::None) return;
  if (!groups_.empty()) touch(left, bottom, right, top);
  if (part == Outline::All) return put(corners);
  Vertex rest[4] = {c[0], c[1], c[2], c[3]};
  if (clip.upright && cutUpright(rest, clip.bounds)) return put(rest);
  // The last two corners change places, because a quad lists them row by row and a polygon goes
  // round its edge.
  polygon_.assign({c[0], c[1], c[3], c[2]});
  cut(polygon_, clip);
  const Texture* texture = texture_;
  for (size_t i = 1; i + 1 < polygon_.size(); i += 2) {  // a fan round the first corner, two triangles a quad
    if (room_ == 0) nextBuffer();
    if (room_ == 0) return;
    if (fresh_) startBatch(texture);
    // Five corners give two quads: 1, 2, 0, 3 and then 3, 4, 0, 4, whose second triangle has no
    // area.
    put({polygon_[i], polygon_[i + 1], polygon_[0], polygon_[std::min(i + 2, polygon_.size() - 1)]});
  }
}

void GlCanvas::triangles(const Texture* texture, const Vertex* v, size_t count) {
  // The third corner is given twice, so the quad's second triangle is empty. One or two vertices
  // left over are ignored.
  for (size_t i = 0; i + 2 < count; i += 3) quad(texture, {v[i], v[i + 1], v[i + 2], v[i + 2]});
}

bool GlCanvas::sees(Rect r) const {
  const Affine& t = toWorld;
  const Vec2 middle = t.apply(r.center());
  // Half the width of the upright box round the turned rectangle. After a quarter turn a and d are
  // 0, and the height takes the place of the width.
  const float x = (std::abs(t.a) * r.width + std::abs(t.c) * r.height) / 2;
  const float y = (std::abs(t.b) * r.width + std::abs(t.d) * r.height) / 2;
  return clips_[clipDepth_ - 1].holds(middle.x - x, middle.y - y, middle.x + x, middle.y + y) !=
         Outline::None;
}

void GlCanvas::pushClip(const Affine& t, Size size) {
  if (clipDepth_ == clips_.size()) clips_.emplace_back();
  Outline& clip = clips_[clipDepth_];
  clip.set(t, size);
  // The clip below was cut by its own predecessor, so testing the top one covers the whole stack.
  if (clipDepth_) clip.cutBy(clips_[clipDepth_ - 1]);
  ++clipDepth_;
}

void GlCanvas::popClip() { --clipDepth_; }

void GlCanvas::beginHoles(float threshold) {
  groups_.emplace_back();
  // The holes are recorded before the layer is opened but drawn after its content; the two marks
  // let closeLayer find them again.
  groups_.back().firstCut = batches_.size();
  groups_.back().threshold = threshold;
  cutting_ = fresh_ = true;
}

void GlCanvas::endHoles() {
  groups_.back().lastCut = batches_.size();
  cutting_ = false;
  openLayer();
}

void GlCanvas::popHoles() { closeLayer(0xffffffff); }

void GlCanvas::beginGroup() {
  groups_.emplace_back();
  openLayer();
}

// One factor for colour and alpha alike, since colours are blended as already multiplied by alpha:
// 128 becomes 0x80808080.
void GlCanvas::endGroup(uint8_t opacity) { closeLayer(opacity * 0x01010101u); }

void GlCanvas::openLayer() {
  const size_t layer = groups_.size() - 1;
  if (layer == layers_.size()) layers_.emplace_back();
  // One target for each depth. Groups that follow each other at the same depth can share it, as
  // each is laid down before the next one clears it.
  auto& target = layers_[layer];
  if (!target || target->texture()->width() != width_ || target->texture()->height() != height_)
    target = std::make_unique<Target>(width_, height_);
  groups_.back().opened = batches_.size();
  Batch open;
  open.kind = Batch::OpenLayer;
  open.layer = layer;
  batches_.push_back(open);
  fresh_ = true;
}

void GlCanvas::closeLayer(uint32_t color) {
  const Group group = groups_.back();
  const size_t layer = groups_.size() - 1;
  groups_.pop_back();
  fresh_ = true;
  // Whole pixels, and one more for what lies between.
  const float left = std::max(0.f, std::floor(group.left) - 1),
              bottom = std::max(0.f, std::floor(group.bottom) - 1);
  const float right = std::min(kScreen.width, std::ceil(group.right) + 1);
  const float top = std::min(kScreen.height, std::ceil(group.top) + 1);
  const bool used = right > left && top > bottom;
  // Filled in afterwards, for only now is it known how much of the layer must be cleared.
  if (used) batches_[group.opened].bounds = {left, bottom, right - left, top - bottom};
  Batch close;
  close.kind = Batch::CloseLayer;
  close.layer = layer;
  close.firstCut = group.firstCut;
  close.lastCut = group.lastCut;
  batches_.push_back(close);
  if (!used) return;
  // Blending and effects were applied when the content was drawn on the layer; here it is laid
  // down plainly.
  const Blend keptBlend = std::exchange(blend, Blend::Normal);
  const Effect* keptEffect = std::exchange(effect, nullptr);
  // The group is already off the stack, so this quad goes to the layer around it and widens the
  // bounds of that one.
  upright(layers_[layer]->texture().get(), left, bottom, right, top, left / kScreen.width,
          bottom / kScreen.height, right / kScreen.width, top / kScreen.height, color);
  blend = keptBlend, effect = keptEffect;
}

// Only the part of the layer that is used.
void GlCanvas::clear(const Rect& part) {
  const float kx = float(width_) / kScreen.width, ky = float(height_) / kScreen.height;
  glEnable(GL_SCISSOR_TEST);
  // One more pixel makes up for the corner being rounded down. At twice the screen's size, x 10
  // and width 5 become 20 and 11.
  glScissor(int(part.x * kx), int(part.y * ky), int(std::ceil(part.width * kx)) + 1,
            int(std::ceil(part.height * ky)) + 1);
  glClearColor(0, 0, 0, 0);
  glClear(GL_COLOR_BUFFER_BIT);
  glDisable(GL_SCISSOR_TEST);
}

void GlCanvas::end(int x, int y) {
  if (at_) glUnmapBuffer(GL_ARRAY_BUFFER);
  at_ = nullptr;
  room_ = 0;
  glViewport(x, y, width_, height_);
  GLint picture = 0;
  const auto turnTo = [&](size_t depth) {  // 0: the picture, else the layer before
    if (depth > 0) return layers_[depth - 1]->bind();
    glBindFramebuffer(GL_FRAMEBUFFER, unsigned(picture));
  };
  for (size_t at = firstSeen_; at < batches_.size(); ++at) {
    const Batch& batch = batches_[at];
    if (batch.kind == Batch::Draw) {
      draw(batch);
    } else if (batch.kind == Batch::OpenLayer) {
      // Asked before the first layer is bound, as the caller's frame buffer could not be found
      // again later.
      if (batch.layer == 0) glGetIntegerv(GL_FRAMEBUFFER_BINDING, &picture);
      glViewport(0, 0, width_, height_);
      turnTo(batch.layer + 1);
      clear(batch.bounds);
    } else if (batch.kind == Batch::CloseLayer) {
      // The layer is still bound and its content complete, so the holes take away from all of it.
      // A plain group has an empty range.
      for (size_t i = batch.firstCut; i < batch.lastCut; ++i) draw(batches_[i]);
      turnTo(batch.layer);
      if (batch.layer == 0) glViewport(x, y, width_, height_);
    }
  }
  glBindVertexArray(0);
}

void GlCanvas::draw(const Batch& batch) {
  if (batch.count == 0) return;
  Look look = batch.look;
  if (look.program == Look::Plain && batch.colors == ~0u) look.program = Look::Bare;
  shaders_.use(look);
  // What covers all below it need not be mixed with that.
  const bool covers =
      batch.colors >> 24 == 255 && !batch.look.multiply &&
      (batch.look.program == Look::Solid || (batch.look.program == Look::Plain && batch.texture->covers()));
  (covers ? glDisable : glEnable)(GL_BLEND);
  if (batch.kind == Batch::Cut)
    glBlendFunc(GL_ZERO, GL_ONE_MINUS_SRC_ALPHA);
  else
    glBlendFunc(batch.look.multiply ? GL_DST_COLOR : GL_ONE,
                batch.look.multiply ? GL_ONE : GL_ONE_MINUS_SRC_ALPHA);
  glBindTexture(GL_TEXTURE_2D, batch.texture->id());
  glBindVertexArray(buffers_[size_t(batch.buffer)].layout);
  // In pieces of 170, a batch of 400 quads goes out as 170, 170 and 60.
  for (int done = 0; done < batch.count; done += piece_)
    glDrawElements(GL_TRIANGLES, std::min(piece_, batch.count - done) * 6, GL_UNSIGNED_SHORT,
                   reinterpret_cast<void*>(size_t(batch.first + done) * 6 * sizeof(uint16_t)));
  ++statistics_.batches;
  statistics_.quads += batch.count;
}

}  // namespace engine
