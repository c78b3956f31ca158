/*
 * Passes SDL's events on to the director. Each poll() first matches the input method to the field
 * being typed in, then empties the event queue. Mouse and finger places go through the renderer
 * into the picture's coordinates, and both arrive as touches, told apart by number. Between polls
 * the window remembers the held button, the fingers' slots, the last typing field and whether it
 * is minimised.
 */
#include "engine/app/window.h"

#include <SDL.h>

#include <algorithm>
#include <string>

#include "engine/base/clock.h"
#include "engine/draw/canvas.h"
#include "engine/draw/pixels.h"
#include "engine/scene/director.h"
#include "engine/system/files.h"

namespace engine {
namespace {

constexpr int kMouse = 0;  // fingers count from 1

// Only A to Z are lowered, so "Left Shift" becomes "left shift" while bytes of other letters stay
// whole.
std::string keyName(SDL_Keycode code) {
  std::string name = SDL_GetKeyName(code);
  for (char& c : name)
    if (c >= 'A' && c <= 'Z') c = char(c - 'A' + 'a');
  return name;
}

void paste() {
  char* text = SDL_GetClipboardText();
  director().type(text);
  SDL_free(text);
}

}  // namespace

// Input methods sleep until a field has the keyboard: they would take the keys of a fight. What isn't
// composed yet they show themselves.
Window::Window(Renderer& renderer, const std::string& icon) : renderer_(renderer) {
  // The surface borrows these pixels instead of copying them, so picture must live until
  // SDL_FreeSurface.
  Pixels picture = readPng(files().read(icon));
  SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(
      picture.pixels.data(), picture.width, picture.height, 32, picture.width * 4, SDL_PIXELFORMAT_ARGB8888);
  // The icon goes to the window of the current GL context, which must exist before a Window is
  // made.
  if (surface && picture.width) SDL_SetWindowIcon(SDL_GL_GetCurrentWindow(), surface);
  SDL_FreeSurface(surface);
  SDL_SetHint(SDL_HINT_IME_INTERNAL_EDITING, "1");
  SDL_StopTextInput();
}

// A finger's number is its slot plus one, and -1 marks a free slot. Ids 70 and 90 become 1 and 2;
// when 70 ends it still gets 1, and the next new finger takes 1 while 90 keeps 2.
int Window::finger(int64_t id, bool ends) {
  auto at = std::find(fingers_.begin(), fingers_.end(), id);
  if (at == fingers_.end()) {
    at = std::find(fingers_.begin(), fingers_.end(), -1);
    if (at == fingers_.end()) at = fingers_.insert(at, -1);
    *at = id;
  }
  if (ends) *at = -1;
  return int(at - fingers_.begin()) + 1;
}

// The system's input method opens and closes with the field, its candidates beside it.
void Window::followTyping() {
  Node* now = director().typing();
  // typing_ is only compared here, never followed, so it may point to a node that is gone.
  if (now == typing_) return;
  typing_ = now;
  if (!now) return SDL_StopTextInput();
  // The picture lies in the window's middle, evenly scaled.
  int width = int(kScreen.width), height = int(kScreen.height);
  SDL_GetWindowSize(SDL_GetKeyboardFocus(), &width, &height);
  // The smaller ratio makes the whole picture fit: a window of 1920 x 1200 gives 1.5, leaving bars
  // of 60 above and below.
  const float scale = std::min(float(width) / kScreen.width, float(height) / kScreen.height);
  const Rect box = now->worldBox();
  // Measured from the middle, with y turned over because windows count downwards. In that window a
  // box with x 100 and top 700 lands at 960 - 540 * 1.5 = 150 and 600 - 340 * 1.5 = 90.
  const SDL_Rect place{int(float(width) / 2 + (box.x - kScreen.width / 2) * scale),
                       int(float(height) / 2 - (box.top() - kScreen.height / 2) * scale),
                       int(box.width * scale), int(box.height * scale)};
  SDL_SetTextInputRect(&place);
  SDL_StartTextInput();
}

void Window::poll() {
  followTyping();
  Director& d = director();
  SDL_Event e;
  while (SDL_PollEvent(&e)) {
    switch (e.type) {
      case SDL_QUIT:  // the window was closed, or the system asked the program to end
        d.post([&d] {
          d.end();
          if (clock().isByHand()) d.end();  // who closes a play doesn't wait for it
        });
        break;
      case SDL_MOUSEBUTTONDOWN:
      case SDL_MOUSEBUTTONUP:
        // SDL also makes mouse events out of touches. They are skipped, or one tap would count as
        // finger and mouse both.
        if (e.button.button != SDL_BUTTON_LEFT || e.button.which == SDL_TOUCH_MOUSEID) break;
        mouseDown_ = e.type == SDL_MOUSEBUTTONDOWN;
        d.touch(mouseDown_ ? Phase::Began : Phase::Ended, kMouse,
                renderer_.toPicture({float(e.button.x), float(e.button.y)}));
        break;
      case SDL_MOUSEMOTION:
        if (mouseDown_ && e.motion.which != SDL_TOUCH_MOUSEID)
          d.touch(Phase::Moved, kMouse, renderer_.toPicture({float(e.motion.x), float(e.motion.y)}));
        break;
      case SDL_FINGERDOWN:
      case SDL_FINGERMOTION:
      case SDL_FINGERUP: {
        int width = 0, height = 0;
        // SDL gives finger places as fractions of the window, so they need its size: 0.5 across a
        // width of 1280 is 640.
        SDL_GetWindowSize(SDL_GetWindowFromID(e.tfinger.windowID), &width, &height);
        const Phase phase = e.type == SDL_FINGERDOWN ? Phase::Began
                            : e.type == SDL_FINGERUP ? Phase::Ended
                                                     : Phase::Moved;
        d.touch(phase, finger(e.tfinger.fingerId, phase == Phase::Ended),
                renderer_.toPicture({e.tfinger.x * float(width), e.tfinger.y * float(height)}));
        break;
      }
      case SDL_KEYDOWN:
        if (d.typing() && e.key.keysym.sym == SDLK_v && (e.key.keysym.mod & KMOD_CTRL)) paste();
        // Repeats pass only while typing, where a held key should go on working; elsewhere a held
        // key is pressed once.
        if (!e.key.repeat || d.typing()) d.key(keyName(e.key.keysym.sym), true);
        break;
      case SDL_KEYUP:
        d.key(keyName(e.key.keysym.sym), false);
        break;
      case SDL_TEXTINPUT:
        d.type(e.text.text);
        break;
      case SDL_WINDOWEVENT:
        if (e.window.event == SDL_WINDOWEVENT_FOCUS_LOST) {
          // The release may happen over another window and never be reported, so the button counts
          // as up from here.
          mouseDown_ = false;
          d.cancelInput();
          d.behind(true);
        } else if (e.window.event == SDL_WINDOWEVENT_FOCUS_GAINED) {
          d.behind(false);
        } else if (e.window.event == SDL_WINDOWEVENT_MINIMIZED ||
                   e.window.event == SDL_WINDOWEVENT_RESTORED) {
          const bool away = e.window.event == SDL_WINDOWEVENT_MINIMIZED;
          // RESTORED also comes when a maximised window shrinks back, so only a real change is
          // passed on.
          if (away != minimised_) d.background(away);
          minimised_ = away;
        }
        break;
      default:
        break;
    }
  }
}

}  // namespace engine
