// The three ways to draw: in a window, into memory, and not at all.
#include <EGL/egl.h>
#include <EGL/eglext.h>
#include <GLES3/gl3.h>
#include <SDL.h>
#include <malloc.h>

#include <algorithm>
#include <cstring>

#include "engine/base/log.h"
#include "engine/draw/canvas.h"
#include "engine/draw/font.h"
#include "engine/draw/glcanvas.h"
#include "engine/draw/surface.h"
#include "engine/scene/director.h"

namespace engine {
namespace {

class BlindCanvas : public Canvas {
 public:
  void quad(const Texture*, const Vertex (&)[4]) override {}
  void upright(const Texture*, float, float, float, float, float, float, float, float, uint32_t) override {}
  void triangles(const Texture*, const Vertex*, size_t) override {}
  void pushClip(const Affine&, Size) override {}
  void popClip() override {}
  void beginHoles(float) override {}
  void endHoles() override {}
  void popHoles() override {}
  void beginGroup() override {}
  void endGroup(uint8_t) override {}
};

class BlindRenderer : public Renderer {
 public:
  RenderMode mode() const override { return RenderMode::Blind; }
  Canvas& begin() override { return canvas_; }
  void end() override {}
  bool savePicture(const std::string&) override { return false; }
  DrawStatistics statistics() const override { return {}; }

 private:
  BlindCanvas canvas_;
};

constexpr int kWidth = int(kScreen.width), kHeight = int(kScreen.height);

void clearPicture() {
  glClearColor(0, 0, 0, 1);
  glClear(GL_COLOR_BUFFER_BIT);
}

bool saveBound(const std::string& path) {
  Pixels image(kWidth, kHeight), flipped(kWidth, kHeight);
  glPixelStorei(GL_PACK_ALIGNMENT, 1);
  glReadPixels(0, 0, kWidth, kHeight, GL_RGBA, GL_UNSIGNED_BYTE, image.pixels.data());
  for (int y = 0; y < kHeight; ++y) {
    const uint8_t* from = image.row(kHeight - 1 - y);
    uint8_t* to = flipped.row(y);
    for (int x = 0; x < kWidth; ++x, from += 4, to += 4)
      to[0] = from[2], to[1] = from[1], to[2] = from[0], to[3] = 255;
  }
  return writePng(path, flipped);
}

// Draws into a buffer of the picture's size that nobody sees. Needs no display.
class MemoryRenderer : public Renderer {
 public:
  static std::unique_ptr<Renderer> make() {
    auto made = std::make_unique<MemoryRenderer>();
    return made->start() ? std::move(made) : nullptr;
  }
  ~MemoryRenderer() override {
    canvas_.reset();
    setCanDraw(false);
    if (!display_) return;
    eglMakeCurrent(display_, EGL_NO_SURFACE, EGL_NO_SURFACE, EGL_NO_CONTEXT);
    if (surface_) eglDestroySurface(display_, surface_);
    if (context_) eglDestroyContext(display_, context_);
    // The display stays open: its driver loses some memory whenever it is unloaded.
  }
  RenderMode mode() const override { return RenderMode::Memory; }
  Canvas& begin() override {
    prepareLetters(1);
    clearPicture();
    canvas_->begin(kWidth, kHeight);
    return *canvas_;
  }
  void end() override {
    canvas_->end();
    glFlush();
  }
  bool savePicture(const std::string& path) override { return saveBound(path); }
  DrawStatistics statistics() const override { return canvas_->statistics(); }

 private:
  bool start() {
    const char* client = eglQueryString(EGL_NO_DISPLAY, EGL_EXTENSIONS);
    if (client && std::strstr(client, "EGL_MESA_platform_surfaceless"))
      display_ = eglGetPlatformDisplay(EGL_PLATFORM_SURFACELESS_MESA, EGL_DEFAULT_DISPLAY, nullptr);
    if (!display_) display_ = eglGetDisplay(EGL_DEFAULT_DISPLAY);
    if (!display_ || !eglInitialize(display_, nullptr, nullptr)) return false;
    const EGLint wanted[] = {EGL_SURFACE_TYPE,
                             EGL_PBUFFER_BIT,
                             EGL_RENDERABLE_TYPE,
                             EGL_OPENGL_ES3_BIT,
                             EGL_RED_SIZE,
                             8,
                             EGL_GREEN_SIZE,
                             8,
                             EGL_BLUE_SIZE,
                             8,
                             EGL_ALPHA_SIZE,
                             8,
                             EGL_DEPTH_SIZE,
                             0,
                             EGL_STENCIL_SIZE,
                             0,
                             EGL_NONE};
    EGLConfig config;
    EGLint count = 0;
    if (!eglChooseConfig(display_, wanted, &config, 1, &count) || count < 1) return false;
    const EGLint size[] = {EGL_WIDTH, kWidth, EGL_HEIGHT, kHeight, EGL_NONE};
    surface_ = eglCreatePbufferSurface(display_, config, size);
    const EGLint version[] = {EGL_CONTEXT_CLIENT_VERSION, 3, EGL_NONE};
    eglBindAPI(EGL_OPENGL_ES_API);
    context_ = eglCreateContext(display_, config, EGL_NO_CONTEXT, version);
    if (!surface_ || !context_ || !eglMakeCurrent(display_, surface_, surface_, context_)) return false;
    setCanDraw(true);
    canvas_ = std::make_unique<GlCanvas>();
    return true;
  }

