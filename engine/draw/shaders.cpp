#include "engine/draw/shaders.h"

#include <GLES3/gl3.h>

#include <cmath>
#include <string>

#include "engine/base/log.h"
#include "engine/draw/surface.h"

namespace engine {
namespace {

// Colour before place in the texture: the fast way of Mesa's software renderer mistakes one for the other
// otherwise.
constexpr const char* kVertex = R"(#version 300 es
layout(location = 0) in vec2 at;
layout(location = 1) in vec2 uvIn;
layout(location = 2) in vec4 colorIn;
out vec4 color;
out vec2 uv;
void main() {
  uv = uvIn;
  color = colorIn;
  gl_Position = vec4(at / vec2(640.0, 360.0) - 1.0, 0.0, 1.0);
})";

// Full precision throughout: with less, Mesa's software renderer converts every pixel and loses its fast way.
constexpr const char* kHead = R"(#version 300 es
precision highp float;
precision highp sampler2D;
in vec4 color;
in vec2 uv;
uniform sampler2D picture;
uniform vec4 a, b, c;
out vec4 result;
float light(vec3 p) { return dot(p, vec3(0.299, 0.587, 0.114)); }
// The same shape in other colours: dark, middle and bright parts each get their own.
vec4 ramp(vec4 p, vec3 dark, vec3 middle, vec3 bright, float kept) {
  float l = light(p.rgb) / max(p.a, 0.004);
  vec3 to = l < 0.45 ? mix(dark, middle, l / 0.45) : mix(middle, bright, (l - 0.45) / 0.55);
  return vec4(mix(to * p.a, p.rgb, kept), p.a);
}
// A neighbour; a is where the picture lies in its texture. Beyond its edge there is nothing.
vec4 at(vec2 p) {
  vec2 inside = step(a.xy, p) * step(p, a.zw);
  return texture(picture, clamp(p, a.xy, a.zw)) * inside.x * inside.y;
}
)";

constexpr const char* kFragments[Look::kPrograms] = {
    // Plain
    "void main() { result = texture(picture, uv) * color; }",
    // Bare: a picture as it is. Mesa's software renderer copies it where it lies on whole pixels.
    "void main() { result = texture(picture, uv); }",
    // Solid: a colour without a picture
    "void main() { result = color; }",
    // Cut: takes away what is there, a.x is the threshold. The edge is a little soft.
    R"(void main() { result = vec4(clamp((texture(picture, uv).a * color.a - a.x) * 12.0, 0.0, 1.0)); })",
    // Grey: after the node's colour, so that coloured texts turn grey too, and a little warmth stays
    R"(void main() {
  vec4 p = texture(picture, uv) * color;
  result = vec4(light(p.rgb) * vec3(1.0, 0.955, 0.86), p.a);
})",
    // Ice
    R"(void main() {
  result = ramp(texture(picture, uv), vec3(0.13, 0.29, 0.42), vec3(0.45, 0.73, 0.84), vec3(0.95, 1.0, 1.0), 0.15) * color;
})",
    // Fire
    R"(void main() {
  result = ramp(texture(picture, uv), vec3(0.36, 0.06, 0.03), vec3(0.88, 0.33, 0.10), vec3(1.0, 0.90, 0.55), 0.15) * color;
})",
    // Electric
    R"(void main() {
  result = ramp(texture(picture, uv), vec3(0.16, 0.08, 0.30), vec3(0.54, 0.36, 0.78), vec3(0.95, 0.90, 1.0), 0.15) * color;
})",
    // Bloom: b.xy is one pixel
    R"(void main() {
  vec4 p = at(uv), glow = vec4(0.0);
  for (int i = 0; i < 16; ++i) {
    float turn = float(i) * 2.399963, far = sqrt((float(i) + 0.5) / 16.0);
    glow += at(uv + vec2(cos(turn), sin(turn)) * far * b.z * b.xy) * (1.0 - 0.8 * far);
  }
  glow /= 9.3;
  result = (p + vec4(glow.rgb * 0.65, glow.a * 0.35 * (1.0 - p.a))) * color;
})",
    // Outline: b.xy is one pixel, b.z how far it reaches, b.w how strong it is, c its colour
    R"(void main() {
  vec4 p = at(uv);
  float near = 0.0;
  for (int i = 0; i < 16; ++i) {
    float turn = float(i) * 2.399963, far = sqrt((float(i) + 0.5) / 16.0);
    near += at(uv + vec2(cos(turn), sin(turn)) * far * b.z * b.xy).a;
  }
  float glow = clamp(near / 16.0 * b.w, 0.0, 1.0) * (1.0 - p.a);
  result = (p + vec4(c.rgb, 1.0) * c.a * glow) * color;
})",
    // Hue: a, b and c are the rows of the turn, a.w the share of alpha
    R"(void main() {
  vec4 p = texture(picture, uv);
  vec3 turned = p.r * a.rgb + p.g * b.rgb + p.b * c.rgb;
  result = vec4(clamp(turned, 0.0, p.a), p.a) * a.w * color;
})",
    // HueMask: only where the mask is
    R"(uniform sampler2D mask;
