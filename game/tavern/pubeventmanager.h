// The tavern's events: short talks with answers to choose from, and what follows from them. On each visit it
// is drawn anew which of them can happen; one runs at a time.
//
//   table pub_event_cfg            who says what, when
//   table pub_event_select_cfg     the answers, each with its result
//   table pub_event_result_cfg     results that now and then take an answer's place
//
// What a result does to the player's record is told in game/player/pubevents.h.
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/scene/node.h"
#include "game/core/tables/tavern.h"
#include "game/player/pubconstant.h"

namespace game {

struct PubSaying {
  std::string id;  // of the event whose answers are shown; "0" has none
  std::string content;
  std::string npcModelId = {};               // who speaks
  std::vector<PubEventOption> answers = {};  // others than the event's
  bool goesOn = false;                       // he has just spoken, and stands there
};
using PubChoice = std::function<void(const PubEventResult* result)>;  // or none

// Whoever can hold such a talk.
class PubHost {
 public:
  virtual ~PubHost() = default;
  virtual int npcId() const = 0;
  virtual void onEventBegin() = 0;
  virtual void onEventFinish() = 0;
  virtual engine::Node& createChatFrame(PubSaying saying, PubChoice chosen) = 0;
};

namespace PubEventManager {

void init();   // a visit begins
void clear();  // and ends

// Begins what he has to say, if anything. False while somebody speaks already.
bool onEventTriggerBegin(engine::Weak<PubHost> npc, int activation);
void beginEvent(engine::Weak<PubHost> npc, const PubEvent& event);
bool isEventCanActive(const PubHost& npc, int activation);
const PubEvent* getNpcEventData(int npc, int activation);
bool isInEvent();
void onChangeFloor();  // the floor with whoever speaks goes away

}  // namespace PubEventManager

namespace PubTaskManager {

void init();
const PubTask* getTaskData(std::string_view id);
int getTaskState(std::string_view id);
void setTaskState(std::string_view id, int state);
const PubTask* getCurrentTaskData();  // the one that she works on
void setCurrentTaskData(const PubTask* task);

}  // namespace PubTaskManager
}  // namespace game
