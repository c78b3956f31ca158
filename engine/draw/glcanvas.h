// The canvas that draws with OpenGL ES 3. A frame's corners go straight into mapped buffers that are used
// again and again; the batches are handed to the library at the end of the frame, when all of them are known.
#pragma once
#include <algorithm>
#include <vector>

#include "engine/draw/canvas.h"
#include "engine/draw/outline.h"
#include "engine/draw/shaders.h"
#include "engine/draw/surface.h"

namespace engine {

class GlCanvas : public Canvas {
 public:
  GlCanvas();
  ~GlCanvas() override;
  static GlCanvas* current();  // the renderer's, none in a run without drawing

  void begin(int width, int height);  // in pixels of what is drawn into
  void end(int x = 0, int y = 0);     // into the bound frame buffer, the picture's lower left corner there
  DrawStatistics statistics() const { return statistics_; }

  void quad(const Texture* texture, const Vertex (&corners)[4]) override;
  void upright(const Texture* texture, float x0, float y0, float x1, float y1, float u0, float v0, float u1,
               float v1, uint32_t color) override;
  void triangles(const Texture* texture, const Vertex* vertices, size_t count) override;
  bool sees(Rect place) const override;
  void pushClip(const Affine& toWorld, Size size) override;
  void popClip() override;
  void beginHoles(float threshold) override;
  void endHoles() override;
  void popHoles() override;
  void beginGroup() override;
  void endGroup(uint8_t opacity) override;

 private:
  static constexpr int kQuads = 16384;  // a buffer holds: as many as two-byte indices reach
  struct Buffer {
    unsigned vertices = 0, layout = 0;
    uint64_t usedIn = 0;  // frame
  };
  struct Batch {
    enum Kind : uint8_t { Draw, Cut, OpenLayer, CloseLayer } kind = Draw;
    const Texture* texture = nullptr;
    Look look;
    size_t layer = 0, firstCut = 0, lastCut = 0;
    Rect bounds;  // of what is drawn on the layer
    int buffer = 0, first = 0, count = 0;
    uint32_t colors =
        ~0u;  // of all corners, by "and": whether all are white, and in the top byte whether all cover
  };

  bool ready(const Texture* texture) {  // false: no room can be had
    if (room_ > 0 && !fresh_ && texture == texture_ && effect == batchEffect_ && blend == blend_) return true;
    return prepare(texture);
  }
  bool prepare(const Texture* texture);
  void startBatch(const Texture* texture);
  void nextBuffer();
  void put(const Vertex (&corners)[4]);
  void putClipped(const Vertex (&corners)[4]);
  void draw(const Batch& batch);
  void clear(const Rect& part);

  Shaders shaders_;
  unsigned indices_ = 0;
  int piece_ = kQuads;  // quads handed on in one call
  std::vector<Buffer> buffers_;
  std::vector<int> used_;
  uint64_t frame_ = 3;
  Vertex* at_ = nullptr;
  int room_ = 0;

  std::vector<Batch> batches_;
  size_t firstSeen_ = 0;  // what was drawn before lies under a picture as large as the screen
  const Texture* texture_ = nullptr;
  Blend blend_ = Blend::Normal;
  const Effect* batchEffect_ = nullptr;
  bool fresh_ = true;  // the next quad starts a batch

  // What is shown. The picture itself is the first: the graphics library is slower at cutting.
  std::vector<Outline> clips_;
  std::vector<Vertex> polygon_;
  size_t clipDepth_ = 0;

  // Groups and what has holes are drawn on a layer of their own; the holes are cut out of that, and the rest
  // is laid on the picture. So nothing needs a stencil buffer, with which the software renderer takes three
  // times as long for every frame.
  struct Group {
    size_t firstCut = 0, lastCut = 0, opened = 0;  // batches
    float threshold = 0;
    float left = 1e9f, bottom = 1e9f, right = -1e9f, top = -1e9f;
  };
  void openLayer();
  void closeLayer(uint32_t color);
  void touch(float left, float bottom, float right, float top) {
    Group& g = groups_.back();
    g.left = std::min(g.left, left), g.right = std::max(g.right, right);
    g.bottom = std::min(g.bottom, bottom), g.top = std::max(g.top, top);
  }
  std::vector<Group> groups_;  // open ones
  std::vector<std::unique_ptr<Target>> layers_;
  bool cutting_ = false;
  int width_ = 0, height_ = 0;
  DrawStatistics statistics_;
};

}  // namespace engine
