/*
 * Turns an account into the record that is played. login has the service accept the account,
 * remembers it, and then plays either this device's record or, for a player known to the service,
 * what playNewer chooses between the two copies; each successful way ends in play, which installs
 * the record and saves it. bindTo keeps a binding that is still in doubt under two keys in the
 * store, and login falls back on them when the stored account is refused.
 */
#include "game/online/login.h"

#include <algorithm>
#include <cctype>

#include "engine/base/random.h"
#include "engine/system/store.h"
#include "game/core/identity.h"
#include "game/core/notification.h"
#include "game/core/purchases.h"
#include "game/core/switches.h"
#include "game/online/savesync.h"
#include "game/player/newday.h"
#include "game/player/profile.h"
#include "game/player/session.h"
#include "game/player/store.h"

namespace game {
namespace {

using engine::Value;

constexpr const char *kBoundMode = "BOUNDMODE", *kBoundId = "BOUNDID";  // asked for, not answered
constexpr size_t kLoginsKnown = 4;  // what was sent before may still arrive

// It names a file on this device.
bool isUserId(const std::string& text) {
  // The cast matters: std::isalnum is undefined for negative chars. Dots and slashes fail, so the
  // id can't lead to another directory.
  return !text.empty() && text.size() <= 64 &&
         std::ranges::all_of(text, [](unsigned char c) { return std::isalnum(c) || c == '_' || c == '-'; });
}

void forgetBinding() { engine::store().erase(kBoundMode), engine::store().erase(kBoundId); }

bool isWelcome(const Value& answer) {
  // A code 1 with the uuid "a/b" is no welcome, yet no refusal either: login then ends as
  // Unreachable and the account is kept.
  const int64_t code = answer["error_code"].integer();
  return (code == 1 || code == 2) && isUserId(answer["uuid"].text());
}

// Silence and rubbish say nothing about the account, and an old version isn't its fault.
bool isRefused(const HttpClient::Reply& answer) {
  const int64_t code = answer["error_code"].integer();
  return answer.isFromService && answer.has("error_code") && (code < 1 || code > 3) &&
         answer["message"].text() != "BIGVERSION";
}

void remember(const nf::Account& account, const Value& welcome) {
  forgetBinding();
  Util::setLoginMode(account.mode);
  Util::setAccountId(welcome["account_id"].text(account.id));
  Util::setPassword(account.password);
  engine::store().set("USERID", welcome["uuid"]);
  engine::store().flush();
}

// What this device holds of that player; without a user id when it holds nothing good.
SaveRecord localRecord(const std::string& userId) {
  Util::setDataFileName(userId + ".cfg");
  // Emptied first, so that a failed load can't leave the former player's record in place. The data
  // file name stays set for the save that play makes.
  GameDataMgr::setRecord({});
  if (!SaveManager::initData() || GameDataMgr::record().userId != userId) return {};
  return GameDataMgr::record();
}

void play(SaveRecord record, const Value& welcome) {
  record.userId = welcome["uuid"].text();
  static std::string last;
  if (std::exchange(last, record.userId) != record.userId) gameDispatcher("anotherplayer");
  record.saveRuns.push_back(engine::secureHex(16));
  // With four runs held, the fifth goes in and the oldest drops out.
  if (record.saveRuns.size() > kLoginsKnown) record.saveRuns.erase(record.saveRuns.begin());
  // Mind the names: uuid takes the account id, while the service's "uuid" went into userId.
  record.uuid = Util::getAccountId().value_or("");
  if (record.nickName.empty()) record.nickName = record.userId;
  if (record.invite_code.empty()) record.invite_code = welcome["invite_code"].text();
  GameDataMgr::setRecord(std::move(record));
  NewDay::begin();
  // Any other device hears that he plays here now. This one knows the login by its own disk before that, or
  // it would take its own copy for another device's.
  GameDataMgr::savePaid();
}

// The service holds nothing: this device's record, else a fresh one.
LoginEnd playLocal(const Value& welcome, LoginEnd whenFresh) {
  SaveRecord local = localRecord(welcome["uuid"].text());
  const bool isFresh = local.userId.empty();
  const std::string channel = GameDataMgr::getSP();
  if (isFresh && (channel == "xiaomi" || channel == "windows")) local.flyword = false;
  play(std::move(local), welcome);
  return isFresh ? whenFresh : LoginEnd::Known;
}

LoginEnd playNewer(const Value& welcome, const Value& answer) {
  const int64_t code = answer["error_code"].integer();
  const std::string data = answer["data"].text();
  if (code != 1 && code != 2) return LoginEnd::NoRecord;
  GameDataMgr::setTimeStamp(answer["timestamp"].number());
  // Only a copy that is plainly absent or empty lets this device's record stand in. Data that
  // can't be unpacked ends as NoRecord, or a damaged copy would be taken for none and be played
  // over.
  if (code == 2 || data.empty()) return playLocal(welcome, LoginEnd::Known);
  const auto unpacked = nf::unpack(data);
  if (!unpacked) return LoginEnd::NoRecord;
  if (unpacked->size() == 0) return playLocal(welcome, LoginEnd::Known);
  const std::string user = welcome["uuid"].text();
  SaveRecord remote = SaveRecord::read(*unpacked);
  if (!remote.userId.empty() && remote.userId != user) return LoginEnd::NoRecord;  // somebody else's
  purchases().confirm(remote.deliveredOrders);
  SaveRecord local = localRecord(user);
  // Both comparisons need the records as they were, so they come before the exchange below.
  // Whichever is played then carries the service's saveCopy and this device's saveRuns.
  const bool isLocal = nf::isLocalNewer(local, remote);
  const bool isLost = nf::isLost(local, remote);
  local.saveCopy = remote.saveCopy;
  remote.saveRuns = local.saveRuns;
  play(std::move(isLocal ? local : remote), welcome);
  return isLost ? LoginEnd::Replaced : LoginEnd::Known;
}

}  // namespace

std::optional<nf::Account> storedAccount() {
  const auto id = Util::getAccountId();
  if (!id || id->empty()) return std::nullopt;
  const std::string mode = Util::getLoginMode();
  return nf::Account{mode, *id, mode == "SELFACCOUNT" ? Util::getPassword() : ""};
}

void bindTo(const nf::Account& account, HttpClient::Answer done) {
  const nf::Account asked{engine::store().text(kBoundMode), engine::store().text(kBoundId), ""};
  const auto known = storedAccount();
  // Known by A, with B in doubt and C wanted: A is asked for first. If A is refused, B holds and
  // becomes the stored account; if A is welcome, B never took. Either way the doubt is erased and
  // the second call binds to C. Without a clear answer B stays in doubt.
  if (!asked.id.empty() && asked.id != account.id && known) {
    // By the account that he is known by one sees what became of the other binding.
    const auto onAnswer = [=, done = std::move(done)](const HttpClient::Reply& answer) {
      if (Util::getAccountId() != known->id) return;  // another player by now
      if (!isWelcome(answer) && !isRefused(answer)) return done(answer);
      if (isRefused(answer)) Util::setLoginMode(asked.mode), Util::setAccountId(asked.id);
      forgetBinding();
      bindTo(account, done);
    };
    return nf::registerLogin(engine::kForever, onAnswer, *known);
  }
  // On disk before the question goes out, so a game that ends before the answer still finds both
  // accounts at its next login.
  engine::store().set(kBoundMode, account.mode);
  engine::store().set(kBoundId, account.id);
  engine::store().flush();
  const auto onAnswer = [=, done = std::move(done)](const HttpClient::Reply& answer) {
    if (answer.isFromService) forgetBinding();
    if (answer["error_code"].integer() == 1) Util::setLoginMode(account.mode), Util::setAccountId(account.id);
    done(answer);
  };
  nf::bindThirdAccount(engine::kForever, onAnswer, account.id, account.mode);
}

void login(const nf::Account& account, engine::Owner owner, std::function<void(LoginEnd)> done) {
  if (switches().CONFIG_GOV_REVIEW) {  // the same guest each time, who begins anew and needs no service
    const Value reviewer = Value::Map{{"uuid", "123456"}};
    Util::setLoginMode(account.mode);
    Util::setDataFileName("123456.cfg");
    play({}, reviewer);
    return done(LoginEnd::New);
  }
  const auto onWelcome = [=, done = std::move(done)](const HttpClient::Reply& welcome) {
    const int64_t code = welcome["error_code"].integer();
    // Has to come first: 3 is neither welcome nor refused, and would end as Unreachable below.
    if (code == 3) return done(LoginEnd::Banned);
    if (!isWelcome(welcome)) {
      const bool refused = isRefused(welcome);
      const std::string boundId = engine::store().text(kBoundId);
      // Stored A refused with B in doubt: B is tried. If B is refused too, boundId equals
      // account.id, which ends the recursion and forgets the account.
      if (refused && !boundId.empty() && boundId != account.id && Util::getAccountId() == account.id)
        return login({engine::store().text(kBoundMode), boundId}, owner, done);
      if (refused) Util::setAccountId("EMPTY"), Util::setPassword("");
      return done(refused ? LoginEnd::Refused : LoginEnd::Unreachable);
    }
    // Before any play, which copies the account id from Util into the record.
    remember(account, welcome);
    if (code == 1) return done(playLocal(welcome, LoginEnd::New));
    nf::getUserDataByUserId(
        owner, [=](const Value& answer) { done(playNewer(welcome, answer)); }, welcome["uuid"].text());
  };
  nf::registerLogin(owner, onWelcome, account);
}

}  // namespace game
