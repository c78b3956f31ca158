// What the operators and other players say: switches, notices, mail, gift codes, the sign-in sheet, flying
// words.
#include <algorithm>

#include "engine/base/clock.h"
#include "engine/system/cipher.h"
#include "tools/webservice/operations.h"

namespace webservice {
namespace {

Value switches(Desk& desk, const Value&) {
  Value data(Value::Map{{"SERVER_REPAIR_SWITCH", "0"},
                        {"SWITCH_LOTTERT_SHOW", "1"},
                        {"SWITCH_RMB_SHOW", "1"},
                        {"VIDEO_IGNORE_SWITCH", "1"},
                        {"LOADING_IGNORE_SWITCH", "0"},
                        {"ONSALE_PKG_SWITCH", "1"}});
  for (const Value& row : desk.players.run("SELECT * FROM settings WHERE name <> 'notice'"))
    data.set(row["name"].text(), row["value"]);
  Value answer = code(1);
  answer.set("data", std::move(data));
  return answer;
}

Value notice(Desk& desk, const Value&) {
  const Value text = desk.players.first("SELECT value FROM settings WHERE name = 'notice'");
  if (text["value"].text().empty()) return code(0);
  Value answer = code(1);
  answer.set("content", text["value"]);
  return answer;
}

// Who writes to the house finds its thanks among her letters, once a day: the game promises as much.
Value complain(Desk& desk, const Value& asked) {
  const engine::Date day = engine::localDate(desk.now);
  desk.players.run("INSERT INTO complaints VALUES (?, ?, ?)",
                   {asked["uuid"].integer(), asked["msg"].text(), desk.now});
  writeLetter(desk, asked["uuid"],
              "THANKS" + std::to_string(asked["uuid"].integer()) + "-" +
                  std::to_string(day.year * 10000 + day.month * 100 + day.day),
              "91000*500", "你的话柜上收到了，记在账本头一页。一点酒钱，聊表谢意。");
  return code(1);
}

// What the game tells of its players. It is counted, and nobody waits for the answer.
Value count(Desk& desk, const Value& asked) {
  constexpr size_t kLongest = 128;  // bytes
  const std::string event = asked["eid"].text(), device = asked["device_id"].text();
  if (event.empty() || event.size() > kLongest || device.size() > kLongest) return code(0);
  desk.players.run(
      "INSERT INTO events (event, device) VALUES (?, ?) "
      "ON CONFLICT (event, device) DO UPDATE SET times = times + 1",
      {event, device});
  return code(1);
}

// --- mail and codes

Value mails(Desk& desk, const Value& asked) {
  writeFromFriends(desk, asked["uuid"]);
  Value list = Value::list();
  for (Value& mail :
       desk.players.run("SELECT * FROM mails WHERE foruuid = ? AND status_delete = 0 ORDER BY mail_id DESC",
                        {asked["uuid"].integer()})) {
    if (mail["exchange_code"].isNone()) mail.erase("exchange_code"), mail.erase("exchange_data");
    list.push(std::move(mail));
  }
  Value answer = code(1);
  answer.set("result", std::move(list));
  return answer;
}

// A mark stays: what arrives late takes none back.
Value changeMail(Desk& desk, const Value& asked) {
  desk.players.run(
      "UPDATE mails SET status_read = MAX(status_read, ?), status_get = MAX(status_get, ?), "
      "status_delete = MAX(status_delete, ?) WHERE mail_id = ? AND foruuid = ?",
      {asked["status_read"].integer(), asked["status_get"].integer(), asked["status_delete"].integer(),
       asked["mail_id"].integer(), asked["uuid"].integer()});
  return code(desk.players.changes() ? 1 : 0);
}

// Once for each player: spent is what his record lists, by its digest, as others may see records. Until then
// an answer may have been lost, and he gets the same again.
Value exchange(Desk& desk, const Value& asked) {
  const std::string given = asked["exchange_code"].text();
  const Value pack =
      desk.players.first("SELECT * FROM codes WHERE code = ? AND (foruuid IS NULL OR foruuid = ?)",
                         {given, asked["uuid"].integer()});
  const Value record = heldRecord(desk.players, asked["uuid"]);
  const Value::List& spent = record["deliveredOrders"].items();
  if (!pack.isMap() || std::ranges::count(spent, Value(engine::md5(given))) > 0) return code(2);
  Value answer = code(1);
  answer.set("type", pack["type"]);
  answer.set("pack_data", pack["pack_data"]);
  return answer;
}

// --- the sheet of this month, a mark for each day: 0 open, 1 signed, 2 signed later

Value signIn(Desk& desk, const Value& asked) {
  const engine::Date today = engine::localDate(desk.now);
  const engine::Date last = engine::localDate(engine::localTime({today.year, today.month + 1, 0, 12}));
  const int64_t uuid = asked["uuid"].integer();
  const std::string month = std::to_string(today.year * 100 + today.month), given = asked["signdata"].text();
  if (given != "EMPTY") {
    const auto marks = Value::parse(given);
    if (!marks || int(marks->size()) != last.day || !marks->isList()) return code(0);
    // Last month's sheet, after midnight, has marks on days that are still to come.
    for (size_t ahead = size_t(today.day); ahead < marks->size(); ++ahead)
      if (marks->at(ahead).integer() != 0) return code(0);
    desk.players.run("INSERT OR REPLACE INTO signs VALUES (?, ?, ?)", {uuid, month, marks->write()});
    return code(1);
  }
  const Value held =
      desk.players.first("SELECT signdata FROM signs WHERE uuid = ? AND month = ?", {uuid, month});
  Value answer = code(1);
  answer.set("year", today.year);
  answer.set("month", today.month);
  answer.set("dayscount", last.day);
  answer.set("currentday", today.day);
  answer.set("signdata",
             held.isMap() ? held["signdata"] : Value(Value(Value::List(size_t(last.day), Value(0))).write()));
  return answer;
}

// --- words that fly over the screens

constexpr size_t kLongestWords = 512;  // bytes; they reach everybody

// The latest, in the order in which they were written: the game turns it round.
Value bullets(Desk& desk, const Value& asked) {
  Value list = Value::list();
  for (Value& row :
       desk.players.run("SELECT * FROM (SELECT sid, uuid, msg, level AS lv, relative_time AS time "
                        "FROM bullets WHERE screen = ? ORDER BY sid DESC LIMIT ?) ORDER BY sid",
                        {asked["bullet_screen_id"].text(),
                         std::clamp<int64_t>(asked["bullet_request_count"].integer(), 0, 100)}))
    list.push(std::move(row));
  Value answer = code(1);
  answer.set("result", std::move(list));
  return answer;
}

Value sendBullet(Desk& desk, const Value& asked) {
  const std::string words = asked["bullet_msg"].text();
  if (words.empty() || words.size() > kLongestWords) return code(0);
  desk.players.run("INSERT INTO bullets (screen, uuid, level, msg, relative_time) VALUES (?, ?, ?, ?, ?)",
                   {asked["bullet_screen_id"].text(), asked["uuid"].integer(),
                    asked["request_uuid_level"].text(), words, asked["relative_time"].number()});
  return code(1);
}

}  // namespace

std::vector<Operation> messageOperations() {
  return {
      {"/switchApi.class.php",
       {"device_platform", "channel_id", "device_id", "package_version", "code_version"},
       switches},
      {"/announceApi.class.php",
       {"device_platform", "channel_id", "package_version", "code_version"},
       notice},
      {"/statEvent.class.php", {}, count, false},
      {"/complainApi.class.php", {"uuid", "msg"}, complain},
      {"/pullmailApi.class.php", {"uuid"}, mails},
      {"/changemailApi.class.php",
       {"uuid", "mail_id", "status_read", "status_get", "status_delete"},
       changeMail},
      {"/exchangeCodeApi.class.php",
       {"device_platform", "channel_id", "uuid", "exchange_code", "flag"},
       exchange},
      {"/signInApi.class.php", {"uuid", "signdata"}, signIn},
      {"/pullBulletApi.class.php", {"uuid", "bullet_screen_id", "bullet_request_count"}, bullets},
      {"/putBulletApi.class.php",
       {"uuid", "other_account", "request_uuid_level", "bullet_screen_id", "bullet_msg", "relative_time"},
       sendBullet},
  };
}

}  // namespace webservice
