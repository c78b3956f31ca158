#include "engine/draw/shaders.h"

#include <epoxy/gl.h>

#include <string>

#include "engine/base/log.h"
#include "engine/draw/surface.h"

namespace engine {
namespace {

constexpr const char* kVertex = R"(#version 300 es
layout(location = 0) in vec2 at;
layout(location = 1) in vec2 uvIn;
layout(location = 2) in vec4 colorIn;
uniform vec4 projection;
out vec2 uv;
out vec4 color;
void main() {
  uv = uvIn;
  color = colorIn;
  gl_Position = vec4(at * projection.xy + projection.zw, 0.0, 1.0);
})";

constexpr const char* kHead = R"(#version 300 es
precision mediump float;
in vec2 uv;
in vec4 color;
uniform sampler2D picture;
out vec4 result;
)";

constexpr const char* kFragments[Look::kPrograms] = {
    // Plain
    "void main() { result = texture(picture, uv) * color; }",
    // Cut
    R"(uniform vec4 a;
void main() {
  if (texture(picture, uv).a * color.a <= a.x) discard;
  result = vec4(0.0);
})",
    // Grey
    R"(void main() {
  vec4 p = texture(picture, uv);
  result = vec4(vec3(dot(p.rgb, vec3(0.299, 0.587, 0.114))), p.a) * color;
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

}  // namespace

Look lookOf(const Effect* effect) {
  Look look;
  if (!effect) return look;
  switch (effect->kind) {
    case Effect::Kind::Grey: look.program = Look::Grey; break;
    default: break;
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
  const char* fragment = kFragments[program] ? kFragments[program] : kFragments[Look::Plain];
  const unsigned parts[] = {compile(GL_VERTEX_SHADER, kVertex),
                            compile(GL_FRAGMENT_SHADER, std::string(kHead) + fragment)};
  for (const unsigned part : parts) glAttachShader(built.id, part);
  glLinkProgram(built.id);
  for (const unsigned part : parts) glDeleteShader(part);
  built.projection = glGetUniformLocation(built.id, "projection");
  built.a = glGetUniformLocation(built.id, "a");
  built.b = glGetUniformLocation(built.id, "b");
  glUseProgram(built.id);
  glUniform1i(glGetUniformLocation(built.id, "mask"), 1);
  return built;
}

void Shaders::use(const Look& look, const Projection& projection) {
  const Built& program = built(look.program);
  glUseProgram(program.id);
  glUniform4f(program.projection, projection.scaleX, projection.scaleY, projection.x, projection.y);
  if (program.a >= 0) glUniform4fv(program.a, 1, look.a.data());
  if (program.b >= 0) glUniform4fv(program.b, 1, look.b.data());
  if (look.mask) {
    glActiveTexture(GL_TEXTURE1);
    glBindTexture(GL_TEXTURE_2D, look.mask->id());
    glActiveTexture(GL_TEXTURE0);
  }
}

}  // namespace engine
