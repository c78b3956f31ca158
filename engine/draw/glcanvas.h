// The canvas that draws with OpenGL ES 3. A frame's corners go straight into mapped buffers that are used again and
// again; the batches are handed to the library at the end of the frame, when all of them are known.
#pragma once
#include <vector>

#include "engine/draw/canvas.h"
#include "engine/draw/shaders.h"

namespace engine {

class GlCanvas : public Canvas {
 public:
  GlCanvas();
  ~GlCanvas() override;

  void begin();
  // Into the bound frame buffer, the picture filling the given part of it.
  void end(int x, int y, int width, int height, bool upsideDown = false);
  DrawStatistics statistics() const { return statistics_; }

  void quad(const Texture* texture, const Vertex (&corners)[4]) override;
  void triangles(const Texture* texture, const Vertex* vertices, size_t count) override;
  void pushClip(const Affine& toWorld, Size size) override;
  void popClip() override;
  void beginHoles(float threshold) override;
  void endHoles() override;
  void popHoles() override;

 private:
  static constexpr int kQuads = 16384;  // a buffer holds: as many as two-byte indices reach
  struct Buffer {
    unsigned vertices = 0, layout = 0;
    uint64_t usedIn = 0;  // frame
  };
  struct Batch {
    const Texture* texture;
    Look look;
    uint8_t holes;      // levels of holes that it respects
    uint8_t cutLevel;   // cuts holes of this level itself; 0: none
    bool clears = false;  // only closes the holes of cutLevel
    int buffer, first, count;
  };

  void startBatch(const Texture* texture);
  void nextBuffer();
  void put(const Vertex (&corners)[4]);
  void putClipped(const Vertex (&corners)[4]);
  void draw(const Batch& batch, Shaders::Projection projection);

  Shaders shaders_;
  unsigned indices_ = 0;
  std::vector<Buffer> buffers_;
  std::vector<int> used_;
  uint64_t frame_ = 3;
  Vertex* at_ = nullptr;
  int room_ = 0;

  std::vector<Batch> batches_;
  const Texture* texture_ = nullptr;
  Blend batchBlend_ = Blend::Normal;
  const Effect* batchEffect_ = nullptr;
  bool fresh_ = true;  // the next quad starts a batch

  // What is shown: a convex outline, counter-clockwise; its bounds say for most quads that nothing need be cut.
  struct Clip {
    std::vector<Vec2> outline;
    Rect bounds;
    bool upright;
  };
  std::vector<Clip> clips_;
  size_t clipDepth_ = 0;

  int holeLevel_ = 0;
  bool cutting_ = false;
  float threshold_ = 0;
  uint8_t holes_ = 0;
  DrawStatistics statistics_;
};

}  // namespace engine
