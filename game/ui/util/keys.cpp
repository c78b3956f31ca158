#include "game/ui/util/keys.h"

#include <algorithm>
#include <memory>
#include <utility>

#include "engine/base/clock.h"
#include "engine/scene/director.h"

namespace game::UIUtil {
using namespace engine;
namespace {

constexpr double kRest = 0.5;

}  // namespace

void goOnByKeys(Node& window, std::function<void()> goOn, Keys keys) {
  constexpr double kUp = 0.1;  // then the key is up again: in a fight it would be a blow as well
  const double rest = keys == Keys::Rested ? kRest : 0;
  const auto last = std::make_shared<double>(engine::clock().monotonic());
  const auto pressed = [&window, goOn = std::move(goOn), rest, last](const std::string& key) {
    // Skills are blows, too: every key ends the rest.
    const double now = engine::clock().monotonic(), since = now - std::exchange(*last, now);
    if (since < rest || (key != "j" && key != "space")) return;
    // Who holds the other one is still at it.
    if (rest > 0 && std::ranges::count(director().keysDown(), key == "j" ? "space" : "j")) return;
    if (director().running()->topWindow() == &window) window.after(kUp, goOn);
  };
  // Who holds one down strikes on until it is up.
  const auto released = [last](const std::string&) { *last = engine::clock().monotonic(); };
  window.listenKeys({.pressed = pressed, .released = released});
}

void onlyWayOn(Node& page, std::function<void()> goOn) {
  // Who leaves what lies below hasn't read this one yet.
  page.listenBack([goOn, up = engine::clock().monotonic()] {
    if (engine::clock().monotonic() - up >= kRest) goOn();
  });
  goOnByKeys(page, std::move(goOn), Keys::Rested);
}

}  // namespace game::UIUtil
