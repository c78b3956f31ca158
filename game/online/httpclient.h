// The one way to the game's web service: a record goes out as JSON, its answer comes back as one. Whatever
// goes wrong is an answer too, and each question gets exactly one.
//
//   no network                        {"error_code": -1}, before netCall returns
//   no connection, time-out, not 200  {"code": 0}
//   not JSON                          {"error_code": 0}
#pragma once
#include <functional>
#include <string>
#include <utility>

#include "engine/base/owner.h"
#include "engine/base/value.h"
#include "engine/system/http.h"

namespace game::HttpClient {

// What came back. The service's own words may look like a failure: it also refuses by {"error_code": 0}.
struct Reply : engine::Value {
  using Value::Value;
  Reply(engine::Value value, bool isFromService = false, bool isOld = false)
      : Value(std::move(value)), isFromService(isFromService), isOld(isOld) {}
  bool isFromService = false;
  bool isOld = false;  // the machine slept meanwhile: what it tells has passed
};
using Answer = std::function<void(const Reply&)>;

inline constexpr int CODE_ERROR = 0, NO_NET = -1;
extern double HTTP_TIMEOUT;  // seconds

std::string getMainUrl();
bool hasNetWorkConnection();
// Any address; a body goes as JSON.
void requestHttp(const std::string& address, engine::Owner owner, engine::HttpDone done,
                 const std::string& method, const std::string& body = "", double seconds = 10);
void netCall(const std::string& path, const engine::Value& record, engine::Owner owner, Answer callback,
             bool isFullPath = false);

engine::Value masked(engine::Value record);  // for the log: nothing that opens an account is readable

}  // namespace game::HttpClient
