#include "game/battle/stage/prologue.h"

#include "game/battle/stage/basescene.h"
#include "game/battle/world/find.h"
#include "game/core/notification.h"

namespace game {
using namespace engine;
namespace {

constexpr const char *kHerb = "50001", *kFound = "80014", *kEaten = "80018";
constexpr Vec2 kHerbAt{2300, 150};

}  // namespace

void tellPrologue(BaseScene& scene) {
  MapPlace herb;
  herb.id = kHerb, herb.pos = kHerbAt;
  scene.enemyLayer()->add<Grass>(herb);
  Notification::addListener(scene, "COLLECT_GRASS", [&scene](const Value&) {
    scene.talks.preDialog(kFound, [&scene] {
      scene.ctrlLayer->hpButtonTips(true);
      Notification::addListener(scene, "ADD_HP", [&scene](const Value&) {
        if (scene.waves.enemyscount <= 0)
          scene.talks.preDialog(kEaten, [&scene] { scene.ending.nextScene(1, 1); });
      });
    });
  });
}

}  // namespace game
