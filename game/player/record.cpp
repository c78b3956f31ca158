#include "game/player/record.h"

#include <algorithm>
#include <cmath>

#include "engine/base/utf8.h"
#include "game/player/record_members.h"

namespace game {
namespace {

using engine::Value;

constexpr size_t kLongestText = 256;  // characters
constexpr size_t kMostEntries = 5000;

bool isId(std::string_view text) {
  return text.size() <= 40 && std::all_of(text.begin(), text.end(), [](unsigned char c) {
           return std::isalnum(c) || c == '-' || c == '_';
         });
}

bool isStageKey(std::string_view key) {
  return key.size() == 5 && (key[0] == 'A' || key[0] == 'B') &&
         std::all_of(key.begin() + 1, key.end(), [](unsigned char c) { return std::isdigit(c); });
}

bool numeric(const Value& v) { return v.isNumber() || (v.isText() && !std::isnan(v.number(NAN))); }

// Reads the members of one map. Each `take` leaves the field as it is when the value is of another kind.
class Reader {
 public:
  explicit Reader(const Value& from) : from_(from), known_(from.size(), false) {}

  template <class T>
  void operator()(std::string_view name, T& field, Limits limits = {}) {
    const Value::Map& entries = from_.entries();
    for (size_t i = 0; i < entries.size(); ++i, ++next_) {  // mostly in the order of the members
      if (next_ >= entries.size()) next_ = 0;
      if (entries[next_].first != name) continue;
      known_[next_] = true;
      take(entries[next_++].second, field, limits);
      return;
    }
  }

  Value unknown() const {
    Value rest;
    for (size_t i = 0; i < from_.entries().size(); ++i)
      if (!known_[i]) rest.set(from_.entries()[i].first, from_.entries()[i].second);
    return rest;
  }

  static void take(const Value& v, bool& field, Limits) {
    if (v.isBool() || numeric(v)) field = v.truth();
  }

  template <class N>
  requires std::is_arithmetic_v<N>
  static void take(const Value& v, N& field, Limits limits) {
    if (!numeric(v)) return;
    const double low = std::max(limits.low, double(std::numeric_limits<N>::lowest()));
    const double high = std::min(limits.high, double(std::numeric_limits<N>::max()));
    field = N(std::clamp(v.number(), low, high));
  }

  static void take(const Value& v, std::string& field, Limits) {
    if (v.isText() || v.isNumber())
      field = engine::utf8::part(engine::utf8::valid(v.text()), 0, kLongestText);
  }

  static void take(const Value& v, ItemId& field, Limits) {
    if (std::string text = v.text(); (v.isText() || v.isNumber()) && isId(text))
      field = ItemId(std::move(text));
  }

  template <class T>
  static void take(const Value& v, T& field, Limits) {
    if (!v.isMap()) return;
    Reader reader(v);
    members(reader, field);
    if constexpr (requires { field.unknown; }) field.unknown = reader.unknown();
  }

  template <class T>
  static void take(const Value& v, std::optional<T>& field, Limits limits) {
    if (v.isMap() || v.isList()) take(v, field.emplace(), limits);
  }

  template <class T>
  static void take(const Value& v, std::vector<T>& field, Limits limits) {
    if (!v.isList() && !v.isMap()) return;
    field.clear();
    eachItem(v, [&](const Value& item) { take(item, field.emplace_back(), limits); });
  }

  template <class T, size_t N>
  static void take(const Value& v, std::array<T, N>& field, Limits limits) {
    size_t i = 0;
    eachItem(v, [&](const Value& item) {
      if (i < N) take(item, field[i++], limits);
    });
  }

  template <class K, class T, class... More>
  static void take(const Value& v, std::map<K, T, More...>& field, Limits limits) {
    if (!v.isMap()) return;
    field.clear();
    for (const auto& [key, item] : v.entries()) {
      if (field.size() == kMostEntries) break;
      if (key.size() > kLongestText || (std::is_same_v<K, ItemId> && !isId(key))) continue;
      T value{};
      take(item, value, limits);
      field.insert_or_assign(K(key), std::move(value));
    }
  }

  // Elements of a stage's enemies: one text of digits, or a list.
  static void take(const Value& v, std::vector<uint8_t>& field, Limits) {
    field.clear();
    for (char c : v.isText() ? v.text() : "") field.push_back(uint8_t(std::clamp(c - '0', 1, 3)));
    for (const Value& n : v.items()) field.push_back(uint8_t(std::clamp<int64_t>(n.integer(1), 1, 3)));
    if (field.size() > 200) field.resize(200);
  }

  // The rounds of a bracket: lists of fighters, or of pairs of fighters.
  static void take(const Value& v, std::vector<Texts>& field, Limits) {
    static constexpr size_t sizes[] = {8, 4, 2, 1};
    field.clear();
    for (const Value& round : v.items()) {
      Texts fighters;
      for (const Value& entry : round.items()) {
        for (const Value& one : entry.items()) fighters.push_back(one.text());
        if (!entry.isList()) fighters.push_back(entry.text());
      }
      if (field.size() == 4 || fighters.size() != sizes[field.size()]) return field.clear();
      field.push_back(std::move(fighters));
    }
  }

