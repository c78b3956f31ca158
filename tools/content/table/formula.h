// The arithmetic in which the content states its numbers, so that a designer changes one line and not a
// thousand:
//
//   "weapon_attack(grade, level)": "round(30 * 1.35 ^ (grade - 1) * (1 + level / 10))"
//
// + - * / % ^, comparisons, 'texts', [lists], list[place from 1], calls of other formulas, and
//   floor ceil round min max        nice(n): rounded to two digits, as prices are
//   if(condition, then, else)       each(i, from, to, expression): a list
//   join(a, b): one list of two     count(list)
//   pick(list, name): the lists in it that begin with the name
//   split(text, mark): its parts
//   digit(id, n): the n-th          pairs(a, b): the text "1*a#2*b", parameters of a special skill
#pragma once
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/value.h"

namespace content {

class Formulas {
 public:
  using Lookup = std::function<const engine::Value*(const std::string& name)>;

  Formulas() = default;
  explicit Formulas(
      const engine::Value& source);  // a map of name or "name(parameters)" to formula, number or list

  // A std::runtime_error says what is wrong. Names are asked of `lookup` first.
  engine::Value evaluate(std::string_view formula, const Lookup& lookup) const;

 private:
  friend class Evaluation;
  struct Function {
    std::vector<std::string> parameters;
    engine::Value body;  // a text is a formula
  };
  std::map<std::string, Function, std::less<>> functions_;
};

}  // namespace content
