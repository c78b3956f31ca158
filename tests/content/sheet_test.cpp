#include "tools/content/sheet.h"

#include <gtest/gtest.h>

namespace content {
namespace {

// Drawings of many sizes, each in its own colour with a clear border: every one is found again where the
// sheet says, with at least two clear pixels to its neighbours.
TEST(Sheet, KeepsEveryPixelApart) {
  std::vector<Drawing> drawings;
  for (int i = 1; i <= 60; i++) {
    int width = 5 + i * 7 % 40, height = 6 + i * 13 % 50;
    Picture picture(width, height);
    for (int y = 2; y < height - 1; y++)
      for (int x = 1; x < width - 1; x++) picture.at(x, y)[0] = uint8_t(i), picture.at(x, y)[3] = 255;
    drawings.push_back({std::to_string(i), std::move(picture), {}, {}, 1});
  }
  std::optional<Sheet> sheet = pack(drawings);
  ASSERT_TRUE(sheet);
  const Picture& all = sheet->picture;
  for (int i = 1; i <= 60; i++) {
    const engine::Value& frame = sheet->frames[std::to_string(i)];
    int left = int(frame["at"].at(0).integer()), top = int(frame["at"].at(1).integer());
    int width = int(frame["at"].at(2).integer()), height = int(frame["at"].at(3).integer());
    EXPECT_EQ(width, drawings[size_t(i) - 1].picture.width - 2);
    EXPECT_EQ(frame["whole"].at(2).integer(), 1);
    EXPECT_EQ(frame["whole"].at(3).integer(), 2);
    for (int y = top - 2; y < top + height + 2; y++)
      for (int x = left - 2; x < left + width + 2; x++) {
        ASSERT_TRUE(x >= 0 && y >= 0 && x < all.width && y < all.height);
        bool inside = x >= left && x < left + width && y >= top && y < top + height;
        ASSERT_EQ(all.at(x, y)[0], inside ? i : 0) << i;
      }
  }
}

}  // namespace
}  // namespace content
