#include "game/ui/util/likes.h"

#include "game/core/notification.h"
#include "game/online/netfunctions.h"
#include "game/player/playerlevel.h"
#include "game/player/rewards.h"
#include "game/ui/util/popups.h"

namespace game::UIUtil {
namespace {
constexpr int kThanks = 5;  // premium money
}

void doThumbsUp(std::string_view userId, int ranking) {
  PlayerDataManager::setThumbsUpData(userId, std::to_string(ranking));
  gameDispatcher("UPDATE_RANKLISTTHUMBS");
  const Rewards thanks = {{GameDataMgr::ID_YB, kThanks}};
  GameDataMgr::handleRewards(thanks, false, {.source = "thumbsup"});
  showObtains(thanks);
  nf::thumbsUp(userId, ranking);
}

}  // namespace game::UIUtil
