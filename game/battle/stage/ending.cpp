#include "game/battle/stage/ending.h"

#include "game/battle/stage/basescene.h"
#include "game/core/constants.h"
#include "game/core/tables/stages.h"
#include "game/online/dataeye.h"
#include "game/player/fighting.h"
#include "game/player/playerlevel.h"
#include "game/player/session.h"
#include "game/player/unlocks.h"
#include "game/ui/depths.h"
#include "game/ui/util/lvlups.h"

namespace game {
using namespace engine;
namespace {

constexpr const char *kReason = "over", *kRelive = "app.layer.ReliveLayer";
constexpr double kPause = 0.5;  // between the last breath and what follows

}  // namespace

void Ending::fieldCleared() {
  isClearedWithoutHer_ = scene.player->isDead();
  if (isClearedWithoutHer_ || !scene.decide(Outcome::Won)) return;
  scene.ultimate.removeQTELayer();  // nobody is left for it, and she has to pick up what lies there
  scene.setPhase(scene.mode->hasVictoryTime() ? BattlePhase::VictoryCountdown : BattlePhase::Over);
  scene.player->victory();
}

void Ending::roleRose() {
  if (isClearedWithoutHer_) fieldCleared();
}

void Ending::timeOver() {
  oftimeover = true;
  gameOver(scene.mode->winsByTime(), true);
}

void Ending::gameOver(bool win, bool norelive) {
  const Outcome wanted = win ? Outcome::Won : Outcome::Lost;
  const bool isOpen = scene.outcome() == Outcome::Open;
  if (isSettled_ || (!isOpen && scene.outcome() != wanted)) return;
  // The last enemy fell with her: she rises to her victory, and has nothing to pay for or to give up.
  const bool isLast = isClearedWithoutHer_ || (scene.player->isDead() && scene.waves.isClearing());
  if (!win && isOpen && isLast && scene.phase() == BattlePhase::Playing) return scene.player->fightOn();
  const bool isOffer = isOpen && !win && !norelive && scene.mode->mayRelive();
  if (isOffer && scene.phase() == BattlePhase::ReliveOffered) return;
  if (!isOffer) {
    isSettled_ = true;
    scene.decide(wanted);
  }
  scene.setPhase(isOffer ? BattlePhase::ReliveOffered : BattlePhase::Over);
  if (win && scene.cfg.type != Util::BattleType::Tower) DataEye::levelComplete(scene.getMissionName());
  takeControls();
  scene.ctrlLayer->hide(kReason);
  scene.ultimate.removeQTELayer();
  scene.removeBlackMask();
  scene.setNPCActive(false, kReason);
  scene.later(kPause, [this, win, isOffer] {  // a tap that reads on mustn't buy her a life
    scene.afterTalk([this, win, isOffer] { win ? showWin() : isOffer ? offerRelive() : showLoss(); });
  });
}

void Ending::takeControls() {
  scene.ctrlLayer->releaseAll();
  scene.ctrlLayer->disable(kReason);
}

void Ending::showWin() {
  scene.player->removeAllCallees();
  if (CharacterBase* helper = scene.gm.get()) {  // who comes for the last words needs the room
    helper->run(sequence(fadeOut(0.5), removeSelf()));
  }
  const auto pose = [this] {
    if (!scene.player->isDead()) scene.player->appearance.playWinAnimation();
    scene.later(1, [this] {
      scene.mode->won();
      checekLevelUP(scene.mode->levelUpDelay());
    });
  };
  if (!scene.row || !scene.talks.preDialog(scene.row->edlg, pose)) pose();
}

void Ending::showLoss() {
  scene.player->setActive(false, kReason);  // nothing hurts her any more
  const Weak<Node> offer(scene.child(kRelive));
  scene.mode->lost();
  if (offer && !isLeaving_) offer->fadeAway(kPause);
}

void Ending::offerRelive() {
  if (scene.outcome() == Outcome::Lost) return gameOver(false, true);  // whom she guarded has fallen, too
  scene.mode->fallen();
  Screens::openOn(scene, depth::kUILayer, kRelive);
}

void Ending::relived() {
  if (scene.outcome() != Outcome::Open) return;
  ++scene.relieveTimesCount;
  scene.setPhase(BattlePhase::Playing);
  scene.player->relive();
  goOn();  // the fallen hear no key that is still held
}

void Ending::openAgain() {
  isSettled_ = isClearedWithoutHer_ = oftimeover = isLevelNoted_ = false;
  goOn();
}

void Ending::goOn() {
  scene.setNPCActive(true, kReason);
  scene.ctrlLayer->enable(kReason);
  scene.ctrlLayer->show(kReason);
}

void Ending::checekLevelUP(std::optional<double> delay) {
  if (std::exchange(isLevelNoted_, true)) return;
  const auto& before = GameDataMgr::session();
  const int level = PlayerDataManager::getPlayerLvl(), rank = GameDataMgr::getFightLevel();
  if (level > before.roleLevelRecord)
    UIUtil::pushLvlUpDialog(UIUtil::kLevelRose,
                            Value::Map{{"lvstart", before.roleLevelRecord}, {"lvend", level}});
  if (rank > before.roleFightLevelRecord)
    UIUtil::pushLvlUpDialog(UIUtil::kRankRose,
                            Value::Map{{"flstart", before.roleFightLevelRecord}, {"flend", rank}});
  GameDataMgr::checkJnUnLockShow();
  if (delay) news_ = scene.after(*delay, [] { UIUtil::popLvlupDlg(); });
}

// --- the ways out

void Ending::leave(const Value& to) {
  if (std::exchange(isLeaving_, true)) return;
  keepNews();
  checekLevelUP({});  // after a defeat, or half a fight, she hears of it in the town
  setTimeScale(1);
  Screens::open("app.scenes.LoadScene", ScreenArguments(to));
}

void Ending::backHome(bool frompause) {
  if (isLeaving_) return;
  if (frompause) scene.mode->left();
  GameDataMgr::setMissionOpenLayerIndex(scene.mode->hubPage());
  leave(Value::Map{{"scene", SCENE_ID_MISSION}, {"tag", "xz"}});
}

void Ending::tellAndGoHome() {
  using namespace UIUtil;
  checekLevelUP({});
  popLvlupDlg(&scene, {kLevelRose, kRankRose, kNewSkill}, [this] { backHome(); });
}

void Ending::replay() {
  Value again = scene.cfg.write();
  again.set("scene", SCENE_ID_BATTLE);
  leave(again);
}

void Ending::nextScene(int main, int sub) { leave(wayToStage(main, sub)); }

}  // namespace game
