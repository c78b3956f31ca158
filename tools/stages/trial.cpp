/*
 * Plays stages frame by frame on a clock moved by hand, each frame a sixtieth of a second of game
 * time. beginTrials must run before the first playStage, as it sets the paths and brings in the
 * content and screens. playStage puts a battle on the director, sets its player fighting or
 * standing, and steps until a result or revive layer appears or the time is up. What came of it is
 * read while the battle is still on the stage, and then an empty scene takes its place.
 */
#include "tools/stages/trial.h"

#include <algorithm>

#include "engine/base/clock.h"
#include "engine/draw/sprite.h"
#include "engine/scene/director.h"
#include "engine/sound/audio.h"
#include "engine/system/files.h"
#include "game/battle/stage/basescene.h"
#include "game/battle/stage/trialplayer.h"
#include "game/battle/world/battlethings.h"
#include "game/player/stages.h"
#include "game/ui/uiscreens.h"

namespace game {
using namespace engine;
namespace {

// Counted in frames, not real time: 8 * 60 seconds are about 28800 frames.
constexpr double kMost = 8 * 60, kAfterwards = 2;  // seconds of the game
constexpr const char *kResult = "app.layer.OverLayer", *kRelive = "app.layer.ReliveLayer";

void frame() {
  engine::clock().advance(1.0 / 60);
  engine::audio().update(1.0 / 60);  // sounds end, though nobody hears them
  director().frame();
}

// Who stands where, for a stage that hangs.
std::string scenery(const BaseScene& battle) {
  std::string text = "phase " + std::to_string(int(battle.phase())) + ", " +
                     std::to_string(battle.waves.enemyscount) + " to fall, she at " +
                     std::to_string(int(battle.player->getPositionX())) + " of " +
                     std::to_string(int(battle.sceneWidth));
  // The share of life is cut to whole percent, so 50 of 200 shows as 25%. The 1.0 keeps a most of
  // zero from being a divisor.
  for (const CharacterBase* one : enemysOfField())
    text += ", " + one->data.name + (one->isDead() ? " dead at " : " at ") +
            std::to_string(int(one->getPositionX())) + " " + std::to_string(int(one->getGroundPos())) +
            " with " + std::to_string(int(100 * one->stats.mLife / std::max(1.0, one->getMaxLife()))) + "%";
  return text;
}

}  // namespace

void beginTrials(const std::string& folder) {
  files().setSearchPath({"build/res", "build"});
  files().setWritable(folder);
  bindBattleThings();
  addUiScreens();
  addBattleScreens();
  for (const char* sheet : {"ui/kit.plist", "commonUI.plist", "control/controlUI.plist"})
    pictures().loadSheet(sheet);
  for (const std::string& sheet : Util::getNeedFrames()) pictures().loadSheet(sheet);
  // The way out ends here, and a dream with its first breath.
  Screens::addPlace("app.scenes.LoadScene", [](const ScreenArguments&) {});
  // Calling "closed" at once lets the story go on without a key; the empty node stands in for the
  // layer.
  Screens::add("app.layer.DreamLayer", [](const ScreenArguments& dream) {
    dream.call("closed");
    return Node::make<Node>();
  });
}

Trial playStage(int main, int sub, Help help) {
  BattleConfig config;
  config.main = main, config.sub = sub;
  director().replace(Node::make<BaseScene>(config));
  // The battle must be running before the next line dereferences it.
  frame();
  BaseScene& battle = *BaseScene::running();
  const Player& she = *battle.player;
  help == Help::Sleep ? standStill(battle) : fightOn(battle);

  Trial trial;
  for (double left = kMost; left > 0 && !trial.ended; left -= 1.0 / 60) {
    // Repeated before each frame, so that damage never adds up. An enemy with 500 of 1000 life
    // drops to 100, while one with 40 keeps his 40.
    if (help == Help::Strength) {
      for (CharacterBase* one : {globalRole(), globalConvoy(), globalDefend()})
        if (one) one->stats.mLife = one->getMaxLife();
      for (CharacterBase* enemy : enemysOfField())
        if (!enemy->isDead()) enemy->stats.mLife = std::min(enemy->stats.mLife, 0.1 * enemy->getMaxLife());
    }
    frame();
    // Kept from the last frame of play, so that what follows the fight doesn't change it.
    if (battle.phase() == BattlePhase::Playing) trial.lifeLeft = battle.playerLife();
    trial.ended = battle.child(kResult) || battle.child(kRelive);
  }
  trial.won = trial.ended && battle.outcome() == Outcome::Won;
  trial.seconds = battle.mGameDurationTime;
  trial.lifeLost = she.damage.getDecreaseHpCount();
  trial.mostLife = std::max(1.0, she.getMaxLife());
  if (trial.won) trial.grade = StageMgr::getStarAndScore(main, sub).star;
  if (!trial.won) trial.where = scenery(battle);
  // Two more seconds run with the result on show. After the replacement neither battle nor she may
  // be used, as both refer into the old scene.
  for (double left = kAfterwards; left > 0; left -= 1.0 / 60) frame();
  director().replace(Node::make<Scene>());
  frame();
  frame();
  return trial;
}

}  // namespace game
