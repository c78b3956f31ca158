/*
 * Tells a banned player so, with the configured group to write to if there is one; the button and
 * the back key lead to the same prompt to exit.
 */
#include "game/start/dialogs/forbiddlg.h"

#include "engine/scene/director.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/ui/util/bind.h"
#include "game/ui/util/prompts.h"

namespace game {
using namespace engine;

ForbidDlg::ForbidDlg(const ScreenArguments& cfg) : BaseDlg("ui2/ForbidDlg.csb") {
  std::string text = cfg["msg"].text();
  if (text.empty()) {
    text = "你的帐号暂时被禁用!";
    if (const std::string group = CfgMgr::getConfig("qqgroup"); !group.empty())
      text += "\n反馈官方qq群" + group + "!";
  }
  UIUtil::setText(*contentnode, "content", text);
  // Looks up the scene when pressed, not when the window is built.
  const auto leave = [] { UIUtil::promptExit(*director().running()); };
  UIUtil::bindTouchEvent_CCBUTTON(*contentnode, "btn_sure", leave);
  listenBack(leave);
}

}  // namespace game
