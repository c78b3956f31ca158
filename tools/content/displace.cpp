// Torn edges are displaced pictures, and librsvg asks cairo for each pixel of one by itself: a rectangle, a
// clip, a source and a paint, eight tenths of a microsecond together and half of all the builder's work.
// These five stand in for cairo's there, and mix the four neighbours directly.
#include <cairo.h>
#include <dlfcn.h>

#include <cmath>
#include <cstdint>

#define REAL(f) static const auto real = reinterpret_cast<decltype(&f)>(dlsym(RTLD_NEXT, #f))

namespace {

struct Pixel {
  cairo_t* on = nullptr;  // set from the rectangle of one pixel on
  int step = 0, x = 0, y = 0;
  cairo_surface_t* from = nullptr;
  double fromX = 0, fromY = 0;
};
thread_local Pixel pixel;

bool next(cairo_t* on, int step) {
  const bool follows = pixel.on == on && pixel.step == step - 1;
  pixel.step = follows ? step : -1;
  return follows;
}

uint32_t* at(cairo_surface_t* s, int x, int y) {
  if (x < 0 || y < 0 || x >= cairo_image_surface_get_width(s) || y >= cairo_image_surface_get_height(s))
    return nullptr;
  return reinterpret_cast<uint32_t*>(cairo_image_surface_get_data(s) +
                                     y * cairo_image_surface_get_stride(s)) +
         x;
}

void mix() {
  const int fx = int(std::lround(pixel.fromX * 65536)), fy = int(std::lround(pixel.fromY * 65536));
  const uint32_t kx = fx >> 8 & 0xfe, ky = fy >> 8 & 0xfe;
  uint32_t near[4], out = 0;
  for (int i = 0; i < 4; ++i) {
    const uint32_t* p = at(pixel.from, (fx >> 16) + i % 2, (fy >> 16) + i / 2);
    near[i] = p ? *p : 0;
  }
  for (int shift = 0; shift < 32; shift += 8) {
    const auto part = [&](int i) { return near[i] >> shift & 255; };
    out |=
        ((part(0) * (256 - kx) + part(1) * kx) * (256 - ky) + (part(2) * (256 - kx) + part(3) * kx) * ky) >>
        16 << shift;
  }
  cairo_surface_t* to = cairo_get_target(pixel.on);
  if (uint32_t* p = at(to, pixel.x, pixel.y)) *p = out;
  cairo_surface_mark_dirty(to);
}

}  // namespace

extern "C" {

void cairo_rectangle(cairo_t* on, double x, double y, double width, double height) {
  REAL(cairo_rectangle);
  pixel = {width == 1 && height == 1 ? on : nullptr, 0, int(x), int(y)};
  real(on, x, y, width, height);
}
void cairo_reset_clip(cairo_t* on) {
  REAL(cairo_reset_clip);
  if (!next(on, 1)) real(on);
}
void cairo_clip(cairo_t* on) {
  REAL(cairo_clip);
  if (!next(on, 2)) real(on);
}
void cairo_set_source_surface(cairo_t* on, cairo_surface_t* from, double x, double y) {
  REAL(cairo_set_source_surface);
  if (!next(on, 3)) return real(on, from, x, y);
  pixel.from = from, pixel.fromX = pixel.x - x, pixel.fromY = pixel.y - y;
}
void cairo_paint(cairo_t* on) {
  REAL(cairo_paint);
  if (!next(on, 4)) return real(on);
  mix();
  cairo_new_path(on);
}
}
