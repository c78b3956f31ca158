/*
 * Holds the table of weapon schools and finds a row by one of its columns. The lookups share one
 * search and return pointers into the constant table, which stay good for the whole run.
 */
#include "game/core/schools.h"

#include <algorithm>

namespace game {
namespace {

// The sword must stay first: schoolOf(int) falls back to row 0 for an unknown number.
constexpr School kSchools[] = {
    {School::Sword, 211, 41, "hero/sword/", "", "", "41010", 1001, 5, 4, 3},
    {School::Blades, 212, 42, "hero/doubleblade/", "41001", "40001", "42008", 2001, 5, 4, 3},
    {School::Spear, 213, 43, "hero/spear/", "41002", "40002", "43010", 3001, 4, 4, 3},
    {School::Bow, 214, 44, "hero/bowarrow/", "41003", "40003", "44010", 5001, 5, 5, 4},
};

// Stops the build when the enum and the table differ in length.
static_assert(std::size(kSchools) == School::Last);

template <class Column, class Wanted>
const School* find(Column column, const Wanted& wanted) {
  const School* found = std::ranges::find(kSchools, wanted, column);
  return found == std::end(kSchools) ? nullptr : found;
}

}  // namespace

std::span<const School> schools() { return kSchools; }

const School& schoolOf(int number) {
  const School* found = find(&School::number, number);
  return found ? *found : kSchools[0];
}

const School* schoolOf(const ItemId& weapon) { return find(&School::weapons, weapon.school()); }
const School* schoolOfSkill(std::string_view id) { return find(&School::skills, ItemId(id).kind()); }
const School* schoolOfBook(const ItemId& book) {
  // The sword's row has "" for its book, so an empty id would otherwise match it.
  return book.empty() ? nullptr : find(&School::book, book.text());
}

}  // namespace game
