/*
 * Takes the player out of the fight while a layer of its own runs the ultimate, then lets her act
 * again. addLifeGasQTE() clears the field and opens the layer; removeQTELayer() ends it, through
 * the layer's "closed" or by a call from outside, and isRunning_ turns the second of two such
 * calls into nothing.
 */
#include "game/battle/stage/ultimate.h"

#include <algorithm>

#include "game/battle/skill/hurtarea.h"
#include "game/battle/stage/basescene.h"
#include "game/core/schools.h"

namespace game {
using namespace engine;
namespace {

constexpr const char* kReason = "ultimate";
constexpr double kTime = 8;
constexpr const char* kLayers[] = {"app.layer.LifeGasQTESword", "app.layer.LifeGasQTEBlade",
                                   "app.layer.LifeGasQTESpear", "app.layer.LifeGasQTESword"};  // by school
static_assert(std::size(kLayers) == School::Last);

}  // namespace

bool Ultimate::addLifeGasQTE() {
  // A number out of range is drawn to the nearest school: 7 becomes 3, the last entry.
  const char* name = kLayers[std::clamp(scene.player->pID, 0, School::Last - 1)];
  if (isRunning_ || scene.phase() != BattlePhase::Playing || scene.isGameOver()) return false;
  isRunning_ = true;
  scene.removeBlindEffct();
  scene.player->buffs.clearShortBuff();
  scene.picture.showHidden(false);
  scene.addBlackMask();
  scene.player->setVisible(false);
  // removeQTELayer() has to name the same kReason when it makes her active again.
  scene.player->setActive(false, kReason);
  clearHurtAreas();
  ScreenArguments event{{"time", kTime}};
  event.on("closed", [this] { removeQTELayer(); });
  lifegasqte = Screens::openOn(*scene.mainLayer(), scene.sceneData.roleLayer + 1, name, event);
  return true;
}

void Ultimate::removeQTELayer() {
  if (!std::exchange(isRunning_, false)) return;
  if (lifegasqte) lifegasqte->removeFromParent();
  scene.removeBlackMask();
  scene.player->setActive(true, kReason);
}

void Ultimate::show(bool on) {
  if (lifegasqte) lifegasqte->setVisible(on);
}

void Ultimate::clearHurtAreas() {
  for (Node* thing : scene.enemyLayer()->children())
    if (auto* area = dynamic_cast<HurtArea*>(thing)) area->die();
}

}  // namespace game
