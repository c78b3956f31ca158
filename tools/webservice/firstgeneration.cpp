// The service's first language: one address, and a record whose only key names the operation. A device was a
// player then.
#include "engine/system/cipher.h"
#include "tools/webservice/operations.h"

namespace webservice {
namespace {

constexpr size_t kLongestName = 64, kLongestKey = 64;  // bytes

Value done(bool good) { return Value(Value::Map{{"code", good ? 1 : 0}}); }

// Registering a known uid again changes only the name: the conflict on uid turns the insert into
// an update, so saved data and scores stay.
Value registerDevice(Desk& desk, const Keys&, const Value& asked) {
  if (asked["userName"].text().size() > kLongestName) return done(false);
  desk.players.run(
      "INSERT INTO devices (uid, name) VALUES (?, ?) ON CONFLICT (uid) DO UPDATE SET name = excluded.name",
      {asked["uid"].text(), asked["userName"].text()});
  return done(true);
}

// An unknown device also gets code 1. Whether it is registered shows in isAdd, since first() gives
// a map only when there is a row.
Value select(Desk& desk, const Keys&, const Value& asked) {
  const Value held = desk.players.first("SELECT name FROM devices WHERE uid = ?", {asked["uid"].text()});
  Value answer = done(true);
  answer.set("isAdd", held.isMap());
  answer.set("userName", held["name"].text());
  return answer;
}

Value save(Desk& desk, const Keys& keys, const Value& asked) {
  const std::string data = asked["data"].text();
  // The order of the parts counts, as they are joined without separators: uid, gid, platform,
  // secret, data.
  const std::string sign =
      engine::md5(asked["uid"].text() + asked["gid"].text() + asked["platform"].text() + keys.secret + data);
  // Without a configured secret every save is refused, whatever its sign.
  if (keys.secret.empty() || asked["sign"].text() != sign) return done(false);
  desk.players.run("UPDATE devices SET data = ? WHERE uid = ?", {data, asked["uid"].text()});
  // An update that meets no row gives code 0, so a device must register before it can save.
  return done(desk.players.changes());
}

Value load(Desk& desk, const Keys&, const Value& asked) {
  const Value held = desk.players.first("SELECT data FROM devices WHERE uid = ?", {asked["uid"].text()});
  Value answer = done(held.isMap() && !held["data"].isNone());
  answer.set("data", held["data"].text());
  return answer;
}

// The best stays.
Value addScores(Desk& desk, const Keys&, const Value& asked) {
  bool good = !asked["dataArray"].items().empty();
  for (const Value& entry : asked["dataArray"].items()) {
    const std::string ranking = entry["rankName"].text();
    // A column name can't go in by "?", so it joins the text only after matching one of these two.
    if (ranking != "jjc" && ranking != "tower") return Value(Value::Map{{"isAdd", false}});
    desk.players.run("UPDATE devices SET " + ranking + " = MAX(" + ranking + ", ?) WHERE uid = ?",
                     {entry["score"].integer(), entry["uid"].text()});
    // The update has already run here; a good that is false skips the count, not the writing of
    // later entries.
    good = good && desk.players.changes();
  }
  return Value(Value::Map{{"isAdd", good}});
}

constexpr struct {
  const char* name;
  Value (*run)(Desk&, const Keys&, const Value&);
} kOperations[] = {{"register", registerDevice},
                   {"selectUser", select},
                   {"saveUserData", save},
                   {"getUserData", load},
                   {"addRankData", addScores}};

}  // namespace

// The first name in the table that holds a map decides, and one request gets one answer:
// {"selectUser": {"uid": "a"}} comes back under "selectUserRes". A uid of more than 64 bytes is
// passed over, and with no match the answer is an empty map.
Value answerFirstGeneration(Desk& desk, const Keys& keys, const Value& asked) {
  for (const auto& operation : kOperations) {
    const Value& fields = asked[operation.name];
    if (!fields.isMap() || fields["uid"].text().size() > kLongestKey) continue;
    return Value(Value::Map{{std::string(operation.name) + "Res", operation.run(desk, keys, fields)}});
  }
  return Value::map();
}

}  // namespace webservice
