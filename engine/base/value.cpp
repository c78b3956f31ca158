/*
 * Reads JSON text into a tree of Value, writes it back and gives forgiving access to what the tree
 * holds. For parsing, one Reader moves forward over the text; when one of its steps returns false,
 * that climbs back up and the half-built tree is dropped. A lookup that finds nothing ends at a
 * shared constant empty, so lookups can be chained without checks in between. Changes go through
 * mutableItems() and mutableEntries(), which first turn a value of another kind into an empty list
 * or map.
 */
#include "engine/base/value.h"

#include <charconv>
#include <cmath>
#include <cstdio>
#include <cstdlib>

#include "engine/base/utf8.h"

namespace engine {
namespace {

const Value kNone;
const Value::List kNoItems;
const Value::Map kNoEntries;
// The document itself is depth 0, so a value inside 200 brackets still reads and one inside 201
// fails. The limit keeps deeply nested text from using up the stack.
constexpr int kDeepest = 200;
// Paired by position: index 4 is the letter n in the first and the line break in the second, so
// both must change together.
constexpr std::string_view kEscapes = "\"\\bfnrt/", kEscaped = "\"\\\b\f\n\r\t/";  // after a backslash

// A plain recursive reader: the tables are some megabytes and are read at every start.
class Reader {
 public:
  explicit Reader(std::string_view text) : at_(text.data()), end_(text.data() + text.size()) {}

  std::optional<Value> document() {
    Value v;
    if (!value(v, 0)) return std::nullopt;
    blanks();
    if (at_ != end_) return std::nullopt;
    return v;
  }

 private:
  void blanks() {
    while (at_ != end_ && (*at_ == ' ' || *at_ == '\n' || *at_ == '\r' || *at_ == '\t')) ++at_;
  }
  // Moves on only when the whole word matches; otherwise at_ stays where it was.
  bool word(std::string_view w) {
    if (size_t(end_ - at_) < w.size() || std::string_view(at_, w.size()) != w) return false;
    at_ += w.size();
    return true;
  }
  bool value(Value& out, int depth) {
    blanks();
    if (at_ == end_ || depth > kDeepest) return false;
    switch (*at_) {
      case '{':
        return map(out, depth);
      case '[':
        return list(out, depth);
      case '"': {
        std::string s;
        if (!text(s)) return false;
        out = Value(std::move(s));
        return true;
      }
      case 't':
        out = Value(true);
        return word("true");
      case 'f':
        out = Value(false);
        return word("false");
      case 'n':
        out = Value();
        return word("null");
      default:
        return number(out);
    }
  }
  bool number(Value& out) {
    double n = 0;
    // from_chars also takes inf and nan. This check stops those, but "-inf" gets past it and is
    // caught by isfinite below.
    if (*at_ != '-' && (*at_ < '0' || *at_ > '9')) return false;
    const auto [end, error] = std::from_chars(at_, end_, n);
    if (error == std::errc::invalid_argument || !std::isfinite(n)) return false;
    at_ = end;
    out = Value(n);
    return true;
  }
  bool list(Value& out, int depth) {
    Value::List items;
    ++at_;
    blanks();
    if (at_ != end_ && *at_ == ']') {
      ++at_;
      out = Value(std::move(items));
      return true;
    }
    while (true) {
      // The new slot is filled in place. Nested lists build vectors of their own, so items can't
      // grow and move the slot before value() is back. A comma at the end, as in [1,], fails here
      // because ] starts no value.
      if (!value(items.emplace_back(), depth + 1)) return false;
      blanks();
      if (at_ == end_) return false;
      const char c = *at_++;
      if (c == ']') break;
      if (c != ',') return false;
    }
    out = Value(std::move(items));
    return true;
  }
  bool map(Value& out, int depth) {
    Value::Map entries;
    ++at_;
    blanks();
    if (at_ != end_ && *at_ == '}') {
      ++at_;
      out = Value(std::move(entries));
      return true;
    }
    while (true) {
      blanks();
      // A repeated key is kept as a second entry; lookups by key find the first.
      auto& entry = entries.emplace_back();
      if (at_ == end_ || *at_ != '"' || !text(entry.first)) return false;
      blanks();
      if (at_ == end_ || *at_++ != ':' || !value(entry.second, depth + 1)) return false;
      blanks();
      if (at_ == end_) return false;
      const char c = *at_++;
      if (c == '}') break;
      if (c != ',') return false;
    }
    out = Value(std::move(entries));
    return true;
  }
  bool hex4(unsigned& out) {
    if (end_ - at_ < 4) return false;
    const auto [end, error] = std::from_chars(at_, at_ + 4, out, 16);
    // from_chars stops at a character that is no hex digit, so "12g4" ends after two and is
    // refused.
    if (error != std::errc() || end != at_ + 4) return false;
    at_ = end;
    return true;
  }
  bool text(std::string& out) {
    ++at_;
    while (true) {
      const char* from = at_;
      while (at_ != end_ && *at_ != '"' && *at_ != '\\') ++at_;
      if (at_ == end_) return false;
      out.append(from, at_);
      if (*at_++ == '"') return true;
      if (at_ == end_) return false;
      const char letter = *at_++;
      if (letter == 'u') {
        unsigned unit = 0, low = 0;
        if (!hex4(unit)) return false;
        if (unit >= 0xD800 && unit < 0xDC00) {
          if (!word("\\u") || !hex4(low) || low < 0xDC00 || low > 0xDFFF) return false;
          unit = 0x10000 + ((unit - 0xD800) << 10) + (low - 0xDC00);
        }
        out += utf8::encode(unit);
      } else if (const size_t at = kEscapes.find(letter); at != kEscapes.npos) {
        out += kEscaped[at];
      } else {
        return false;
      }
    }
  }

