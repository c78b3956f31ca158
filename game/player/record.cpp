/*
 * Turns stored values into a SaveRecord and back, walking the same lists of members both ways.
 * Reading runs allMembers with a Reader over the outer map, and a field whose type has members of
 * its own gets a nested Reader for the map within. The Readers of one reading share a Trail, which
 * holds the way to the present place and gathers what no list asked for; so keepUnknown has to
 * come after the members. Writing builds a new value with a Writer and only then puts the unknown
 * members back where they were found.
 */
#include "game/player/record.h"

#include <algorithm>
#include <cmath>

#include "engine/base/utf8.h"
#include "game/player/record_members.h"

namespace game {
namespace {

using engine::Value;

constexpr size_t kLongestText = 256;  // characters
// Also bounds memory: a number list grows to the place that its key names, so a lone key
// "4000000000" must not get through eachItem.
constexpr size_t kMostEntries = 5000;

// An empty text passes. The characters are taken as unsigned because std::isalnum is undefined for
// negative values.
bool isId(std::string_view text) {
  return text.size() <= 40 && std::all_of(text.begin(), text.end(), [](unsigned char c) {
           return std::isalnum(c) || c == '-' || c == '_';
         });
}

// "A0203" names a stage with four digits, "A2" and "B10" a chapter.
bool isStageKey(std::string_view key, size_t digits) {
  // The size is compared first, so key[0] exists when it is looked at.
  return key.size() == digits + 1 && (key[0] == 'A' || key[0] == 'B') &&
         std::all_of(key.begin() + 1, key.end(), [](unsigned char c) { return std::isdigit(c); });
}

// A text counts as a number unless number() hands back the NAN given to it: "12" does, "abc" does
// not.
bool numeric(const Value& v) { return v.isNumber() || (v.isText() && !std::isnan(v.number(NAN))); }

class Reader;
// True as soon as record_members.h has a list for the type. This picks the overload of `take` that
// opens a nested Reader, and tells vectors whether their items should be maps.
template <class T>
concept HasMembers = requires(Reader& reader, T& part) {
  members(reader, part);
};

// Lists with gaps are stored as maps from "1", "2" ... by some, in any order. Gives the place, from 0, and
// what stands there.
template <class F>
void eachItem(const Value& v, F f) {
  for (size_t i = 0; i < std::min(v.items().size(), kMostEntries); ++i) f(i, v.items()[i]);
  // Sorted by number, because as texts "10" would come before "2". Of two keys with the same
  // number, such as "1" and "01", the first stays. The rising order is what lets `take` for number
  // lists write to the back of the list.
  std::map<int64_t, const Value*> byKey;
  for (const auto& [key, item] : v.entries()) byKey.emplace(Value(key).integer(), &item);
  for (const auto& [key, item] : byKey)
    if (key >= 1 && size_t(key) <= kMostEntries) f(size_t(key - 1), *item);
}

// By what an item of a list is found again, though others come and go before it.
std::string nameOf(const Value& item, size_t place) { return item["id"].text(std::to_string(place)); }

// The way to what is being read, and what was met that this version does not know.
struct Trail {
  // Views only: a name must outlive the takeAt that pushed it. That is why keep() copies the way
  // into strings of its own.
  std::vector<std::string_view> way;
  std::vector<SaveRecord::Unknown> unknown;

  void keep(const std::string& name, const Value& value) {
    Texts whole(way.begin(), way.end());
    whole.push_back(name);
    unknown.push_back({std::move(whole), value});
  }
};

// Reads the members of one map. Each `take` leaves the field as it is when the value is of another kind.
class Reader {
 public:
  Reader(const Value& from, Trail& trail) : from_(from), trail_(trail), known_(from.size(), false) {}

