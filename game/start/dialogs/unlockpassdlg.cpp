/*
 * Fills the window from a row of the unlock table and reports the choice through the caller's
 * callbacks. The sure button ends in close() with "surefunc", Button_9 and the back key with
 * "nofunc".
 */
#include "game/start/dialogs/unlockpassdlg.h"

#include "game/core/audio.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/stages.h"
#include "game/ui/util/bind.h"

namespace game {
using namespace engine;

UnlockPassDlg::UnlockPassDlg(const ScreenArguments& cfg) : BaseDlg("ui2/UnlockHintDlg.csb"), cfg_(cfg) {
  using namespace UIUtil;
  // Without such a row the layout keeps its own texts and picture, and the buttons work as usual.
  if (const Unlock* row = CfgMgr::getUnlockCfg().find(cfg["unlockinfo"].text())) {
    setText(*contentnode, "info_name", row->desc);
    setText(*contentnode, "info_bottom", row->unlock_tips);
    if (!row->icon.empty())
      bindWidget<Image>(*contentnode, "icon").setPicture("ui2/mainenter/" + row->icon + ".png");
  }
  bindTouchEvent_CCBUTTON(*contentnode, "btn_sure", [this] { close("surefunc"); });
  bindTouchEvent_CCBUTTON(*layout, "Button_9", [this] { close("nofunc"); });
  listenBack([this] { close("nofunc"); });
}

void UnlockPassDlg::onEnter() {
  audio::playSound("sound/s/5");
  UIUtil::bindWidget(*contentnode, "rays").run(forever(rotateBy(24, 360)));
}

void UnlockPassDlg::close(const char* callback) {
  // Fetched before exit(), while cfg_ is surely there, and called after it, so what it opens
  // doesn't meet this window. A missing callback is allowed.
  const auto f = cfg_.callback(callback);
  exit();
  if (f) f();
}

}  // namespace game