  EGLDisplay display_ = nullptr;
  EGLSurface surface_ = nullptr;
  EGLContext context_ = nullptr;
  std::unique_ptr<GlCanvas> canvas_;
};

// Scales the picture evenly into the window, with black borders. What is drawn takes the window's own pixels,
// so that pictures and letters stay sharp in a large one.
class WindowRenderer : public Renderer {
 public:
  static std::unique_ptr<Renderer> make(const std::string& title) {
    for (const char* egl : {"0", "1"}) {  // some X servers, far ones above all, have no GLX
      SDL_SetHint(SDL_HINT_VIDEO_X11_FORCE_EGL, egl);
      auto made = std::make_unique<WindowRenderer>();
      if (made->start(title)) return made;
    }
    return nullptr;
  }
  ~WindowRenderer() override {
    canvas_.reset();
    setCanDraw(false);
    if (context_) SDL_GL_DeleteContext(context_);
    if (window_) SDL_DestroyWindow(window_);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
  }
  RenderMode mode() const override { return RenderMode::Window; }

  Canvas& begin() override {
    int width = 0, height = 0;
    SDL_GL_GetDrawableSize(window_, &width, &height);
    place_ = inside(width, height);
    prepareLetters(place_.width / kScreen.width);
    clearPicture();
    canvas_->begin(int(place_.width), int(place_.height));
    return *canvas_;
  }
  void end() override {
    canvas_->end(int(place_.x), int(place_.y));
    SDL_GL_SwapWindow(window_);
  }

  // What the window showed has gone with its buffer; the scene is drawn once more.
  bool savePicture(const std::string& path) override {
    Target picture(kWidth, kHeight);
    picture.bind();
    prepareLetters(1);
    clearPicture();
    canvas_->begin(kWidth, kHeight);
    director().draw(*canvas_);
    canvas_->end();
    const bool good = saveBound(path);
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    return good;
  }
  DrawStatistics statistics() const override { return canvas_->statistics(); }

  Vec2 toPicture(Vec2 p) const override {
    int width = 0, height = 0;
    SDL_GetWindowSize(window_, &width, &height);
    const Rect place = inside(width, height);
    const Vec2 at{(p.x - place.x) / place.width * kScreen.width,
                  (float(height) - p.y - place.y) / place.height * kScreen.height};
    return {std::clamp(at.x, 0.f, kScreen.width), std::clamp(at.y, 0.f, kScreen.height)};
  }

 private:
  static Rect inside(int width, int height) {
    const float scale =
        std::max(0.01f, std::min(float(width) / kScreen.width, float(height) / kScreen.height));
    const float w = std::round(kScreen.width * scale), h = std::round(kScreen.height * scale);
    return {std::floor((float(width) - w) / 2), std::floor((float(height) - h) / 2), w, h};
  }

  bool start(const std::string& title) {
    SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");  // who plays keeps it away by playing
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return false;
    // Without a display the library makes windows that nobody can see.
    const std::string_view driver = SDL_GetCurrentVideoDriver();
    if ((driver == "offscreen" || driver == "dummy" || driver == "evdev") && !SDL_getenv("SDL_VIDEODRIVER")) {
      SDL_SetError("there is no display");
      return false;
    }
    for (const auto& [what, value] : {std::pair{SDL_GL_CONTEXT_PROFILE_MASK, int(SDL_GL_CONTEXT_PROFILE_ES)},
                                      {SDL_GL_CONTEXT_MAJOR_VERSION, 3},
                                      {SDL_GL_CONTEXT_MINOR_VERSION, 0},
                                      {SDL_GL_DEPTH_SIZE, 0},  // with one the software renderer is far slower
                                      {SDL_GL_STENCIL_SIZE, 0}})
      SDL_GL_SetAttribute(what, value);
    // A small screen gets a smaller window: all of the picture is seen, and the title with its buttons. On
    // one of very many pixels, whose own scale an X server doesn't apply, the window takes two thirds.
    constexpr int kTitle = 40;
    float scale = 1;
    if (SDL_Rect room; SDL_GetDisplayUsableBounds(0, &room) == 0) {
      const float all = std::min(float(room.w) / kScreen.width, float(room.h - kTitle) / kScreen.height);
      scale = std::clamp(all, 0.25f, std::max(1.f, all * 2 / 3));
    }
    window_ = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                               int(kScreen.width * scale), int(kScreen.height * scale),
                               SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    context_ = window_ ? SDL_GL_CreateContext(window_) : nullptr;
    if (!context_) return false;
    SDL_GL_SetSwapInterval(1);
    setCanDraw(true);
    canvas_ = std::make_unique<GlCanvas>();
    return true;
  }

  SDL_Window* window_ = nullptr;
  Rect place_;  // of the picture in the window
  SDL_GLContext context_ = nullptr;
  std::unique_ptr<GlCanvas> canvas_;
};

}  // namespace

std::unique_ptr<Renderer> makeRenderer(RenderMode mode, const std::string& title) {
  if (mode != RenderMode::Blind) {
    // The software renderer asks for its buffers anew each frame. What it gives back is kept: no page faults.
    // Only what is as large as a whole sheet of pictures returns to the system.
    mallopt(M_TRIM_THRESHOLD, 512 << 20);
    mallopt(M_MMAP_THRESHOLD, 2 << 20);
    mallopt(M_TOP_PAD, 16 << 20);
  }
  std::unique_ptr<Renderer> made;
  if (mode == RenderMode::Window) {
    made = WindowRenderer::make(title);
    if (!made) logWarning(std::string("no window: ") + SDL_GetError());
  }
  if (!made && mode != RenderMode::Blind) {
    made = MemoryRenderer::make();
    if (!made) logWarning("no graphics library that can draw into memory");
  }
  if (!made) made = std::make_unique<BlindRenderer>();
  return made;
}

}  // namespace engine