  template <class T>
  void operator()(std::string_view name, T& field, Limits limits = {}) {
    const Value::Map& entries = from_.entries();
    // The search starts behind the last hit and wraps round, so members stored in the order of the
    // list are found at the first look, and others after at most one full turn.
    for (size_t i = 0; i < entries.size(); ++i, ++next_) {  // mostly in the order of the members
      if (next_ >= entries.size()) next_ = 0;
      if (entries[next_].first != name) continue;
      // Set even if `take` then refuses the value. A known name with a value of the wrong kind is
      // thus not kept as unknown, and the next write replaces it with the field's own value.
      known_[next_] = true;
      takeAt(name, entries[next_++].second, field, limits);
      return;
    }
  }

  void keepUnknown() {
    for (size_t i = 0; i < from_.entries().size(); ++i)
      if (!known_[i]) trail_.keep(from_.entries()[i].first, from_.entries()[i].second);
  }

 private:
  template <class T>
  void takeAt(std::string_view name, const Value& v, T& field, Limits limits) {
    trail_.way.push_back(name);
    take(v, field, limits);
    trail_.way.pop_back();
  }

  void take(const Value& v, bool& field, Limits) {
    if (v.isBool() || numeric(v)) field = v.truth();
  }

  template <class N>
  requires std::is_arithmetic_v<N>
  void take(const Value& v, N& field, Limits limits) {
    if (!numeric(v) && !v.isBool()) return;
    // The narrower of the member's range and the field's type wins, so the cast cannot overflow.
    // Without limits, 3000000000 for an int becomes 2147483647; with {0, 1000}, 5000 becomes 1000.
    const double low = std::max(limits.low, double(std::numeric_limits<N>::lowest()));
    const double high = std::min(limits.high, double(std::numeric_limits<N>::max()));
    field = N(std::clamp(v.isBool() ? double(v.truth()) : v.number(), low, high));
  }

  void take(const Value& v, std::string& field, Limits) {
    // Invalid UTF-8 is dealt with before the cut, which counts characters and not bytes.
    if (v.isText() || v.isNumber())
      field = engine::utf8::part(engine::utf8::valid(v.text()), 0, kLongestText);
  }

  void take(const Value& v, ItemId& field, Limits) {
    if (std::string text = v.text(); (v.isText() || v.isNumber()) && isId(text))
      field = ItemId(std::move(text));
  }

  template <HasMembers T>
  void take(const Value& v, T& field, Limits) {
    if (!v.isMap()) return;
    // Shares the Trail, whose way already ends with this map's name, so unknown members inside get
    // their full way.
    Reader reader(v, trail_);
    members(reader, field);
    reader.keepUnknown();
  }

  template <class T>
  void take(const Value& v, std::optional<T>& field, Limits limits) {
    // Anything but a map or a list leaves the field without a value. An empty map does give it
    // one, and Writer stores that again, so "empty" and "not there" stay apart.
    if (v.isMap() || v.isList()) take(v, field.emplace(T{}), limits);
  }

  template <class T>
  void take(const Value& v, std::vector<T>& field, Limits limits) {
    if (!v.isList() && !v.isMap()) return;
    field.clear();
    eachItem(v, [&](size_t place, const Value& item) {
      if constexpr (std::is_arithmetic_v<T>) {  // a number means what its place says
        // Gaps are filled with the value nearest to 0 that the limits allow. With {1, 3}, the map
        // "1": 3, "3": 2 becomes 3, 1, 2. The new place is the last one, hence back() below.
        field.resize(place + 1, T(std::clamp(0.0, limits.low, limits.high)));
        take(item, field.back(), limits);
      } else if (item.isMap() == HasMembers<T>) {
        // Here gaps close up, so the name comes from the place in the field and not from the
        // stored one. If a number stands before a map without id, the number is dropped and the
        // map is called "0", which is where putBack finds it in the written list.
        const std::string name = HasMembers<T> ? nameOf(item, field.size()) : "";  // before it is in the list
        takeAt(name, item, field.emplace_back(), limits);
      }
    });
  }

  template <class T, size_t N>
  void take(const Value& v, std::array<T, N>& field, Limits limits) {
    // The array is not cleared: places that are not stored keep their defaults, and items beyond
    // the last place are dropped.
    eachItem(v, [&](size_t place, const Value& item) {
      if (place < N) takeAt(nameOf(item, place), item, field[place], limits);
    });
  }

