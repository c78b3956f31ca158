// The numbers by which the tavern's tables and maps name things.
#pragma once
namespace game {

inline constexpr bool PUB_DEBUG = false;  // shows what is solid

enum PubRoleId {  // rows of the table of its people
  PUB_ROLE_ID_WAITER = 10001,
  PUB_ROLE_ID_DEBUGER,  // takes what players have to say
  PUB_ROLE_ID_STORYTELLER,
  PUB_ROLE_ID_BUSSMAN,
  PUB_ROLE_ID_YUNDUOGIRL,
  PUB_ROLE_ID_SINGER,
  PUB_ROLE_ID_SAGE,
  PUB_ROLE_ID_BOSS,  // the keeper
  PUB_ROLE_ID_FLOWERGIRL,
  PUB_ROLE_ID_DRUNKER,
  PUB_ROLE_ID_PREACHER,
  PUB_ROLE_ID_USHER,
  PUB_ROLE_ID_HUNHUN,
  PUB_ROLE_ID_GM,
};

enum PubShowType {
  ROLE_TYPE_PUB_NPC1 = 1,  // always there
  ROLE_TYPE_PUB_GM,        // on one floor of each visit
  ROLE_TYPE_PUB_NPC2,      // by chance
};

enum PubEventType {
  PUB_EVENT_TYPE_RANDOM = 1,
  PUB_EVENT_TYPE_RANDOM_NEXT,  // what follows it
  PUB_EVENT_TYPE_TASK,
  PUB_EVENT_TYPE_TASK_NEXT,
};

enum PubEventActive {
  PUB_EVENT_ACTIVE_TYPE_INAREA = 1,  // she comes near
  PUB_EVENT_ACTIVE_TYPE_INTOUCH,     // she presses the button
  PUB_EVENT_ACTIVE_TYPE_INPUB,       // she comes onto his floor
};

enum PubEventConditionType {
  PUB_EVENT_CONDITION_TYPE_NONE = 1,
  PUB_EVENT_CONDITION_TYPE_ITEM,
  PUB_EVENT_CONDITION_TYPE_TASK,
  PUB_EVENT_CONDITION_TYPE_STATE,
  PUB_EVENT_CONDITION_TYPE_ROLE,
  PUB_EVENT_CONDITION_TYPE_RECORD,
};

enum PubTaskState {
  PUB_TASK_STATE_NORMAL = 1,
  PUB_TASK_STATE_ACTIVE,
  PUB_TASK_STATE_COMPLETE,
  PUB_TASK_STATE_FINISH,
};

enum PubNpcState { PUB_NPC_STATE_FORBIDDEN, PUB_NPC_STATE_OPEN };  // whether he is there at all

enum PubTriggerId {
  PUB_TRIGGER_ID_NEXTFLOOR = 10000,
  PUB_TRIGGER_ID_PREFLOOR = 10001,
  PUB_TRIGGER_ID_EXIT = 10003,
};

}  // namespace game
