/*
 * Finds the account under which a platform or channel knows the player, and binds his record to
 * it. platformLogin is the base, with the shell's login or a made id behind it; getChannelLoginKey
 * and bindThirdBegin build on it. Answers come through callbacks, and an empty account means that
 * there is nothing to go on with.
 */
#include "game/start/sociallogin.h"

#include <algorithm>

#include "engine/scene/timer.h"
#include "engine/system/cipher.h"
#include "engine/system/shell.h"
#include "game/core/identity.h"
#include "game/core/switches.h"
#include "game/online/login.h"
#include "game/player/profile.h"
#include "game/start/nativecallbacks.h"
#include "game/ui/depths.h"
#include "game/ui/screens.h"
#include "game/ui/util/covers.h"
#include "game/ui/util/toasts.h"

namespace game {
namespace {

constexpr int kWeChat = 1, kQQ = 2;
constexpr std::string_view kChannelsWithLogin[] = {"letv", "iqiyi",   "papa", "mzw", "hisense", "qmdy", "lhh",
                                                   "hlx",  "sumsung", "cc",   "xlj", "htc",     "jjcq", "gg"};

bool hasLoginKit() {
  const std::string& platform = switches().platform;
  return !switches().IS_NOSDK_PACK && (platform == "android" || platform == "ios");
}

void onBound(const HttpClient::Reply& answer) {
  const int64_t code = answer["error_code"].integer();
  // This test comes before those of the code, which says something only when the service itself
  // has answered.
  if (!answer.isFromService) return UIUtil::toast("网络错误！");  // it may be bound: he can ask again
  if (code == 2) return UIUtil::toast("第三方帐号已经绑定过了哦!绑定失败!");
  if (code != 1) return UIUtil::toast("绑定失败!");
  GameDataMgr::record().isAccountbundle = true;
  GameDataMgr::save();
  UIUtil::toast("绑定第三方账号成功!");
  if (!GameDataMgr::isRename()) Screens::openAbove(depth::kTopBar, "app.layer.RenameDlg");
}

}  // namespace

void platformLogin(std::string_view mode, std::function<void(const std::string&)> answer) {
  if (hasLoginKit()) {
    engine::shell().login(mode == "QQ" ? kQQ : kWeChat, [answer = std::move(answer)](const std::string& id) {
      if (!id.empty()) getPlatomInfo();
      // An empty id is passed on as it is. platformAccount could turn it into the bare name of the
      // channel, which callers would take for an account.
      answer(id.empty() ? id : platformAccount(id));
    });
  } else {
    // The id is made now but answered through the timer, so that callers meet the same order as
    // with a real login.
    engine::scheduleOnce(engine::kForever, 0,
                         [id = Util::getFakeId(mode), answer = std::move(answer)] { answer(id); });
  }
}

void getChannelLoginKey(std::string_view channel, std::function<void(const std::string&)> answer) {
  if (std::count(std::begin(kChannelsWithLogin), std::end(kChannelsWithLogin), channel) > 0)
    return platformLogin("CHANNEL", std::move(answer));
  // Half of the 32 hex digits, with the channel in front: for "abc" the key has 3 + 16 = 19
  // characters.
  const std::string device = engine::md5(Util::getDeviceId()).substr(0, 16);
  engine::scheduleOnce(engine::kForever, 0,
                       [id = std::string(channel) + device, answer = std::move(answer)] { answer(id); });
}

void bindThirdBegin(std::string_view mode) {
  UIUtil::showLoading();
  // The mode is copied, since the view may be gone when the answer comes. Each way out of the
  // callbacks must take the loading cover away again.
  platformLogin(mode, [mode = std::string(mode)](const std::string& account) {
    if (account.empty()) {
      UIUtil::hideLoading();
      return UIUtil::toast("绑定失败!");
    }
    bindTo({mode, account}, [](const HttpClient::Reply& answer) {
      UIUtil::hideLoading();
      onBound(answer);
    });
  });
}

}  // namespace game
