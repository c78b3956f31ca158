#include "game/online/savesync.h"

#include <algorithm>
#include <deque>
#include <utility>
#include <vector>

#include "engine/base/random.h"
#include "engine/scene/events.h"
#include "engine/scene/timer.h"
#include "engine/system/cipher.h"
#include "engine/system/store.h"
#include "game/core/notification.h"
#include "game/core/purchases.h"
#include "game/core/switches.h"
#include "game/online/netfunctions.h"
#include "game/online/signing.h"
#include "game/player/profile.h"
#include "game/player/store.h"

namespace game::nf {
namespace {

using engine::Value;

constexpr size_t kSmallest = 50;        // characters; less is no player's record
constexpr size_t kBiggest = 16u << 20;  // bytes of a record, unpacked
constexpr double kMinute = 60;

struct Upload {
  std::string user, data;
  int64_t tag = 0, carried = 0;  // changes made until then
  Texts delivered;               // what its record lists as paid for and given
  std::vector<std::pair<engine::Owner, HttpClient::Answer>> waiting;
};

struct Uploads {
  int64_t made = 0, confirmed = 0;
  std::deque<Upload> line;  // the first is on its way
  engine::Timer timer;
};

Uploads& uploads() {
  static Uploads uploads;
  return uploads;
}

// What the service holds for sure, and what it may hold if only its answer was lost.
std::string tagKey(std::string_view userId) { return "CONFIRMEDTAG" + std::string(userId); }
std::string sentKey(std::string_view userId) { return "SENTTAG" + std::string(userId); }

// One for all records that are sent until one is confirmed: any of them may be what the service holds. Drawn,
// so that no other device's copy is taken for one of these.
int64_t tagToSend(const SaveRecord& record) {
  const int64_t sent = engine::store().whole(sentKey(record.userId), -1);
  if (sent >= 0 && sent != engine::store().whole(tagKey(record.userId), -1)) return sent;
  return std::max<int64_t>(record.saveTag, 1) + 1 + std::stoll(engine::secureHex(5), nullptr, 16);
}

void takeTime(const Value& answer) { GameDataMgr::setTimeStamp(answer["timestamp"].number()); }

// One after the other, or an older record could arrive last.
void sendFirst() {
  const Upload& first = uploads().line.front();
  engine::store().set(sentKey(first.user), first.tag);
  // What it confirms counts even when whoever asked has gone.
  HttpClient::netCall("/saveApi.class.php", signedRecord({{"uuid", first.user}, {"up_data", first.data}}),
                      engine::kForever, [](const Value& answer) {
                        const Upload sent = std::move(uploads().line.front());
                        uploads().line.pop_front();
                        takeTime(answer);
                        if (answer["error_code"].integer() == 1) {
                          uploads().confirmed = std::max(uploads().confirmed, sent.carried);
                          engine::store().set(tagKey(sent.user), sent.tag);
                          purchases().confirm(sent.delivered);
                        }
                        if (!uploads().line.empty()) sendFirst();
                        for (const auto& [owner, callback] : sent.waiting)
                          if (callback && owner.alive()) callback(answer);
                      });
}

void everyMinute() {
  if (countUploadUserData() > 0) {
    uploadUserData(engine::kForever, nullptr);
    uploadUserInfo();
  }
  uploadRankData(engine::kForever, [](const Value& answer) {
    takeTime(answer);
    if (answer["error_code"].integer() != 1 || answer["isblocked"].integer() != 1) return;
    stopIntervalUploadUserData();
    gameDispatcher("isblocked");
  });
}

}  // namespace

std::string ys(std::string_view text) { return engine::deflate(text); }
std::optional<std::string> unYs(std::string_view bytes) { return engine::inflate(bytes, kBiggest); }

std::string pack(const SaveRecord& record) {
  Value written = record.write();
  // Anybody may ask for a player's record, to see it in the rankings. These two open his account.
  written.erase("uuid");
  written.erase("deviceId");
  return engine::base64(ys(written.write()));
}

std::optional<Value> unpack(std::string_view data) {
  std::string plain(data);
  std::erase_if(plain, [](char c) { return c == '\\' || c == '"'; });
  const auto bytes = engine::unbase64(plain);
  const auto text = bytes ? unYs(*bytes) : std::nullopt;
  auto record = text ? Value::parse(*text) : std::nullopt;
  return record && record->isMap() ? std::move(record) : std::nullopt;
}

void uploadUserData(engine::Owner owner, HttpClient::Answer callback) {
  SaveRecord& record = GameDataMgr::record();
  const auto refuse = [&] {
    if (callback) callback(Value::Map{{"code", HttpClient::CODE_ERROR}});
  };
  if (switches().CONFIG_GOV_REVIEW || record.userId.empty()) return refuse();
  const int64_t own = std::exchange(record.saveTag, tagToSend(record));
  Upload upload{record.userId, pack(record), record.saveTag, uploads().made, record.deliveredOrders, {}};
  record.saveTag = std::max(own, record.saveTag);
  if (upload.data.size() < kSmallest) return refuse();
  // The newest replaces what still waits.
  auto& line = uploads().line;
  if (line.size() > 1 && line.back().user == upload.user) {
    upload.waiting = std::move(line.back().waiting);
    line.pop_back();
  }
  upload.waiting.emplace_back(std::move(owner), std::move(callback));
  line.push_back(std::move(upload));
  if (line.size() == 1) sendFirst();
}

void getUserDataByUserId(engine::Owner owner, HttpClient::Answer callback, std::string_view userId) {
  HttpClient::netCall("/pullsaveApi.class.php", signedRecord({{"request_uuid", userId}}), std::move(owner),
                      std::move(callback));
}

void startIntervalUploadUserData() {
  stopIntervalUploadUserData();
  uploads().timer = engine::schedule(engine::kForever, kMinute, [](double) { everyMinute(); });
}

void stopIntervalUploadUserData() { uploads().timer.stop(); }
void addCountUploadUserData() { ++uploads().made; }
int64_t countUploadUserData() { return uploads().made - uploads().confirmed; }

void setConfirmed(std::string_view userId, int64_t saveTag) {
  engine::store().set(tagKey(userId), saveTag);
  engine::store().set(sentKey(userId), saveTag);
}

bool isLocalNewer(const SaveRecord& local, const SaveRecord& fromService) {
  const int64_t tag = fromService.saveTag;
  const bool isFromHere = engine::store().whole(tagKey(local.userId), -1) == tag ||
                          engine::store().whole(sentKey(local.userId), -1) == tag;
  return isFromHere && local.userId == fromService.userId && local.saveTag > tag;
}

}  // namespace game::nf
