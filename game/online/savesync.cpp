#include "game/online/savesync.h"

#include <algorithm>
#include <deque>
#include <utility>
#include <vector>

#include "engine/base/random.h"
#include "engine/scene/director.h"
#include "engine/scene/timer.h"
#include "engine/system/cipher.h"
#include "engine/system/store.h"
#include "game/core/notification.h"
#include "game/core/switches.h"
#include "game/online/netfunctions.h"
#include "game/online/signing.h"
#include "game/player/fighting.h"
#include "game/player/lessonmarks.h"
#include "game/player/profile.h"
#include "game/player/store.h"

namespace game::nf {
namespace {

using engine::Value;

constexpr size_t kSmallest = 50;        // characters; less is no player's record
constexpr size_t kBiggest = 16u << 20;  // bytes of a record, unpacked
constexpr double kMinute = 60;

// Stored while the service has not confirmed all that he changed.
std::string unsent(const std::string& userId) { return "UNSENT_" + userId; }

struct Upload {
  AccountPart from;  // whose record, and which copies it knows
  std::string data;
  int64_t carried = 0;  // changes made until then
  std::vector<std::pair<engine::Owner, HttpClient::Answer>> waiting;
};

struct Uploads {
  int64_t made = 0, confirmed = 0;
  std::deque<Upload> line;  // the first is on its way
  engine::Timer timer;
  std::string halted;  // the event that told why
};

Uploads& uploads() {
  static Uploads uploads;
  return uploads;
}

void takeTime(const Value& answer) { GameDataMgr::setTimeStamp(answer["timestamp"].number()); }

void halt(const char* why) {
  stopIntervalUploadUserData();
  uploads().halted = why;
  // He hears it now, and not again when he logs in.
  engine::store().erase(unsent(GameDataMgr::record().userId));
  if (!engine::director().isChanging()) gameDispatcher(why);  // else the next scene tells it once it is there
}

// Sent by one of this device's last logins.
bool isFromHere(const AccountPart& local, const AccountPart& copy) {
  return copy.saveRuns.empty() ? local.saveRuns.empty()
                               : std::ranges::count(local.saveRuns, copy.saveRuns.back()) > 0;
}

// An upload has three steps: look at what the service holds, save, tell who asked. They go one after the
// other, or an older record could arrive last.
void lookFirst();

void endFirst(const Value& answer) {
  const Upload sent = std::move(uploads().line.front());
  uploads().line.pop_front();
  if (!uploads().line.empty()) lookFirst();
  for (const auto& [owner, callback] : sent.waiting)
    if (callback && owner.alive()) callback(answer);
}

void saveFirst() {
  const Upload& first = uploads().line.front();
  // What it confirms counts even when whoever asked has gone.
  HttpClient::netCall("/saveApi.class.php",
                      signedRecord({{"uuid", first.from.userId}, {"up_data", first.data}}), engine::kForever,
                      [](const Value& answer) {
                        Uploads& all = uploads();
                        takeTime(answer);
                        if (answer["error_code"].integer() == 1)
                          all.confirmed = std::max(all.confirmed, all.line.front().carried);
                        if (all.confirmed == all.made)
                          engine::store().erase(unsent(all.line.front().from.userId));
                        endFirst(answer);
                      });
}

// Who can't see what the service holds replaces nothing: it may be what the player did elsewhere. Two devices
// may still look before either saves. Then the later one's copy stays, and the other hears of it at its next
// look; what was paid for there is still owed (purchases.h).
void lookFirst() {
  const auto onAnswer = [](const HttpClient::Reply& answer) {
    const int64_t code = answer["error_code"].integer();
    if (code != 1 && code != 2) return endFirst(answer);
    if (answer.isOld) return lookFirst();  // the player may have gone on elsewhere since
    const AccountPart copy = SaveRecord::read(unpack(answer["data"].text()).value_or(Value()));
    const AccountPart& local = uploads().line.front().from;
    if (copy.saveCopy.empty() || copy.saveCopy == local.saveCopy || isFromHere(local, copy))
      return saveFirst();
    const bool isPlaying = local.userId == GameDataMgr::record().userId;
    endFirst(Value::Map{{"code", HttpClient::CODE_ERROR}});
    if (isPlaying) halt("iselsewhere");
  };
  getUserDataByUserId(engine::kForever, onAnswer, uploads().line.front().from.userId);
}

void everyMinute() {
  // Nobody comes back to the middle of a lesson, with half of its stones used up: until the last one is over
  // a record goes out only when it was saved.
  if (countUploadUserData() > 0 && GameDataMgr::allGuideOver()) {
    uploadUserData(engine::kForever, nullptr);
    uploadUserInfo();
  }
  uploadRankData(engine::kForever, [](const Value& answer) {
    takeTime(answer);
    if (answer["error_code"].integer() != 1 || answer["isblocked"].integer() != 1) return;
    halt("isblocked");
  });
}

}  // namespace

std::string ys(std::string_view text) { return engine::deflate(text); }
std::optional<std::string> unYs(std::string_view bytes) { return engine::inflate(bytes, kBiggest); }

std::string pack(const SaveRecord& record) {
  Value written = record.write();
  written.set("saveCopy", engine::secureHex(16));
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
  if (!record || !record->isMap()) return std::nullopt;
  // Copies from before they had names are called by their tags.
  if (record->has("saveTag") && !record->has("saveCopy"))
    record->set("saveCopy", (*record)["saveTag"].text());
  return record;
}

void uploadUserData(engine::Owner owner, HttpClient::Answer callback) {
  const SaveRecord& record = GameDataMgr::record();
  const auto refuse = [&] {
    if (callback) callback(Value::Map{{"code", HttpClient::CODE_ERROR}});
  };
  if (switches().CONFIG_GOV_REVIEW || record.userId.empty()) return refuse();
  GameDataMgr::calcFighting();  // her profile tells what the rankings tell
  Upload upload{record, pack(record), uploads().made, {}};
  if (upload.data.size() < kSmallest) return refuse();
  // The newest replaces what still waits.
  auto& line = uploads().line;
  if (line.size() > 1 && line.back().from.userId == upload.from.userId) {
    upload.waiting = std::move(line.back().waiting);
    line.pop_back();
  }
  upload.waiting.emplace_back(std::move(owner), std::move(callback));
  line.push_back(std::move(upload));
  if (line.size() == 1) lookFirst();
}

void whenUploaded(engine::Owner owner, HttpClient::Answer callback) {
  auto& line = uploads().line;
  if (line.empty() || line.back().from.userId != GameDataMgr::record().userId)
    return uploadUserData(std::move(owner), std::move(callback));
  line.back().waiting.emplace_back(std::move(owner), std::move(callback));
}

void getUserDataByUserId(engine::Owner owner, HttpClient::Answer callback, std::string_view userId) {
  HttpClient::netCall("/pullsaveApi.class.php", signedRecord({{"request_uuid", userId}}), std::move(owner),
                      std::move(callback));
}

void startIntervalUploadUserData() {
  stopIntervalUploadUserData();
  uploads().halted.clear();
  uploads().timer = engine::schedule(engine::kForever, kMinute, [](double) { everyMinute(); });
}

void stopIntervalUploadUserData() { uploads().timer.stop(); }
std::string haltedBy() { return GameDataMgr::record().userId.empty() ? "" : uploads().halted; }
void addCountUploadUserData() {
  ++uploads().made;
  if (uploads().halted.empty()) engine::store().set(unsent(GameDataMgr::record().userId), true);
}
int64_t countUploadUserData() { return uploads().made - uploads().confirmed; }

bool isLocalNewer(const SaveRecord& local, const SaveRecord& fromService) {
  if (local.userId.empty()) return false;
  return local.saveCopy == fromService.saveCopy ||
         (isFromHere(local, fromService) && local.saveTag > fromService.saveTag);
}

bool isLost(const SaveRecord& local, const SaveRecord& fromService) {
  return !local.userId.empty() && engine::store().has(unsent(local.userId)) &&
         local.saveCopy != fromService.saveCopy && !isFromHere(local, fromService);
}

}  // namespace game::nf
