/*
 * Plays the part of a phone's system on a desktop, with SDL, alert boxes in the game and the
 * store. One Shell at a time sits in current(): the plain base class at first, then whatever
 * setShell() puts there. The answers to login, share, film and payment are posted to the director,
 * so they come after the asking call has returned.
 */
#include "engine/system/shell.h"

#include <SDL2/SDL.h>
#include <sys/utsname.h>

#include <algorithm>

#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/scene/director.h"
#include "engine/system/store.h"
#include "engine/system/strokes.h"
#include "engine/widget/alertbox.h"

namespace engine {
namespace {

bool hasWindow() { return SDL_WasInit(SDL_INIT_VIDEO) != 0; }

// The scheme must be in small letters. Spaces and control characters are refused, while bytes from
// 0x80 pass; as signed characters they would be negative and fail the comparison.
bool isWebAddress(const std::string& address) {
  const bool web = address.starts_with("http://") || address.starts_with("https://");
  return web &&
         std::all_of(address.begin(), address.end(), [](unsigned char c) { return c > 0x20 && c != 0x7f; });
}

// Stands where a channel's payment would be: no money moves, the player says how it went.
class DesktopPayDesk {
 public:
  static void open(const std::string& order, int price, const std::string& text) {
    tell(order, Shell::Payment::Begin);
    // The price comes in cents, so 600 is shown as 6. Buttons count from 1: the first only closes
    // the desk, which gives End without Success or Fail before it.
    AlertBox::ask("收银台（演示）", text + "\n" + numberText(price / 100.0) + " 元，不会真的扣款。",
                  {"关闭", "付款失败", "付款成功"}, [order](int button) {
                    if (button == 3) tell(order, Shell::Payment::Success);
                    if (button == 2) tell(order, Shell::Payment::Fail);
                    tell(order, Shell::Payment::End);
                  });
  }

 private:
  static void tell(const std::string& order, Shell::Payment state) {
    // The handler is looked up when the posted call runs, so whichever shell and handler are set
    // by then hear of it.
    director().post([order, state] {
      if (shell().onPayment) shell().onPayment(order, state);
    });
  }
};

class DesktopShell : public Shell {
 public:
  std::string deviceId() override {
    // Made at the first question and then kept in the store, which holds it in memory until its
    // next flush.
    if (!store().has("DEVICE_ID")) store().set("DEVICE_ID", secureHex(32));
    return store().text("DEVICE_ID");
  }
  std::string systemVersion() override {
    utsname system;
    return uname(&system) == 0 ? system.release : "";
  }
  int memoryMegabytes() override { return SDL_GetSystemRAM(); }
  Size frameSize() override {
    // Pixels can be more than the window's own units on a dense screen, hence the drawable size.
    // Without video or a current window the answer is kScreen.
    SDL_Window* window = hasWindow() ? SDL_GL_GetCurrentWindow() : nullptr;
    if (!window) return kScreen;
    int width = 0, height = 0;
    SDL_GL_GetDrawableSize(window, &width, &height);
    return {float(width), float(height)};
  }

  void alert(const std::string& title, const std::string& text, std::vector<std::string> buttons,
             std::function<void(int)> answer) override {
    AlertBox::ask(title, text, std::move(buttons), std::move(answer));
  }

  void phoneMessage(const std::string& text) override {
    AlertBox::ask("手机短信（演示）", text, {"知道了"}, nullptr);
  }

  bool openAddress(const std::string& address) override {
    if (!isWebAddress(address)) return logWarning("not a web address: " + address), false;
    // Without a window the address is only logged, and that counts as opened.
    if (!hasWindow()) return logInfo("would open " + address), true;
    return SDL_OpenURL(address.c_str()) ==
           0;  // hands it to the browser as one argument, without a command line
  }

  void copy(const std::string& text) override {
    if (hasWindow()) SDL_SetClipboardText(text.c_str());
  }

  void share(const std::string& text, std::function<void(bool)> done) override {
    copy(text);
    toast("已复制到粘贴板");
    if (done) director().post([done = std::move(done)] { done(true); });
  }

  bool pay(const std::string& order, const std::string&, int price, const std::string& text) override {
    DesktopPayDesk::open(order, price, text);
    // The desk opens in any case; how it went comes through onPayment.
    return true;
  }

  Match recognise(const std::vector<Vec2>& points) override {
    // Compares with what addStroke() has been given; the name is empty for a tap or when no
    // strokes are known.
    const auto [name, score] = strokes_.match(points);
    return {name, score};
  }
  void addStroke(const std::string& name, std::vector<Vec2> points) override { strokes_.add(name, points); }

 private:
  Strokes strokes_;
};

std::unique_ptr<Shell>& current() {
  static std::unique_ptr<Shell> shell = std::make_unique<Shell>();
  return shell;
}

}  // namespace

void Shell::login(int, std::function<void(const std::string&)> answer) {
  director().post([answer = std::move(answer)] { answer(""); });
}
void Shell::share(const std::string&, std::function<void(bool)> done) {
  if (done) director().post([done = std::move(done)] { done(false); });
}
void Shell::playVideo(const std::string&, std::function<void()> completed) {
  director().post(std::move(completed));
}

Shell& shell() { return *current(); }
// Destroys the shell before it, so a reference from shell() must not be kept across this call. The
// new one must not be null, since shell() dereferences it unseen.
void setShell(std::unique_ptr<Shell> shell) { current() = std::move(shell); }
std::unique_ptr<Shell> desktopShell() { return std::make_unique<DesktopShell>(); }

}  // namespace engine
