/*
 * Posts a record to the game's web service and turns whatever comes back into one Reply. netCall
 * picks the address and hands requestHttp a closure that sorts the outcome; requestHttp also
 * serves callers who want another method and the raw answer. Both logged records pass through
 * masked, which works on a copy, so what is sent keeps its real values.
 */
#include "game/online/httpclient.h"

#include <algorithm>

#include "engine/base/clock.h"
#include "game/core/switches.h"

namespace game::HttpClient {

using engine::Value;

double HTTP_TIMEOUT = 15;

std::string getMainUrl() { return switches().CONFIG_SERVER_MAIN_ADDRESS + "/interface"; }
bool hasNetWorkConnection() { return engine::hasNetwork(); }

// A guest's account and device are his password.
Value masked(Value record) {
  constexpr std::string_view kSecret[] = {"password",  "account_id", "other_account",
                                          "device_id", "checkcode",  "api_key"};
  if (record.isList())
    for (Value& item : record.mutableItems()) item = masked(std::move(item));
  // A listed name hides its whole value, even a map or a list; under other names the search goes
  // deeper.
  if (record.isMap())
    for (auto& [name, value] : record.mutableEntries())
      value = std::ranges::count(kSecret, name) ? Value("******") : masked(std::move(value));
  return record;
}

void requestHttp(const std::string& address, engine::Owner owner, engine::HttpDone done,
                 const std::string& method, const std::string& body, double seconds) {
  engine::HttpRequest request;
  // This replaces the whole request, so method, address and time-out have to be set after it.
  if (!body.empty()) request = engine::HttpRequest::json(address, body);
  request.method = method;
  request.address = address;
  request.seconds = seconds;
  // A play brings its own time, which its service goes by.
  if (engine::clock().isByHand())
    request.headers.emplace_back("Play-Time", engine::numberText(engine::clock().now()));
  engine::request(std::move(request), std::move(owner), std::move(done));
}

void netCall(const std::string& path, const Value& record, engine::Owner owner, Answer callback,
             bool isFullPath) {
  if (!hasNetWorkConnection()) {
    if (callback) callback(Value::Map{{"error_code", NO_NET}});
    return;
  }
  const std::string address = isFullPath ? path : getMainUrl() + path;
  debugLog("请求地址:" + address);
  debugLog("请求内容:" + masked(record).write());
  requestHttp(
      address, std::move(owner),
      [path, callback = std::move(callback),
       asked = engine::clock().monotonic()](const engine::HttpAnswer& got) {
        Reply answer;
        if (!got.completed || got.status != 200) {
          debugLog("请求结束，但没有返回 200 响应代码:" + std::to_string(got.status) + " " + got.error);
          answer = Value(Value::Map{{"code", CODE_ERROR}});
        } else if (auto object = Value::parse(got.body); object && object->isMap()) {
          // Sent at 100 s, an answer at 115 s still counts as fresh; one at 116 s is old and loses
          // its "timestamp", so that playNewer can't take a past time from it.
          const bool isOld = engine::clock().monotonic() - asked > HTTP_TIMEOUT;
          if (isOld) object->erase("timestamp");
          answer = {std::move(*object), true, isOld};
        } else {
          // JSON that isn't an object lands here too. isFromService stays false, which tells this
          // 0 from the service's own.
          answer = Value(Value::Map{{"error_code", 0}});
        }
        debugLog("请求响应路由:" + path);
        debugLog("请求响应内容:" + masked(answer).write());
        if (callback) callback(answer);
      },
      "POST", record.write(), HTTP_TIMEOUT);
}

}  // namespace game::HttpClient
