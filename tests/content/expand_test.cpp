// Short sources of tables and the rows that they stand for.
#include "tools/content/table/expand.h"

#include <gtest/gtest.h>

#include "tools/content/fault.h"

namespace content {
namespace {

using engine::Value;

// Text that doesn't parse becomes the string "no JSON", so a slip in a source shows up in what the
// test compares.
Value json(std::string_view text) { return Value::parse(text).value_or("no JSON"); }

// Built at the first call and then shared by the tests here. A key with brackets defines a
// function, the others plain values.
const Formulas& formulas() {
  static const Formulas all(json(R"_({
    "base": 30, "names": ["木", "铁", "钢"],
    "attack(grade, level)": "round(base * 1.5 ^ (grade - 1) + level)",
    "loop(n)": "loop(n + 1)"})_"));
  return all;
}

// Gives the result as JSON text, or the message if the formula throws, so that one column of
// expected texts serves for both. The lookup answers nullptr to each name: no formula here can
// lean on the fields of a row.
std::string reckon(std::string_view formula) {
  try {
    return formulas().evaluate(formula, [](const std::string&) { return nullptr; }).write();
  } catch (const std::exception& e) {
    return e.what();
  }
}

// Places in a list count from 1, and "if" must not reckon the branch that it leaves, or 1 / 0
// would fault. attack(3, 4) is 30 * 1.5 ^ 2 + 4 = 71.5, rounded to 72. The endless loop is quoted
// by its inner call, not as it was asked.
TEST(Formulas, Reckon) {
  const struct {
    const char *formula, *result;
  } cases[] = {
      {"1 + 2 * 3 ^ 2 - 4 / 2", "17"},
      {"-(2 - 5) % 2", "1"},
      {"attack(3, 4)", "72"},
      {"names[2]", "\"铁\""},
      {"if(2 > 1, 'yes', 1 / 0)", "\"yes\""},
      {"if(names[1] == '木', min(4, 2, 3), 0)", "2"},
      {"each(i, 1, 3, i * i)", "[1,4,9]"},
      {"each(i, 3, 1, i)", "[]"},
      {"each(i, 1, 2, each(j, i, 2, j))", "[[1,2],[2]]"},
      {"nice(12345) + round(0.126, 2)", "12000.13"},
      {"pick(join([['lamp', 5], ['well', 6]], [['lamp', 7]]), 'lamp')", "[[\"lamp\",5],[\"lamp\",7]]"},
      {"split('staff 1, bandit 2', ', ')", "[\"staff 1\",\"bandit 2\"]"},
      {"split('bandit 2', ' ')[2] + 1", "3"},
      {"1 / 0", "a division by 0 in \"1 / 0\""},
      {"names[4]", "there is no place 4 in the list in \"names[4]\""},
      {"atack(1, 2)", "nobody knows \"atack\" in \"atack(1, 2)\""},
      {"attack(1)", "\"attack\" takes 2 values in \"attack(1)\""},
      {"2 3", "what does \"3\" mean in \"2 3\""},
      {"loop(1)", "formulas call one another without end in \"loop(n + 1)\""},
  };
  for (const auto& c : cases) EXPECT_EQ(reckon(c.formula), c.result) << c.formula;
}

// Formulas are reckoned after a row has all its fields: row 2 changes only the price, and the sale
// from "@all" follows it to 70 / 10 = 7. Grade 2 gives attack(2, 1) = 45 + 1 = 46. In "10{n:2}" n
// is padded to two digits, and the inner "@each" sees the outer n, so 1002 has two entries. Rows
// that are a list or a number take nothing from "@all".
TEST(Expansion, MakesRowsFromPatterns) {
  const Value table = expandTable("t.json", json(R"_({
    "@all": {"sale": "=price / 10", "price": 50},
    "@sword": {"name": "{names[grade]}剑", "gj": "=each(i, 1, 2, attack(grade, i))"},
    "1": {"@like": "@sword", "@grade": 2},
    "2": {"@like": "1", "price": 70},
    "10{n:2}": {"@each": {"n": "1..2"}, "data": {"@each": {"lv": "1..n"}, "sum": "=n + lv"}},
    "drops{n}": {"@each": {"n": [3]}, "@row": [{"id": "{n}", "num": "=n * 2"}]},
    "count": 5
})_"),
                                  formulas())
                          .rows;
  EXPECT_EQ(table.write(), R"_({"1":{"sale":5,"price":50,"name":"铁剑","gj":[46,47]},)_"
                           R"_("2":{"sale":7,"price":70,"name":"铁剑","gj":[46,47]},)_"
                           R"_("1001":{"sale":5,"price":50,"data":[{"sum":2}]},)_"
                           R"_("1002":{"sale":5,"price":50,"data":[{"sum":3},{"sum":4}]},)_"
                           R"_("drops3":[{"id":"3","num":6}],"count":5})_");
}

// "@every" doubles the rows taken over, but what a row states itself wins: 2 has 25, neither 40
// nor 50. A null takes row 3 out.
TEST(Expansion, TakesOverTheRowsOfAnotherTable) {
  Filled from;
  from.rows = json(R"_({"1": {"hp": 10}, "2": {"hp": 20}, "3": {"hp": 30}})_");
  EXPECT_EQ(expandTable("t.json",
                        json(R"_({"@from": "x", "@every": {"hp": "=hp * 2"}, "2": {"hp": 25}, "3": null})_"),
                        formulas(), from)
                .rows.write(),
            R"_({"1":{"hp":20},"2":{"hp":25}})_");
}

TEST(Expansion, FaultsNameTheRow) {
  const struct {
    const char *source, *row, *what;
  } cases[] = {
      {R"_({"7": {"@like": "@swrod"}})_", "7", "there is no row \"@swrod\" to be like"},
      {R"_({"7": {"a": "=b", "b": "=a"}})_", "7", "\"a\" hangs on itself"},
      {R"_({"7": {"a": "=a2"}})_", "7", "nobody knows \"a2\" in \"a2\""},
      {R"_({"a{n}": {"@each": {"n": "1..3"}, "x": 1}, "a2": {}})_", "a2", "the row \"a2\" is made twice"},
  };
  for (const auto& c : cases) {
    try {
      expandTable("t.json", json(c.source), formulas());
      // Reached only if nothing was thrown. In the last case the pattern makes a1 to a3, so the
      // plain "a2" collides with it.
      ADD_FAILURE() << c.source;
    } catch (const Fault& fault) {
      EXPECT_EQ(fault.place.path, c.row);
      EXPECT_EQ(std::string(fault.what()), c.what);
    }
  }
}

}  // namespace
}  // namespace content
