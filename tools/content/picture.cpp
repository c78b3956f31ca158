#include "tools/content/picture.h"

#include <png.h>

#include <algorithm>
#include <cstring>

namespace content {

void Picture::copy(const Picture& from, int fromX, int fromY, int w, int h, int x, int y) {
  for (int row = 0; row < h; row++) std::memcpy(at(x, y + row), from.at(fromX, fromY + row), size_t(w) * 4);
}

void Picture::lay(const Picture& on, int x, int y) {
  for (int row = std::max(0, -y); row < on.height && row + y < height; row++)
    for (int column = std::max(0, -x); column < on.width && column + x < width; column++) {
      const uint8_t* from = on.at(column, row);
      uint8_t* to = at(column + x, row + y);
      for (int i = 0; i < 4; i++)
        to[i] = uint8_t(std::min(255, from[i] + (to[i] * (255 - from[3]) + 127) / 255));
    }
}

std::string writePng(const Picture& picture) {
  png_image image{};
  image.version = PNG_IMAGE_VERSION;
  image.width = png_uint_32(picture.width);
  image.height = png_uint_32(picture.height);
  image.format = PNG_FORMAT_RGBA;
  image.flags = PNG_IMAGE_FLAG_FAST;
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
  image.format = PNG_FORMAT_RGBA;
  Picture picture(int(image.width), int(image.height));
  if (!png_image_finish_read(&image, nullptr, picture.pixels.data(), 0, nullptr)) return std::nullopt;
  return picture;
}

Box inked(const Picture& p) {
  int left = p.width, top = p.height, right = -1, bottom = -1;
  for (int y = 0; y < p.height; y++)
    for (int x = 0; x < p.width; x++)
      if (p.at(x, y)[3]) {
        left = std::min(left, x), right = std::max(right, x);
        top = std::min(top, y), bottom = std::max(bottom, y);
      }
  if (right < 0) return {0, 0, 1, 1};
  return {left, top, right - left + 1, bottom - top + 1};
}

}  // namespace content
