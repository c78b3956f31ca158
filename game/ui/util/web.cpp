/*
 * Opens pages in the browser, screens of the game that need a loading cover first, and the
 * operator's notice. Page addresses come from the configuration, and an empty one gives a toast
 * instead. The comic, the reader's web page and the music ask checkNetwork first, which also tells
 * the player when there is no connection.
 */
#include "game/ui/util/web.h"

#include "engine/system/files.h"
#include "engine/system/http.h"
#include "engine/system/shell.h"
#include "engine/system/store.h"
#include "game/core/notification.h"
#include "game/core/switches.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/online/dataeye.h"
#include "game/online/netfunctions.h"
#include "game/player/deeds.h"
#include "game/player/session.h"
#include "game/ui/depths.h"
#include "game/ui/screens.h"
#include "game/ui/util/covers.h"
#include "game/ui/util/toasts.h"

namespace game::UIUtil {
using namespace engine;
namespace {

// The pages' addresses are settings; one without is not open yet.
void openPage(std::string_view setting) {
  const std::string address = CfgMgr::getConfig(setting);
  address.empty() ? toast("敬请期待") : jumpToBrowser(address);
}

// The name is used inside the callback given to the transition, so pass a literal or something
// else that outlives this call.
void openOnTop(const char* screen) {
  transitionLoading([screen] { Screens::openAbove(depth::kLevelUp, screen); });
}

}  // namespace

bool checkNetwork() {
  if (!hasNetwork()) toast("请检查网络连接");
  return hasNetwork();
}

void showPlatformToast(std::string_view text) {
  if (switches().platform == "android") shell().toast(std::string(text));
}

void jumpToWeb(std::string_view address) {
  if (!shell().openAddress(std::string(address))) toast("not support");
}

void jumpToBrowser(std::string_view address) {
  if (!shell().openAddress(std::string(address))) toast("jumpToBrowser :" + std::string(address));
}

void showComic() {
  if (!checkNetwork()) return;
  did(Deed::ComicRead);
  gameDispatcher("REFRESH_TASK_DLG");
  openPage("comic");
}

void showReader() {
  // Without an address the game's own reader opens too. That way asks for no network, and the
  // event and the deed below are counted for the web page alone.
  const bool isBuiltIn = GameDataMgr::isAndroidChannelPack() || CfgMgr::getConfig("reader").empty();
  if (isBuiltIn) return openOnTop("app.layer.ReaderLayer");
  if (!checkNetwork()) return;
  openPage("reader");
  DataEye::eventStat("进入小说界面");
  did(Deed::NovelRead);
}

void showMusic() {
  if (checkNetwork()) openOnTop("app.layer.MusicEnjoyLayer");
}

void showTieba() { openPage("forum"); }

// Without another text it stays quiet: no loading cover, and no dialog when there is no notice.
void showGameNotice(Node& target, std::string_view otherwise) {
  if (switches().CONFIG_GOV_REVIEW) return;
  if (!otherwise.empty()) showLoading();
  // The answer may come when the target and the caller's text have gone, hence the weak pointer
  // and the copy.
  const auto show = [target = Weak<Node>(target), text = std::string(otherwise)](const Value& answer) {
    // This comes before the target is tested, or the cover would stay up when the target has gone.
    if (!text.empty()) hideLoading();
    const bool isThere = answer["error_code"].integer() == 1;
    const std::string notice = isThere ? answer["content"].text() : "";
    if (!target || (!isThere && text.empty())) return;
    Screens::openOn(*target, depth::kUILayer, "app.layer.GameNoticeDlg",
                    {{"id", 1}, {"content", notice.empty() ? text : notice}});
  };
  nf::getNoticeData(target, show);
}

void showHelp(Node& target, int z) {
  const bool isLite = GameDataMgr::isAndroidChannelPack();
  std::string text = files().read(isLite ? "info/customInfo_lite.txt" : "info/customInfo.txt");
  if (const std::string id = store().text("USERID"); !id.empty()) text += "\n\n当前ID:" + id;
  Screens::openOn(target, z, "app.layer.GameInfoDlg", {{"content", text}});
}

}  // namespace game::UIUtil
