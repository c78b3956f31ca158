// A piece of open data: what JSON can say. Used at the edges (files, web answers, arguments of screens opened
// by name); inside, the game's data is typed. Maps keep the order in which they were written.
#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

namespace engine {

class Value {
 public:
  using List = std::vector<Value>;
  using Entry = std::pair<std::string, Value>;
  using Map = std::vector<Entry>;

  Value() = default;
  Value(bool b) : data_(b) {}
  Value(int n) : data_(double(n)) {}
  Value(int64_t n) : data_(double(n)) {}
  Value(double n) : data_(n) {}
  Value(const char* s) : data_(std::string(s)) {}
  Value(std::string s) : data_(std::move(s)) {}
  Value(std::string_view s) : data_(std::string(s)) {}
  Value(List l) : data_(std::move(l)) {}
  Value(Map m) : data_(std::move(m)) {}
  static Value list() { return Value(List{}); }
  static Value map() { return Value(Map{}); }

  // Bad text gives nothing; it never throws.
  static std::optional<Value> parse(std::string_view json);
  // Whole numbers without a point; two blanks an indent, or one line.
  std::string write(bool pretty = false) const;

  bool isNone() const { return std::holds_alternative<std::monostate>(data_); }
  bool isBool() const { return std::holds_alternative<bool>(data_); }
  bool isNumber() const { return std::holds_alternative<double>(data_); }
  bool isText() const { return std::holds_alternative<std::string>(data_); }
  bool isList() const { return std::holds_alternative<List>(data_); }
  bool isMap() const { return std::holds_alternative<Map>(data_); }

  // Forgiving readers: a number may stand as its text; anything else gives the fallback.
  double number(double fallback = 0) const;
  int64_t integer(int64_t fallback = 0) const;  // rounded towards zero, clamped to the range of the type
  bool truth(bool fallback = false) const;      // true, a number other than 0, "1" and "true"
  std::string text(std::string_view fallback = "") const;  // numbers as text too

  // Empty when it is of another kind.
  const List& items() const;
  const Map& entries() const;
  List& mutableItems();  // becomes a list when it was none
  Map& mutableEntries();

  // A missing key or index gives the empty value.
  const Value& operator[](std::string_view key) const;
  const Value& at(size_t index) const;
  bool has(std::string_view key) const;
  // "asset.91000" walks maps by key and lists by number.
  const Value& path(std::string_view dotted) const;
  size_t size() const;

  Value& set(std::string_view key, Value v);  // replaces or appends; gives the stored value
  void erase(std::string_view key);
  void push(Value v);

  friend bool operator==(const Value& a, const Value& b) { return a.data_ == b.data_; }

 private:
  std::variant<std::monostate, bool, double, std::string, List, Map> data_;
};

// 57, 1.1, 0.3: up to 14 significant digits, whole values without a point.
std::string numberText(double n);

}  // namespace engine
