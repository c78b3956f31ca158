// Points, sizes, rectangles, colours and flat transforms. Pixels of the 1280 x 720 picture, y upwards.
#pragma once
#include <cmath>
#include <cstdint>

namespace engine {

struct Vec2 {
  float x = 0, y = 0;
  friend Vec2 operator+(Vec2 a, Vec2 b) { return {a.x + b.x, a.y + b.y}; }
  friend Vec2 operator-(Vec2 a, Vec2 b) { return {a.x - b.x, a.y - b.y}; }
  friend Vec2 operator*(Vec2 a, float k) { return {a.x * k, a.y * k}; }
  friend bool operator==(Vec2 a, Vec2 b) { return a.x == b.x && a.y == b.y; }
  Vec2& operator+=(Vec2 b) { return *this = *this + b; }
  Vec2& operator-=(Vec2 b) { return *this = *this - b; }
  float length() const { return std::sqrt(x * x + y * y); }
};

struct Size {
  float width = 0, height = 0;
  friend bool operator==(Size a, Size b) { return a.width == b.width && a.height == b.height; }
};

struct Rect {
  float x = 0, y = 0, width = 0, height = 0;
  float left() const { return x; }
  float right() const { return x + width; }
  float bottom() const { return y; }
  float top() const { return y + height; }
  Vec2 center() const { return {x + width / 2, y + height / 2}; }
  // Edges belong to the box, so a point on the border of two neighbours is in both.
  bool contains(Vec2 p) const { return p.x >= x && p.x <= right() && p.y >= y && p.y <= top(); }
  bool intersects(const Rect& o) const {
    // Touching is enough: boxes from 0 to 10 and from 10 to 20 intersect.
    return x <= o.right() && o.x <= right() && y <= o.top() && o.y <= top();
  }
};

struct Color {
  uint8_t r = 255, g = 255, b = 255, a = 255;
  friend bool operator==(Color p, Color q) { return p.r == q.r && p.g == q.g && p.b == q.b && p.a == q.a; }
  // 0xRRGGBB
  static constexpr Color hex(uint32_t rgb, uint8_t alpha = 255) {
    // The casts keep the low eight bits: 0x3366CC gives 51, 102, 204.
    return {uint8_t(rgb >> 16), uint8_t(rgb >> 8), uint8_t(rgb), alpha};
  }
};

// x' = a x + c y + tx;  y' = b x + d y + ty
struct Affine {
  float a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;
  Vec2 apply(Vec2 p) const { return {a * p.x + c * p.y + tx, b * p.x + d * p.y + ty}; }
  // this after inner: first inner, then this
  Affine operator*(const Affine& i) const {
    // Order matters. Doubling * moving by 3 takes x = 1 to 4 and then 8; moving * doubling takes
    // it to 5.
    return {a * i.a + c * i.b, b * i.a + d * i.b,        a * i.c + c * i.d,
            b * i.c + d * i.d, a * i.tx + c * i.ty + tx, b * i.tx + d * i.ty + ty};
  }
  Affine inverse() const {
    const float det = a * d - b * c;
    // A transform that flattens the plane, such as a scale of 0, can't be undone. The answer is
    // then the one that changes nothing, not infinities.
    if (det == 0) return {};
    const float k = 1 / det;
    // The move is undone in the inner scale: doubling with tx = 6 turns into halving with tx = -3,
    // so 8 comes back to 1.
    return {d * k, -b * k, -c * k, a * k, (c * ty - d * tx) * k, (b * tx - a * ty) * k};
  }
};

inline constexpr Size kScreen{1280, 720};

}  // namespace engine
