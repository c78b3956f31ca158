/*
 * Keeps one record of the current visit and turns requests to move into scene changes. Entering
 * resets the record before the loading screen opens. A change of floor writes the old floor, the
 * new one and her direction before the new PubScene is made, since that scene's constructor
 * already reads lastFloor(). Entering, leaving and changing floors all give way while the director
 * is still changing scenes.
 */
#include "game/tavern/pubscenemanager.h"

#include "engine/base/random.h"
#include "engine/scene/director.h"
#include "engine/system/files.h"
#include "game/battle/fighter/character.h"
#include "game/core/constants.h"
#include "game/online/dataeye.h"
#include "game/player/lessonmarks.h"
#include "game/player/pubevents.h"
#include "game/tavern/pubeventmanager.h"
#include "game/tavern/pubscene.h"
#include "game/ui/screens.h"

namespace game::PubSceneManager {
using namespace engine;
namespace {

constexpr double _GM_RATION = 1;
constexpr int kGMFloors = 4;  // one more than there are: on some visits he isn't there
constexpr double kStairs = 0.3, kLeap = 1;
constexpr const char* kLoading = "app.scenes.LoadScene";
constexpr int kLetterScene = 5;

struct {
  bool isInPub = false;
  int _floor = 1, _lastFloor = 0, _GMFloor = 0;
  Way side = Way::none;  // to which she went as she left the last floor
} visit;

void initData() {
  visit._floor = 1, visit._lastFloor = 0;
  // Drawn once a visit, so he keeps to one floor however often she goes up and down.
  if (PUB_DEBUG || dice().real() < _GM_RATION) visit._GMFloor = int(dice().whole(1, kGMFloors));
  PubEventManager::init();
}

void go(int floor, double fade) {
  if (floor == visit._floor || director().isChanging() || !files().exists(PubScene::mapOf(floor))) return;
  visit._lastFloor = visit._floor;
  visit._floor = floor;
  // For hasTurned(): if she left going left, then left or standing still on the new floor is no
  // turn, but right is.
  visit.side = globalRole()->motion.moveLRTag;
  director().replace(Node::make<PubScene>(floor), fade);
}

}  // namespace

void enterPub() {
  if (director().isChanging()) return;
  // Whoever left the game before the letter was opened sees that first: the landlord speaks of it.
  if (PubEvents::isThirdChapterDue() && !GameDataMgr::getGuide(GameDataMgr::kLetterRead))
    return Screens::open(kLoading, {{"scene", SCENE_ID_CUT}, {"id", kLetterScene}}), void();
  visit.isInPub = true;
  // Must come before the screen opens: its "part" reads _floor, which would otherwise still be
  // where the last visit ended.
  initData();
  Screens::open(kLoading, {{"scene", SCENE_ID_PUB}, {"part", visit._floor}});
  DataEye::eventStat("进入酒馆");
}

void exitPub() {
  if (director().isChanging()) return;
  visit.isInPub = false;
  PubEventManager::clear();
  Screens::open(kLoading, {{"scene", SCENE_ID_MISSION}});
  DataEye::eventStat("离开酒馆");
}

void changeFloor(int enterType) {
  // Any other enterType gives 0, thus the floor she is on, and go() stops at its first test.
  const int way = enterType == PUB_TRIGGER_ID_NEXTFLOOR ? 1 : enterType == PUB_TRIGGER_ID_PREFLOOR ? -1 : 0;
  go(visit._floor + way, kStairs);
}

void changeFloorDirect(int floor) { go(floor, kLeap); }

bool isInPub() { return visit.isInPub; }
int floor() { return visit._floor; }
int lastFloor() { return visit._lastFloor; }
bool hasTurned() {
  const Way side = globalRole()->motion.moveLRTag;
  return side != Way::none && side != visit.side;
}
bool isLoadGM() { return visit._GMFloor == visit._floor; }

}  // namespace game::PubSceneManager
