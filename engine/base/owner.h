// Whatever calls back later has an owner and is dropped when that is gone.
//
// Weak<T> is the only way to keep an object that lives in the tree: ask before use. Owner is what an
// operation with a later answer takes: a node, a token, or nobody (kForever) for what is to outlive every
// screen.
#pragma once
#include <concepts>
#include <cstddef>
#include <functional>
#include <memory>
#include <utility>

namespace engine {

// Base of what can be watched. An object that was removed from the tree is gone at once, though its memory
// lives on to the end of the frame.
class Watched {
 public:
  Watched() = default;
  Watched(const Watched&) = delete;
  Watched& operator=(const Watched&) = delete;
  virtual ~Watched() { forgetWatchers(); }

 protected:
  void forgetWatchers() {  // who comes later watches anew
    if (life_) *life_ = nullptr;
    life_.reset();
  }
  void endWatching() {  // for good: who comes later finds it gone too
    static const auto gone = std::make_shared<Watched*>(nullptr);
    forgetWatchers();
    life_ = gone;
  }

 private:
  template <class T>
  friend class Weak;
  friend class Owner;
  const std::shared_ptr<Watched*>& life() const {
    if (!life_) life_ = std::make_shared<Watched*>(const_cast<Watched*>(this));
    return life_;
  }
  mutable std::shared_ptr<Watched*> life_;
};

template <class T>
class Weak {
 public:
  Weak() = default;
  Weak(std::nullptr_t) {}
  template <std::convertible_to<T*> Pointer>  // T itself may be a plain interface of what is watched
  Weak(Pointer t) : life_(t ? t->Watched::life() : nullptr), object_(t) {}
  Weak(T& t) : Weak(&t) {}

  T* get() const { return life_ && *life_ ? object_ : nullptr; }
  T* operator->() const { return get(); }
  T& operator*() const { return *get(); }
  explicit operator bool() const { return get() != nullptr; }
  void reset() { *this = Weak(); }
  friend bool operator==(const Weak& a, const Weak& b) { return a.get() == b.get(); }

 private:
  std::shared_ptr<Watched*> life_;
  T* object_ = nullptr;
};

// A plain member that makes any object an owner.
class Token : public Watched {
 public:
  void renew() { forgetWatchers(); }  // drops everything that still waits
};

struct Forever {};
inline constexpr Forever kForever;

class Owner {
 public:
  Owner(Forever) : forever_(true) {}
  Owner(const Watched& w) : life_(w.life()) {}
  Owner(const Watched* w) : life_(w ? w->life() : nullptr) {}  // none: gone already
  Owner(std::nullptr_t) = delete;                              // nobody is kForever
  bool alive() const { return forever_ || (life_ && *life_); }

 private:
  bool forever_ = false;
  std::shared_ptr<Watched*> life_;
};

// The same guard round any function: does nothing once the owner is gone.
template <class F>
auto guarded(Owner owner, F f) {
  return [owner = std::move(owner), f = std::move(f)](auto&&... args) mutable {
    if (owner.alive()) f(std::forward<decltype(args)>(args)...);
  };
}

}  // namespace engine
