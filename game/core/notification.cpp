/*
 * Delivers named messages to listeners. Notification keeps its own list of registrations, each
 * tied to the life of its listener, and calls the matching ones in the order they were added. The
 * functions below it use the engine's events instead, and EventMgr holds one more dispatcher, made
 * on first use.
 */
#include "game/core/notification.h"

#include <algorithm>
#include <memory>
#include <string>
#include <vector>

#include "engine/scene/director.h"

namespace game {
namespace {

struct Registration {
  const engine::Watched* listener;
  engine::Owner owner;
  std::string name;
  Notification::Handler handler;
  bool removed = false;
};

using Registrations = std::vector<std::shared_ptr<Registration>>;

Registrations& registrations() {
  static Registrations all;
  return all;
}

template <class F>
void removeIf(F matches) {
  std::erase_if(registrations(), [&](const auto& r) {
    // Every removal also sweeps out registrations whose listener has died, whatever was asked for.
    const bool gone = !r->owner.alive() || matches(*r);
    if (gone) r->removed = true;  // also for a delivery that is under way
    return gone;
  });
}

}  // namespace

void Notification::addListener(const engine::Watched& listener, std::string_view name, Handler handler) {
  registrations().push_back(std::make_shared<Registration>(
      Registration{&listener, engine::Owner(listener), std::string(name), std::move(handler)}));
}

void Notification::removeObserver(const engine::Watched& listener, std::string_view name) {
  removeIf([&](const Registration& r) { return r.listener == &listener && r.name == name; });
}

void Notification::removeAllObservers(const engine::Watched& listener) {
  removeIf([&](const Registration& r) { return r.listener == &listener; });
}

bool Notification::postNotification(std::string_view name, const engine::Value& payload) {
  const std::string kept(name);
  // Handlers may add or remove listeners, which would upset a loop over the list itself. One added
  // meanwhile is first called at the next post; one removed is skipped by its flag.
  Registrations now;
  std::copy_if(registrations().begin(), registrations().end(), std::back_inserter(now),
               [&](const auto& r) { return r->name == kept; });
  bool isHeard = false;
  for (const auto& r : now) {
    if (r->removed || !r->owner.alive()) continue;
    // Set before the call, so a handler that fails still counts as having heard.
    isHeard = true;
    engine::director().guarded([&] { r->handler(payload); });
  }
  // Matches nothing, so only registrations of dead listeners go.
  removeIf([](const Registration&) { return false; });
  return isHeard;
}

void gameAddListener(std::string_view name, engine::Node& node, std::function<void(const engine::Value&)> f) {
  node.listen(name, [f = std::move(f)](const engine::Event& event) {
    const auto* payload = event.get<engine::Value>();
    // An event without a Value still gives f an empty one.
    f(payload ? *payload : engine::Value());
  });
}

void gameDispatcher(std::string_view name, const engine::Value& payload) {
  engine::events().send(name, payload);
}

engine::Dispatcher& EventMgr() {
  static engine::Dispatcher dispatcher;
  return dispatcher;
}

}  // namespace game
