/*
 * Reads a particle description, moves the grains and draws them. motion() ages and moves what
 * lives, removes what has expired and then emits anew; draw() derives color, size and sway from
 * each grain's age without changing it. Grains are kept in the node's own space if the spec
 * follows, otherwise in its parent's, and emit() and draw() must agree on that.
 */
#include "engine/draw/particles.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/base/log.h"
#include "engine/base/value.h"
#include "engine/draw/canvas.h"
#include "engine/system/files.h"

namespace engine {
namespace {

constexpr float kRadians = std::numbers::pi_v<float> / 180;

// Takes six or eight hex digits after one leading character, which is not checked. A wrong length
// or digit gives the fallback.
Color readColor(const Value& v, Color fallback) {
  const std::string text = v.text();
  if (text.size() != 7 && text.size() != 9) return fallback;
  uint32_t n = 0;
  for (const char c : text.substr(1)) {
    const std::string_view digits = "0123456789abcdef";
    // Setting this bit turns A-F into a-f and leaves the digits 0-9 as they are.
    const size_t digit = digits.find(char(c | 0x20));
    if (digit == digits.npos) return fallback;
    n = n << 4 | uint32_t(digit);
  }
  // With eight digits the last two are alpha: ff800040 splits into color ff8000 and alpha 40.
  return text.size() == 7 ? Color::hex(n) : Color::hex(n >> 8, uint8_t(n));
}

ParticleSpec readSpec(std::string_view file) {
  ParticleSpec spec;
  const auto text = files().tryRead(file);
  const auto value = text ? Value::parse(*text) : std::nullopt;
  if (!value) {
    logOnce((text ? "particles are damaged: " : "particles are missing: ") + std::string(file));
    // With no grain allowed nothing is ever emitted, so the node stays empty instead of failing.
    spec.most = 0;
    return spec;
  }
  const Value& v = *value;
  // The value already in the spec serves as the default, and stays when the number read is not
  // finite.
  const auto real = [&](const char* key, float& to) {
    const double n = v[key].number(double(to));
    if (std::isfinite(n)) to = float(std::clamp(n, -1e6, 1e6));
  };
  spec.picture = v["picture"].text();
  spec.most = int(v["most"].integer(spec.most));
  for (const auto& [key, to] : {std::pair{"rate", &spec.rate},
                                {"duration", &spec.duration},
                                {"life", &spec.life},
                                {"lifeSpread", &spec.lifeSpread},
                                {"speed", &spec.speed},
                                {"speedSpread", &spec.speedSpread},
                                {"angle", &spec.angle},
                                {"angleSpread", &spec.angleSpread},
                                {"startSize", &spec.startSize},
                                {"startSizeSpread", &spec.startSizeSpread},
                                {"endSize", &spec.endSize},
                                {"spin", &spec.spin},
                                {"spinSpread", &spec.spinSpread},
                                {"sway", &spec.sway},
                                {"swaySeconds", &spec.swaySeconds}})
    real(key, *to);
  spec.gravity = {float(v["gravity"].at(0).number()), float(v["gravity"].at(1).number())};
  spec.area = {float(v["area"].at(0).number()), float(v["area"].at(1).number())};
  spec.startColor = readColor(v["startColor"], {});
  // Without an end color the grain keeps its start color for life.
  spec.endColor = readColor(v["endColor"], spec.startColor);
  spec.follows = v["follows"].truth();
  if (v["blend"].text() == "additive") spec.blend = Blend::Additive;
  return spec;
}

}  // namespace

Particles::Particles(std::string_view file) : Particles(readSpec(file)) {}

Particles::Particles(ParticleSpec spec) : spec_(std::move(spec)) {
  if (!spec_.picture.empty()) frame_ = pictures().find(spec_.picture);
  setBlend(spec_.blend);
  setMoves(true);
}

int Particles::alive() const { return int(grains_.size()); }

void Particles::emit() {
  const auto about = [&](float middle, float spread) {
    return middle + spread * float(luck_.real() * 2 - 1);
  };
  Grain g;
  g.age = 0;
  // Kept above 0 because draw() divides by it.
  g.life = std::max(0.01f, about(spec_.life, spec_.lifeSpread));
  g.size = std::max(0.f, about(spec_.startSize, spec_.startSizeSpread));
  const float angle = about(spec_.angle, spec_.angleSpread) * kRadians,
              speed = about(spec_.speed, spec_.speedSpread);
  g.speed = {std::cos(angle) * speed, std::sin(angle) * speed};
  g.at = {about(0, spec_.area.x), about(0, spec_.area.y)};
  // Fixes the birthplace in the parent's space, so that later moves of the node leave the grain
  // behind.
  if (!spec_.follows) g.at = toParent().apply(g.at);
  g.turn = spec_.spin != 0 || spec_.spinSpread != 0 ? about(0, 180) : 0;
  g.spin = about(spec_.spin, spec_.spinSpread);
  g.phase = float(luck_.real());
  grains_.push_back(g);
}

void Particles::motion(double seconds) {
  const float t = float(seconds);
  for (Grain& g : grains_) {
    g.age += t;
    g.speed += spec_.gravity * t;
    g.at += g.speed * t;
    g.turn += g.spin * t;
  }
  // Removal comes before emission, so expired grains free their places at once and the age draw()
  // sees stays below the life.
  std::erase_if(grains_, [](const Grain& g) { return g.age >= g.life; });
  time_ += seconds;
  // Only emission ends here; grains already in the air have been moved above and live out their
  // time.
  if (!emitting_ || (spec_.duration >= 0 && time_ > double(spec_.duration))) return;
  // Clamped before the cast, since a negative count would turn into a huge one.
  const size_t most = size_t(std::clamp(spec_.most, 0, 5000));
  // Carries fractions over: at 10 a second and steps of 0.016 s each adds 0.16, so the first grain
  // comes at the seventh step. The cap keeps a long pause from piling up more than a full load.
  due_ = std::min(due_ + seconds * double(std::max(0.f, spec_.rate)), double(most));
  // The debt is paid even when there is no room, so grains refused now are not made up for later.
  for (; due_ >= 1; due_ -= 1)
    if (grains_.size() < most) emit();
}

void Particles::draw(Canvas& canvas) {
  if (!frame_ || grains_.empty()) return;
  // The inverse takes the node's own transform out again, leaving the parent's space in which
  // emit() put the grain.
  const Affine kept = canvas.toWorld, base = spec_.follows ? kept : kept * toParent().inverse();
  const Color tint = canvas.tint;
  // Sizes refer to the picture's longer side; at least 1, to avoid dividing by 0.
  const float wide = std::max(1.f, std::max(frame_->size.width, frame_->size.height));
  for (const Grain& g : grains_) {
    // The spread given at birth stays for life. With startSize 16, endSize 0 and a grain born at
    // 20, half its life leaves 20 - 8 = 12; one born at 12 falls below 0 before its end and is
    // skipped.
    const float part = g.age / g.life, size = (g.size + (spec_.endSize - spec_.startSize) * part) / wide;
    if (size <= 0) continue;
    const auto mix = [&](uint8_t from, uint8_t to, uint8_t by) {
      return uint8_t((float(from) + (float(to) - float(from)) * part) * float(by) / 255);
    };
    const Color &a = spec_.startColor, &b = spec_.endColor;
    canvas.tint = {mix(a.r, b.r, tint.r), mix(a.g, b.g, tint.g), mix(a.b, b.b, tint.b),
                   mix(a.a, b.a, tint.a)};
    const float turn = -g.turn * kRadians, c = std::cos(turn) * size, s = std::sin(turn) * size;
    // The phase shifts each grain along the wave so that they don't sway in step. With 2 seconds a
    // sway and phase 0, an age of 0.5 is a quarter turn, the full drift.
    const float round = (g.phase + g.age / std::max(0.1f, spec_.swaySeconds)) * 2 * std::numbers::pi_v<float>;
    canvas.toWorld = base * Affine{c, s, -s, c, g.at.x + spec_.sway * std::sin(round), g.at.y};
    canvas.frame(*frame_, {-frame_->size.width / 2, -frame_->size.height / 2, frame_->size.width,
                           frame_->size.height});
  }
  canvas.toWorld = kept;
  canvas.tint = tint;
}

}  // namespace engine
