/*
 * Cuts drawings down to their inked boxes, lays the boxes out tallest first and copies them into
 * one picture, noting for each where it lies. The layout is tried at a width that is a power of
 * two, and again at twice that width while the result is too tall. Only then is the picture made;
 * describe() puts its frames into text.
 */
#include "tools/content/sheet.h"

#include <algorithm>
#include <numeric>

namespace content {

using engine::Value;

namespace {

constexpr int gap = 2;

struct Spot {
  int x, y;
};

// Lays boxes, tallest first, on the lowest place of the skyline where they fit.
class Skyline {
 public:
  explicit Skyline(int width) : heights_(size_t(width), 0) {}
  Spot place(int w, int h) {
    int bestX = 0, bestY = -1;
    for (int x = 0; x + w <= int(heights_.size()); x++) {
      // A box rests on the highest column under it: on heights 5 5 3 3 a box 2 wide gets 5, 5, 3
      // and goes to x = 2. On a tie the leftmost wins.
      int y = *std::max_element(heights_.begin() + x, heights_.begin() + x + w);
      if (bestY < 0 || y < bestY) bestX = x, bestY = y;
      if (bestY == 0) break;
    }
    std::fill(heights_.begin() + bestX, heights_.begin() + bestX + w, bestY + h);
    height_ = std::max(height_, bestY + h);
    return {bestX, bestY};
  }
  int height() const { return height_; }

 private:
  std::vector<int> heights_;
  int height_ = 0;
};

}  // namespace

std::optional<Sheet> pack(const std::vector<Drawing>& drawings, int most) {
  std::vector<Box> boxes;
  double area = 0;
  int widest = 1;
  for (const Drawing& d : drawings) {
    Box box = d.nine ? Box{0, 0, d.picture.width, d.picture.height} : inked(d.picture);
    boxes.push_back(box);
    area += double(box.width + gap) * (box.height + gap);
    // With this a box and its gap fit the skyline of width - gap; a wider one would find no place
    // and keep y = -1.
    widest = std::max(widest, box.width + 2 * gap);
  }
  std::vector<size_t> order(drawings.size());
  std::iota(order.begin(), order.end(), 0);
  // Stable, so that equal heights keep their order and the sheet stays the same.
  std::stable_sort(order.begin(), order.end(),
                   [&](size_t a, size_t b) { return boxes[a].height > boxes[b].height; });

  int width = 64;
  while (width < widest || double(width) * width < area) width *= 2;
  std::vector<Spot> spots(drawings.size());
  int height = 0;
  for (;; width *= 2) {
    if (width > most) return std::nullopt;
    Skyline skyline(width - gap);
    for (size_t i : order) spots[i] = skyline.place(boxes[i].width + gap, boxes[i].height + gap);
    height = skyline.height() + gap;
    if (height <= most && height <= 2 * width) break;
  }

  Sheet sheet{Picture(width, height), Value::map()};
  for (size_t i = 0; i < drawings.size(); i++) {
    const Drawing& d = drawings[i];
    const Box& box = boxes[i];
    int x = spots[i].x + gap, y = spots[i].y + gap;
    sheet.picture.copy(d.picture, box.x, box.y, box.width, box.height, x, y);
    Value frame = Value::map();
    frame.set("at", Value::List{x, y, box.width, box.height});
    // The last two tell how much was cut off at the left and top.
    frame.set("whole", Value::List{d.picture.width, d.picture.height, box.x, box.y});
    frame.set("pivot", Value::List{d.pivot[0], d.pivot[1]});
    if (d.nine) frame.set("nine", Value::List{(*d.nine)[0], (*d.nine)[1], (*d.nine)[2], (*d.nine)[3]});
    sheet.frames.mutableEntries().emplace_back(d.name, std::move(frame));
  }
  return sheet;
}

std::string describe(const Sheet& sheet, const std::string& pictureName, double zoom) {
  Value v = Value::map();
  v.set("picture", pictureName);
  v.set("zoom", zoom);
  v.set("frames", sheet.frames);
  return v.write();
}

}  // namespace content
