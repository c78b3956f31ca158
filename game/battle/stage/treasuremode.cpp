/*
 * Joins a clock, the hunt and the lock into one battle. Each find calls its guards through the
 * waves; after victory the lock decides whether the chest opens. Beside this runs the fate of the
 * map item: keepVictory puts it back into the bag, takeMap removes it again, and useMap settles
 * that it is spent. Both changes to the bag are saved at once.
 */
#include "game/battle/stage/treasuremode.h"

#include <algorithm>

#include "engine/base/random.h"
#include "game/battle/stage/basescene.h"
#include "game/battle/stage/resultbanner.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/modes.h"
#include "game/player/bag.h"
#include "game/player/results.h"
#include "game/player/rewards.h"
#include "game/ui/depths.h"
#include "game/ui/util/toasts.h"

namespace game {
using namespace engine;
namespace {

constexpr double kWarnAt = 30;
constexpr double kRead = 2;  // what the lock says at the last miss
constexpr const char* kAnywhere = "REFRESHTAG_AROUND_ROLE_BAOZANG";

std::string guardsOf(const TreasureMap& row, int find) {
  // Every number but 1 and 2 gets the third node.
  return find == 1 ? row.enemy_node1 : find == 2 ? row.enemy_node2 : row.enemy_node3;
}

}  // namespace

TreasureMode::TreasureMode(BaseScene& scene)
    : BattleMode(scene),
      row_(CfgMgr::getTreasureMap().find(scene.cfg.treasureId)),
      time_(scene, kWarnAt),
      hunt_(scene, [this](int find) {
        if (row_ && !guardsOf(*row_, find).empty())
          this->scene.waves.onContactEnemyTrigger(guardsOf(*row_, find), "");
      }) {}

std::string TreasureMode::missionName() const { return "treasuremap_" + scene.cfg.treasureId; }

// Only the guards of the three finds, all counted from the start; a missing row gives 0.
int TreasureMode::countEnemies() const {
  int all = 0;
  for (int find = 1; row_ && find <= TreasureHunt::kTreasures; ++find)
    all += Waves::mustDieOf(guardsOf(*row_, find));
  return all;
}

// Robbers who wait anywhere: they count when they come.
std::string TreasureMode::nodeOfTrigger(std::string_view node, std::string_view refreshtag) {
  // Other triggers keep their own node, and so does this one when the row has no robbers to choose
  // from.
  if (refreshtag != kAnywhere || !row_ || row_->random_node.empty()) return std::string(node);
  const auto which = size_t(dice().whole(0, int64_t(row_->random_node.size()) - 1));
  // countEnemies left them out, so they are added now; otherwise the field would count as cleared
  // too early.
  scene.waves.enemyscount += Waves::mustDieOf(row_->random_node[which]);
  return row_->random_node[which];
}

void TreasureMode::begin() {
  if (row_) time_.start(row_->type, row_->time);
}

void TreasureMode::update(double seconds) {
  time_.update(seconds);
  hunt_.findBaozang(seconds);
}

// The treasure is still locked. Who leaves before she has tried finds the map in her bag.
void TreasureMode::keepVictory() {
  // Adds the map at most once until takeMap clears the flag. Once the map is used the first test
  // ends it, and isMapBack_ stays as it was.
  if (isMapUsed_ || std::exchange(isMapBack_, true)) return;
  PackageDataManager::addItem(ItemId(scene.cfg.treasureId));
  GameDataMgr::save();
}

// Who closes the game in the middle of a hunt may begin it anew; who has fallen may not.
void TreasureMode::keepSoFar() {
  scene.outcome() == Outcome::Open && !scene.player->isDead() ? keepVictory() : takeMap();
}

void TreasureMode::useMap() {
  // Set before the map is taken, so that a later keepVictory can't return it.
  isMapUsed_ = true;
  takeMap();
}

void TreasureMode::takeMap() {
  // Takes only what keepVictory gave back, so a second call costs no second map.
  if (!std::exchange(isMapBack_, false)) return;
  PackageDataManager::consumeItem(ItemId(scene.cfg.treasureId));
  GameDataMgr::save();
}

void TreasureMode::won() {
  // Fetched before the lock is tried, but handed out only in openChest.
  const Rewards found = Results::findTreasure(scene.cfg.treasureId);
  const auto home = [this] { scene.ending.tellAndGoHome(); };
  if (found.empty()) {
    useMap();
    UIUtil::toast("打完藏宝图,并没有什么传说中的宝藏啊!");
    return showResultBanner(scene, {.won = true}, home);
  }
  // Difficulty 1, 2 and 3 give 4, 6 and 8; anything outside is drawn to the nearer end.
  ScreenArguments lock{{"num", 2 + 2 * std::clamp(row_->nandu, 1, 3)}};
  // The map is spent with the try, whether it succeeds or not. A miss waits kRead seconds, so that
  // the lock's last words can be read.
  lock.on("tried", [this] { useMap(); })
      .on("sucess", [this, found] { openChest(found); })
      .on("fail", [this, home] { scene.after(kRead, home); });
  Screens::openOn(scene, depth::kUILayer, "app.layer.BaguaLayer", lock);
}

void TreasureMode::openChest(const Rewards& found) {
  // handleRewards turns the find into what is shown, so this should run once for each chest.
  ScreenArguments chest{{"data", toValue(GameDataMgr::handleRewards(found))}};
  chest.on("callback", [this] { scene.ending.tellAndGoHome(); });
  Screens::openOn(scene, depth::kUILayer, "app.layer.TreasureResultLayer", chest);
}

// No word about its treasure: she hasn't seen the map to its end.
void TreasureMode::lost() {
  // A map that keepSoFar had put back during the fight is lost with it.
  takeMap();
  scene.player->appearance.stopBlink();
  showResultBanner(scene, {.won = false, .timeOver = scene.ending.isTimeOver()},
                   [this] { scene.ending.backHome(); });
}

}  // namespace game
