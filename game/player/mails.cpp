/*
 * Keeps a copy of the player's letters in one vector, which is loaded from the store, written back
 * to it, and searched by id. An answer of the service takes another path: it is checked letter by
 * letter and returned as a new list, and the copy stays untouched until a caller changes it. Such
 * changes last only once saveMailData has written them.
 */
#include "game/player/mails.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/base/utf8.h"
#include "engine/system/cipher.h"
#include "engine/system/store.h"
#include "game/core/gametime.h"
#include "game/player/delivery.h"
#include "game/player/store.h"

namespace game::GameDataMgr {
namespace {

using engine::Value;

constexpr size_t kLongestContent = 5000, kLongestCode = 64, kLongestGift = 2000, kDateLength = 19;

std::string key() { return "MAILDATA" + record().userId; }

// One letter; false when something in it has the wrong type, length or range.
bool readMail(const Value& entry, Mail& mail) {
  // A missing field counts as empty text and a number is taken as its text; the limit counts
  // letters, not bytes.
  const auto text = [&](const char* field, std::string& target, size_t most) {
    const Value& given = entry[field];
    target = given.text();
    return (given.isNone() || given.isText() || given.isNumber()) && engine::utf8::length(target) <= most;
  };
  // Missing means 0; anything but 0 or 1 spoils the letter.
  const auto flag = [&](const char* field, int& target) {
    target = int(entry[field].integer(0));
    return target == 0 || target == 1;
  };
  // The chain stops at the first bad field and leaves the rest at their defaults, so the letter
  // must not be used when this is false.
  const bool good = text("mail_id", mail.id, 20) && text("date", mail.date, 100) &&
                    text("content", mail.content, kLongestContent) && text("foruuid", mail.foruuid, 40) &&
                    text("exchange_code", mail.exchange_code, kLongestCode) &&
                    text("exchange_data", mail.exchange_data, kLongestGift) &&
                    flag("status_read", mail.status_read) && flag("status_get", mail.status_get) &&
                    flag("status_delete", mail.status_delete);
  if (mail.date.empty()) mail.date = Util::getDateString();
  // "2024-01-02 03:04:05" has 19 characters; whatever follows, such as fractions, is cut off.
  mail.date = mail.date.substr(0, kDateLength);
  // For a gift the service's own mark is overwritten by what the record says, and a claimed gift
  // also counts as read.
  if (mail.hasGift()) mail.status_get = isRedeemed(mail.exchange_code);
  if (mail.hasGift() && mail.status_get) mail.status_read = 1;
  return good && entry["mail_id"].integer() > 0;
}

}  // namespace

std::vector<Mail>& getMailData() {
  static std::vector<Mail> mails;
  return mails;
}

void initMailData() {
  // Cleared first, so that a missing or unreadable entry leaves an empty list and not the letters
  // held before.
  resetMailData();
  // Packed twice, as the first version did.
  const auto once = engine::unbase64(engine::store().text(key(), "EMPTY"));
  const auto twice = once ? engine::unbase64(*once) : std::nullopt;
  const auto list = twice ? Value::parse(*twice) : std::nullopt;
  if (!list) return;
  for (const Value& m : list->items())
    getMailData().push_back({m["id"].text(), m["date"].text(), m["content"].text(), m["foruuid"].text(),
                             m["exchange_code"].text(), m["exchange_data"].text(),
                             int(m["status_read"].integer()), int(m["status_get"].integer()),
                             int(m["status_delete"].integer())});
}

// The names written here must stay those that initMailData reads; they differ from the service's,
// which says "mail_id" for "id".
void saveMailData() {
  Value list = Value::list();
  for (const Mail& m : getMailData()) {
    Value mail;
    mail.set("id", m.id);
    mail.set("date", m.date);
    mail.set("content", m.content);
    mail.set("foruuid", m.foruuid);
    if (!m.exchange_code.empty()) mail.set("exchange_code", m.exchange_code);
    if (!m.exchange_data.empty()) mail.set("exchange_data", m.exchange_data);
    mail.set("status_read", m.status_read);
    mail.set("status_get", m.status_get);
    mail.set("status_delete", m.status_delete);
    list.push(std::move(mail));
  }
  engine::store().set(key(), engine::base64(engine::base64(list.write())));
}

void resetMailData() { getMailData().clear(); }

// An empty result list gives an empty vector, not nullopt, so a caller can tell "no letters" from
// a bad answer. Of two letters with the same id the first stays.
std::optional<std::vector<Mail>> readMails(const Value& answer) {
  if (answer["error_code"].integer() != 1 || !answer["result"].isList()) return std::nullopt;
  std::vector<Mail> mails;
  for (const Value& entry : answer["result"].items()) {
    Mail mail;
    if (!readMail(entry, mail))
      engine::logError("a letter makes no sense: " + entry.write().substr(0, 200));
    else if (std::ranges::find(mails, mail.id, &Mail::id) == mails.end())
      mails.push_back(std::move(mail));
  }
  return mails;
}

// Points into the vector: adding, removing or reloading letters may leave it dangling.
Mail* findMail(std::string_view id) {
  const auto found = std::ranges::find(getMailData(), id, &Mail::id);
  return found == getMailData().end() ? nullptr : &*found;
}

}  // namespace game::GameDataMgr
