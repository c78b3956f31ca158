// Saved games, rankings, likes and friends.
#include <algorithm>
#include <cstdlib>

#include "engine/base/clock.h"
#include "engine/system/cipher.h"
#include "tools/webservice/operations.h"

namespace webservice {
namespace {

// For one inviter.
constexpr int kMostFriends = 10;
// 16 MiB, the limit that heldRecord() gives to inflate.
constexpr size_t kBiggest = 16u << 20;  // bytes of a record, unpacked

// The time goes out in whole seconds; the fraction is cut off.
Value timed(Desk& desk, int errorCode) {
  Value answer = code(errorCode);
  answer.set("timestamp", int64_t(desk.now));
  return answer;
}

// Callers test the result with isMap() to learn whether there is such a player.
Value player(Desk& desk, const Value& uuid) {
  return desk.players.first("SELECT * FROM players WHERE uuid = ?", {uuid.integer()});
}

Value save(Desk& desk, const Value& asked) {
  if (!player(desk, asked["uuid"]).isMap()) return timed(desk, 0);
  // The record is kept as it came, still packed. Whether it can be read shows only when
  // heldRecord() unpacks it.
  desk.players.run("INSERT OR REPLACE INTO saves VALUES (?, ?, ?)",
                   {asked["uuid"].integer(), asked["up_data"], desk.now});
  return timed(desk, 1);
}

Value pullSave(Desk& desk, const Value& asked) {
  const Value held =
      desk.players.first("SELECT data FROM saves WHERE uuid = ?", {asked["request_uuid"].integer()});
  // 1 comes with the data, 2 means that there is no save and leaves "data" out.
  Value answer = timed(desk, held.isMap() ? 1 : 2);
  if (held.isMap()) answer.set("data", "\"" + held["data"].text() + "\"");  // in quotes, as players know it
  return answer;
}

// "value12" stands for ranking 12.
Value pushRank(Desk& desk, const Value& asked) {
  const Value who = player(desk, asked["uuid"]);
  if (!who.isMap()) return timed(desk, 0);
  // Other names are passed over. The new value isn't compared with the one before, so a lower one
  // is written too, together with the level that the player has now.
  for (const auto& [name, value] : asked["rank_data"].entries()) {
    if (name.compare(0, 5, "value") != 0) continue;
    desk.players.run(
        "INSERT OR REPLACE INTO ranks VALUES (?, ?, ?, ?)",
        {who["uuid"], std::atoi(name.c_str() + 5), asked["battle_level"].integer(1), value.number()});
  }
  Value answer = timed(desk, 1);
  // A blocked player's values are written all the same; the answer only tells that he is blocked.
  answer.set("isblocked", who["blocked"].integer());
  return answer;
}

// As others see him.
std::string nameOf(const Value& player) {
  return player["nickname"].isNone() ? player["uuid"].text() : player["nickname"].text();
}

// Each row must bring uuid, nickname, value and place. sortRank() gets the place in two ways: by
// counting up for the best, and from the query for the player's own.
Value ranking(const std::vector<Value>& rows) {
  Value list = Value::list();
  for (const Value& row : rows) {
    Value entry = Value::map();
    entry.set("id", row["place"]);
    entry.set("uuid", row["uuid"].text());
    entry.set("name", nameOf(row));
    entry.set("value", row["value"]);
    list.push(std::move(entry));
  }
  return list;
}

// The best come straight from the index, in its order; of the others only the asking player's place is
// counted.
Value sortRank(Desk& desk, const Value& asked) {
  // Equal values are ordered by uuid. The query below must break ties the same way, or a player's
  // own place would differ from the one in the list.
  constexpr const char* best =
      "SELECT r.uuid, nickname, value FROM ranks r JOIN players USING (uuid) "
      "WHERE kind = ? AND r.level BETWEEN ? AND ? ORDER BY value DESC, r.uuid LIMIT ? OFFSET ?";
  // The place is one more than the number of rows ahead: those with a higher value, or with the
  // same value and a smaller uuid. With 90 for player 5 and 80 for players 2 and 7, player 7 has
  // two ahead and is third. The condition `o.value >= r.value` follows from the one after it, but
  // gives an index a plain range to search.
  constexpr const char* own =
      "SELECT r.uuid, nickname, value, 1 + (SELECT COUNT(*) FROM ranks o "
      "WHERE o.kind = r.kind AND o.level BETWEEN ?2 AND ?3 AND o.value >= r.value "
      "AND (o.value > r.value OR o.uuid < r.uuid)) AS place "
      "FROM ranks r JOIN players USING (uuid) "
      "WHERE r.uuid = ?4 AND kind = ?1 AND r.level BETWEEN ?2 AND ?3";
  // At most 100 rows a page, and pages count from 1; the bounds also keep the product below small.
  const int64_t kind = asked["rank_type"].integer(),
                most = std::clamp<int64_t>(asked["rank_num"].integer(), 0, 100),
                page = std::clamp<int64_t>(asked["rank_page"].integer(1), 1, 1000000);
  const int64_t from = asked["battle_level_start"].integer(), to = asked["battle_level_end"].integer();
  const auto bestOf = [&](int64_t lowest, int64_t highest) {
    // The rows on earlier pages: page 3 with 20 a page skips 40, and its first row gets place 41.
    const int64_t before = (page - 1) * most;
    std::vector<Value> rows = desk.players.run(best, {kind, lowest, highest, most, before});
    for (size_t i = 0; i < rows.size(); ++i) rows[i].set("place", before + int64_t(i) + 1);
    return ranking(rows);
  };
  Value answer = code(1);
  answer.set("result", bestOf(from, to));
  // A list of one, or an empty one if the player has no value in this ranking within these levels.
  answer.set("resultSelf", ranking(desk.players.run(own, {kind, from, to, asked["uuid"].integer()})));
  // The same page again, but over levels 0 to 1000 whatever was asked.
  answer.set("resultAll", bestOf(0, 1000));
  return answer;
}

Value vote(Desk& desk, const Value& asked) {
  // The day is the local one, written as a number with two digits each for month and day, so the
  // fifth of March ends in 0305.
  const engine::Date day = engine::localDate(desk.now);
  // A vote that the table already holds is ignored, and the answer is 0 just the same.
  desk.players.run("INSERT OR IGNORE INTO votes VALUES (?, ?, ?, ?)",
                   {asked["uuid"].integer(), asked["commentedid"].integer(), asked["rankid"].integer(),
                    std::to_string(day.year * 10000 + day.month * 100 + day.day)});
  return code(0);
}

Value votes(Desk& desk, const Value& asked) {
  // COUNT gives a row even when nobody voted, so "data" is there with a totalcount of 0.
  const Value count =
      desk.players.first("SELECT COUNT(*) AS totalcount FROM votes WHERE commentedid = ? AND rankid = ?",
                         {asked["requestuid"].integer(), asked["rankid"].integer()});
  Value answer = code(0);
  answer.set("data", count);
  return answer;
}

// These two answer in "errorcode", where 0 is good.
Value friendCode(int errorCode) { return Value(Value::Map{{"errorcode", errorCode}}); }

Value invite(Desk& desk, const Value& asked) {
  const Value who = player(desk, asked["uuid"]);
  // The code is the inviter's uuid in base 36: "1a" is 1 * 36 + 10 = 46. Text that is no such
  // number gives 0.
  const int64_t inviter = std::strtoll(asked["invitecode"].text().c_str(), nullptr, 36);
  if (!who.isMap()) return friendCode(2);
  // The first inviter stays; a second invitation changes nothing.
  if (!who["invited_by"].isNone()) return friendCode(1);
  // Nobody can invite himself, and the inviter must exist. Both give the same 2 as an unknown
  // player.
  if (inviter == who["uuid"].integer() || !player(desk, inviter).isMap()) return friendCode(2);
  const Value friends =
      desk.players.first("SELECT COUNT(*) AS n FROM players WHERE invited_by = ?", {inviter});
  // With nine friends the tenth still gets in; the next one is told 3.
  if (friends["n"].integer() >= kMostFriends) return friendCode(3);
  desk.players.run("UPDATE players SET invited_by = ? WHERE uuid = ?", {inviter, who["uuid"]});
  return friendCode(0);
}

Value invited(Desk& desk, const Value& asked) {
  const Value who = player(desk, asked["uuid"]);
  if (!who.isMap()) return friendCode(2);
  Value answer = friendCode(0), inviter = Value::map(), friends = Value::list();
  // An inviter whose row can't be found is shown like none at all: state 0 and an empty name.
  const Value by = who["invited_by"].isNone() ? Value() : player(desk, who["invited_by"]);
  inviter.set("state", by.isMap() ? 1 : 0);
  inviter.set("name", by.isMap() ? nameOf(by) : "");
  for (const Value& p : desk.players.run("SELECT * FROM players WHERE invited_by = ?", {who["uuid"]}))
    friends.push(Value::Map{{"uuid", p["uuid"].text()}, {"name", nameOf(p)}, {"lvl", p["level"]}});
  answer.set("invitordata", std::move(inviter));
  // Without friends the field is left out, not sent as an empty list.
  if (friends.size()) answer.set("inviteddata", std::move(friends));
  return answer;
}

}  // namespace

// Undoes the packing step by step. Broken base64, a failed inflate and text that doesn't parse all
// end in the empty value, so callers need only one test.
Value heldRecord(Database& players, const Value& uuid) {
  const Value held = players.first("SELECT data FROM saves WHERE uuid = ?", {uuid.integer()});
  const auto bytes = engine::unbase64(held["data"].text());
  const auto text = bytes ? engine::inflate(*bytes, kBiggest) : std::nullopt;
  return text ? Value::parse(*text).value_or(Value()) : Value();
}

// The fields stand in the order in which the signature joins them; another order would refuse
// every signed request. Paths are compared letter by letter, so "Class" and "class" are different.
std::vector<Operation> recordOperations() {
  return {
      {"/saveApi.class.php", {"uuid", "up_data"}, save},
      {"/pullsaveApi.class.php", {"request_uuid"}, pullSave},
      {"/pushrankApi.class.php", {"device_platform", "uuid", "battle_level", "name"}, pushRank},
      {"/sortrankApi.class.php",
       {"device_platform", "uuid", "battle_level_start", "battle_level_end", "rank_type", "rank_page",
        "rank_num"},
       sortRank},
      {"/voteApi.Class.php", {"uuid", "commentedid", "rankid"}, vote},
      {"/pullvoteApi.Class.php", {"uuid", "requestuid", "rankid"}, votes},
      {"/inviteApi.Class.php", {"uuid", "invitecode"}, invite},
      {"/pullInviteApi.Class.php", {"uuid"}, invited},
  };
}

}  // namespace webservice
