/*
 * Joins the screens to the online functions: they call a UiService, and the one here passes each
 * call to the web service, the statistics or the platform's login. Owners and callbacks are moved
 * through, so the caller decides for whom an answer is meant.
 */
#include "game/start/startservice.h"

#include "game/online/dataeye.h"
#include "game/online/netfunctions.h"
#include "game/online/onlineports.h"
#include "game/online/savesync.h"
#include "game/online/statutil.h"
#include "game/start/sociallogin.h"
#include "game/ui/service.h"

namespace game {
namespace {

struct Service : UiService {
  void signIn(engine::Owner owner, Answer answer) override {
    nf::signIn(std::move(owner), std::move(answer));
  }
  void getMailData(engine::Owner owner, Answer answer) override {
    nf::getMailData(std::move(owner), std::move(answer));
  }
  void getNoticeData(engine::Owner owner, Answer answer) override {
    nf::getNoticeData(std::move(owner), std::move(answer));
  }
  void uploadUserData(engine::Owner owner, std::function<void(bool)> done) override {
    nf::uploadUserData(std::move(owner), [done = std::move(done)](const engine::Value& answer) {
      // The screen learns only yes or no; an error_code other than 1 is a no.
      done(answer["error_code"].integer() == 1);
    });
  }
  void stopIntervalUploadUserData() override { nf::stopIntervalUploadUserData(); }
  // Without "game::" the method would find its own name first and call itself without end.
  void bindThirdBegin(std::string_view platform) override { game::bindThirdBegin(platform); }
  void onlineStat() override { StatUtil::onlineStat(); }
  void remainsStat(std::string_view step) override { DataEye::remainsStat(step); }
};

}  // namespace

void bindStartService() {
  // Static because its address is handed out and must outlive this call.
  static Service service;
  bindOnline();
  bindUiService(&service);
}

}  // namespace game
