/*
 * Reads a formula and reckons it in the same pass, without building a tree. Each level of binding
 * calls the next tighter one, from comparison through sum, product, power and place down to
 * single, and they share the reading position at_. Because reading and reckoning are one, the
 * branch of an "if" that isn't taken must still be read: idle_ then makes numbers and names a
 * harmless 1. A formula that calls another one with a text body starts a new Evaluation, which
 * sees the parameters and the other formulas but nothing else of its caller.
 */
#include "tools/content/table/formula.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <stdexcept>

namespace content {

using engine::Value;

namespace {

// The cast matters: isalpha is undefined for negative values, which bytes beyond ASCII can be
// where char is signed.
bool isLetter(char c) { return std::isalpha(uint8_t(c)) || c == '_'; }
bool isWord(char c) { return isLetter(c) || std::isdigit(uint8_t(c)); }

double nice(double n) {
  // The logarithm of 0 is not finite.
  if (n == 0) return 0;
  // For 1234 the unit is 100 and the result 1200. Below 100 the unit stays 1, so 7.6 becomes 8.
  const double unit = std::max(1.0, std::pow(10, std::floor(std::log10(std::abs(n))) - 1));
  return std::round(n / unit) * unit;
}

}  // namespace

// One formula at work. Reads and reckons in one go; `idle` parts are read only, for the branch not taken.
class Evaluation {
 public:
  Evaluation(const Formulas& formulas, std::string_view text, const Formulas::Lookup& lookup, int depth)
      : formulas_(formulas), text_(text), lookup_(lookup), depth_(depth) {
    if (depth > 60) fail("formulas call one another without end");
  }

  Value all() {
    Value v = comparison();
    blanks();
    // Anything left over is an error, so "1 2" doesn't quietly become 1.
    if (at_ != text_.size()) fail("what does \"" + std::string(text_.substr(at_)) + "\" mean");
    return v;
  }

 private:
  [[noreturn]] void fail(const std::string& what) const {
    throw std::runtime_error(what + " in \"" + std::string(text_) + "\"");
  }
  void blanks() {
    while (at_ < text_.size() && text_[at_] == ' ') at_++;
  }
  // Moves on only when the sign is there, but skips the blanks before it either way; callers that
  // look at the text afterwards rely on that.
  bool sign(std::string_view s) {
    blanks();
    if (!text_.substr(at_).starts_with(s)) return false;
    at_ += s.size();
    return true;
  }
  void need(std::string_view s) {
    if (!sign(s)) fail("\"" + std::string(s) + "\" is missing");
  }
  double number(const Value& v) const {
    if (idle_) return 1;
    const double n = v.number(NAN);
    if (std::isnan(n)) fail("a number is missing");
    return n;
  }

