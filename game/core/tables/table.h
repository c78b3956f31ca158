// A table of the game's data: typed rows in the order of the file, found by their ids. Rows never change and
// never move, so a reader may keep a pointer to one.
#pragma once
#include <concepts>
#include <cstdint>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "game/core/tables/row.h"

namespace game {

class AnyTable {
 public:
  virtual ~AnyTable() = default;
};

// T has a field `id` for the row's key, and a function `read(const Row&, T&)` beside it.
template <class T>
class Table : public AnyTable {
 public:
  Table() = default;
  explicit Table(const engine::Value& rows) { fill(rows); }
  Table(Table&&) = default;
  Table& operator=(Table&&) = default;
  Table(const Table&) = delete;
  Table& operator=(const Table&) = delete;

  const T* find(std::string_view id) const {
    auto found = places_.find(id);
    return found == places_.end() ? nullptr : &rows_[found->second];
  }
  const T* find(std::integral auto id) const { return find(std::string_view(std::to_string(id))); }
  const T* find(const std::same_as<ItemId> auto& id) const { return find(std::string_view(id.text())); }

  auto begin() const { return rows_.begin(); }
  auto end() const { return rows_.end(); }
  size_t size() const { return rows_.size(); }
  bool empty() const { return rows_.empty(); }

 private:
  void fill(const engine::Value& rows) {
    rows_.reserve(rows.size());
    auto add = [&](std::string id, const engine::Value& value) {
      T& row = rows_.emplace_back();
      row.id = std::move(id);
      read(Row(row.id, value), row);
    };
    for (const auto& [id, value] : rows.entries()) add(id, value);
    for (const engine::Value& value : rows.items()) add(std::to_string(rows_.size() + 1), value);
    places_.reserve(rows_.size());
    for (size_t i = 0; i < rows_.size(); i++) places_.insert_or_assign(rows_[i].id, uint32_t(i));
  }

  std::vector<T> rows_;
  std::unordered_map<std::string_view, uint32_t> places_;
};

template <class T>
bool take(const engine::Value& v, Table<T>& field) {
  field = Table<T>(v);
  return true;
}

}  // namespace game