  template <class K, class T, class... More>
  void take(const Value& v, std::map<K, T, More...>& field, Limits limits) {
    if (!v.isMap()) return;
    field.clear();
    for (const auto& [key, item] : v.entries()) {
      if (field.size() == kMostEntries) break;
      // Entries passed over here are not kept as unknown either, so they are gone with the next
      // write.
      if (key.size() > kLongestText || (std::is_same_v<K, ItemId> && !isId(key))) continue;
      T value{};
      takeAt(key, item, value, limits);
      field.insert_or_assign(K(key), std::move(value));
    }
  }

  // Elements of a stage's enemies: a list, or one text of digits.
  void take(const Value& v, std::vector<uint8_t>& field, Limits limits) {
    // The template argument is needed: a plain call would choose this same function again and
    // never end.
    if (!v.isText()) return take<uint8_t>(v, field, limits);
    field.clear();
    // Each digit goes through the limits: with {1, 3}, "132" gives 1, 3, 2 and a "0" gives 1.
    // Writer stores the result as a list of numbers.
    for (char c : v.text().substr(0, kMostEntries)) take(Value(c - '0'), field.emplace_back(), limits);
  }

  // The rounds of a bracket: lists of pairs of fighters, or of fighters.
  void take(const Value& v, std::vector<Texts>& field, Limits) {
    // Fighters in each round once pairs are laid flat: four pairs make the 8 of the first round.
    static constexpr size_t sizes[] = {8, 4, 2, 1};
    bool good = true;
    field.clear();
    eachItem(v, [&](size_t, const Value& round) {
      Texts& fighters = field.emplace_back();
      eachItem(round, [&](size_t, const Value& entry) {
        if (entry.isText() || entry.isNumber()) fighters.push_back(entry.text());
        eachItem(entry, [&](size_t, const Value& one) { fighters.push_back(one.text()); });
      });
      // The count of rounds is tested before it is used as an index into sizes. Fewer than four
      // rounds are fine, as in a bracket still being fought.
      good = good && field.size() <= 4 && fighters.size() == sizes[field.size() - 1];
    });
    // One round of the wrong size discards the whole bracket, so whoever reads it can rely on 8,
    // 4, 2, 1.
    if (!good) field.clear();
  }

  void take(const Value& v, StagePart::Stages& field, Limits limits) {
    for (const auto& [key, entry] : v.entries()) {
      std::string* mark = key == "newest"       ? &field.newest
                          : key == "hardnewest" ? &field.hardnewest
                          : key == "current"    ? &field.current
                                                : nullptr;
      if (mark) {
        // A mark that is no stage key is dropped and the default stays, such as "A0101" for
        // newest.
        if (isStageKey(entry.text(), 4)) *mark = entry.text();
      } else if (isStageKey(key, 4)) {
        takeAt(key, entry, field.stages[key], limits);
      } else if (isStageKey(key, 1) || isStageKey(key, 2)) {
        takeAt(key, entry, field.chapters[key], limits);
      } else {
        // This map has no Reader of its own, as its keys are data, so unknown entries are kept
        // here by hand. The way already ends with the map's name.
        trail_.keep(key, entry);
      }
    }
  }

  const Value& from_;
  Trail& trail_;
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
    // An optional without a value leaves no entry at all, and reading then leaves it without one.
    if (field) add(name, put(*field));
  }
  Value finish() { return std::move(map_); }