  static void take(const Value& v, StagePart::Stages& field, Limits limits) {
    for (const auto& [key, entry] : v.entries()) {
      std::string* mark = key == "newest"       ? &field.newest
                          : key == "hardnewest" ? &field.hardnewest
                          : key == "current"    ? &field.current
                                                : nullptr;
      if (mark) {
        if (isStageKey(entry.text())) *mark = entry.text();
      } else if (isStageKey(key)) {
        take(entry, field.stages[key], limits);
      } else if ((key.starts_with('A') || key.starts_with('B')) && key.size() <= 3) {
        take(entry, field.chapters[key], limits);
      }
    }
  }

 private:
  // Lists with gaps are stored as maps from "1", "2" ... by some.
  template <class F>
  static void eachItem(const Value& v, F f) {
    size_t n = 0;
    for (const Value& item : v.items())
      if (n++ < kMostEntries) f(item);
    for (const auto& [key, item] : v.entries())
      if (n++ < kMostEntries) f(item);
  }

  const Value& from_;
  std::vector<bool> known_;
  size_t next_ = 0;
};

// Writes the members of one map. Of bag items, of which there are hundreds, only what is set.
class Writer {
 public:
  explicit Writer(bool brief = false) : brief_(brief) {}

  template <class T>
  void operator()(std::string_view name, const T& field, Limits = {}) {
    add(name, put(field));
  }
  template <class T>
  void operator()(std::string_view name, const std::optional<T>& field, Limits = {}) {
    if (field) add(name, put(*field));
  }
  Value finish(const Value& unknown = {}) {
    for (const auto& entry : unknown.entries()) map_.push_back(entry);
    return std::move(map_);
  }

  template <class T>
  static Value put(const T& field) {
    if constexpr (std::is_same_v<T, bool>) {
      return field;
    } else if constexpr (std::is_arithmetic_v<T>) {
      return double(field);
    } else {
      Writer writer(std::is_same_v<T, BagItem>);
      members(writer, field);
      if constexpr (requires { field.unknown; }) return writer.finish(field.unknown);
      return writer.finish();
    }
  }
  static Value put(const std::string& field) { return field; }
  static Value put(const ItemId& field) { return field.text(); }
  static Value put(const std::vector<uint8_t>& field) {
    std::string digits;
    for (uint8_t n : field) digits += char('0' + n);
    return digits;
  }
  template <class T>
  static Value put(const std::vector<T>& field) {
    return list(field);
  }
  template <class T, size_t N>
  static Value put(const std::array<T, N>& field) {
    return list(field);
  }
  template <class K, class T, class... More>
  static Value put(const std::map<K, T, More...>& field) {
    Value::Map map;
    map.reserve(field.size());
    for (const auto& [key, item] : field) map.emplace_back(text(key), put(item));
    return map;
  }
  static Value put(const StagePart::Stages& field) {
    Value::Map map;
    for (const auto& [key, stage] : field.stages) map.emplace_back(key, put(stage));
    for (const auto& [key, chapter] : field.chapters) map.emplace_back(key, put(chapter));
    map.emplace_back("newest", field.newest);
    map.emplace_back("hardnewest", field.hardnewest);
    map.emplace_back("current", field.current);
    return map;
  }

 private:
  static const std::string& text(const std::string& key) { return key; }
  static const std::string& text(const ItemId& key) { return key.text(); }

  template <class List>
  static Value list(const List& field) {
    Value::List list;
    list.reserve(field.size());
    for (const auto& item : field) list.push_back(put(item));
    return list;
  }

  static bool isUnset(const Value& v) {
    return (v.isNumber() && v.number() == 0) || (v.isBool() && !v.truth()) || (v.isList() && v.size() == 0) ||
           (v.isText() && (v.text().empty() || v.text() == "0"));
  }

  void add(std::string_view name, Value v) {
    if (!brief_ || !isUnset(v)) map_.emplace_back(name, std::move(v));
  }

  Value::Map map_;
  bool brief_;
};

// The old form of the hidden weapons: a list whose table also held, by id, their levels.
void splitHiddenWeapons(const Value& stored, SaveRecord& r) {
  if (!stored.isMap()) return;
  r.hiddenWeapons.clear();
  for (const auto& [key, entry] : stored.entries()) {
    if (entry.isMap())
      Reader::take(entry, r.hiddenWeapons.emplace_back(), {});
    else if (numeric(entry))
      r.hiddenWeaponLvs.insert_or_assign(key, entry.integer());
  }
}

}  // namespace

SaveRecord SaveRecord::read(const Value& stored) {
  SaveRecord r;
  Reader reader(stored);
  allMembers(reader, r);
  r.unknown = reader.unknown();

  splitHiddenWeapons(stored["hiddenWeapons"], r);
  const WornPart fresh;
  if (r.curWeapons.kind() != 21) r.curWeapons = fresh.curWeapons;
  if (r.curClothes.kind() != 22) r.curClothes = fresh.curClothes;
  for (ItemId& decoration : r.curDecors)
    if (decoration.kind() != 23) decoration = kNoItem;
  std::erase_if(r.package, [](const auto& entry) { return entry.second.num < 1; });
  return r;
}

Value SaveRecord::write() const {
  Writer writer;
  allMembers(writer, *this);
  return writer.finish(unknown);
}

}  // namespace game
