// Every dialog, layer and place of the game by name: how one room opens what another one owns. The rooms fill
// it at start; a name that none of them has tells the player so and opens nothing.
//
//   Screens::add<ShopDlg>("app.layer.ShopDlg");
//   Screens::open("app.layer.ShopDlg", {{"idx", 2}});
//   Screens::open("app.layer.ShopDlg", ScreenArguments{{"idx", 3}}.on("endback", [] { … }));
#pragma once
#include <functional>
#include <initializer_list>
#include <map>
#include <string>
#include <string_view>

#include "engine/base/value.h"
#include "engine/scene/node.h"

namespace game {

// What a screen is opened with: plain values, and what it calls back. The screen's own header names them.
class ScreenArguments {
 public:
  ScreenArguments() = default;
  ScreenArguments(std::initializer_list<engine::Value::Entry> entries) : data(engine::Value::Map(entries)) {}
  explicit ScreenArguments(engine::Value data) : data(std::move(data)) {}
  ScreenArguments& on(std::string name, std::function<void()> f) {
    calls_[std::move(name)] = std::move(f);
    return *this;
  }

  const engine::Value& operator[](std::string_view key) const { return data[key]; }
  void call(std::string_view name) const;  // nothing when it was not given
  std::function<void()> callback(std::string_view name) const;

  engine::Value data;

 private:
  std::map<std::string, std::function<void()>, std::less<>> calls_;
};

namespace Screens {

using Maker = std::function<engine::New<engine::Node>(const ScreenArguments&)>;
void add(std::string name, Maker maker);
template <class T>  // from its arguments, or from nothing
engine::New<engine::Node> makeFrom(const ScreenArguments& arguments) {
  if constexpr (std::is_constructible_v<T, const ScreenArguments&>)
    return engine::Node::make<T>(arguments);
  else
    return engine::Node::make<T>();
}
template <class T>
void add(std::string name) {
  add(std::move(name), makeFrom<T>);
}
// A place that is reached without a layer of its own: "jumpToJQ" turns the hub's list of chapters.
void addPlace(std::string name, std::function<void(const ScreenArguments&)> go);

bool knows(std::string_view name);
engine::New<engine::Node> make(std::string_view name, const ScreenArguments& arguments = {});
// On the running scene, which may keep one such screen at a time. None for places and unknown names.
engine::Node* open(std::string_view name, const ScreenArguments& arguments = {});
// Above whatever scene runs, at that depth (depths.h).
engine::Node* openAbove(int z, std::string_view name, const ScreenArguments& arguments = {});
// Onto a node of one's own choice.
engine::Node* openOn(engine::Node& parent, int z, std::string_view name,
                     const ScreenArguments& arguments = {});

}  // namespace Screens

}  // namespace game
