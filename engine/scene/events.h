// Named messages between parts that do not know each other. Delivery is at once. A listener added while an
// event is delivered does not get that event; one that was removed before its turn is skipped; one that fails
// stops nobody.
#pragma once
#include <any>
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/owner.h"

namespace engine {

struct Event {
  std::string name;
  std::any data;
  Watched* target = nullptr;  // the object that carries the dispatcher

  template <class T>
  const T* get() const {  // none when it carries something else
    return std::any_cast<T>(&data);
  }
};

using Listener = std::function<void(const Event&)>;

// Any object can carry one, and is the target of what is sent; names are compared without regard to case.
class Dispatcher {
 public:
  using Handle = uint64_t;
  explicit Dispatcher(Watched* carrier = nullptr) : carrier_(carrier) {}
  Dispatcher(const Dispatcher&) = delete;
  Dispatcher& operator=(const Dispatcher&) = delete;
  ~Dispatcher() { removeAll(); }
  Handle add(std::string_view name, Listener f, Owner owner = kForever);
  void remove(Handle handle);
  void removeAll();
  void send(Event event);
  void send(std::string_view name, std::any data = {}) {
    send(Event{std::string(name), std::move(data), nullptr});
  }

 private:
  struct Entry {
    Handle handle;
    std::string name;
    Owner owner;
    Listener f;
    bool removed = false;
  };
  Watched* carrier_;
  std::vector<std::shared_ptr<Entry>> entries_;
  Handle last_ = 0;
};

class Node;

// The game's custom events: exact names; Node::listen binds one to a node.
class EventBus {
 public:
  using Handle = uint64_t;
  Handle listen(std::string_view name, Owner owner, Listener f);
  void remove(Handle handle);
  void send(std::string_view name, std::any data = {});

 private:
  friend class Node;
  struct Entry {
    Handle handle;
    Owner owner;
    Node* node;  // heard only while it is in the running scene
    Listener f;
    bool removed = false;
  };
  using List = std::vector<std::shared_ptr<Entry>>;
  Handle listenNode(std::string_view name, Node& node, Listener f);
  Handle add(std::string_view name, Owner owner, Node* node, Listener f);
  std::map<std::string, List, std::less<>> lists_;
  Handle last_ = 0;
};
EventBus& events();

}  // namespace engine