  Value comparison() {
    Value left = sum();
    // The longer signs come first; otherwise "<" would match the start of "<=" and leave "="
    // behind. One comparison is read at most, so "1 < 2 < 3" is refused.
    for (std::string_view op : {"==", "!=", "<=", ">=", "<", ">"}) {
      if (!sign(op)) continue;
      const Value right = sum();
      // Equality compares texts, so it works on names as well; the other comparisons need numbers.
      if (op == "==") return left.text() == right.text() ? 1 : 0;
      if (op == "!=") return left.text() != right.text() ? 1 : 0;
      const double a = number(left), b = number(right);
      return (op == "<=" ? a <= b : op == ">=" ? a >= b : op == "<" ? a < b : a > b) ? 1 : 0;
    }
    return left;
  }
  Value sum() {
    Value v = product();
    while (true) {
      if (sign("+"))
        v = number(v) + number(product());
      else if (sign("-"))
        v = number(v) - number(product());
      else
        return v;
    }
  }
  Value product() {
    Value v = power();
    while (true) {
      if (sign("*")) {
        v = number(v) * number(power());
      } else if (sign("/") || sign("%")) {
        // sign has just moved past the operator, so it is the character before at_.
        const bool rest = text_[at_ - 1] == '%';
        const double a = number(v), b = number(power());
        if (b == 0) fail("a division by 0");
        // The rest takes the sign of the divisor: -1 % 3 is -1 - 3 * -1 = 2.
        v = rest ? a - b * std::floor(a / b) : a / b;
      } else {
        return v;
      }
    }
  }
  Value power() {
    // The minus is applied after the power, so -2 ^ 2 is -4.
    if (sign("-")) return -number(power());
    Value v = place();
    // Calling power again for the exponent groups from the right: 2 ^ 3 ^ 2 is 2 ^ 9 = 512. It
    // also lets 2 ^ -1 through.
    return sign("^") ? Value(std::pow(number(v), number(power()))) : v;
  }
  Value place() {
    Value v = single();
    while (sign("[")) {
      const double n = std::round(number(comparison()));
      need("]");
      // An idle value is no list, so its places can't be checked.
      if (idle_) continue;
      // Places count from 1: [5, 7, 9][2] is 7.
      if (n < 1 || n > double(v.size())) fail("there is no place " + engine::numberText(n) + " in the list");
      v = Value(v.at(size_t(n) - 1));
    }
    return v;
  }
  Value single() {
    blanks();
    if (at_ == text_.size()) fail("something is missing");
    const char c = text_[at_];
    if (std::isdigit(uint8_t(c)) || c == '.') {
      double n = 0;
      // from_chars ignores the locale, so the decimal sign is a point everywhere.
      const auto [end, error] = std::from_chars(text_.data() + at_, text_.data() + text_.size(), n);
      if (error != std::errc()) fail("a number is missing");
      at_ = size_t(end - text_.data());
      return n;
    }
    if (sign("(")) {
      Value v = comparison();
      need(")");
      return v;
    }
    if (sign("'")) {
      const size_t end = text_.find('\'', at_);
      if (end == text_.npos) fail("a text without an end");
      const std::string_view s = text_.substr(at_, end - at_);
      at_ = end + 1;
      return s;
    }
    if (sign("[")) {
      Value list = Value::list();
      while (!sign("]")) {
        list.push(comparison());
        // A comma may also stand before the closing bracket: [1, 2,] has two items.
        if (!sign(",") && !text_.substr(at_).starts_with("]")) fail("\"]\" is missing");
      }
      return list;
    }
    const std::string name = word();
    if (name.empty()) fail("what does \"" + std::string(text_.substr(at_)) + "\" mean");
    return sign("(") ? call(name) : named(name, {});
  }
  std::string word() {
    blanks();
    const size_t from = at_;
    if (at_ < text_.size() && isLetter(text_[at_]))
      while (at_ < text_.size() && isWord(text_[at_])) at_++;
    return std::string(text_.substr(from, at_ - from));
  }

  // Without arguments a name is sought among the variables of "each", the innermost first, then
  // through the lookup, and last among the formulas. With arguments only a formula can be meant.
  Value named(const std::string& name, std::vector<Value> arguments) {
    if (idle_) return 1;
    if (arguments.empty()) {
      for (auto local = locals_.rbegin(); local != locals_.rend(); ++local)
        if (local->first == name) return local->second;
      if (const Value* v = lookup_(name)) return *v;
    }
    const auto found = formulas_.functions_.find(name);
    if (found == formulas_.functions_.end()) fail("nobody knows \"" + name + "\"");
    const auto& [parameters, body] = found->second;
    if (parameters.size() != arguments.size())
      fail("\"" + name + "\" takes " + std::to_string(parameters.size()) + " values");
    // A number or list in the source is the answer as it stands.
    if (!body.isText()) return body;
    // The answers point into arguments, which live until the inner Evaluation is done.
    const Formulas::Lookup inner = [&](const std::string& asked) -> const Value* {
      const auto p = std::ranges::find(parameters, asked);
      return p == parameters.end() ? nullptr : &arguments[size_t(p - parameters.begin())];
    };
    return Evaluation(formulas_, body.text(), inner, depth_ + 1).all();
  }

