/*
 * Answers requests by looking up their path in one table of operations, and carries out the word
 * commands of a play on the same database. The constructor joins three lists into that table. A
 * request is parsed and its signature checked before the mutex is taken; then its function runs on
 * a Desk inside a Database::Change, which is marked done only if nothing was thrown. funnel() and
 * command() take the same mutex, so one caller at a time is at the database; the helpers above
 * them count on it being held already.
 */
#include "tools/webservice/operations.h"

#include <algorithm>
#include <cmath>

#include "engine/base/log.h"
#include "engine/system/cipher.h"

namespace webservice {

namespace {

// The way back is heldRecord(), which undoes the base64, inflates and parses. The two must change
// together.
std::string packed(const Value& record) { return engine::base64(engine::deflate(record.write())); }

// As if the players had gone on on other devices.
void playElsewhere(Database& players, const std::string& copper) {
  for (const Value& save : players.run("SELECT uuid FROM saves")) {
    Value record = heldRecord(players, save["uuid"]);
    // Taken out, changed and put back whole, so that the other assets stay as they are.
    Value assets = record["asset"];
    assets.set("91000", copper);
    record.set("asset", std::move(assets));
    record.set("saveRuns", Value::List{"elsewhere"});
    record.set("saveCopy", "elsewhere with " + copper);  // each time another copy
    players.run("UPDATE saves SET data = ? WHERE uuid = ?", {packed(record), save["uuid"]});
  }
}

// So many more players in every ranking and realm. The best of them have a record to be looked at: copies of
// the first one that the service holds.
void addRivals(Database& players, int64_t count, double now) {
  constexpr const char* kNames[] = {"一剑霜寒十四州",
                                    "沈青舟",
                                    "雨打芭蕉",
                                    "不如喝茶",
                                    "小楼听雨",
                                    "归去来兮",
                                    "江湖人称千里不留行的白衣剑客",
                                    "白马西风"};
  // The best value of each ranking; the index plus one is the ranking's number in the table.
  constexpr double kHighest[] = {18642, 5200, 6480, 1234567, 98765432, 100};
  constexpr int kRealms = 7, kRecords = 100;
  Database::Change change(players);
  // One record serves for all: the loop below only changes the name and the id in it before each
  // copy is packed.
  Value record = heldRecord(players, players.first("SELECT uuid FROM saves ORDER BY uuid")["uuid"]);
  for (int64_t i = 0; i < count; ++i) {
    // The first eight have bare names. From then on the number follows, so that i = 9 gives the
    // second name with a 9 behind it.
    const std::string name = kNames[i % 8] + (i < 8 ? "" : std::to_string(i));
    players.run(
        "INSERT OR IGNORE INTO players (channel, account_id, device_id, nickname, since) "
        "VALUES ('rival', 'rival' || ?, '', ?, ?)",
        {i, name, now});
    // The insert was ignored, so there is no new id: lastId() would still give an earlier row, and
    // the ranks would go to the wrong player.
    if (!players.changes()) continue;
    const int64_t uuid = players.lastId();
    // Eight players in a row share a realm, and after the seventh it starts again: i = 0 to 7
    // gives 1, 8 to 15 gives 2, 56 gives 1. Values fall evenly from the highest: with a count of 4
    // and a highest of 100 they are 100, 75, 50 and 25. Rounding up keeps the last above zero.
    for (int kind = 0; kind < int(std::size(kHighest)); ++kind)
      players.run("INSERT INTO ranks VALUES (?, ?, ?, ?)",
                  {uuid, kind + 1, 1 + i / 8 % kRealms,
                   std::ceil(kHighest[kind] * double(count - i) / double(count))});
    // Ranks are written for everybody, records only for the first hundred, and for none when the
    // first save couldn't be read.
    if (i >= kRecords || !record.isMap()) continue;
    record.set("nickName", name);
    record.set("userId", std::to_string(uuid));
    players.run("INSERT INTO saves VALUES (?, ?, ?)", {uuid, packed(record), now});
  }
  change.done();
}

}  // namespace

Value code(int errorCode) { return Value(Value::Map{{"error_code", errorCode}}); }

// The signature is the md5 of key, field values and secret without anything between them: key "k",
// values "1" and "2" and secret "s" make "k12s". The order of the fields therefore counts. Without
// a key or a secret of its own the service accepts no signature.
bool Keys::sign(const Value& asked, const std::vector<std::string_view>& fields) const {
  if (api.empty() || secret.empty() || asked["api_key"].text() != api) return false;
  std::string all = api;
  for (const std::string_view field : fields) all += asked[field].text();
  return asked["signature"].text() == engine::md5(all + secret);
}

Operations::Operations(const std::string& folder, Keys keys)
    : players_(folder + "/players.db"), keys_(std::move(keys)) {
  // The search in answer() takes the first match, so an earlier family wins if two have the same
  // path.
  for (const auto& family : {accountOperations(), recordOperations(), messageOperations()})
    all_.insert(all_.end(), family.begin(), family.end());
}

Reply Operations::answer(std::string_view path, const std::string& body, double now) {
  const auto operation =
      std::ranges::find_if(all_, [path](const Operation& one) { return one.path == path; });
  // An empty path is let through though the table may have nothing for it. `operation` can then be
  // the end, which is why the lines below test the path before they touch it.
  if (operation == all_.end() && !path.empty()) return {.status = 404, .body = "{}"};
  const auto asked = Value::parse(body);
  if (!asked || !asked->isMap()) return {.status = 400, .body = "{}"};
  if (!path.empty() && operation->isSigned && !keys_.sign(*asked, operation->signedFields))
    return {.status = 403, .body = "{}"};
  // What comes before needs no lock: it reads only the request, the keys and the table, which stay
  // the same after construction.
  const std::scoped_lock lock(mutex_);
  try {
    Desk desk{players_, now};
    Database::Change change(players_);
    const Value answer =
        path.empty() ? answerFirstGeneration(desk, keys_, *asked) : operation->run(desk, *asked);
    // A throw from the operation skips this line and ends as status 500, with the reason in the
    // log only.
    change.done();
    return {.body = answer.write()};
  } catch (const std::exception& fault) {
    engine::logError(std::string(path) + ": " + fault.what());
    return {.status = 500, .body = "{}"};
  }
}

std::vector<Operations::Step> Operations::funnel() {
  const std::scoped_lock lock(mutex_);
  std::vector<Step> steps;
  // The prefix has five characters, so the name starts at the sixth. Sorting by the number at its
  // start puts step 10 after step 2, where sorting by text would not.
  for (const Value& row : players_.run(
           "SELECT substr(event, 6) AS name, COUNT(*) AS players FROM events WHERE event LIKE '流程统计_%' "
           "GROUP BY event ORDER BY CAST(substr(event, 6) AS INTEGER)"))
    steps.push_back({row["name"].text(), row["players"].integer()});
  return steps;
}

std::string Operations::command(const std::string& name, const std::vector<std::string>& words, double now) {
  const std::scoped_lock lock(mutex_);
  // A word that wasn't given reads as empty, so the branches needn't check how many there are.
  const auto word = [&](size_t i) { return i < words.size() ? words[i] : std::string(); };
  if (name == "ban") {
    players_.run("UPDATE players SET blocked = 1");
  } else if (name == "forget") {
    players_.run("DELETE FROM saves");
  } else if (name == "elsewhere") {  // elsewhere COPPER: so much do the players have now
    playElsewhere(players_, word(0));
  } else if (name == "code") {  // code NAME REWARDS, or code NAME GOODS for what the mall has
    // A star in the second word marks it as rewards. Without one the word itself becomes the type.
    const bool isGoods = word(1).find('*') == std::string::npos;
    players_.run("INSERT OR REPLACE INTO codes (code, type, pack_data) VALUES (?, ?, ?)",
                 {word(0), isGoods ? word(1) : "awards", word(1)});
  } else if (name == "phonecode") {  // phonecode DIGITS: what every phone is sent from now on
    players_.run("INSERT OR REPLACE INTO checkcodes (tel, code, at) VALUES ('', ?, 0)", {word(0)});
  } else if (name == "friend") {  // friend NAME LEVEL: came by the first player's invitation
    // MIN without GROUP BY gives exactly one row, so one friend is added, however many players
    // there are.
    players_.run(
        "INSERT INTO players (channel, account_id, device_id, nickname, level, invited_by, since) "
        "SELECT 'friend', 'friend' || ?, '', ?, ?, MIN(uuid), ? FROM players",
        {word(0), word(0), Value(word(1)).integer(1), now});
  } else if (name == "rivals") {  // rivals COUNT
    addRivals(players_, Value(word(0)).integer(), now);
  } else if (name == "switch") {  // switch NAME VALUE
    players_.run("INSERT OR REPLACE INTO settings VALUES (?, ?)", {word(0), word(1)});
  } else if (name == "notice") {  // notice TEXT
    players_.run("INSERT OR REPLACE INTO settings VALUES ('notice', ?)", {word(0)});
  } else if (name == "mail") {  // mail TEXT [CODE REWARDS], to everybody
    // The SELECT makes one letter for each player. A code goes along only if its rewards are given
    // too.
    players_.run(
        "INSERT INTO mails (date, content, foruuid, exchange_code, exchange_data) "
        "SELECT datetime(?, 'unixepoch', 'localtime'), ?, uuid, ?, ? FROM players",
        {now, word(0), words.size() > 2 ? Value(word(1)) : Value(),
         words.size() > 2 ? Value(word(2)) : Value()});
    // The code is also entered in the table of codes, as the command "code" does it.
    if (words.size() > 2)
      players_.run("INSERT OR REPLACE INTO codes (code, type, pack_data) VALUES (?, 'awards', ?)",
                   {word(1), word(2)});
  } else {
    return "the service knows no \"" + name + "\"";
  }
  return {};
}

}  // namespace webservice
