// Pictures as plain pixels, and the PNG files that hold them.
#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Four bytes a pixel (blue, green, red, alpha premultiplied: what graphics drivers like best), the top row
// first.
struct Pixels {
  int width = 0, height = 0;
  std::vector<uint8_t> pixels;
  Pixels() = default;
  Pixels(int w, int h) : width(w), height(h), pixels(size_t(w) * size_t(h) * 4) {}
  uint8_t* row(int y) { return pixels.data() + size_t(y) * size_t(width) * 4; }
  const uint8_t* row(int y) const { return pixels.data() + size_t(y) * size_t(width) * 4; }
};

inline constexpr int kLargestPicture = 8192;  // a side; larger ones count as broken

struct ImageSize {
  int width = 0, height = 0;
};
// From the file's first bytes. The size alone decides whether a picture is good, so that a run without
// drawing, which reads no more, finds the same.
std::optional<ImageSize> pngSize(std::string_view bytes);
std::optional<ImageSize> pngFileSize(const std::string& path);
// Bytes that can't be read leave their pixels empty.
Pixels readPng(std::string_view bytes, bool* whole = nullptr);
bool writePng(const std::string& path, const Pixels& image);

}  // namespace engine
