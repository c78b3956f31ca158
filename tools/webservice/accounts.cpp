// Accounts: who somebody is, his passwords, phone and name.
#include <openssl/crypto.h>
#include <openssl/evp.h>

#include "engine/base/random.h"
#include "game/core/texts.h"
#include "tools/webservice/operations.h"

namespace webservice {
namespace {

// The count isn't stored beside the hashes, so another number here would make every password
// already stored fail.
constexpr int kRounds = 100000;
// Measured from the "at" of the code's row, which takeCode also moves to shorten a life.
constexpr double kCodeLives = 1800;  // seconds
// Wrong guesses for one code. After the fifth even the right one is refused.
constexpr int kMostTries = 5;
// Most Chinese characters take three bytes in UTF-8, so about 21 of them fit.
constexpr size_t kLongestName = 64;  // bytes; everybody gets to see it
constexpr double kAgain = 60;        // seconds that a code stays good for who has not heard the answer

// PBKDF2 with SHA-256 gives 32 bytes, written as 64 hex digits: the byte 0xa7 becomes "a7". The
// salt goes in as the text it is stored as, not decoded, and has to stay so for old hashes to
// match.
std::string scramble(const std::string& password, const std::string& salt) {
  unsigned char out[32];
  PKCS5_PBKDF2_HMAC(password.data(), int(password.size()),
                    reinterpret_cast<const unsigned char*>(salt.data()), int(salt.size()), kRounds,
                    EVP_sha256(), sizeof out, out);
  std::string text;
  for (const unsigned char byte : out) text += {"0123456789abcdef"[byte >> 4], "0123456789abcdef"[byte & 15]};
  return text;
}

// Each call draws a new salt, so the same password set twice is stored as two different hashes.
void setPassword(Desk& desk, int64_t uuid, const std::string& password) {
  const std::string salt = engine::secureHex(32);
  desk.players.run("UPDATE players SET salt = ?, password = ? WHERE uuid = ?",
                   {salt, scramble(password, salt), uuid});
}

// CRYPTO_memcmp takes equally long wherever the first difference lies, but needs equal lengths,
// hence the size first. A player without a password has an empty text stored, which never equals
// 64 digits.
bool isPassword(const Value& player, const std::string& password) {
  const std::string stored = player["password"].text(), given = scramble(password, player["salt"].text());
  return stored.size() == given.size() && CRYPTO_memcmp(stored.data(), given.data(), stored.size()) == 0;
}

// SQLite keeps the highest uuid it ever gave in sqlite_sequence, even after that row is deleted.
// With no entry there yet, MAX is NULL and the first player gets 10000001. An account_id that
// exists already breaks the UNIQUE rule and makes run throw, so callers look for it beforehand.
int64_t create(Desk& desk, const std::string& channel, const std::string& account,
               const std::string& device) {
  // Numbers of eight digits, easily told to a friend. That of a deleted player is never given again: his
  // other devices may still use it.
  desk.players.run(
      "INSERT INTO players (uuid, channel, account_id, device_id, since) "
      "VALUES ((SELECT COALESCE(MAX(seq), 10000000) + 1 FROM sqlite_sequence WHERE name = 'players'), "
      "?, ?, ?, ?)",
      {channel, account, device, desk.now});
  return desk.players.lastId();
}

// Writes the number in base 36, the lowest digit found first and each next one put before it:
// 10000001 becomes "5YC1T". Zero gives an empty text.
std::string inviteCode(int64_t uuid) {
  std::string text;
  for (; uuid; uuid /= 36) text.insert(text.begin(), "0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZ"[uuid % 36]);
  return text;
}

// Code 1 means that the player was just made, 2 that he was known. The number goes out as text.
Value welcome(int errorCode, int64_t uuid, const std::string& account) {
  Value answer = code(errorCode);
  answer.set("uuid", std::to_string(uuid));
  answer.set("account_id", account);
  answer.set("invite_code", inviteCode(uuid));
  return answer;
}

// Tells a refused account from an answer that was lost.
Value refuse() { return Value(Value::Map{{"error_code", 0}, {"message", "ACCOUNT"}}); }

// Finds the player, checks that he comes the way his channel asks, and then either welcomes him or
// makes a new one. A guest gets his made-up account in the answer and can name it from then on.
Value registerOrLogin(Desk& desk, const Value& asked) {
  const std::string channel = asked["channel"].text(), device = asked["device_id"].text();
  std::string account = asked["account_id"].text();
  if (account.empty()) return refuse();
  const bool newGuest = channel == "YOUKE" && account == "YOUKE";
  // A guest who comes without an account is known by his device, until he has bound his phone: then whoever
  // comes next is another.
  const Value player =
      newGuest
          ? desk.players.first(
                "SELECT * FROM players WHERE channel = 'YOUKE' AND device_id = ? AND tel IS NULL", {device})
          : desk.players.first("SELECT * FROM players WHERE account_id = ?1 OR tel = ?1", {account});
  // Comes before the check of the password, so a blocked player hears 3 whatever he sends.
  if (player["blocked"].truth()) return code(3);
  // By phone with its password; everybody else only the way he came, so that a phone's number opens nothing.
  const bool hasPassword = !player["password"].text().empty();
  // With SELFACCOUNT an unknown number has no password and is refused here, so such accounts are
  // made only in phoneRegister. A new guest skips the comparison because his query has already
  // matched channel and device.
  if (channel == "SELFACCOUNT"
          ? !hasPassword || !isPassword(player, asked["password"].text())
          : player.isMap() && !newGuest &&
                (player["channel"].text() != channel || player["account_id"].text() != account))
    return refuse();
  if (player.isMap()) return welcome(2, player["uuid"].integer(), player["account_id"].text());
  // Only the bare "YOUKE" makes a new guest. One who names an account that isn't found is refused
  // instead of getting a second player under it.
  if (channel == "YOUKE") {
    if (!newGuest) return refuse();
    account = "YK" + engine::secureHex(24);
  }
  return welcome(1, create(desk, channel, account, device), account);
}

// Everybody may know a player's number. What belongs to somebody already is not bound to another; who asks
// again because he has not heard the answer is told the same.
Value bindThird(Desk& desk, const Value& asked) {
  const std::string account = asked["account_id"].text(), channel = asked["channel"].text();
  if (account.empty()) return code(0);
  const Value holder =
      desk.players.first("SELECT * FROM players WHERE account_id = ?1 OR tel = ?1", {account});
  // The uuid alone isn't enough: the channel must be the one asked for, or the answer is 2 like
  // for a stranger's account.
  const bool isHis =
      holder["uuid"].integer() == asked["uuid"].integer() && holder["channel"].text() == channel;
  if (holder.isMap()) return code(isHis ? 1 : 2);
  // Only a guest without a phone matches. Binding changes his channel, so a second account can't
  // replace the first: no row changes then, and the answer is 0.
  desk.players.run(
      "UPDATE players SET account_id = ?, channel = ? WHERE uuid = ? AND channel = 'YOUKE' AND tel IS NULL",
      {account, channel, asked["uuid"].integer()});
  return code(desk.players.changes() ? 1 : 0);
}

// --- by phone

std::string sixDigits() {
  // Four random bytes make one 32-bit number, of which the last six decimal digits count. 1000042
  // leaves 42, padded to "000042".
  uint32_t number = 0;
  for (const char byte : engine::secureBytes(4)) number = number << 8 | static_cast<unsigned char>(byte);
  std::string text = std::to_string(number % 1000000);
  return std::string(6 - text.size(), '0') + text;
}

// Nobody sends messages to phones from this machine: what would be sent goes back with the answer, and the
// desktop shows it. A service that others reach must not do so.
Value sendCode(Desk& desk, const std::string& tel) {
  // One when the number starts with a plus, so that the search for anything but digits begins
  // behind it. The length of 5 to 16 includes the plus.
  const size_t country = tel.starts_with('+');
  if (tel.size() < 5 || tel.size() > 16 || tel.find_first_not_of("0123456789", country) != tel.npos)
    return code(0);
  const Value ready = desk.players.first("SELECT code FROM checkcodes WHERE tel = ''");
  const std::string drawn = ready.isMap() ? ready["code"].text() : sixDigits();
  // There is one row for a phone: a new code replaces the old one, and tries starts at its default
  // of 0.
  desk.players.run("INSERT OR REPLACE INTO checkcodes (tel, code, at) VALUES (?, ?, ?)",
                   {tel, drawn, desk.now});
  Value answer = code(1);
  answer.set("message", "【江湖】验证码" + drawn + "，\n三十分钟内有效。");
  return answer;
}

// Checks a code and books the result: a wrong one costs a try, a right one is left only a short
// rest of its life. Callers therefore ask this last, when all else is in order.
bool takeCode(Desk& desk, const Value& tel, const Value& given) {
  const Value sent = desk.players.first("SELECT * FROM checkcodes WHERE tel = ?", {tel.text()});
  if (!sent.isMap() || desk.now - sent["at"].number() > kCodeLives || sent["tries"].integer() >= kMostTries)
    return false;
  const bool good = sent["code"].text() == given.text();
  // Moves "at" back so that kAgain seconds remain. Sent at 1000 and taken at 1300, it becomes -440
  // and the code ends after 1360 instead of 2800. MIN keeps a repeated or late use from making the
  // life longer: taken at 2790, the code still ends at 2800.
  if (good)
    desk.players.run("UPDATE checkcodes SET at = MIN(at, ?) WHERE tel = ?",
                     {desk.now - kCodeLives + kAgain, tel.text()});
  else
    desk.players.run("UPDATE checkcodes SET tries = tries + 1 WHERE tel = ?", {tel.text()});
  return good;
}

// A number can stand in either column: bindPhone writes it to tel, phoneRegister to account_id.
Value byPhone(Desk& desk, const Value& tel) {
  return desk.players.first("SELECT * FROM players WHERE tel = ?1 OR account_id = ?1", {tel.text()});
}

// Not for who bound it himself: he may not have heard of it, nor of his password.
bool isTaken(Desk& desk, const Value& asked) {
  const Value holder = byPhone(desk, asked["tel"]);
  // His only if it stands in tel. A number that is somebody's account_id counts as taken.
  const bool isHis =
      holder["uuid"].integer() == asked["uuid"].integer() && holder["tel"].text() == asked["tel"].text();
  return holder.isMap() && !isHis;
}

Value codeForNewPhone(Desk& desk, const Value& asked) {
  return isTaken(desk, asked) ? code(2) : sendCode(desk, asked["tel"].text());
}

// Here 2 means that nobody has this number, while in codeForNewPhone it means that somebody else
// has.
Value codeForKnownPhone(Desk& desk, const Value& asked) {
  return byPhone(desk, asked["tel"]).isMap() ? sendCode(desk, asked["tel"].text()) : code(2);
}

// The answer carries the password in plain because the table keeps only its hash. After bindPhone
// and resetPassword, which draw it themselves, this is how the player learns it.
Value withPassword(Desk& desk, int64_t uuid, const std::string& account, const std::string& password) {
  setPassword(desk, uuid, password);
  Value answer = code(1);
  answer.set("account_id", account);
  answer.set("password", password);
  return answer;
}

Value phoneRegister(Desk& desk, const Value& asked) {
  const std::string account = asked["account_id"].text(), password = asked["password"].text();
  // The order matters: an empty password or a known number is turned away before takeCode, and so
  // costs neither a try nor the code.
  if (password.empty() || byPhone(desk, account).isMap() || !takeCode(desk, account, asked["checkcode"]))
    return code(0);
  return withPassword(desk, create(desk, "SELFACCOUNT", account, asked["device_id"].text()), account,
                      password);
}

Value bindPhone(Desk& desk, const Value& asked) {
  const std::string tel = asked["tel"].text();
  const int64_t uuid = asked["uuid"].integer();
  if (isTaken(desk, asked) || !takeCode(desk, tel, asked["checkcode"])) return code(0);
  // A guest without a phone matches, and so does one who has bound this very number. Asking again
  // thus succeeds while the code lives, but draws a new password, and the one before it stops
  // working.
  desk.players.run(
      "UPDATE players SET tel = ?1 WHERE uuid = ?2 AND channel = 'YOUKE' AND (tel IS NULL OR tel = ?1)",
      {tel, uuid});
  return desk.players.changes() ? withPassword(desk, uuid, tel, engine::secureHex(8)) : code(0);
}

Value resetPassword(Desk& desk, const Value& asked) {
  const Value player = byPhone(desk, asked["tel"]);
  if (!player.isMap() || !takeCode(desk, asked["tel"], asked["checkcode"])) return code(0);
  return withPassword(desk, player["uuid"].integer(), asked["tel"].text(), engine::secureHex(8));
}

// Foreign keys are enforced, so whatever refers to the player goes first and his own row last.
// That order also lets changes() tell whether he existed, since it counts the last statement only.
Value deletePlayer(Desk& desk, const Value& asked) {
  const int64_t uuid = asked["uuid"].integer();
  desk.players.run("UPDATE players SET invited_by = NULL WHERE invited_by = ?", {uuid});
  for (const char* table : {"saves", "ranks", "signs", "bullets", "votes", "complaints"})
    desk.players.run("DELETE FROM " + std::string(table) + " WHERE uuid = ?", {uuid});
  desk.players.run("DELETE FROM mails WHERE foruuid = ?", {uuid});
  desk.players.run("DELETE FROM players WHERE uuid = ?", {uuid});
  return code(desk.players.changes() ? 1 : 0);
}

// --- names

Value rename(Desk& desk, const Value& asked) {
  const std::string name = game::Util::oneLine(asked["newname"].text());
  const int64_t uuid = asked["uuid"].integer();
  if (name.empty() || name.size() > kLongestName) return code(0);
  // The column is UNIQUE, so asking first turns a taken name into a 2 instead of an exception. His
  // own present name passes.
  const Value holder = desk.players.first("SELECT uuid FROM players WHERE nickname = ?", {name});
  if (holder.isMap() && holder["uuid"].integer() != uuid) return code(2);
  // SQLite counts the rows that matched, even if the name stays the same, so 0 means that there is
  // no such player.
  desk.players.run("UPDATE players SET nickname = ? WHERE uuid = ?", {name, uuid});
  return code(desk.players.changes() ? 1 : 0);
}

// Only proposes a name and writes nothing, so it isn't reserved until rename stores it. There are
// 14 * 14 * 14 = 2744 of them; when fifty draws all hit taken ones, the answer is 0.
Value randomName(Desk& desk, const Value&) {
  constexpr const char* first[] = {"沈", "陆", "苏", "顾", "谢", "柳", "江",
                                   "叶", "白", "燕", "秦", "楚", "萧", "温"};
  constexpr const char* second[] = {"青", "听", "怀", "惊", "照", "寒", "远",
                                    "静", "云", "若", "疏", "晚", "长", "忘"};
  constexpr const char* third[] = {"舟", "雨", "山", "鸿", "影", "川", "秋",
                                   "竹", "溪", "尘", "歌", "雪", "风", "言"};
  // One random byte picks the entry: 200 % 14 is 4, the fifth of the list.
  const auto any = [](const auto& list) {
    return std::string(list[static_cast<unsigned char>(engine::secureBytes(1)[0]) % std::size(list)]);
  };
  for (int i = 0; i < 50; ++i) {
    const std::string name = any(first) + any(second) + any(third);
    if (desk.players.first("SELECT 1 FROM players WHERE nickname = ?", {name}).isMap()) continue;
    Value answer = code(1);
    answer.set("nickname", name);
    return answer;
  }
  return code(0);
}

// Name and level, as other players see them.
Value custom(Desk& desk, const Value& asked) {
  // Only the level is written here; a nickname changes through rename, which checks its length and
  // owner.
  desk.players.run("UPDATE players SET level = ? WHERE uuid = ?",
                   {asked["level"].integer(1), asked["uuid"].integer()});
  return code(1);
}

}  // namespace

// Each entry joins a path, the names of its fields and the function that answers. codeForNewPhone
// serves two paths, for binding a phone and for registering with one.
std::vector<Operation> accountOperations() {
  return {
      {"/registerApi.class.php",
       {"device_platform", "channel", "channel_id", "device_id", "account_id", "password", "package_version",
        "code_version", "base_code_version"},
       registerOrLogin},
      {"/bindThirdApi.class.php", {"uuid", "channel", "account_id"}, bindThird},
      {"/bindphoneApi.class.php", {"uuid", "tel"}, codeForNewPhone},
      {"/bindvalidateApi.class.php", {"uuid", "tel", "checkcode"}, bindPhone},
      {"/phoneCodeIdentifyRegApi.class.php", {"tel"}, codeForNewPhone},
      {"/phoneRegisterApi.class.php",
       {"device_platform", "channel", "channel_id", "device_id", "account_id", "password", "package_version",
        "code_version", "checkcode"},
       phoneRegister},
      {"/phoneCodeIdentifyPassApi.class.php", {"tel"}, codeForKnownPhone},
      {"/resetPassApi.class.php", {"tel", "checkcode"}, resetPassword},
      {"/deleteUserApi.class.php", {"uuid"}, deletePlayer},
      {"/rename.class.php", {"uuid", "newname"}, rename},
      {"/renameRandomApi.class.php", {"uuid"}, randomName},
      {"/customApi.Class.php", {"uuid", "nickname", "level"}, custom},
  };
}

}  // namespace webservice
