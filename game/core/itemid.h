// Names one kind of thing that a player can own, as decimal text. The first two digits tell the kind.
// Equipment and souls have three forms: base ("21105", a row of the equipment table), drop ("211050111", what
// rewards name) and full ("211050111-x9Yz1", one piece in one bag). For everything else the three are the
// same.
#pragma once
#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

namespace game {

class ItemId {
 public:
  ItemId() = default;
  ItemId(const char* text) : text_(text) {}
  ItemId(std::string text) : text_(std::move(text)) {}
  explicit ItemId(std::string_view text) : text_(text) {}
  explicit ItemId(int64_t number) : text_(std::to_string(number)) {}

  const std::string& text() const { return text_; }
  bool empty() const { return text_.empty(); }
  int64_t number() const { return digits(text_.size()); }

  int kind() const { return int(digits(2)); }    // 21 weapon, 22 clothes, 23 decoration, 31 gem, 34 soul ...
  int school() const { return int(digits(3)); }  // 211 to 214 of weapons, 341 to 343 of souls

  bool isEquip() const { return text_.starts_with('2'); }
  bool isSoul() const { return kind() == 34; }
  bool isBuff() const { return text_.size() == 4 && text_[0] == '3'; }
  // Each piece is a record of its own in the bag; all others are stacks.
  bool isPiece() const { return (kind() >= 21 && kind() <= 23) || isSoul(); }
  bool isFull() const { return text_.find('-') != std::string::npos; }

  ItemId base() const { return isPiece() ? ItemId(text_.substr(0, 5)) : *this; }
  ItemId drop() const { return isPiece() ? ItemId(text_.substr(0, 9)) : *this; }

  friend bool operator==(const ItemId&, const ItemId&) = default;
  friend auto operator<=>(const ItemId&, const ItemId&) = default;

 private:
  int64_t digits(size_t count) const {  // the number at the front, 0 when there is none
    int64_t n = 0;
    for (size_t i = 0; i < count && i < text_.size() && i < 18 && text_[i] >= '0' && text_[i] <= '9'; ++i)
      n = n * 10 + (text_[i] - '0');
    return n;
  }
  std::string text_;
};

}  // namespace game

template <>
struct std::hash<game::ItemId> {
  size_t operator()(const game::ItemId& id) const { return std::hash<std::string>()(id.text()); }
};
