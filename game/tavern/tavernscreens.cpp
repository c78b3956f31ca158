/*
 * Registers the tavern's screens and its commands for plays by name. The event command looks the
 * event up in the tables and its teller among the people on the running floor, and logs an error
 * instead of starting when either is missing or another event is on.
 */
#include "game/tavern/tavernscreens.h"

#include "engine/app/play.h"
#include "engine/base/log.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/tavern/corners/corners.h"
#include "game/tavern/pubscene.h"
#include "game/tavern/pubscenemanager.h"
#include "game/ui/screens.h"

namespace game {
using namespace engine;

namespace {

void tell(const std::string& id) {
  const PubEvent* event = CfgMgr::getPubEventInfo().find(id);
  PubScene* floor = PubScene::running();
  if (!event || !floor) return logError("there is no such event, or no tavern: " + id);
  if (PubEventManager::isInEvent()) return logError("somebody speaks already, so not " + id);
  // If several share the npcid, the first in the map's order tells it; the error below is reached
  // only when nobody matches.
  for (PubRoleBase* npc : floor->npcs())
    if (npc->id == event->npcid) return PubEventManager::beginEvent(Weak<PubHost>(npc), *event);
  logError(id + " is told by somebody who isn't here");
}

}  // namespace

void addTavernScreens() {
  addCorners();
  Play::addCommand("event", tell);
  Play::addCommand("quiet", [](const std::string&) { PubEventManager::clear(); });
  Screens::addPlace("enterPub", [](const ScreenArguments&) { PubSceneManager::enterPub(); });
  Screens::add("app.scenes.PubScene", [](const ScreenArguments& arguments) -> New<Node> {
    return Node::make<PubScene>(int(arguments["part"].integer(1)));
  });
}

}  // namespace game
