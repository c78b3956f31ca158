// How long a frame of a real stage takes, with twelve enemies round a player who fights.
#include <GLES3/gl3.h>

#include <cstdio>

#include "engine/base/clock.h"
#include "engine/draw/canvas.h"
#include "engine/scene/director.h"
#include "engine/system/files.h"
#include "game/battle/stage/basescene.h"
#include "game/battle/stage/trialplayer.h"
#include "game/player/lessonmarks.h"
#include "game/ui/uiscreens.h"
#include "tests/bench/works.h"

using namespace engine;
using namespace game;

namespace {

constexpr int kEnemies = 12;

// Both stage works share this, and the mode alone decides whether a round ends after the game's
// own frame or goes on to draw it.
double stage(RenderMode mode) {
  const auto renderer = makeRenderer(mode);
  files().setSearchPath({"build/res"});
  engine::clock().setByHand(1e9);
  GameDataMgr::setRecord({});
  GameDataMgr::skipAllGuide();
  for (const char* sheet : {"ui/kit.plist", "commonUI.plist", "control/controlUI.plist"})
    pictures().loadSheet(sheet);
  for (const std::string& sheet : Util::getNeedFrames()) pictures().loadSheet(sheet);
  addUiScreens();
  addBattleScreens();
  BattleConfig config;
  config.main = 1, config.sub = 5;
  director().replace(Node::make<BaseScene>(config));
  // The clock stands still unless it is moved by hand, so each frame advances it by the sixtieth
  // of a second that it stands for.
  const auto frame = [&] {
    engine::clock().advance(1.0 / 60);
    director().frame();
  };
  frame();
  BaseScene& battle = *BaseScene::running();
  battle.row = nullptr;
  // Five seconds of game time pass before the twelve enemies are loaded, and none of it is
  // measured.
  for (int i = 0; i < 300; ++i) frame();
  battle.waves.maxEnemy = kEnemies;
  // Enemies 0, 3, 6 and 9 are of the second kind, the other eight of the first. They stand on a
  // slanted line from 300, 40 to 1070, 139.
  for (int i = 0; i < kEnemies; ++i)
    battle.waves.loadEnemy(i % 3 ? "12001010" : "12003010", {300.f + 70 * float(i), 40.f + 9 * float(i)});
  fightOn(battle);

  size_t least = kEnemies, quads = 0;
  const double result = median([&] {
    // Everybody is healed before every frame, as a death would make the later frames cheaper than
    // the earlier ones.
    for (CharacterBase* enemy : enemysOfField()) enemy->stats.mLife = enemy->getMaxLife();
    battle.player->stats.mLife = battle.player->getMaxLife();
    frame();
    least = std::min(least, enemysOfField().size());
    if (mode == RenderMode::Blind) return;
    Canvas& canvas = renderer->begin();
    director().draw(canvas);
    renderer->end();
    // Waits until the drawing is really done; otherwise the time would cover little more than
    // handing over the commands.
    glFinish();
    quads = size_t(renderer->statistics().quads);
  });
  // Checks that the fight took place: twelve enemies in every round, a best combo of at least 5
  // and, when drawn, at least 100 pictures in the last frame. Otherwise it warns, but still
  // returns the time.
  if (least < kEnemies || battle.combo_.best() < 5 || (mode != RenderMode::Blind && quads < 100))
    std::fprintf(stderr, "%zu enemies, %d blows, %zu pictures\n", least, battle.combo_.best(), quads);
  director().clear();
  return result;
}

}  // namespace

double stageLogic() { return stage(RenderMode::Blind); }
double stageDrawn() { return stage(RenderMode::Memory); }