  const char* at_;
  const char* end_;
};

void writeText(std::string& out, std::string_view s) {
  out += '"';
  for (const char c : s) {
    const size_t at = kEscaped.find(c);
    // An escaped slash can be read, but slashes are written plain.
    if (at != kEscaped.npos && c != '/') {
      out += '\\', out += kEscapes[at];
    } else if (uint8_t(c) < 0x20) {
      // Six characters and the closing zero fit. The cast to uint8_t in the condition matters
      // where char is signed: the bytes of a UTF-8 character would be negative there and be
      // escaped one by one.
      char code[8];
      std::snprintf(code, sizeof code, "\\u%04x", unsigned(uint8_t(c)));
      out += code;
    } else {
      out += c;
    }
  }
  out += '"';
}

void writeValue(std::string& out, const Value& v, bool pretty, int depth) {
  const auto line = [&](int d) {
    if (pretty) out.append("\n").append(size_t(d) * 2, ' ');
  };
  if (v.isMap()) {
    out += '{';
    bool first = true;
    for (const auto& [key, item] : v.entries()) {
      if (!std::exchange(first, false)) out += ',';
      line(depth + 1);
      writeText(out, key);
      out += pretty ? ": " : ":";
      writeValue(out, item, pretty, depth + 1);
    }
    // Only after at least one entry, so an empty map stays {} in the pretty form too.
    if (!first) line(depth);
    out += '}';
  } else if (v.isList()) {
    out += '[';
    bool first = true;
    for (const auto& item : v.items()) {
      if (!std::exchange(first, false)) out += ',';
      line(depth + 1);
      writeValue(out, item, pretty, depth + 1);
    }
    if (!first) line(depth);
    out += ']';
  } else if (v.isText()) {
    writeText(out, v.text());
  } else if (v.isNumber()) {
    // The shortest text that reads back as the same number.
    char digits[32];
    // A stored infinity or NaN comes back as the fallback 0, since JSON has no way to write it.
    const double n = v.number();
    // Whole numbers go through int64_t because the shortest text of a double may be an exponent:
    // 100000 would become 1e+05. Below 1e15 the cast is exact.
    const auto end = std::abs(n) < 1e15 && n == std::trunc(n)
                         ? std::to_chars(digits, digits + sizeof digits, int64_t(n)).ptr
                         : std::to_chars(digits, digits + sizeof digits, n).ptr;
    out.append(digits, end);
  } else {
    out += v.isBool() ? (v.truth() ? "true" : "false") : "null";
  }
}

// Apart from blanks around it the whole text must be a number: " +5 " gives 5, "5px" nothing. The
// plus is removed because from_chars doesn't take one.
std::optional<double> numberIn(std::string_view s) {
  while (!s.empty() && (s.front() == ' ' || s.front() == '\t')) s.remove_prefix(1);
  while (!s.empty() && (s.back() == ' ' || s.back() == '\t')) s.remove_suffix(1);
  if (s.size() > 1 && s.front() == '+') s.remove_prefix(1);
  double n = 0;
  const auto [end, error] = std::from_chars(s.data(), s.data() + s.size(), n);
  if (s.empty() || error != std::errc() || end != s.data() + s.size() || !std::isfinite(n))
    return std::nullopt;
  return n;
}

}  // namespace

std::optional<Value> Value::parse(std::string_view json) {
  // A byte order mark is skipped here, as blanks() doesn't know it.
  if (json.substr(0, 3) == "\xEF\xBB\xBF") json.remove_prefix(3);
  return Reader(json).document();
}

std::string Value::write(bool pretty) const {
  std::string out;
  writeValue(out, *this, pretty, 0);
  return out;
}

double Value::number(double fallback) const {
  if (const auto* n = std::get_if<double>(&data_)) return std::isfinite(*n) ? *n : fallback;
  if (const auto* s = std::get_if<std::string>(&data_)) return numberIn(*s).value_or(fallback);
  return fallback;
}

int64_t Value::integer(int64_t fallback) const {
  // number() filters out stored NaNs, so a NaN here can only be the fallback and means that there
  // was no number.
  const double n = number(std::nan(""));
  if (std::isnan(n)) return fallback;
  // A little below 2^63, about 9.223e18, because casting a double outside the range of int64_t is
  // undefined.
  constexpr double most = 9.2e18;
  return int64_t(n > most ? most : n < -most ? -most : n);
}

bool Value::truth(bool fallback) const {
  if (const auto* b = std::get_if<bool>(&data_)) return *b;
  if (const auto* n = std::get_if<double>(&data_)) return *n != 0;
  // Other texts are false; they don't give the fallback.
  if (const auto* s = std::get_if<std::string>(&data_)) return *s == "1" || *s == "true";
  return fallback;
}

std::string Value::text(std::string_view fallback) const {
  if (const auto* s = std::get_if<std::string>(&data_)) return *s;
  if (const auto* n = std::get_if<double>(&data_)) return numberText(*n);
  return std::string(fallback);
}

const Value::List& Value::items() const {
  const auto* l = std::get_if<List>(&data_);
  return l ? *l : kNoItems;
}

const Value::Map& Value::entries() const {
  const auto* m = std::get_if<Map>(&data_);
  return m ? *m : kNoEntries;
}

Value::List& Value::mutableItems() {
  // Whatever else the value held is lost here.
  if (!isList()) data_ = List{};
  return std::get<List>(data_);
}

Value::Map& Value::mutableEntries() {
  if (!isMap()) data_ = Map{};
  return std::get<Map>(data_);
}

// The reference points into this map or to kNone, so one into the map must not be kept across
// changes to it.
const Value& Value::operator[](std::string_view key) const {
  for (const auto& [name, value] : entries())
    if (name == key) return value;
  return kNone;
}

const Value& Value::at(size_t index) const {
  const auto& l = items();
  return index < l.size() ? l[index] : kNone;
}

bool Value::has(std::string_view key) const {
  for (const auto& entry : entries())
    if (entry.first == key) return true;
  return false;
}

const Value& Value::path(std::string_view dotted) const {
  const Value* v = this;
  while (!dotted.empty()) {
    const size_t dot = dotted.find('.');
    const std::string_view step = dotted.substr(0, dot);
    // For "asset.91000" the rest is "91000" after the first step and empty after the second, which
    // ends the loop.
    dotted = dot == std::string_view::npos ? std::string_view() : dotted.substr(dot + 1);
    if (v->isList()) {
      const auto index = numberIn(step);
      // kNone is neither list nor map, so once a step finds nothing the remaining steps stay at
      // kNone.
      v = index && *index >= 0 ? &v->at(size_t(*index)) : &kNone;
    } else {
      v = &(*v)[step];
    }
  }
  return *v;
}

// Kinds other than list and map count 0, because entries() is empty for them.
size_t Value::size() const { return isList() ? items().size() : entries().size(); }

Value& Value::set(std::string_view key, Value v) {
  auto& map = mutableEntries();
  // Replacing keeps the entry's place in the order. The returned reference may dangle once another
  // key is appended.
  for (auto& [name, value] : map)
    if (name == key) return value = std::move(v);
  return map.emplace_back(std::string(key), std::move(v)).second;
}

void Value::erase(std::string_view key) {
  // Checked first, because mutableEntries() would turn another kind into an empty map.
  if (isMap()) std::erase_if(mutableEntries(), [&](const Entry& e) { return e.first == key; });
}

void Value::push(Value v) { mutableItems().push_back(std::move(v)); }

std::string numberText(double n) {
  char text[40];
  // Fourteen digits round 0.1 + 0.2 to 0.3. Minus zero is replaced so that no "-0" appears. From
  // 1e14 on the text is an exponent, unlike in write().
  std::snprintf(text, sizeof text, "%.14g", n == 0 ? 0.0 : n);
  return text;
}

}  // namespace engine
