// What the recipes share: how they read their numbers, and how ink lies on paper.
#pragma once
#include <algorithm>
#include <cmath>

#include "tools/content/ink/brush.h"

namespace content::ink {

inline constexpr double kDegree = M_PI / 180;

inline double clamp01(double v) { return std::clamp(v, 0.0, 1.0); }
inline double smooth(double a, double b, double v) {
  const double t = clamp01((v - a) / (b - a));
  return t * t * (3 - 2 * t);
}
inline double easeOut(double t, double power = 2.5) { return 1 - std::pow(1 - clamp01(t), power); }
inline double blend(double a, double b, double k) { return a + (b - a) * k; }
inline Tone blend(const Tone& a, const Tone& b, double k) {
  return {blend(a.r, b.r, k), blend(a.g, b.g, k), blend(a.b, b.b, k), blend(a.a, b.a, k)};
}
inline double rough(double x, double y, uint32_t seed) {
  return 0.62 * noise(x, y, seed) + 0.38 * noise(x * 2.3 + 7, y * 2.3 + 3, seed + 11);
}

// Reads the numbers of a recipe; what isn't said is the default.
struct How {
  const Value& v;
  double operator()(const char* name, double fallback) const { return v[name].number(fallback); }
  Point at(const char* name, double x, double y) const {
    return v.has(name) ? Point{v[name].at(0).number(), v[name].at(1).number()} : Point{x, y};
  }
  // From the edge inwards.
  std::array<Tone, 3> tones(const char* a, const char* b, const char* c) const {
    const Value& list = v["tones"];
    const auto pick = [&](size_t i, const char* fallback) {
      return tone(list.size() == 0 ? fallback : list.at(std::min(i, list.size() - 1)).text());
    };
    return {pick(0, a), pick(1, b), pick(2, c)};
  }
};

struct Brush {
  Canvas& canvas;
  How how;
  double age;
  uint32_t seed;
};

// A stroke's colour: v from its edge (0) to its heart (1), dry 0..1 streaks, of which those below `gone` have
// dried up.
Tone stroke(const std::array<Tone, 3>& tones, double v, double dry, double gone, double edge);
void polygon(Canvas& canvas, const std::vector<Point>& points, const Tone& color, double alpha = 1);

// The recipes, as brush.cpp knows them by name.
void arc(Brush& b);
void thrust(Brush& b);
void burst(Brush& b);
void ring(Brush& b);
void bolt(Brush& b);
void swirl(Brush& b);
void splash(Brush& b);
void puffs(Brush& b);
void shards(Brush& b);
void flame(Brush& b);
void blades(Brush& b);
void orb(Brush& b);
void crack(Brush& b);
void lines(Brush& b);
void petals(Brush& b);
void coin(Brush& b);
void stars(Brush& b);
void iceblock(Brush& b);
void portal(Brush& b);
void lantern(Brush& b);

}  // namespace content::ink
