// First in, first out.
#pragma once
#include <deque>
#include <optional>

namespace game {

// A queue over a deque whose pop() moves the oldest value out, or returns an empty optional when
// none waits, so callers needn't check size() first.
template <class T>
class Queue {
 public:
  void push(T value) { values_.push_back(std::move(value)); }
  std::optional<T> pop() {
    if (values_.empty()) return std::nullopt;
    T first = std::move(values_.front());
    values_.pop_front();
    return first;
  }
  size_t size() const { return values_.size(); }
  void clear() { values_.clear(); }

 private:
  std::deque<T> values_;
};

}  // namespace game
