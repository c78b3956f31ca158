#include "game/battle/stage/arenamode.h"

#include <algorithm>

#include "engine/draw/sprite.h"
#include "engine/figure/figure.h"
#include "game/battle/role/rolebuilder.h"
#include "game/battle/stage/basescene.h"
#include "game/battle/stage/resultbanner.h"
#include "game/battle/stage/still.h"
#include "game/core/nodeeffects.h"
#include "game/core/notification.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/fighters.h"
#include "game/online/dataeye.h"
#include "game/player/competition.h"
#include "game/player/fighting.h"
#include "game/player/session.h"
#include "game/ui/colors.h"
#include "game/ui/depths.h"
#include "game/ui/rolefigure.h"
#include "game/ui/util/placing.h"
#include "game/ui/util/popups.h"

namespace game {
using namespace engine;
namespace {

constexpr double kRivalComes = 3, kUncounted = 60;
constexpr int kFinalChallenge = 3;  // a mode of the tournament, whose score is the damage done

// The stage seen from close by: she has raised her blade, the rival is on his knees, the crowd throws its
// hats.
void showPodium(BaseScene& scene, const std::string& rival) {
  Node& podium = scene.addChild(Node::make<Layer>(), depth::kUILayer);
  addBlurredFight(podium, 40);
  podium.add<Sprite>("ui/stage/arena-floor.png").setPosition(640, 110);
  Sprite& sun = podium.add<Sprite>("ui/stage/ink-sun.png");
  sun.setPosition(640, 600);
  sun.setScale(0.42f);
  UIUtil::write(podium, "胜", {640, 604}, 96, kCream);
  RoleFigure& she = UIUtil::showRole(podium, {196, 140}, true, false, 1.6f);
  she.playAnimation("triumph", false);
  she.after(1, [&she] { she.body().setTimeScale(0); });
  const Enemy* row = CfgMgr::getEnemyInfo().find(rival);
  if (const Character* model = row ? CfgMgr::getCharacter().find(row->model) : nullptr;
      model && !model->spine.empty()) {
    Figure& he = podium.add<Figure>(model->spine, 1.6f);
    he.setPosition(1112, 146);
    he.setAnimation("xuanyun", true);
  }
  for (int i = 0; i < 8; ++i) {
    Sprite& hat = podium.add<Sprite>(i % 2 ? "ui/stage/hat-1.png" : "ui/stage/hat-2.png");
    hat.setPosition(float(90 + i * 157), -40);
    hat.setScale(0.7f);
    hat.run(sequence(delay(0.15 * i),
                     together(jumpBy(1.6, {float(i % 3 - 1) * 60, -40}, float(460 + i % 4 * 60), 1),
                              rotateTo(1.6, float(i % 2 ? 300 : -260))),
                     removeSelf()));
  }
  Sprite& crowd = podium.add<Sprite>("ui/arena/crowd-near.png");
  crowd.setPosition(640, 30);
  crowd.run(Util::toAndFro(moveBy(0.5, {0, 8}), moveBy(0.5, {0, -8})));
  podium.setOpacity(0);
  podium.run(fadeIn(0.3));
}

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
  rival_ = GameDataMgr::getCompetitor();
  auto rival = RoleBuilder::createCompetitor(rival_, {.pos = {1000, 70}});
  if (!rival) return scene.ending.backHome();  // nobody to fight against: nothing is settled
  scene.addEnemy(New<Actor>(rival.release()));
}

void ArenaMode::enemyDead(CharacterBase&) {
  if (scene.outcome() == Outcome::Won) settle(true);
}

// Whoever leaves the game instead of rising again is out.
void ArenaMode::fallen() { GameDataMgr::setCompetitionTicket(false); }

void ArenaMode::settle(bool win) {
  if (end_) return;
  // Both may have fallen, and the rival be beaten all the same. The final challenge needs no ticket.
  GameDataMgr::setCompetitionTicket(win && GameDataMgr::getCompetitionMode() != kFinalChallenge);
  // Her best fight stands in the rankings.
  GameDataMgr::setJJCTopDamage(std::max(GameDataMgr::getJJCTopDamage(), int64_t(dealt_)));
  end_ = Results::endArena(win);
}

// Who loses the final challenge has left the tournament.
HubPage ArenaMode::hubPage() const {
  const bool isOut = end_ && end_->mode == kFinalChallenge && GameDataMgr::getCompetitionMode() == end_->mode;
  return isOut ? HubPage::None : HubPage::Arena;
}

void ArenaMode::won() {
  settle(true);
  if (!end_->rewards.empty()) showPodium(scene, rival_);
  const auto home = [this] { scene.ending.tellAndGoHome(); };
  end_->mode == kFinalChallenge ? UIUtil::showRank(end_->rewards, 0, home, true)
                                : showPrizes(scene, end_->rewards, home, true);
}

void ArenaMode::lost() {
  DataEye::eventStat("vs_lv" + std::to_string(GameDataMgr::getCompetitionRound() - 1));
  left();
  scene.ending.backHome();
}

void ArenaMode::left() { settle(scene.waves.isLastOneEnemy()); }

}  // namespace game
