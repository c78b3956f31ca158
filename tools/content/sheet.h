// Packs drawings into one picture and tells where each lies.
#pragma once
#include <array>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/value.h"
#include "tools/content/picture.h"

namespace content {

// One picture with what the game wants to know of it, in its own pixels.
struct Drawing {
  std::string name;
  Picture picture;
  std::array<double, 2> pivot{};                // from left and top
  std::optional<std::array<double, 4>> nine{};  // left, top, right, bottom
  double zoom = 1;
};

struct Sheet {
  Picture picture;
  engine::Value frames;  // the "frames" of the built form
};

// Two clear pixels between all; borders without ink are cut off, except of nine-slices. The same drawings in
// the same order give the same sheet. Nothing when they need more than `most` pixels a side.
std::optional<Sheet> pack(const std::vector<Drawing>& drawings, int most = 4096);

// The text of x.plist.
std::string describe(const Sheet& sheet, const std::string& pictureName, double zoom);

}  // namespace content
