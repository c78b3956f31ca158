// Reads one row of a table into a struct: `row.read("price", goods.price)`. A column that is missing, or that
// holds something else than the field can take, leaves the field's default in place.
#pragma once
#include <array>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/base/value.h"
#include "game/core/reward.h"

namespace game {

// A number, or "low#high": any whole number between, both ends included.
struct Range {
  int64_t low = 0, high = 0;
  bool operator==(const Range&) const = default;
};

// A value for each level, counted from 1 as the game's texts do. Outside the list there is nothing: 0 or "".
template <class T>
class ByLevel {
 public:
  ByLevel() = default;
  ByLevel(std::initializer_list<T> values) : values_(values) {}
  const T& at(int64_t level) const {
    static const T none{};
    return level >= 1 && size_t(level) <= values_.size() ? values_[size_t(level - 1)] : none;
  }
  bool empty() const { return values_.empty(); }
  size_t size() const { return values_.size(); }
  auto begin() const { return values_.begin(); }
  auto end() const { return values_.end(); }
  std::vector<T>& values() { return values_; }

 private:
  std::vector<T> values_;
};

// "key*value": the number of a buff, an affix or a parameter, and what it is set to; a bare key means 0.
struct KeyValue {
  int key = 0;
  double value = 0;
};
using KeyValues = std::vector<KeyValue>;

// One reader for each kind of field; false when the value can't be taken.
bool take(const engine::Value&, bool&);
bool take(const engine::Value&, int&);
bool take(const engine::Value&, int64_t&);
bool take(const engine::Value&, double&);
bool take(const engine::Value&, std::string&);
bool take(const engine::Value&, ItemId&);
bool take(const engine::Value&, Range&);
bool take(const engine::Value&, Reward&);
bool take(const engine::Value&, Rewards&);  // a list of {id, num}, or reward text; 0 and "" are nothing
bool take(const engine::Value&, KeyValues&);

template <class T>
bool take(const engine::Value& v, std::optional<T>& field) {
  T value{};
  if (!take(v, value)) return false;
  field = std::move(value);
  return true;
}

// Lists; a single value reads as a list of one, "a#b" as its pieces.
std::vector<engine::Value> listOf(const engine::Value&);

template <class T>
bool take(const engine::Value& v, std::vector<T>& field) {
  field.clear();
  auto add = [&](const engine::Value& item) {
    T value{};
    take(item, value);
    field.push_back(std::move(value));
  };
  if (v.isList())
    for (const engine::Value& item : v.items()) add(item);
  else
    for (const engine::Value& item : listOf(v)) add(item);
  return true;
}

template <class T>
bool take(const engine::Value& v, ByLevel<T>& field) {
  return take(v, field.values());
}

template <class T, size_t N>
bool take(const engine::Value& v, std::array<T, N>& field) {
  std::vector<T> all;
  take(v, all);
  for (size_t i = 0; i < N && i < all.size(); i++) field[i] = std::move(all[i]);
  return true;
}

class Row {
 public:
  Row(std::string_view id, const engine::Value& value) : id_(id), value_(value) {}
  std::string_view id() const { return id_; }
  const engine::Value& value() const { return value_; }

  template <class T>
  const Row& read(std::string_view column, T& field) const {
    const engine::Value* v = find(column);
    if (v && !v->isNone()) take(*v, field);
    return *this;
  }

 private:
  const engine::Value* find(std::string_view column) const;
  std::string_view id_;
  const engine::Value& value_;
  mutable size_t next_ = 0;  // columns mostly stand in the order in which they are asked for
};

// Names of sounds, "a#b" or a list, as their paths.
void readSounds(const Row& row, std::string_view column, std::vector<std::string>& paths);

}  // namespace game
