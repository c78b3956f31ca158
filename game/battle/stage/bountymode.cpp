/*
 * Runs the battle for one row of the offer table. entered() gives the row's conditions to
 * OfferManager together with the tip items that show them, begin() brings the row's enemies and
 * starts the clock, and update() tells once that the bounty is lost. A victory fills end_ in
 * keepVictory(), a defeat in lost(), and showEnd() reads it, so one of them has to come first.
 * Without a row begin() merely asks for the next wave.
 */
#include "game/battle/stage/bountymode.h"

#include "game/battle/stage/basescene.h"
#include "game/battle/stage/offertipsitem.h"
#include "game/battle/stage/resultbanner.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/modes.h"
#include "game/ui/util/toasts.h"

namespace game {
using namespace engine;

constexpr double kWarnAt = 30;
constexpr float kConditionsAt = 532, kConditionGap = 34;

BountyMode::BountyMode(BaseScene& scene)
    : BattleMode(scene), row_(CfgMgr::getOfferCfg().find(scene.cfg.offerid)), time_(scene, kWarnAt) {}

std::string BountyMode::missionName() const { return "offer_" + scene.cfg.offerid; }
int BountyMode::countEnemies() const { return row_ ? Waves::mustDieOf(row_->enemy_node) : 0; }

void BountyMode::entered() {
  if (!row_) return;
  conditions_ = &scene.ctrlLayer->course().add<Node>();
  conditions_->setVisible(false);
  float y = kConditionsAt;
  // The list grows downward: the first condition stands at 532, the second at 498, the third at
  // 464.
  for (const std::string& id : row_->condition) {
    const int condition = std::atoi(id.c_str());
    OfferTipsItem& item = conditions_->add<OfferTipsItem>(id);
    item.setPosition(40, y);
    y -= kConditionGap;
    OfferManager::pushConditon(condition);
    OfferManager::setOfferItem(condition, Weak<OfferManager::TipItem>(&item));
  }
  OfferManager::startCheck();
  OfferManager::checkAllWp();
}

void BountyMode::begin() {
  if (!row_) return scene.waves.next();
  scene.waves.onContactEnemyTrigger(row_->enemy_node, "");
  conditions_->setVisible(true);
  time_.start(row_->type, row_->time);
}

void BountyMode::update(double seconds) {
  time_.update(seconds);
  if (isTold_ || scene.phase() != BattlePhase::Playing || !OfferManager::isLost()) return;
  isTold_ = true;
  UIUtil::toast("坏了规矩，这份赏钱领不到了。");
}

// Won and handed out in one step; the banner and the pop-up only show it.
void BountyMode::keepVictory() {
  // won() comes through here as well; once end_ is filled, a second call hands out nothing more.
  if (!end_) end_ = Results::winOffer(scene.cfg.offerid);
}

void BountyMode::won() {
  keepVictory();
  showEnd();
}

void BountyMode::lost() {
  end_.emplace();
  // What was missed is copied out before clear(), because the banner needs it afterwards.
  for (const auto& [condition, state] : OfferManager::getAllConditon())
    if (OfferManager::isFail(condition)) end_->missed.push_back(condition);
  OfferManager::clear();
  showEnd();
}

void BountyMode::showEnd() {
  showResultBanner(scene, {.won = end_->won, .timeOver = scene.ending.isTimeOver(), .missed = end_->missed},
                   [this] { showPrizes(scene, end_->rewards, [this] { scene.ending.tellAndGoHome(); }); });
}

}  // namespace game
