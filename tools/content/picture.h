// A picture in memory: four bytes a pixel, red first, premultiplied alpha.
#pragma once
#include <array>
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace content {

struct Picture {
  int width = 0, height = 0;
  std::vector<uint8_t> pixels;

  Picture() = default;
  Picture(int w, int h) : width(w), height(h), pixels(size_t(w) * size_t(h) * 4) {}
  uint8_t* at(int x, int y) { return &pixels[(size_t(y) * size_t(width) + size_t(x)) * 4]; }
  const uint8_t* at(int x, int y) const { return &pixels[(size_t(y) * size_t(width) + size_t(x)) * 4]; }
  void copy(const Picture& from, int fromX, int fromY, int w, int h, int x, int y);  // replaces what is there
  void lay(const Picture& on, int x, int y);  // blends; may reach over the edge
  // Turned clockwise about its pivot, which comes to lie at `to`.
  void lay(const Picture& on, std::array<double, 2> pivot, std::array<double, 2> to, double degrees);
};

std::string writePng(const Picture& picture);  // the bytes as they are
std::optional<Picture> readPng(std::string_view png);

// The smallest rectangle with everything that can be seen; one pixel when there is nothing.
struct Box {
  int x = 0, y = 0, width = 0, height = 0;
};
Box inked(const Picture& picture, int least = 1);  // fainter than that is nothing

}  // namespace content
