/*
 * Lays colour into a picture and supplies the randomness for the recipes. draw looks a recipe up
 * by name and hands it a Brush with the canvas, its settings, the age and the seed; the recipe
 * then calls Canvas::paint with a box and a function that gives the tone at a point. noise and
 * chance keep no state and depend on their arguments alone, which is why frames of growing age
 * show the same shape moving. Strokes painted later lie over earlier ones.
 */
#include "tools/content/ink/brush.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <stdexcept>

#include "tools/content/ink/recipe.h"

namespace content::ink {

Tone tone(const std::string& name) {
  static const std::map<std::string, std::string> names = {
      {"ink", "#1c1a19"},         {"grey", "#57504a"},       {"ash", "#8f877b"},
      {"paper", "#f6ecd3"},       {"white", "#fdf7e6"},      {"red", "#c23a22"},
      {"dark-red", "#8c2618"},    {"gold", "#dba94e"},       {"dark-gold", "#a9782c"},
      {"jade", "#6fae97"},        {"dark-jade", "#3f7a68"},  {"ice", "#bfe0e6"},
      {"dark-ice", "#4f8fa6"},    {"thunder", "#cbb8ec"},    {"dark-thunder", "#6a4fa0"},
      {"fire", "#e8832e"},        {"dust", "#e9d9b4"},       {"dark-dust", "#bfa878"},
      {"smoke", "#b9b2a4"},       {"dark-smoke", "#7d766b"}, {"steel", "#e9e5d8"},
      {"dark-steel", "#a39d8e"},  {"blue", "#3f6480"},       {"poison", "#8fae4e"},
      {"dark-poison", "#56702c"}, {"petal", "#e08a76"},      {"wood", "#9a7436"},
      {"dark-wood", "#6f4f22"},   {"stone", "#9a9284"},      {"dark-stone", "#5f584d"}};
  const auto found = names.find(name);
  // A name that is not in the table is tried as a colour itself, so a misspelt one ends in the
  // error below.
  const std::string& hex = found == names.end() ? name : found->second;
  if (hex.size() != 7 || hex[0] != '#') throw std::runtime_error("no colour \"" + name + "\"");
  // Two hex digits become 0..1: in "#c23a22" red is 194 / 255, about 0.76.
  const auto part = [&](size_t at) { return std::stoi(hex.substr(at, 2), nullptr, 16) / 255.0; };
  return {part(1), part(3), part(5), 1};
}

Canvas::Canvas(double width, double height, double anchorX, double anchorY, double zoom)
    : picture(std::max(1, int(std::lround(width * zoom))), std::max(1, int(std::lround(height * zoom)))),
      left_(-width * anchorX),
      top_(height * (1 - anchorY)),
      zoom_(zoom) {}

void Canvas::paint(double left, double bottom, double right, double top,
                   const std::function<Tone(double x, double y)>& shade) {
  // Cuts the box down to the frame, so recipes may paint past its edges. The 1 added on the far
  // side takes in a pixel that is covered in part.
  const int x0 = std::clamp(int((left - left_) * zoom_), 0, picture.width);
  const int x1 = std::clamp(int((right - left_) * zoom_) + 1, 0, picture.width);
  const int y0 = std::clamp(int((top_ - top) * zoom_), 0, picture.height);
  const int y1 = std::clamp(int((top_ - bottom) * zoom_) + 1, 0, picture.height);
  for (int y = y0; y < y1; y++)
    for (int x = x0; x < x1; x++) {
      // Asks at the middle of the pixel; rows run down while y runs up.
      const Tone t = shade(left_ + (x + 0.5) / zoom_, top_ - (y + 0.5) / zoom_);
      // Less than about one step of 255, so it would hardly show.
      if (t.a <= 0.004) continue;
      const double a = std::min(t.a, 1.0);
      uint8_t* to = picture.at(x, y);
      // The picture holds colours already multiplied by their alpha. Full red at half alpha over a
      // clear pixel gives 128 for both red and alpha.
      const double over[4] = {t.r * a, t.g * a, t.b * a, a};
      for (int c = 0; c < 4; c++) to[c] = uint8_t(std::min(255.0, over[c] * 255 + to[c] * (1 - a) + 0.5));
    }
}

namespace {

uint32_t mix(uint32_t h) {
  h ^= h >> 16, h *= 0x7feb352du, h ^= h >> 15, h *= 0x846ca68bu;
  return h ^ (h >> 16);
}

double grid(int x, int y, uint32_t seed) {
  return mix(uint32_t(x) * 0x9e3779b1u ^ mix(uint32_t(y) * 0x85ebca77u ^ seed)) / 4294967295.0;
}

}  // namespace

double noise(double x, double y, uint32_t seed, int rounds) {
  const double fx = std::floor(x), fy = std::floor(y);
  double u = x - fx, v = y - fy;
  // Eases the way between corners, so that no creases show along the cells.
  u = u * u * (3 - 2 * u), v = v * v * (3 - 2 * v);
  int ix = int(fx), jx = ix + 1;
  const int iy = int(fy);
  // Wraps negative cells too: with 4 rounds, cell -1 becomes 3 and its right neighbour 0, so the
  // seam closes.
  if (rounds > 0) ix = ((ix % rounds) + rounds) % rounds, jx = (ix + 1) % rounds;
  const double a = grid(ix, iy, seed), b = grid(jx, iy, seed), c = grid(ix, iy + 1, seed),
               d = grid(jx, iy + 1, seed);
  return (a * (1 - u) + b * u) * (1 - v) + (c * (1 - u) + d * u) * v;
}

double chance(uint32_t seed, uint32_t index) {
  // The added constant keeps seed 0 with index 0 from giving exactly 0, as mix turns 0 into 0.
  return mix(seed * 0x27d4eb2du + index * 0x165667b1u + 0x9e37u) / 4294967295.0;
}

void draw(Canvas& canvas, const std::string& recipe, const Value& how, double age, uint32_t seed) {
  static const std::map<std::string, void (*)(Brush&)> all = {
      {"arc", arc},       {"thrust", thrust},     {"burst", burst},   {"ring", ring},
      {"bolt", bolt},     {"swirl", swirl},       {"splash", splash}, {"puffs", puffs},
      {"shards", shards}, {"flame", flame},       {"blades", blades}, {"orb", orb},
      {"crack", crack},   {"lines", lines},       {"petals", petals}, {"coin", coin},
      {"stars", stars},   {"iceblock", iceblock}, {"portal", portal}, {"lantern", lantern}};
  // The age is passed on as it comes; keeping it within 0 to 1 is up to the caller.
  const auto found = all.find(recipe);
  if (found == all.end()) throw std::runtime_error("no recipe \"" + recipe + "\"");
  Brush brush{canvas, How{how}, age, seed};
  found->second(brush);
}

}  // namespace content::ink
