/*
 * Turns JSON text into engine values and finds the line on which a value stands. Reader takes the
 * parser's events and keeps a stack of open maps and lists; a container joins its parent only when
 * it closes. Values carry no places, so lineOf walks the raw text again with Scanner, one path
 * step at a time. Both ways end in lineAt, which turns an offset into a line. Broken text and
 * doubled keys leave as a thrown Fault, not as a return value.
 */
#include "tools/content/json.h"

#include <algorithm>
#include <nlohmann/json.hpp>
#include <set>

#include "tools/content/fault.h"
#include "tools/content/rule.h"

namespace content {

namespace {

int lineAt(std::string_view text, size_t position) {
  return 1 + int(std::count(text.begin(), text.begin() + long(std::min(position, text.size())), '\n'));
}

// Builds the value and counts lines on the way, so that a fault can say where it is.
class Reader : public nlohmann::json_sax<nlohmann::json> {
 public:
  Reader(const std::string& file, std::string_view text) : file_(file), text_(text) {}
  engine::Value result;

  bool null() override { return put({}); }
  bool boolean(bool b) override { return put(b); }
  // All numbers become doubles, so integers beyond 2^53 may lose their last digits.
  bool number_integer(int64_t n) override { return put(double(n)); }
  bool number_unsigned(uint64_t n) override { return put(double(n)); }
  bool number_float(double n, const std::string&) override { return put(n); }
  bool string(std::string& s) override { return put(std::move(s)); }
  bool binary(binary_t&) override { return false; }
  bool start_object(size_t) override { return open(engine::Value::map()); }
  bool start_array(size_t) override { return open(engine::Value::list()); }
  bool end_object() override { return close(); }
  bool end_array() override { return close(); }
  bool key(std::string& name) override {
    // Keys are collected for each open map, so the same name may stand in different maps. For
    // {"a":{"x":1,"x":2}} the fault's path is a/x; the root has no name and is skipped.
    Open& top = open_.back();
    if (!top.keys.insert(name).second) {
      std::string path;
      for (const Open& o : open_)
        if (!o.name.empty()) path += o.name + "/";
      throw Fault({file_, path + name}, "\"" + name + "\" stands twice");
    }
    name_ = name;
    return true;
  }
  bool parse_error(size_t position, const std::string&, const nlohmann::detail::exception& e) override {
    std::string what = e.what();
    size_t start = what.find("syntax error");
    // Cuts off what the library puts before the message proper.
    if (start != std::string::npos) what = what.substr(start);
    // The position counts the characters read, so the last one read is one before it; the test for
    // 0 keeps the unsigned number from wrapping.
    throw Fault({file_, "", lineAt(text_, position ? position - 1 : 0)}, what);
  }

 private:
  struct Open {
    engine::Value value;
    std::string name;  // in its parent
    std::set<std::string> keys;
  };

  std::string nextName() const {
    if (open_.empty()) return "";
    // In a list the name is the index: the size before the new value is added.
    return open_.back().value.isList() ? std::to_string(open_.back().value.size()) : name_;
  }
  bool open(engine::Value v) {
    open_.push_back({std::move(v), nextName(), {}});
    return true;
  }
  bool close() {
    Open done = std::move(open_.back());
    open_.pop_back();
    // Keys inside the container have overwritten name_. In {"a":{"b":1}} it is "b" when the inner
    // map closes and must be "a" again before put files the map.
    name_ = done.name;
    return put(std::move(done.value));
  }
  bool put(engine::Value v) {
    // With nothing open, the value is the whole document.
    if (open_.empty())
      result = std::move(v);
    else if (open_.back().value.isList())
      open_.back().value.push(std::move(v));
    else
      open_.back().value.mutableEntries().emplace_back(name_, std::move(v));
    return true;
  }

  // A reference and a view: the file name and the text must outlive the reader.
  const std::string& file_;
  std::string_view text_;
  std::vector<Open> open_;
  std::string name_;
};

// Walks a text that is known to be JSON.
struct Scanner {
  std::string_view text;
  size_t at = 0;

  void blanks() {
    while (at < text.size() && std::string_view(" \t\r\n").find(text[at]) != std::string_view::npos) at++;
  }
  // Expects to stand on the opening quote and ends behind the closing one. Escapes stay as
  // written; a backslash takes the next character with it, so \" does not end the string.
  std::string quoted() {
    size_t start = ++at;
    while (at < text.size() && text[at] != '"') at += text[at] == '\\' ? 2 : 1;
    std::string s(text.substr(start, at - start));
    at++;
    return s;
  }
  // A plain value leaves depth at 0 and ends after one round; a container goes on until its own
  // bracket closes, stepping over commas and colons.
  void skip() {  // one value
    int depth = 0;
    do {
      blanks();
      if (at >= text.size()) return;
      char c = text[at];
      if (c == '"') {
        quoted();
      } else if (c == '{' || c == '[') {
        depth++, at++;
      } else if (c == '}' || c == ']') {
        depth--, at++;
      } else if (c == ',' || c == ':') {
        at++;
      } else {
        while (at < text.size() && std::string_view(",]} \t\r\n").find(text[at]) == std::string_view::npos)
          at++;
      }
    } while (depth > 0);
  }
  // List members go by their index: in [10, 20] the name "1" stops at the 20. False means that
  // this is no container or has no such member.
  bool enter(std::string_view name) {  // to the start of the named member
    blanks();
    if (at >= text.size() || (text[at] != '{' && text[at] != '[')) return false;
    bool map = text[at++] == '{';
    for (int n = 0;; n++) {
      blanks();
      if (at >= text.size() || text[at] == '}' || text[at] == ']') return false;
      std::string key = map ? quoted() : std::to_string(n);
      if (map) {
        blanks();
        at++;  // the colon
        blanks();
      }
      if (key == name) return true;
      skip();
      blanks();
      if (at < text.size() && text[at] == ',') at++;
    }
  }
};

}  // namespace

engine::Value readJson(const std::string& file, std::string_view text) {
  Reader reader(file, text);
  nlohmann::json::sax_parse(text, &reader);
  return std::move(reader.result);
}

int lineOf(std::string_view text, std::string_view path) {
  Scanner scanner{text};
  scanner.blanks();
  size_t found = scanner.at;
  // Found moves only after a step succeeds, so a path that breaks off gives the line of the last
  // value reached, and an empty path that of the root.
  while (!path.empty()) {
    size_t slash = path.find('/');
    std::string_view name = path.substr(0, slash);
    path = slash == std::string_view::npos ? "" : path.substr(slash + 1);
    if (!scanner.enter(name)) break;
    found = scanner.at;
  }
  return lineAt(text, found);
}

Value Work::json(const std::string& file) const { return readJson(file, source(file)); }
Value Plan::json(const std::string& file) { return readJson(file, source(file)); }

}  // namespace content
