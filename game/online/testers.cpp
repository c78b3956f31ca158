/*
 * Sends hand-made requests to the service, so that it can be tried without a real login. Each
 * function builds a signed record and passes it to ask, which chooses the address and hands the
 * answer to the caller's callback.
 */
#include "game/online/testers.h"

#include "engine/base/random.h"
#include "game/core/switches.h"
#include "game/online/signing.h"
#include "game/player/fighting.h"
#include "game/player/store.h"

namespace game::nf {
namespace {

using engine::Value;
using Fields = Value::Map;

void ask(const std::string& path, const Value& record, engine::Owner owner, HttpClient::Answer callback) {
  const std::string set = buildSetting("testAddress");
  HttpClient::netCall((set.empty() ? HttpClient::getMainUrl() : set) + path, record, std::move(owner),
                      std::move(callback), true);
}

}  // namespace

void registerLoginTool(engine::Owner owner, HttpClient::Answer callback) {
  // signedRecord hashes these values in the order they stand in, so moving a line changes the
  // signature.
  const Fields identity{
      {"device_platform", "windows"}, {"channel", "WX"},         {"channel_id", "ORVO10001"},
      {"device_id", "tester"},        {"account_id", "tester"},  {"password", "EMPTY"},
      {"package_version", "1.0.4"},   {"code_version", "1.7.1"}, {"base_code_version", "1.7.1"}};
  ask("/registerApi.class.php", signedRecord(identity), std::move(owner), std::move(callback));
}

// Goes past the upload line of savesync: no look at the copy the service holds and no least size.
// The data has to be packed already, in the form that pack gives.
void uploadUserDataTool(engine::Owner owner, HttpClient::Answer callback, std::string_view uuid,
                        std::string_view data) {
  ask("/saveApi.class.php", signedRecord({{"uuid", uuid}, {"up_data", data}}), std::move(owner),
      std::move(callback));
}

// Level and score come from the record on this device, whatever uuid the caller names.
void uploadRankDataTest(engine::Owner owner, HttpClient::Answer callback, std::string_view uuid) {
  Value record = signedRecord({{"device_platform", "windows"},
                               {"uuid", uuid},
                               {"battle_level", GameDataMgr::getFightLevel()},
                               {"name", std::to_string(engine::dice().whole(100000, 999999))}});
  // Set after signing, so the signature doesn't cover the scores.
  record.set("rank_data", Fields{{"value1", GameDataMgr::calcFighting()}});
  ask("/pushrankApi.class.php", record, std::move(owner), std::move(callback));
}

}  // namespace game::nf
