// Requests to the game's server, which is often absent. Each answers exactly once, on the game's thread, in a
// later frame: also without a network, with an empty address, or from a server that never replies.
#pragma once
#include <cstdint>
#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "engine/base/owner.h"

namespace engine {

struct HttpRequest {
  std::string method = "GET", address;
  std::vector<std::pair<std::string, std::string>> headers;
  std::string body;         // "json" bodies get their content type from json()
  double seconds = 10;      // until the last byte is there
  int silence = 0;          // instead, for what may take long: seconds that may pass without a byte
  size_t most = 32u << 20;  // bytes of the answer
  std::string toFile;       // a download: name in the writable folder
  std::function<void(uint64_t got, uint64_t all)> progress;

  static HttpRequest json(std::string address, std::string body, double seconds = 10);
  static HttpRequest form(std::string address, const std::vector<std::pair<std::string, std::string>>& fields,
                          double seconds = 10);  // URL-encoded pairs
};

struct HttpAnswer {
  bool completed = false;  // any status; false: no connection, time-out, bad certificate
  int status = 0;
  std::string body;
  std::string error;
};

using HttpDone = std::function<void(const HttpAnswer&)>;

// Only http and https, redirects included; certificates are checked.
uint64_t request(HttpRequest request, Owner owner, HttpDone done);
void cancelRequest(uint64_t id);  // no answer comes

// Answered at once from the last known state.
bool hasNetwork();
bool hasWifi();
void setNetwork(int has, int wifi);  // by hand for tests: 0, 1, or -1 to look again

std::string urlEncode(std::string_view text);

}  // namespace engine