  Value call(const std::string& name) {
    // These two read their own arguments, because one must leave a branch idle and the other reads
    // its last argument repeatedly.
    if (name == "if") return choice();
    if (name == "each") return each();
    std::vector<Value> given;
    while (!sign(")")) {
      given.push_back(comparison());
      if (!sign(",") && !text_.substr(at_).starts_with(")")) fail("\")\" is missing");
    }
    if (idle_) return 1;
    const auto only = [&](size_t count) {
      if (given.size() != count) fail("\"" + name + "\" takes " + std::to_string(count) + " values");
      return number(given[0]);
    };
    if (name == "floor") return std::floor(only(1));
    if (name == "ceil") return std::ceil(only(1));
    if (name == "nice") return nice(only(1));
    if (name == "round") {
      if (given.size() == 1) return std::round(number(given[0]));
      // The count is checked before the second value is touched. round(12.345, 1) has the unit 10:
      // 123.45 becomes 123, then 12.3.
      const double unit = (only(2), std::pow(10, number(given[1])));
      return std::round(number(given[0]) * unit) / unit;
    }
    if (name == "digit") {
      only(2);
      const std::string digits = given[0].text();
      const size_t n = size_t(number(given[1]));
      if (n < 1 || n > digits.size()) fail("there is no digit " + given[1].text() + " in " + digits);
      return digits[n - 1] - '0';
    }
    if (name == "count" && given.size() == 1) return double(given[0].size());
    if (name == "join") {
      Value all = Value::list();
      for (const Value& list : given)
        for (const Value& item : list.items()) all.push(item);
      return all;
    }
    if (name == "pick" && given.size() == 2) {
      Value all = Value::list();
      for (const Value& item : given[0].items())
        if (item.at(0).text() == given[1].text()) all.push(item);
      return all;
    }
    if (name == "split" && given.size() == 2) {
      const std::string text = given[0].text(), mark = given[1].text();
      // An empty mark would be found at the same position forever.
      if (mark.empty()) fail("\"split\" needs a mark");
      Value all = Value::list();
      size_t at = 0;
      // "a,,b" split at "," gives "a", an empty text and "b"; a text without the mark is one part.
      for (size_t end; (end = text.find(mark, at)) != text.npos; at = end + mark.size())
        all.push(text.substr(at, end - at));
      all.push(text.substr(at));
      return all;
    }
    if (name == "pairs") {
      std::string all;
      for (size_t i = 0; i < given.size(); i++)
        all += (i ? "#" : "") + std::to_string(i + 1) + "*" + given[i].text();
      return all;
    }
    if (name == "min" || name == "max") {
      double best = number(given.empty() ? Value() : given[0]);
      for (const Value& v : given)
        best = name == "min" ? std::min(best, number(v)) : std::max(best, number(v));
      return best;
    }
    // Not built in, so it must be a formula of the source. count, pick and split also get here
    // when the number of values differs from theirs.
    return named(name, std::move(given));
  }
  Value choice() {
    const bool yes = number(comparison()) != 0;
    need(",");
    // if(0, 1 / 0, 5) gives 5: the division is read with 1 for its numbers and can't fail. This
    // also lets a formula that calls itself come to an end.
    Value first = branch(yes);
    need(",");
    Value second = branch(!yes);
    need(")");
    return yes ? first : second;
  }
  Value branch(bool taken) {
    const bool before = idle_;
    // Inside an idle part, the taken branch stays idle too.
    idle_ = idle_ || !taken;
    Value v = comparison();
    idle_ = before;
    return v;
  }
  Value each() {
    const std::string name = word();
    need(",");
    const double from = number(comparison());
    need(",");
    const double to = number(comparison());
    need(",");
    const size_t start = at_;
    Value list = Value::list();
    locals_.emplace_back(name, from);
    // The expression is read anew for each number: each(i, 1, 3, i * i) gives 1, 4, 9. It runs at
    // least once even when the range is empty, because only reading it brings at_ to the closing
    // bracket; that value is dropped.
    for (double n = from; n <= to || n == from; n++) {
      at_ = start;
      locals_.back().second = n;
      Value v = comparison();
      if (n <= to) list.push(std::move(v));
    }
    locals_.pop_back();
    need(")");
    return list;
  }

  const Formulas& formulas_;
  std::string_view text_;
  // Kept by reference, so the lookup must live as long as the evaluation.
  const Formulas::Lookup& lookup_;
  int depth_;
  size_t at_ = 0;
  bool idle_ = false;
  std::vector<std::pair<std::string, Value>> locals_;
};

Formulas::Formulas(const Value& source) {
  for (const auto& [head, body] : source.entries()) {
    // "f(a, b)" gives the name f and the parameters a and b. Without a bracket, open is npos: the
    // whole text is the name and the loop below doesn't run.
    const size_t open = head.find('(');
    Function& function = functions_[head.substr(0, open)];
    function.body = body;
    for (size_t i = open; i < head.size(); i++) {
      if (!isLetter(head[i])) continue;
      const size_t from = i;
      while (i < head.size() && isWord(head[i])) i++;
      function.parameters.push_back(head.substr(from, i - from));
    }
  }
}

Value Formulas::evaluate(std::string_view formula, const Lookup& lookup) const {
  return Evaluation(*this, formula, lookup, 0).all();
}

}  // namespace content