  template <class T>
  static Value put(const T& field) {
    // Tested before the numbers, since bool is arithmetic too and would be stored as 0 or 1.
    if constexpr (std::is_same_v<T, bool>) {
      return field;
    } else if constexpr (std::is_arithmetic_v<T>) {
      return double(field);
    } else {
      Writer writer(std::is_same_v<T, BagItem>);
      members(writer, field);
      return writer.finish();
    }
  }
  static Value put(const std::string& field) { return field; }
  static Value put(const ItemId& field) { return field.text(); }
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
  static Value put(const std::vector<Texts>& rounds) {  // of a bracket, in pairs; the champion stands alone
    Value::List list;
    for (const Texts& fighters : rounds) {
      Value round = Value::list();
      // Neighbours form the pairs, so the order of the fighters carries who meets whom. A lone
      // champion never enters this loop.
      for (size_t i = 0; i + 1 < fighters.size(); i += 2)
        round.push(Value::List{fighters[i], fighters[i + 1]});
      if (fighters.size() == 1) round.push(fighters[0]);
      list.push_back(std::move(round));
    }
    return list;
  }
  static Value put(const StagePart::Stages& field) {
    Value::Map map;
    // Stages, chapters and marks share one map again. Reading tells them apart by their keys
    // alone: five characters, two or three, or one of the three fixed words.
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
    if constexpr (std::is_arithmetic_v<typename List::value_type>)
      return Value::List(field.begin(), field.end());
    Value::List list;
    list.reserve(field.size());
    for (const auto& item : field) list.push_back(put(item));
    return list;
  }

  // What counts as not set, for bag items. Left out, "qhid" comes back from its default as "0" and
  // "exp" as 0.
  static bool isUnset(const Value& v) {
    return (v.isNumber() && v.number() == 0) || (v.isList() && v.size() == 0) ||
           (v.isText() && (v.text().empty() || v.text() == "0"));
  }

  void add(std::string_view name, Value v) {
    if (!brief_ || !isUnset(v)) map_.emplace_back(name, std::move(v));
  }

  Value::Map map_;
  bool brief_;
};

// One step along a way: by key in a map, by nameOf in a list, the same naming that Reader used.
// Null when nothing there has that name.
Value* inside(Value& v, std::string_view name) {
  if (v.isMap())
    for (auto& [key, entry] : v.mutableEntries())
      if (key == name) return &entry;
  if (v.isList())
    for (size_t i = 0; i < v.size(); ++i)
      if (nameOf(v.at(i), i) == name) return &v.mutableItems()[i];
  return nullptr;
}

// Where its place is gone, an unknown member goes too.
void putBack(const SaveRecord::Unknown& unknown, Value& written) {
  Value* at = &written;
  // For {"offer", "info", "12", "seen"} this stops at the entry with id "12", and "seen" is set
  // below. With a single name the loop does not run and the member goes into the outer map. What
  // the record wrote itself is not overwritten.
  for (size_t i = 0; at && i + 1 < unknown.way.size(); ++i) at = inside(*at, unknown.way[i]);
  if (at && at->isMap() && !at->has(unknown.way.back())) at->set(unknown.way.back(), unknown.value);
}

}  // namespace

SaveRecord SaveRecord::read(const Value& stored) {
  SaveRecord r;
  Trail trail;
  Reader reader(stored, trail);
  allMembers(reader, r);
  reader.keepUnknown();
  r.unknown = std::move(trail.unknown);

  // Their levels once stood, by id, in the same table as the hidden weapons themselves.
  for (const auto& [id, level] : stored["hiddenWeapons"].entries())
    if (numeric(level)) r.hiddenWeaponLvs.insert_or_assign(id, level.integer());
  // Only lends its defaults, for ids that are well formed but belong to the wrong kind of item,
  // which the Reader does not check.
  const WornPart fresh;
  if (r.curWeapons.kind() != 21) r.curWeapons = fresh.curWeapons;
  if (r.curClothes.kind() != 22) r.curClothes = fresh.curClothes;
  for (ItemId& decoration : r.curDecors)
    if (decoration.kind() != 23) decoration = kNoItem;
  // A stored count below 0 was raised to 0 on reading, so it goes here too. An item stored without
  // "num" has the default 1 and stays.
  std::erase_if(r.package, [](const auto& entry) { return entry.second.num < 1; });
  return r;
}

Value SaveRecord::write() const {
  Writer writer;
  allMembers(writer, *this);
  Value written = writer.finish();
  // Needs the finished value, as the ways are followed through what was just written.
  for (const Unknown& member : unknown) putBack(member, written);
  return written;
}

}  // namespace game
