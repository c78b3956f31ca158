/*
 * Makes the graphics library's objects for pictures and drawing targets when they are first
 * needed. A counter goes up whenever drawing is switched on or off, and each object remembers the
 * count it was made under, so one from an earlier life is made anew. Pixels come from memory or a
 * file, pass through upload() and are let go afterwards where the file can supply them again.
 */
#include "engine/draw/surface.h"

#include <GLES3/gl3.h>

#include "engine/base/log.h"
#include "engine/system/files.h"

namespace engine {
namespace {
constexpr GLenum kBgra = 0x80E1;  // of an extension that every driver has

bool ready = false;
uint32_t life = 0;

bool covered(const Pixels& image) {
  for (size_t i = 3; i < image.pixels.size(); i += 4)
    if (image.pixels[i] != 255) return false;
  return true;
}

}  // namespace

bool canDraw() { return ready; }
void setCanDraw(bool can) {
  ready = can;
  ++life;
}
uint32_t drawingLife() { return life; }

Texture::Texture(std::string file, int width, int height)
    : width_(width), height_(height), file_(std::move(file)) {}

Texture::Texture(Pixels image) : width_(image.width), height_(image.height), image_(std::move(image)) {}

Texture::~Texture() {
  // A number from an earlier life is left alone: the present library may have given it to another
  // texture.
  if (id_ && ready && life_ == life) glDeleteTextures(1, &id_);
}

void Texture::give(Pixels image) const {
  if (life_ != life) image_ = std::move(image);
}

void Texture::upload() const {
  id_ = 0;
  // Set before the check below, so that id() without drawing gives 0 and doesn't try again until
  // the count changes.
  life_ = life;
  if (!ready) return;
  if (!image_ && !file_.empty()) {
    bool whole = false;
    image_ = readPng(files().read(file_), &whole);
    if (!whole) logOnce("picture is damaged: " + file_);
  }
  // A file that changed its size since it was looked up would be read past its end.
  if (image_ && (image_->width != width_ || image_->height != height_)) image_ = Pixels(width_, height_);
  covers_ = image_ && covered(*image_);
  glGenTextures(1, &id_);
  glBindTexture(GL_TEXTURE_2D, id_);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
  // Rows are sent without padding. With the default of 4, mask rows of 5 bytes would be read as 8
  // bytes apart.
  glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
  if (mask_) {
    for (const GLenum channel :
         {GL_TEXTURE_SWIZZLE_R, GL_TEXTURE_SWIZZLE_G, GL_TEXTURE_SWIZZLE_B, GL_TEXTURE_SWIZZLE_A})
      glTexParameteri(GL_TEXTURE_2D, channel, GL_RED);
    // Storage made without data has undefined content, so zeros are sent.
    const std::vector<uint8_t> empty(size_t(width_) * size_t(height_));
    glTexImage2D(GL_TEXTURE_2D, 0, GL_R8, width_, height_, 0, GL_RED, GL_UNSIGNED_BYTE, empty.data());
  } else {
    glTexImage2D(GL_TEXTURE_2D, 0, kBgra, width_, height_, 0, kBgra, GL_UNSIGNED_BYTE,
                 image_ ? image_->pixels.data() : nullptr);
  }
  if (!file_.empty()) image_.reset();  // can be read again
}

void Texture::write(int x, int y, int width, int height, const uint8_t* rows) const {
  if (!id()) return;
  glBindTexture(GL_TEXTURE_2D, id_);
  glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
  glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, width, height, mask_ ? GL_RED : kBgra, GL_UNSIGNED_BYTE, rows);
}

Target::~Target() {
  if (frame_ && ready && life_ == life) glDeleteFramebuffers(1, &frame_);
}

void Target::bind() {
  if (life_ != life) {
    life_ = life;
    glGenFramebuffers(1, &frame_);
    glBindFramebuffer(GL_FRAMEBUFFER, frame_);
    // id() also uploads the texture if this life has none yet, so the frame gets a number that is
    // valid now.
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture_->id(), 0);
  }
  glBindFramebuffer(GL_FRAMEBUFFER, frame_);
}

}  // namespace engine
