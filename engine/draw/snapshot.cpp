/*
 * Draws nodes into a texture of half the screen's size, blurs that twice at a quarter and returns
 * a sprite in the screen's middle showing the result. Each pass draws into its own target, whose
 * texture becomes the next pass's source.
 */
#include <GLES3/gl3.h>

#include "engine/draw/clip.h"
#include "engine/draw/glcanvas.h"
#include "engine/draw/sprite.h"

namespace engine {
namespace {

// What was drawn into a texture stands on its head there.
FrameRef frameOf(TextureRef texture) {
  Frame f;
  f.texture = std::move(texture);
  f.size = kScreen;
  f.part = {0, 0, kScreen.width, kScreen.height};
  f.pivot = {kScreen.width / 2, kScreen.height / 2};
  f.v0 = 1, f.v1 = 0;
  return std::make_shared<Frame>(f);
}

// Leaves its own target bound, so the caller has to bind the earlier framebuffer again. It clears
// to transparent, so what draw doesn't cover stays see-through.
template <class F>
FrameRef drawAside(GlCanvas& canvas, int width, int height, F draw) {
  Target target(width, height);
  target.bind();
  glClearColor(0, 0, 0, 0);
  glClear(GL_COLOR_BUFFER_BIT);
  canvas.begin(width, height);
  draw();
  canvas.end();
  return frameOf(target.texture());
}

}  // namespace

New<Node> blurredSnapshot(const std::vector<Node*>& nodes, float strength) {
  if (nodes.empty()) return nullptr;
  auto sprite = Node::make<Sprite>();
  sprite->setPosition(kScreen.width / 2, kScreen.height / 2);
  constexpr int width = int(kScreen.width), height = int(kScreen.height);
  GlCanvas* canvas = GlCanvas::current();
  if (!canvas) {  // the same node, with nothing to see
    sprite->setFrame(frameOf(std::make_shared<Texture>(width / 4, height / 4)));
    return sprite;
  }
  GLint picture = 0;
  glGetIntegerv(GL_FRAMEBUFFER_BINDING, &picture);
  FrameRef frame = drawAside(*canvas, width / 2, height / 2, [&] {
    for (Node* node : nodes) {
      // Starting from the parent's transform keeps a node at its place although its ancestors
      // aren't drawn. Tint and effect are reset for each node, so nothing carries over from the
      // one before.
      canvas->toWorld = node->parent() ? node->parent()->toWorld() : Affine();
      canvas->tint = {};
      canvas->effect = nullptr;
      node->drawTree(*canvas);
    }
  });
  // Twice in a smaller picture is smooth and costs little; later it is only stretched.
  const Effect blur = Effect::blur(strength, strength);
  // frame is replaced only after the pass has ended, so its source lives while it is read.
  for (int i = 0; i < 2; ++i)
    frame = drawAside(*canvas, width / 4, height / 4, [&] {
      canvas->effect = &blur;
      canvas->frame(*frame, {0, 0, kScreen.width, kScreen.height});
    });
  glBindFramebuffer(GL_FRAMEBUFFER, unsigned(picture));
  sprite->setFrame(frame);
  return sprite;
}

}  // namespace engine
