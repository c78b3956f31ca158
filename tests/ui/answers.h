// A web service that says what a test wants, whatever it is asked.
#pragma once
#include <string>

#include "engine/system/http.h"
#include "game/core/switches.h"
#include "tools/webservice/httpserver.h"

namespace game {

class Answers {
 public:
  Answers() {
    engine::setNetwork(1, 1);
    switches().CONFIG_SERVER_MAIN_ADDRESS = "http://127.0.0.1:" + std::to_string(server_.port());
  }
  ~Answers() {
    engine::setNetwork(-1, -1);
    switches().CONFIG_SERVER_MAIN_ADDRESS.clear();
  }
  std::string next = "{}";

 private:
  webservice::HttpServer server_{
      0, [this](const webservice::Request&) { return webservice::Reply{.body = next}; }};
};

}  // namespace game
