// The brush: every recipe paints at every age, fades, and paints the same again.
#include <gtest/gtest.h>

#include "tools/content/ink/brush.h"

namespace content::ink {
namespace {

// Adds up the alpha of the picture, four values to a pixel with alpha last. On the way it checks
// that no colour exceeds its alpha by more than 1, which leaves room for rounding.
int64_t inkOf(const std::string& recipe, double age, uint32_t seed, Picture* out = nullptr) {
  Canvas canvas(300, 300, 0.5, 0.4, 1);
  draw(canvas, recipe, Value::map(), age, seed);
  int64_t sum = 0;
  for (size_t i = 0; i < canvas.picture.pixels.size(); i += 4) {
    sum += canvas.picture.pixels[i + 3];
    for (int c = 0; c < 3; c++)  // premultiplied
      EXPECT_LE(canvas.picture.pixels[i + size_t(c)], canvas.picture.pixels[i + 3] + 1) << recipe;
  }
  if (out) *out = canvas.picture;
  return sum;
}

// Ink in the middle must be plain to see, at least some 78 opaque pixels' worth (20000 / 255), and
// at the end less than a third of it may be left. The picture hangs on the seed alone: 5 twice
// gives equal pixels, 6 gives others.
TEST(Brush, RecipesComeAndGo) {
  for (const char* recipe : {"arc", "thrust", "burst", "ring", "splash", "puffs", "shards", "flame", "blades",
                             "bolt", "swirl", "crack", "petals"}) {
    const int64_t middle = inkOf(recipe, 0.35, 5), end = inkOf(recipe, 0.99, 5);
    EXPECT_GT(middle, 20000) << recipe;
    EXPECT_LT(end, middle / 3) << recipe << " is still there at its end";
    Picture one, same, other;
    inkOf(recipe, 0.35, 5, &one), inkOf(recipe, 0.35, 5, &same), inkOf(recipe, 0.35, 6, &other);
    EXPECT_EQ(one.pixels, same.pixels) << recipe;
    EXPECT_NE(one.pixels, other.pixels) << recipe;
  }
}

TEST(Brush, RefusesWhatItDoesNotKnow) {
  Canvas canvas(10, 10, 0.5, 0.5, 1);
  EXPECT_THROW(draw(canvas, "rainbow", Value::map(), 0, 1), std::runtime_error);
  EXPECT_THROW(tone("reddish"), std::runtime_error);
}

}  // namespace
}  // namespace content::ink
