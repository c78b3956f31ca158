#include "engine/scene/events.h"

#include <algorithm>

#include "engine/scene/loop.h"
#include "engine/scene/node.h"

namespace engine {
namespace {

std::string lower(std::string_view text) {
  std::string out(text);
  for (char& c : out)
    if (c >= 'A' && c <= 'Z') c = char(c - 'A' + 'a');
  return out;
}

}  // namespace

Dispatcher::Handle Dispatcher::add(std::string_view name, Listener f, Owner owner) {
  std::erase_if(entries_, [](const auto& e) { return !e->owner.alive(); });
  entries_.push_back(std::make_shared<Entry>(Entry{++last_, lower(name), std::move(owner), std::move(f)}));
  return last_;
}

void Dispatcher::remove(Handle handle) {
  std::erase_if(entries_, [&](const auto& e) { return e->handle == handle && (e->removed = true); });
}

void Dispatcher::removeAll() {
  for (const auto& e : entries_) e->removed = true;
  entries_.clear();
}

void Dispatcher::send(Event event) {
  event.target = carrier_;
  const std::string name = lower(event.name);
  std::vector<std::shared_ptr<Entry>> hearers;  // as they are now; the dispatcher itself may go meanwhile
  for (const auto& e : entries_)
    if (e->name == name) hearers.push_back(e);
  for (const auto& e : hearers)
    if (!e->removed && e->owner.alive()) safely([&] { e->f(event); });
}

EventBus::Handle EventBus::add(std::string_view name, Owner owner, Node* node, Listener f) {
  List& list = lists_.try_emplace(std::string(name)).first->second;
  std::erase_if(list, [](const auto& e) { return !e->owner.alive(); });
  list.push_back(std::make_shared<Entry>(Entry{++last_, std::move(owner), node, std::move(f)}));
  return last_;
}

EventBus::Handle EventBus::listen(std::string_view name, Owner owner, Listener f) {
  return add(name, std::move(owner), nullptr, std::move(f));
}

EventBus::Handle EventBus::listenNode(std::string_view name, Node& node, Listener f) {
  return add(name, Owner(node), &node, std::move(f));
}

void EventBus::remove(Handle handle) {
  for (auto& [name, list] : lists_)
    if (std::erase_if(list, [&](const auto& e) { return e->handle == handle && (e->removed = true); }))
      return;
}

void EventBus::send(std::string_view name, std::any data) {
  const auto found = lists_.find(name);
  if (found == lists_.end()) return;
  const List hearers = found->second;
  const Event event{std::string(name), std::move(data), nullptr};
  for (const auto& e : hearers)
    if (!e->removed && e->owner.alive() && (!e->node || e->node->isRunningScene()))
      safely([&] { e->f(event); });
}

EventBus& events() {
  static EventBus* bus = new EventBus;
  return *bus;
}

}  // namespace engine