void main() {
  vec4 p = texture(picture, uv);
  vec3 turned = clamp(p.r * a.rgb + p.g * b.rgb + p.b * c.rgb, 0.0, p.a);
  result = vec4(mix(p.rgb, turned, texture(mask, uv).a), p.a) * a.w * color;
})",
    // Blur: b.xy is one pixel, b.zw how wide. Beyond the picture's edge its last pixels go on.
    R"(void main() {
  vec4 sum = vec4(0.0);
  float all = 0.0;
  for (int i = 0; i < 32; ++i) {
    float turn = float(i) * 2.399963, far = sqrt((float(i) + 0.5) / 32.0), weight = exp(-2.0 * far * far);
    vec2 p = uv + vec2(cos(turn), sin(turn)) * far * 2.0 * b.zw * b.xy;
    sum += texture(picture, clamp(p, a.xy, a.zw)) * weight;
    all += weight;
  }
  result = sum / all * color;
})",
};

unsigned compile(GLenum kind, const std::string& text) {
  const unsigned id = glCreateShader(kind);
  const char* source = text.c_str();
  glShaderSource(id, 1, &source, nullptr);
  glCompileShader(id);
  GLint good = 0;
  glGetShaderiv(id, GL_COMPILE_STATUS, &good);
  if (!good) {
    char why[500] = "";
    glGetShaderInfoLog(id, sizeof why, nullptr, why);
    logOnce(std::string("shader: ") + why);
  }
  return id;
}

using Rows = std::array<std::array<float, 3>, 3>;

Rows times(const Rows& m, const Rows& r) {
  Rows out{};
  for (size_t i = 0; i < 3; ++i)
    for (size_t j = 0; j < 3; ++j)
      for (size_t k = 0; k < 3; ++k) out[i][j] += m[i][k] * r[k][j];
  return out;
}

// Turns colours round the grey axis: that axis is laid on blue, turned about, and laid back.
Rows hueTurn(float angle) {
  const auto x = [](float s, float c) { return Rows{{{1, 0, 0}, {0, c, s}, {0, -s, c}}}; };
  const auto y = [](float s, float c) { return Rows{{{c, 0, -s}, {0, 1, 0}, {s, 0, c}}}; };
  const auto z = [](float s, float c) { return Rows{{{c, s, 0}, {-s, c, 0}, {0, 0, 1}}}; };
  const float half = std::sqrt(0.5f), third = std::sqrt(1 / 3.f), rest = std::sqrt(2 / 3.f);
  Rows m = times(x(half, half), y(-third, rest));
  m = times(m, z(std::sin(angle), std::cos(angle)));
  return times(times(m, y(third, rest)), x(-half, half));
}

}  // namespace

Look lookOf(const Effect* effect, const Canvas::Source& source) {
  Look look;
  if (!effect) return look;
  const Effect& e = *effect;
  if (readsNeighbours(e)) {
    look.a = {source.u0, source.v0, source.u1, source.v1};
    look.b = {source.perPixel.x, source.perPixel.y, e.reach(), e.threshold};
  }
  switch (e.kind) {
    case Effect::Kind::None:
      break;
    case Effect::Kind::Grey:
      look.program = Look::Grey;
      break;
    case Effect::Kind::Ice:
      look.program = Look::Ice;
      break;
    case Effect::Kind::Fire:
      look.program = Look::Fire;
      break;
    case Effect::Kind::Electric:
      look.program = Look::Electric;
      break;
    case Effect::Kind::Bloom:
      look.program = Look::Bloom;
      break;
    case Effect::Kind::Outline:
      look.program = Look::Outline;
      look.c = {float(e.color.r) / 255, float(e.color.g) / 255, float(e.color.b) / 255,
                float(e.color.a) / 255};
      break;
    case Effect::Kind::Hue: {
      look.program = Look::Hue;
      const Rows m = hueTurn(e.angle);
      look.a = {m[0][0], m[0][1], m[0][2], e.alphaFactor};
      look.b = {m[1][0], m[1][1], m[1][2]};
      look.c = {m[2][0], m[2][1], m[2][2]};
      if (e.mask.empty()) break;
      if (const FrameRef mask = pictures().find(e.mask)) {
        look.program = Look::HueMask;
        look.mask = mask->texture.get();
      }
      break;
    }
    case Effect::Kind::Blur:
      look.program = Look::Blur;
      look.b[2] = source.turned ? e.vertical : e.horizontal;
      look.b[3] = source.turned ? e.horizontal : e.vertical;
      break;
  }
  return look;
}

Shaders::~Shaders() {
  for (const auto& program : programs_)
    if (program.id) glDeleteProgram(program.id);
}

const Shaders::Built& Shaders::built(Look::Program program) {
  Built& built = programs_[program];
  if (built.id) return built;
  built.id = glCreateProgram();
  const unsigned parts[] = {compile(GL_VERTEX_SHADER, kVertex),
                            compile(GL_FRAGMENT_SHADER, std::string(kHead) + kFragments[program])};
  for (const unsigned part : parts) glAttachShader(built.id, part);
  glLinkProgram(built.id);
  for (const unsigned part : parts) glDeleteShader(part);
  built.a = glGetUniformLocation(built.id, "a");
  built.b = glGetUniformLocation(built.id, "b");
  built.c = glGetUniformLocation(built.id, "c");
  glUseProgram(built.id);
  glUniform1i(glGetUniformLocation(built.id, "mask"), 1);
  return built;
}

void Shaders::use(const Look& look) {
  const Built& program = built(look.program);
  glUseProgram(program.id);
  if (program.a >= 0) glUniform4fv(program.a, 1, look.a.data());
  if (program.b >= 0) glUniform4fv(program.b, 1, look.b.data());
  if (program.c >= 0) glUniform4fv(program.c, 1, look.c.data());
  if (look.mask) {
    glActiveTexture(GL_TEXTURE1);
    glBindTexture(GL_TEXTURE_2D, look.mask->id());
    glActiveTexture(GL_TEXTURE0);
  }
}

}  // namespace engine
