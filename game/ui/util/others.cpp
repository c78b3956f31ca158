/*
 * Fetches what other players wrote and lets it fly over a node, and books likes with their reward.
 * The words are stored together with the day's count before they are shown. A like is marked, paid
 * and displayed before the request goes out, so no answer is awaited.
 */
#include "game/ui/util/others.h"

#include <algorithm>

#include "game/core/gametime.h"
#include "game/core/notification.h"
#include "game/online/netfunctions.h"
#include "game/player/playerlevel.h"
#include "game/player/profile.h"
#include "game/player/rewards.h"
#include "game/ui/util/flywords.h"
#include "game/ui/util/popups.h"

namespace game::UIUtil {
using namespace engine;
namespace {
constexpr int kThanks = 5;  // premium money
}

void requestScreenDataFromServer(Node& target) {
  nf::getBulletScreenData(target, [target = Weak<Node>(target)](const Value& answer) {
    Value words = answer["result"];
    // A failed or empty answer leaves the stored words untouched.
    if (answer["error_code"].integer() != 1 || words.size() == 0) return;
    std::reverse(words.mutableItems().begin(), words.mutableItems().end());  // the oldest first
    GameDataMgr::setCurBulletData(
        Value::Map{{"data", std::move(words)}, {"dayCounts", Util::getDayCounts()}});
    // The target is held weakly because it may close while the request is under way.
    showFlyWords(target.get());
  });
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
