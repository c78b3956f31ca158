#include "game/battle/stage/prologue.h"

#include "game/battle/stage/basescene.h"
#include "game/battle/world/find.h"
#include "game/core/notification.h"
#include "game/core/tables/stages.h"

namespace game {
using namespace engine;
namespace {

constexpr const char* kHerb = "50001";
constexpr Vec2 kHerbAt{2300, 150};
// What she says at the herb, hungry or not, and after the bite that the road waited for.
constexpr const char *kHungry = "80014", *kFull = "80015", *kEaten = "80018";

}  // namespace

void Prologue::init() {
  MapPlace herb;
  herb.id = kHerb, herb.pos = kHerbAt;
  scene_.enemyLayer()->add<Grass>(herb);
  Notification::addListener(*this, "COLLECT_GRASS", [this](const Value&) { hasHerb_ = true; });
  Notification::addListener(*this, "ADD_HP", [this](const Value&) { hasEaten_ = true; });
  setUpdates(true);
}

void Prologue::update(double) {
  if (isOver_ || scene_.phase() != BattlePhase::Playing || scene_.isGameOver() || scene_.isTalking()) return;
  const bool isEmpty = scene_.enemysNow().empty(), isClear = isEmpty && scene_.waves.enemyscount <= 0;
  const bool isHungry = hasTalked_ && !hasEaten_;
  scene_.ctrlLayer->setGoal(!isEmpty ? scene_.row->v_desc1 : isHungry ? "吃一口再走" : "往前走");
  if (!isClear) return;
  if (!hasTalked_) {
    // She may have jumped over it, or walked past in another lane.
    if (hasHerb_ || scene_.player->getPositionX() >= kHerbAt.x) findHerb();
  } else if (hasEaten_) {
    isOver_ = scene_.talks.preDialog(kEaten, [this] { goOn(); });
  } else {
    scene_.ctrlLayer->hpButtonTips(true);
  }
}

void Prologue::findHerb() {
  hasTalked_ = true;
  if (!hasEaten_) return scene_.talks.preDialog(kHungry), void();
  isOver_ = true;
  scene_.talks.preDialog(kFull, [this] { goOn(); });
}

void Prologue::goOn() { scene_.ending.nextScene(1, 1); }

}  // namespace game
