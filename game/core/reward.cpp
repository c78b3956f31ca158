/*
 * Turns lists of rewards from text or message values into Rewards and back, and merges them.
 * Parsing is lenient: a damaged entry falls back to defaults instead of failing the whole list.
 */
#include "game/core/reward.h"

#include <algorithm>
#include <charconv>

namespace game {
namespace {

// The next piece that isn't empty; what is left of the text stays in `rest`.
std::string_view piece(std::string_view& rest, char separator) {
  while (!rest.empty() && rest[0] == separator) rest.remove_prefix(1);
  // Without a separator find() gives npos, and the minimum cuts that to the rest of the text.
  const size_t end = std::min(rest.find(separator), rest.size());
  const std::string_view found = rest.substr(0, end);
  rest.remove_prefix(end);
  return found;
}

}  // namespace

// "31101*5#31102" gives 31101 five times and 31102 once. Doubled or trailing "#" add no entries.
Rewards parseItemStr(std::string_view text, char between) {
  Rewards rewards;
  for (std::string_view entry = piece(text, '#'); !entry.empty(); entry = piece(text, '#')) {
    const std::string_view id = piece(entry, between), count = piece(entry, between);
    if (id.empty()) continue;
    Reward& reward = rewards.emplace_back();
    // An id with other characters keeps the default ItemId, but the entry stays in the list.
    if (id.find_first_not_of("0123456789-") == std::string_view::npos) reward.id = ItemId(id);
    // A count that is no number or overflows leaves num at 1.
    if (!count.empty()) std::from_chars(count.data(), count.data() + count.size(), reward.num);
  }
  return rewards;
}

// The two lists must be different objects: push_back may move the elements the loop walks over.
void combineRewards(Rewards& target, const Rewards& added) {
  for (const Reward& item : added) {
    const auto same = std::ranges::find(target, item.id, &Reward::id);
    if (same == target.end() || item.id.isPiece())
      target.push_back(item);
    else
      same->num += item.num;
  }
}

engine::Value toValue(const Rewards& rewards) {
  engine::Value list = engine::Value::list();
  for (const Reward& reward : rewards)
    list.push(engine::Value::Map{{"id", reward.id.text()}, {"num", reward.num}});
  return list;
}

Rewards toRewards(const engine::Value& list) {
  Rewards rewards;
  for (const engine::Value& entry : list.items())
    rewards.push_back({entry["id"].text(), entry["num"].integer(1)});
  return rewards;
}

}  // namespace game
