#include <gtest/gtest.h>

#include "engine/draw/canvas.h"
#include "engine/draw/image.h"
#include "engine/draw/surface.h"

using namespace engine;

TEST(Draw, FirstPicture) {
  auto renderer = makeRenderer(RenderMode::Memory);
  ASSERT_EQ(renderer->mode(), RenderMode::Memory);
  Canvas& canvas = renderer->begin();
  canvas.fill({0, 0, 1280, 720}, Color::hex(0xefe2c4));
  canvas.fill({100, 100, 200, 50}, Color::hex(0xc23a22));
  canvas.fill({200, 120, 200, 50}, Color::hex(0x1c1a19, 128));
  canvas.pushClip(Affine{0.9f, 0.3f, -0.3f, 0.9f, 600, 300}, {200, 100});
  canvas.fill({0, 0, 1280, 720}, Color::hex(0x3f7a68));
  canvas.popClip();
  renderer->end();
  EXPECT_TRUE(renderer->savePicture("build/shots/draw-first.png"));
}
