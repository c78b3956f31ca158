#include "game/online/login.h"

#include <algorithm>
#include <cctype>

#include "engine/system/store.h"
#include "game/core/gametime.h"
#include "game/core/identity.h"
#include "game/core/purchases.h"
#include "game/core/switches.h"
#include "game/online/savesync.h"
#include "game/player/newday.h"
#include "game/player/profile.h"
#include "game/player/store.h"

namespace game {
namespace {

using engine::Value;

// It names a file on this device.
bool isUserId(const std::string& text) {
  return !text.empty() && text.size() <= 64 &&
         std::ranges::all_of(text, [](unsigned char c) { return std::isalnum(c) || c == '_' || c == '-'; });
}

void remember(const nf::Account& account, const Value& welcome) {
  Util::setLoginMode(account.mode);
  Util::setAccountId(welcome["account_id"].text(account.id));
  Util::setPassword(account.password);
  engine::store().set("USERID", welcome["uuid"]);
  engine::store().flush();
}

// What this device holds of that player; without a user id when it holds nothing good.
SaveRecord localRecord(const std::string& userId) {
  Util::setDataFileName(userId + ".cfg");
  GameDataMgr::setRecord({});
  if (!SaveManager::initData() || GameDataMgr::record().userId != userId) return {};
  return GameDataMgr::record();
}

void play(SaveRecord record, const Value& welcome) {
  record.userId = welcome["uuid"].text();
  record.uuid = Util::getAccountId().value_or("");
  if (record.nickName.empty()) record.nickName = record.userId;
  if (record.invite_code.empty()) record.invite_code = welcome["invite_code"].text();
  GameDataMgr::setRecord(std::move(record));
  NewDay::begin();
}

// The service holds nothing: this device's record, else a fresh one.
LoginEnd playLocal(const Value& welcome, LoginEnd whenFresh) {
  SaveRecord local = localRecord(welcome["uuid"].text());
  const bool isFresh = local.userId.empty();
  play(std::move(local), welcome);
  nf::uploadUserData(engine::kForever, nullptr);
  return isFresh ? whenFresh : LoginEnd::Known;
}

LoginEnd playNewer(const Value& welcome, const Value& answer) {
  const int64_t code = answer["error_code"].integer();
  const std::string data = answer["data"].text();
  if (code != 1 && code != 2) return LoginEnd::NoRecord;
  GameDataMgr::setTimeStamp(answer["timestamp"].number());
  if (code == 2 || data.empty()) return playLocal(welcome, LoginEnd::Known);
  const auto unpacked = nf::unpack(data);
  if (!unpacked) return LoginEnd::NoRecord;
  if (unpacked->size() == 0) return playLocal(welcome, LoginEnd::Known);
  const std::string user = welcome["uuid"].text();
  SaveRecord remote = SaveRecord::read(*unpacked);
  if (!remote.userId.empty() && remote.userId != user) return LoginEnd::NoRecord;  // somebody else's
  purchases().confirm(remote.deliveredOrders);
  SaveRecord local = localRecord(user);
  if (nf::isLocalNewer(local, remote)) {
    play(std::move(local), welcome);
    nf::uploadUserData(engine::kForever, nullptr);
  } else {
    nf::setConfirmed(user, remote.saveTag);
    play(std::move(remote), welcome);
  }
  return LoginEnd::Known;
}

}  // namespace

std::optional<nf::Account> storedAccount() {
  const auto id = Util::getAccountId();
  if (!id || id->empty()) return std::nullopt;
  const std::string mode = Util::getLoginMode();
  return nf::Account{mode, *id, mode == "SELFACCOUNT" ? Util::getPassword() : ""};
}

void login(const nf::Account& account, engine::Owner owner, std::function<void(LoginEnd)> done) {
  if (switches().CONFIG_GOV_REVIEW) {  // the same guest each time, who begins anew and needs no service
    const Value reviewer = Value::Map{{"uuid", "123456"}};
    Util::setLoginMode(account.mode);
    Util::setDataFileName("123456.cfg");
    play({}, reviewer);
    return done(LoginEnd::New);
  }
  const auto onWelcome = [=, done = std::move(done)](const Value& welcome) {
    const int64_t code = welcome["error_code"].integer();
    if (code == 3) return done(LoginEnd::Banned);
    if ((code != 1 && code != 2) || !isUserId(welcome["uuid"].text())) {
      // Silence and rubbish say nothing about the account, and an old version isn't its fault.
      const std::string why = welcome["message"].text();
      const bool isRefused = !why.empty() && why != "BIGVERSION";
      if (isRefused) Util::setAccountId("EMPTY"), Util::setPassword("");
      return done(isRefused ? LoginEnd::Refused : LoginEnd::Unreachable);
    }
    remember(account, welcome);
    if (code == 1) return done(playLocal(welcome, LoginEnd::New));
    nf::getUserDataByUserId(
        owner, [=](const Value& answer) { done(playNewer(welcome, answer)); }, welcome["uuid"].text());
  };
  nf::registerLogin(owner, onWelcome, account);
}

}  // namespace game
