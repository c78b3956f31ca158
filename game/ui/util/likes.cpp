/*
 * Books a like as one transaction of condition, mark and payment; once that has gone through, it
 * refreshes the rankings, shows the gain and tells the service.
 */
#include "game/ui/util/likes.h"

#include "game/core/notification.h"
#include "game/online/netfunctions.h"
#include "game/player/playerlevel.h"
#include "game/player/transaction.h"
#include "game/ui/util/popups.h"
#include "game/ui/util/toasts.h"

namespace game::UIUtil {
namespace {
constexpr int kThanks = 5;  // premium money
}

void doThumbsUp(std::string_view userId, int ranking) {
  const std::string list = std::to_string(ranking);
  const auto outcome = Transaction("thumbsup")
                           .need(PlayerDataManager::isCanThumb(list), "赞无可赞~")
                           .mark([&](SaveRecord&) { PlayerDataManager::setThumbsUpData(userId, list); })
                           .give(GameDataMgr::ID_YB, kThanks)
                           .commit();
  // A refused like ends here with its reason, so that nothing below announces, shows or sends it.
  if (!outcome) return toast(outcome.why);
  gameDispatcher("UPDATE_RANKLISTTHUMBS");
  showObtains(outcome.got);
  nf::thumbsUp(userId, ranking);
}

}  // namespace game::UIUtil
