/*
 * Copies, blends and turns pictures in memory, converts them to and from PNG, and finds the part
 * that can be seen. Blending relies on premultiplied alpha: the upper colour is added as it is,
 * and only the lower one is weakened. Both forms of lay clip at the edges, while copy does not.
 */
#include "tools/content/picture.h"

#include <png.h>

#include <algorithm>
#include <cmath>
#include <cstring>

namespace content {

// Both rectangles must lie inside their pictures, and source and target rows must not overlap, as
// memcpy demands.
void Picture::copy(const Picture& from, int fromX, int fromY, int w, int h, int x, int y) {
  for (int row = 0; row < h; row++) std::memcpy(at(x, y + row), from.at(fromX, fromY + row), size_t(w) * 4);
}

void Picture::lay(const Picture& on, int x, int y) {
  // Starting at -y skips the rows that would lie above this picture; the columns do the same at
  // the left.
  for (int row = std::max(0, -y); row < on.height && row + y < height; row++)
    for (int column = std::max(0, -x); column < on.width && column + x < width; column++) {
      const uint8_t* from = on.at(column, row);
      uint8_t* to = at(column + x, row + y);
      for (int i = 0; i < 4; i++)
        to[i] = uint8_t(std::min(255, from[i] + (to[i] * (255 - from[3]) + 127) / 255));
    }
}

void Picture::lay(const Picture& on, std::array<double, 2> pivot, std::array<double, 2> to, double degrees) {
  const double c = std::cos(degrees * M_PI / 180), s = std::sin(degrees * M_PI / 180);
  // Where its corners come to lie bounds what is to be looked at.
  double left = 1e9, top = 1e9, right = -1e9, bottom = -1e9;
  // One pixel more on each side, because mixing with the transparent surroundings reaches beyond
  // the picture's own edge.
  for (double cornerX : {-1., on.width + 1.})
    for (double cornerY : {-1., on.height + 1.}) {
      const double x = cornerX - pivot[0], y = cornerY - pivot[1];
      left = std::min(left, x * c - y * s), right = std::max(right, x * c - y * s);
      top = std::min(top, x * s + y * c), bottom = std::max(bottom, x * s + y * c);
    }
  const auto pixel = [&](int x, int y, int i) {
    // Outside is transparent, which makes the turned edges soft.
    return x < 0 || y < 0 || x >= on.width || y >= on.height ? 0 : int(on.at(x, y)[i]);
  };
  for (int y = std::max(0, int(to[1] + top)); y < std::min(height, int(to[1] + bottom) + 1); y++)
    for (int x = std::max(0, int(to[0] + left)); x < std::min(width, int(to[0] + right) + 1); x++) {
      const double dx = x + 0.5 - to[0], dy = y + 0.5 - to[1];
      // Turns each target pixel back into the source, so no gaps can arise. The halves go from
      // pixel middles to indices and back: with 0 degrees and the pivot equal to the target, fromX
      // is just x.
      const double fromX = dx * c + dy * s + pivot[0] - 0.5, fromY = dy * c - dx * s + pivot[1] - 0.5;
      const int px = int(std::floor(fromX)), py = int(std::floor(fromY));
      const double kx = fromX - px, ky = fromY - py;
      double mixed[4];
      // Mixes the four pixels around the point. Premultiplied colours can be mixed one by one
      // without dark or bright fringes.
      for (int i = 0; i < 4; i++)
        mixed[i] = (pixel(px, py, i) * (1 - kx) + pixel(px + 1, py, i) * kx) * (1 - ky) +
                   (pixel(px, py + 1, i) * (1 - kx) + pixel(px + 1, py + 1, i) * kx) * ky;
      uint8_t* under = at(x, y);
      for (int i = 0; i < 4; i++)
        under[i] = uint8_t(std::min(255., mixed[i] + under[i] * (1 - mixed[3] / 255) + 0.5));
    }
}

std::string writePng(const Picture& picture) {
  png_image image{};
  image.version = PNG_IMAGE_VERSION;
  image.width = png_uint_32(picture.width);
  image.height = png_uint_32(picture.height);
  // The premultiplied bytes are handed over as plain RGBA, without being converted.
  image.format = PNG_FORMAT_RGBA;
  image.flags = PNG_IMAGE_FLAG_FAST;
  // Room for the largest possible file; the call then sets size to what it wrote, and the string
  // is cut to that.
  png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(image);
  std::string png(size, '\0');
  if (!png_image_write_to_memory(&image, png.data(), &size, 0, picture.pixels.data(), 0, nullptr)) return "";
  png.resize(size);
  return png;
}

std::optional<Picture> readPng(std::string_view png) {
  png_image image{};
  image.version = PNG_IMAGE_VERSION;
  if (!png_image_begin_read_from_memory(&image, png.data(), png.size())) return std::nullopt;
  // The format is chosen between the two calls: the first reads the header with the size, the
  // second fills the pixels in this format.
  image.format = PNG_FORMAT_RGBA;
  Picture picture(int(image.width), int(image.height));
  if (!png_image_finish_read(&image, nullptr, picture.pixels.data(), 0, nullptr)) return std::nullopt;
  return picture;
}

Box inked(const Picture& p, int least) {
  int left = p.width, top = p.height, right = -1, bottom = -1;
  for (int y = 0; y < p.height; y++)
    for (int x = 0; x < p.width; x++)
      if (p.at(x, y)[3] >= least) {
        left = std::min(left, x), right = std::max(right, x);
        top = std::min(top, y), bottom = std::max(bottom, y);
      }
  // Right is still -1 when no pixel reached the threshold.
  if (right < 0) return {0, 0, 1, 1};
  // Both ends belong to the box, so columns 3 to 5 are 3 wide.
  return {left, top, right - left + 1, bottom - top + 1};
}

}  // namespace content
