/*
 * Runs a story stage from the scene's calls: a partner is added on entering, the fighters are held
 * while the goals are read, and each update checks the goals against time and life. The end opens
 * the result page, while settle() records the win. The stage's row may be null, and is tested
 * before use.
 */
#include "game/battle/stage/storymode.h"

#include <algorithm>
#include <cmath>

#include "game/battle/role/partners.h"
#include "game/battle/role/rolebuilder.h"
#include "game/battle/stage/basescene.h"
#include "game/battle/world/ground.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/stages.h"
#include "game/online/dataeye.h"
#include "game/player/stages.h"
#include "game/ui/depths.h"

namespace game {
using namespace engine;
namespace {

constexpr const char *kResult = "app.layer.OverLayer", *kReason = "goal";
constexpr int kDefend = 2, kEscort = 3, kTogether = 4;

}  // namespace

std::string StoryMode::missionName() const { return StageMgr::genStageKey(scene.main, scene.sub); }

std::string StoryMode::map() const { return CfgMgr::sceneFile(scene.main, scene.sub); }

void StoryMode::entered() {
  // Only modes from 2 upwards have a partner, and only if the row names one; addPartner() relies
  // on this check when it reads the row.
  if (scene.stageMode >= kDefend && scene.row && !scene.row->companion.empty()) addPartner();
}

void StoryMode::addPartner() {
  const std::string& id = scene.row->companion;
  const float depth = scene.player->getPositionY();
  // The enemy layer takes ownership. Null goes through when the builder made nobody, so the
  // partner is tested before it is used below.
  const auto add = [this](New<CharacterBase> made) -> CharacterBase* {
    return made ? &scene.enemyLayer()->addChild(std::move(made)) : nullptr;
  };
  if (scene.stageMode == kEscort) {
    scene.convoy = add(RoleBuilder::createConvoy(id, {.pos = {100, 100}}));
    scene.enemyLayer()->add<Destination>(scene.sceneWidth - 350);
  } else if (scene.stageMode == kDefend) {
    scene.defend = add(RoleBuilder::createDefend(id, {.pos = {300, depth - 80}}));
    if (CharacterBase* ward = globalDefend()) ward->mDecision = std::make_unique<DefendDecision>(*ward);
  } else if (scene.stageMode == kTogether) {
    scene.defend = add(RoleBuilder::createDefend(id, {.pos = {800, depth}}));
    if (CharacterBase* friendly = globalDefend()) {
      friendly->look.showFriendMark();
      friendly->setRight(false);  // towards her, who comes in
    }
  }
}

void StoryMode::begin() {
  isReading_ = true;  // what it is about
  scene.setNPCActive(false, kReason);
  const auto fight = [this] {
    letFight();
    // The waves belong to this callback and not to letFight(), which an early attack runs as well;
    // in there they could be started twice.
    if (scene.stageMode == kDefend) scene.waves.loopAddEnemy();
  };
  scene.ctrlLayer->addWinCondition(fight);
  scene.ctrlLayer->addTimeCount();
}

void StoryMode::letFight() {
  isReading_ = false;
  // The same reason as in begin() has to be given, as it names the hold that is lifted.
  scene.setNPCActive(true, kReason);
}

void StoryMode::update(double) {
  if (isReading_ && scene.player->states.is(State::attacking)) letFight();  // she has read enough
  if (!scene.row) return;
  scene.ctrlLayer->refreshCount(scene.mGameDurationTime);
  // Keeps the lowest share, so healing doesn't win the goal back: life of 0.4 once makes it 40,
  // and a para3 of 50 stays missed.
  remainsHP = std::min(remainsHP, 100 * scene.playerLife());
  scene.ctrlLayer->refreshWinCondition(1, isQuick());
  scene.ctrlLayer->refreshWinCondition(2, isWhole());
}

// Reaching the limit exactly still counts, for time as for life. Without a row both goals are
// missed.
bool StoryMode::isQuick() const { return scene.row && scene.mGameDurationTime <= scene.row->para2; }
bool StoryMode::isWhole() const { return scene.row && remainsHP >= scene.row->para3; }

const Results::StageEnd& StoryMode::settle() {
  // The first call records the win with the values of that moment, the time in whole seconds (59.8
  // gives 59). Later calls return the stored result, so the win isn't recorded twice.
  if (!end_)
    end_ = Results::winStage(scene.main, scene.sub, std::floor(scene.mGameDurationTime),
                             scene.player->damage.getDecreaseHpCount(), scene.combo_.best());
  return *end_;
}

void StoryMode::won() {
  Screens::openOn(scene, depth::kUILayer, kResult,
                  {{"result", true},
                   {"main", scene.main},
                   {"sub", scene.sub},
                   {"quick", isQuick()},
                   {"whole", isWhole()}});
}

void StoryMode::lost() {
  DataEye::levelFail(missionName(), "关卡失败");
  Screens::openOn(scene, depth::kUILayer, kResult,
                  {{"result", false}, {"main", scene.main}, {"sub", scene.sub}});
}

}  // namespace game
