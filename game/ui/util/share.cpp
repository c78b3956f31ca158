/*
 * Hands texts to the system for sharing or for the clipboard; a share that succeeds counts as a
 * deed and refreshes the task dialog.
 */
#include "game/ui/util/share.h"

#include <string>

#include "engine/scene/timer.h"
#include "engine/system/shell.h"
#include "game/core/notification.h"
#include "game/player/deeds.h"
#include "game/ui/util/toasts.h"

namespace game::UIUtil {
using namespace engine;

namespace {

// Both kinds of sharing end here; one that is not reported good changes nothing.
void onShared(bool good) {
  if (!good) return;
  scheduleOnce(kForever, 1, [] { toast("分享成功"); });
  did(Deed::Shared);
  gameDispatcher("REFRESH_TASK_DLG", Value::map());
}

}  // namespace

void shareToSocial() {
  shell().share("我在玩《江湖》，一款有刀剑也有酒的武侠游戏。酒已温好，就等你来一起闯！", onShared);
}

void shareText(std::string_view text) { shell().share(std::string(text), onShared); }
void copyStr2Sys(std::string_view text) { shell().copy(std::string(text)); }

}  // namespace game::UIUtil
