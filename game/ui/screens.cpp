/*
 * Keeps two tables, one from names to makers of screens and one from names to places to go to, and
 * opens either by name. open() tries the places first, then leaves a screen to the running
 * RootScene, or puts it straight on another kind of scene. openOn() makes the node and hands it to
 * its parent, who owns it from then on.
 */
#include "game/ui/screens.h"

#include "game/ui/depths.h"
#include "game/ui/rootscene.h"
#include "game/ui/util/toasts.h"

namespace game {
using namespace engine;
namespace {

struct Known {
  std::map<std::string, Screens::Maker, std::less<>> screens;
  std::map<std::string, std::function<void(const ScreenArguments&)>, std::less<>> places;
};

// Built on first use, so names can be added even while static objects are still being set up.
Known& known() {
  static Known known;
  return known;
}

}  // namespace

void ScreenArguments::call(std::string_view name) const {
  if (const auto f = callback(name)) f();
}

// Returns a copy, which stays good after the arguments are gone. An unknown name gives an empty
// function, which call() passes over.
std::function<void()> ScreenArguments::callback(std::string_view name) const {
  const auto found = calls_.find(name);
  return found == calls_.end() ? nullptr : found->second;
}

// A name added again replaces its earlier maker.
void Screens::add(std::string name, Maker maker) {
  known().screens.insert_or_assign(std::move(name), std::move(maker));
}

void Screens::addPlace(std::string name, std::function<void(const ScreenArguments&)> go) {
  known().places.insert_or_assign(std::move(name), std::move(go));
}

bool Screens::knows(std::string_view name) {
  return known().screens.count(name) || known().places.count(name);
}

// Looks among the screens only, so the name of a place gets the toast and null as well.
New<Node> Screens::make(std::string_view name, const ScreenArguments& arguments) {
  const auto found = known().screens.find(name);
  if (found != known().screens.end()) return found->second(arguments);
  UIUtil::toast("敬请期待");
  return nullptr;
}

Node* Screens::open(std::string_view name, const ScreenArguments& arguments) {
  const auto place = known().places.find(name);
  // Null is also the answer for a place that was gone to, so it doesn't prove a failure.
  if (place != known().places.end()) return place->second(arguments), nullptr;
  if (RootScene* scene = RootScene::running()) return scene->addUILayer(name, arguments);
  return openAbove(depth::kUILayer, name, arguments);
}

Node* Screens::openAbove(int z, std::string_view name, const ScreenArguments& arguments) {
  Scene* scene = director().running();
  return scene ? openOn(*scene, z, name, arguments) : nullptr;
}

Node* Screens::openOn(Node& parent, int z, std::string_view name, const ScreenArguments& arguments) {
  New<Node> made = make(name, arguments);
  if (!made) return nullptr;
  // Lets the parent find the screen by name later. A name set by the maker stays.
  if (made->name().empty()) made->setName(std::string(name));
  return &parent.addChild(std::move(made), z);
}

}  // namespace game
