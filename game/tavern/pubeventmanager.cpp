/*
 * Runs one talk at a time between the player and a PubHost, and keeps four lists of the events
 * that can still begin. An event leaves its list when it starts and goes as a PubSaying to the
 * host, who makes the dialog for it. The chosen result comes back to handleResult, whose text is
 * one more saying; after that goOn starts the next event or finishes. Host and dialog are held
 * weakly, so either may go away in the middle of a talk. init() has to fill the lists before
 * anybody is asked for an event.
 */
#include "game/tavern/pubeventmanager.h"

#include <algorithm>
#include <vector>

#include "engine/base/random.h"
#include "engine/scene/director.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/online/dataeye.h"
#include "game/player/daily.h"
#include "game/player/deeds.h"
#include "game/player/kongfu.h"
#include "game/player/pubevents.h"
#include "game/ui/softly.h"
#include "game/ui/util/popups.h"
#include "game/ui/util/toasts.h"

namespace game {
using namespace engine;

namespace PubEventManager {
namespace {

constexpr int kCloses = 2;  // events stay away until another result opens them
constexpr const char* kNoMoney = "你摸了摸钱袋，不够。人家笑了笑：先记着，下回再说。";

using List = std::vector<const PubEvent*>;
List t_randomEventList, t_randomNextEventList, t_taskEventList, t_taskNextEventList;  // can happen now
// Set by the last result that was applied. clear() leaves it alone, so it holds on into the next
// visit.
bool b_isCloseEvent = false;

Weak<PubHost> current;
Weak<Node> dialog;

List* listOf(int type) {
  switch (type) {
    case PUB_EVENT_TYPE_RANDOM:
      return &t_randomEventList;
    case PUB_EVENT_TYPE_RANDOM_NEXT:
      return &t_randomNextEventList;
    case PUB_EVENT_TYPE_TASK:
      return &t_taskEventList;
    case PUB_EVENT_TYPE_TASK_NEXT:
      return &t_taskNextEventList;
    default:
      // For addEvent this means that the talk can't go on with such an event.
      return nullptr;
  }
}

// Those of a type that can happen now.
List due(int type) {
  List found;
  for (const PubEvent& event : CfgMgr::getPubEventInfo())
    if (event.eventtype == type && PubEvents::isDue(event)) found.push_back(&event);
  return found;
}

// Built anew as a whole: a task event that was already told comes back here as long as it is still
// due.
void freshTaskEventList() { t_taskEventList = due(PUB_EVENT_TYPE_TASK); }

void closeDialog() {
  if (dialog) dialog->removeFromParent();
  dialog.reset();
}

void say(PubSaying saying, PubChoice chosen) {
  // Must be read before closeDialog() empties the pointer. With goesOn the speaker stays where he
  // is and only a new sheet slides in.
  saying.goesOn = bool(dialog);
  closeDialog();
  if (current) dialog = current->createChatFrame(std::move(saying), std::move(chosen));
}

void finishEvent() {
  if (dialog) closeSoftly(*dialog);
  freshTaskEventList();
  // current is emptied before the host is told, so isInEvent() is already false within
  // onEventFinish().
  const Weak<PubHost> npc = std::exchange(current, nullptr);
  if (npc) npc->onEventFinish();
  did(Deed::PubStory);
}

void handleResult(const PubEventResult* result);

void doEvent(const PubEvent& event) {
  // Takes out all entries of this event, also the one that addEvent has just put in. Its type must
  // be one that listOf() knows.
  std::erase(*listOf(event.eventtype), &event);
  say({event.id, event.content}, handleResult);
}

// Whether the talk goes on with it at once. What follows later, from somebody else, waits in its list.
bool addEvent(const PubEvent& event) {
  // Queued even if the talk goes on with it now, as doEvent takes it out again. Otherwise it stays
  // there for getNpcEventData to find.
  if (event.eventtype == PUB_EVENT_TYPE_RANDOM_NEXT || event.eventtype == PUB_EVENT_TYPE_TASK_NEXT)
    listOf(event.eventtype)->push_back(&event);
  return current && current->npcId() == event.npcid && !b_isCloseEvent && listOf(event.eventtype);
}

void goOn(int nextevent) {
  if (!current) return;
  const PubEvent* next = CfgMgr::getPubEventInfo().find(nextevent);
  if (next && addEvent(*next)) return doEvent(*next);
  finishEvent();
}

void handleResult(const PubEventResult* result) {
  if (!current) return;  // he went away while he spoke
  // An event without answers ends like this, by a tap.
  if (!result) return finishEvent();
  const PubEvents::Outcome outcome = PubEvents::apply(*result);
  // Taken in order: if the first entry completes one task and the second makes another active, the
  // second task is the current one afterwards. The other way round there would be none.
  for (const Reward& task : result->task_result) {
    if (task.num == PUB_TASK_STATE_COMPLETE) PubTaskManager::setCurrentTaskData(nullptr);
    if (task.num != PUB_TASK_STATE_ACTIVE) continue;
    PubTaskManager::setCurrentTaskData(PubTaskManager::getTaskData(task.id.text()));
    freshTaskEventList();
  }
  b_isCloseEvent = result->is_close_event == kCloses;
  // A saying with id "0" and no answers of its own, so the next tap leads to goOn. The number is
  // copied, since this function has long returned by then.
  say({"0", outcome.isUnpaid ? kNoMoney : result->result_content},
      [next = result->nextevent](const PubEventResult*) { goOn(next); });
  for (const std::string& buff : outcome.buffs) UIUtil::toast(buff);
  if (!outcome.got.empty()) UIUtil::showObtains(outcome.got);
}

}  // namespace

void init() {
  clear();
  // Drawn once for the visit. A random event that was told is not drawn again before the next
  // init().
  for (const PubEvent* event : due(PUB_EVENT_TYPE_RANDOM))
    if (dice().real() < event->ratio) t_randomEventList.push_back(event);
  freshTaskEventList();
  t_taskNextEventList = due(PUB_EVENT_TYPE_TASK_NEXT);
  PubTaskManager::init();
}

void clear() {
  for (List* list : {&t_randomEventList, &t_randomNextEventList, &t_taskEventList, &t_taskNextEventList})
    list->clear();
  current.reset();
  dialog.reset();
}

const PubEvent* getNpcEventData(int npc, int activation) {
  const auto find = [&](const List& list) -> const PubEvent* {
    const auto found = std::ranges::find_if(
        list, [&](const PubEvent* event) { return event->npcid == npc && event->activetype == activation; });
    return found == list.end() ? nullptr : *found;
  };
  // What follows in a task comes first and ignores b_isCloseEvent. With events closed, somebody
  // who has both this and a random event still tells this one, and then nothing.
  if (const PubEvent* event = find(t_taskNextEventList)) return event;
  if (b_isCloseEvent) return nullptr;
  for (const List* list : {&t_taskEventList, &t_randomNextEventList, &t_randomEventList})
    if (const PubEvent* event = find(*list)) return event;
  return nullptr;
}

bool isEventCanActive(const PubHost& npc, int activation) { return getNpcEventData(npc.npcId(), activation); }

// True says only that he is there and nobody was speaking, not that an event has begun.
bool onEventTriggerBegin(Weak<PubHost> npc, int activation) {
  if (isInEvent() || !npc) return false;
  if (const PubEvent* event = getNpcEventData(npc->npcId(), activation)) beginEvent(npc, *event);
  return true;
}

void beginEvent(Weak<PubHost> npc, const PubEvent& event) {
  // Before doEvent, because say() asks current for the dialog. The caller must pass a living host.
  current = npc;
  npc->onEventBegin();
  doEvent(event);
  DataEye::eventStat("触发酒馆NPC事件：" + std::to_string(npc->npcId()));
}

bool isInEvent() { return bool(current); }

// The host goes away with his floor, so he gets no onEventFinish(), and the event doesn't count as
// a deed.
void onChangeFloor() {
  closeDialog();
  current.reset();
}

}  // namespace PubEventManager

namespace PubTaskManager {
namespace {
const PubTask* currentTask = nullptr;
}

void init() {
  currentTask = nullptr;
  // If several tasks are active, the last one in the table becomes the current one.
  for (const PubTask& task : CfgMgr::getPubTaskInfo())
    if (getTaskState(task.id) == PUB_TASK_STATE_ACTIVE) currentTask = &task;
}

const PubTask* getTaskData(std::string_view id) { return CfgMgr::getPubTaskInfo().find(id); }
int getTaskState(std::string_view id) { return GameDataMgr::getPubTaskState(id); }
void setTaskState(std::string_view id, int state) { GameDataMgr::setPubTaskState(id, state); }
const PubTask* getCurrentTaskData() { return currentTask; }
void setCurrentTaskData(const PubTask* task) { currentTask = task; }

}  // namespace PubTaskManager
}  // namespace game
