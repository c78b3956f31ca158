// A player with a web service of his own, in this process and with an empty folder.
#pragma once
#include <fstream>
#include <optional>

#include "engine/scene/director.h"
#include "engine/system/cipher.h"
#include "engine/system/http.h"
#include "game/core/identity.h"
#include "game/core/switches.h"
#include "game/online/httpclient.h"
#include "game/online/onlineports.h"
#include "game/online/savesync.h"
#include "game/online/signing.h"
#include "tests/player/fixture.h"
#include "tools/webservice/service.h"

namespace game {

class OnlineTest : public PlayerTest {
 protected:
  void SetUp() override {
    PlayerTest::SetUp();
    std::filesystem::create_directories(folder_ / "service");
    std::filesystem::create_directories(folder_ / "res");
    std::ofstream(folder_ / "res/settings.json") << R"({"apiKey": "KEY", "apiSecret": "SECRET"})";
    engine::files().setSearchPath({(folder_ / "res").string()});
    startService();
    bindOnline();
    ports().bind(&ui);
    HttpClient::HTTP_TIMEOUT = 0.5;
  }
  void TearDown() override {
    nf::stopIntervalUploadUserData();
    engine::setNetwork(-1, -1);
    service.reset();
    PlayerTest::TearDown();
  }

  void startService() {
    service.reset();
    service.emplace(webservice::Service::Settings{
        .folder = (folder_ / "service").string(), .keys = {"KEY", "SECRET"}, .port = 0, .forPlay = true});
    switches().CONFIG_SERVER_MAIN_ADDRESS = service->address();
  }
  void weather(const std::string& command) { EXPECT_EQ(service->command(command, 0), ""); }

  // Runs f with a callback and gives what it was told; fails unless it was told exactly once.
  template <class F>
  static engine::Value ask(F f) {
    std::vector<engine::Value> answers;
    f([&](const engine::Value& answer) { answers.push_back(answer); });
    frames();
    EXPECT_EQ(answers.size(), 1u);
    return answers.empty() ? engine::Value() : answers[0];
  }
  static void frames(int count = 5) {
    while (count--) engine::director().frame();
  }
  static void upload() {
    ask([](auto done) { nf::uploadUserData(engine::kForever, done); });
  }
  // The player's record as the service has it; nothing when it has none.
  static engine::Value kept() {
    const auto pull = [](auto done) { nf::getUserDataByUserId(engine::kForever, done, record().userId); };
    return nf::unpack(ask(pull)["data"].text()).value_or(engine::Value());
  }

  std::optional<webservice::Service> service;
};

}  // namespace game
