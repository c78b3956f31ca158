/*
 * Runs a timed fight whose winnings depend on its kind. Damage and deaths only raise totals;
 * handOut() turns what was added since its last call into experience or prizes, so it can be
 * called during the fight as well as at its end. settle() does this once for the end, and finish()
 * then leads to the result, after a notice if the time ran out.
 */
#include "game/battle/stage/trialmode.h"

#include "game/battle/stage/basescene.h"
#include "game/battle/stage/resultbanner.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/modes.h"
#include "game/player/deeds.h"
#include "game/player/playerlevel.h"
#include "game/player/results.h"
#include "game/player/rewards.h"
#include "game/ui/util/popups.h"

namespace game {
using namespace engine;
namespace {

constexpr double kWarnAt = 10;

}  // namespace

TrialMode::TrialMode(BaseScene& scene)
    : BattleMode(scene),
      row_(CfgMgr::getTimeLimitMap().find(scene.cfg.timeLimitId)),
      kind_(Trials::kindOf(scene.cfg.timeLimitId)),
      time_(scene, kWarnAt) {
  // Waves reads the kind from the scene: it puts snowmen on one spot and lets the map's groups of
  // chest guards past the limit.
  scene.mLimitType = kind_;
  if (kind_ == TrialKind::Copper) thunder_.emplace(scene, scene.cfg.timeLimitId == "621" ? 1 : 0.1);
}

std::string TrialMode::missionName() const { return "timelimitmap" + scene.cfg.timeLimitId; }
std::string TrialMode::limitBgm() const { return row_ ? row_->bgm : ""; }
int TrialMode::countEnemies() const { return row_ ? Waves::mustDieOf(row_->enemy_node) : 0; }

void TrialMode::begin() {
  if (!row_) return scene.waves.next();
  if (!row_->enemy_node.empty()) scene.waves.onContactEnemyTrigger(row_->enemy_node, "");
  if (time_.start(row_->type, row_->time) && kind_ == TrialKind::Chests)
    scene.ctrlLayer->addTally("ui2/bxguai.png");
}

void TrialMode::update(double seconds) {
  time_.update(seconds);
  if (thunder_ && !scene.isGameOver()) thunder_->showThuder(seconds, time_.shareLeft());
}

void TrialMode::enemyDead(CharacterBase&) {
  if (!hasPrizes()) return;
  ++beaten_;
  scene.ctrlLayer->refreshTally(beaten_);
}

void TrialMode::settle(bool win) {
  // When keepVictory() came before won(), the second call pays and counts nothing, yet finish()
  // still goes on to the result.
  if (std::exchange(isSettled_, true)) return;
  handOut();
  if (win) did(Deed::TrialWon);
}

void TrialMode::handOut() {
  if (!row_) return;
  if (kind_ == TrialKind::Experience) {
    // Pays the difference alone: if the damage was worth 500 at the last call and is worth 800
    // now, 300 are added.
    const int64_t more = Results::trialExp(limitHurtTotal, row_->per) - expAdd;
    if (more > 0) PlayerDataManager::addExp(more), expAdd += more;
  }
  if (!hasPrizes()) return;
  const auto add = [this](Rewards& all, const Rewards& more) {
    if (kind_ == TrialKind::Chests)
      combineRewards(all, more);
    else
      all.insert(all.end(), more.begin(), more.end());
  };
  Rewards won;
  // One draw for each beaten foe not yet paid: with beaten_ at 5 and paid_ at 3 two draws follow,
  // and another call right after makes none.
  for (; paid_ < beaten_; ++paid_) add(won, GameDataMgr::getRewardsAll({.index = 7, .id = row_->reward}));
  if (!won.empty()) add(got_, GameDataMgr::handleRewards(won));
}

void TrialMode::finish(bool win) {
  settle(win);
  if (!scene.ending.isTimeOver()) return showResult();
  showTimeOver(scene, [this] { showResult(); });
}

void TrialMode::showResult() {
  Value result = Value::Map{{"type", int(kind_)}};
  if (kind_ == TrialKind::Experience) result.set("exp", expAdd);
  if (kind_ == TrialKind::Copper) {
    int64_t gold = 0;
    for (const Reward& drop : scene.dropsGet)
      if (drop.id == ItemId(GameDataMgr::ID_TQ)) gold += drop.num;
    result.set("gold", gold);
  }
  if (hasPrizes()) {
    // With no prize there is nothing to show, so the page is skipped.
    if (got_.empty()) return scene.ending.tellAndGoHome();
    result.set("data", toValue(got_));
    result.set("num", beaten_);
  }
  ScreenArguments page{std::move(result)};
  page.on("surefunc", [this] { scene.ending.tellAndGoHome(); });
  UIUtil::showTimeLimitResult(scene, page);
}

}  // namespace game
