#include "game/battle/stage/arenamode.h"

#include "game/battle/role/rolebuilder.h"
#include "game/battle/stage/basescene.h"
#include "game/core/notification.h"
#include "game/online/dataeye.h"
#include "game/player/competition.h"
#include "game/player/fighting.h"
#include "game/player/session.h"
#include "game/ui/depths.h"
#include "game/ui/obtainlayer.h"

namespace game {
using namespace engine;
namespace {

constexpr double kRivalComes = 3, kUncounted = 60;
constexpr int kFinalChallenge = 3;  // a mode of the tournament, whose score is the damage done
constexpr int kPage = 3;

}  // namespace

void ArenaMode::entered() {
  scene.player->after(kRivalComes, [this] { addRival(); });
  const bool isScored = GameDataMgr::getCompetitionMode() == kFinalChallenge;
  GameDataMgr::setCalcDamage(!isScored);
  if (isScored)
    scene.player->after(kUncounted, [] {
      GameDataMgr::setCalcDamage(true);
      Notification::postNotification("begin_calc_dmg");
    });
}

void ArenaMode::addRival() {
  auto rival = RoleBuilder::createCompetitor(GameDataMgr::getCompetitor(), {.pos = {1000, 70}});
  if (!rival) return scene.ending.backHome();  // nobody to fight against: nothing is settled
  const bool isPlaying = scene.phase() == BattlePhase::Playing;
  if (CharacterBase* fighter = asFighter(scene.addEnemy(New<Actor>(rival.release()))))
    fighter->setActive(isPlaying);
}

void ArenaMode::enemyDead(CharacterBase&) {
  if (scene.outcome() == Outcome::Won) settle(true);
}

void ArenaMode::settle(bool win) {
  if (end_) return;
  if (!win) GameDataMgr::setCompetitionTicket(false);
  end_ = Results::endArena(win);
}

int ArenaMode::hubPage() const { return end_ && end_->mode == kFinalChallenge ? 0 : kPage; }

void ArenaMode::won() {
  settle(true);
  if (end_->rewards.empty()) return scene.ending.backHome();
  ScreenArguments prizes{{"type", ObtainLayer::DLG_TYPE_SHOP}, {"data", toValue(end_->rewards)}};
  prizes.on("onFinished", [this] { scene.ending.backHome(); });
  Screens::openOn(scene, depth::kDetail, "app.layer.ObtainLayer", prizes);
}

void ArenaMode::lost() {
  DataEye::eventStat("vs_lv" + std::to_string(GameDataMgr::getCompetitionRound() - 1));
  settle(false);
  scene.ending.backHome();
}

void ArenaMode::left() { settle(false); }

}  // namespace game
