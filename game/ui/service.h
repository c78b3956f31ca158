// What the screens here ask of the web service and of the account's platform. main binds the real one;
// without it every question is answered with nothing, as if the network were down.
#pragma once
#include <functional>
#include <string_view>

#include "engine/base/owner.h"
#include "engine/base/value.h"

namespace game {

struct UiService {
  // The service's answer with its "error_code"; an empty value when none came. Always exactly once, unless
  // the owner has gone.
  using Answer = std::function<void(const engine::Value&)>;
  virtual ~UiService() = default;
  virtual void signIn(engine::Owner, Answer);  // only asks about today
  virtual void getMailData(engine::Owner, Answer);
  virtual void getNoticeData(engine::Owner, Answer);
  virtual void uploadUserData(engine::Owner,
                              std::function<void(bool good)>);  // the whole record, for log-out
  virtual void stopIntervalUploadUserData() {}
  virtual void bindThirdBegin(std::string_view /*platform: "QQ" or "WX"*/) {}
  virtual void logout() {}                                // of the channel's account and the statistics
  virtual void onlineStat() {}                            // once a minute
  virtual void remainsStat(std::string_view /*step*/) {}  // how far new players get
};

UiService& uiService();
void bindUiService(UiService* service);  // none: the one that answers nothing

}  // namespace game
