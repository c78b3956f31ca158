// The tavern's guests and what happens with them.
#pragma once
#include "game/core/tables/table.h"

namespace game {

struct PubNpc {
  std::string id;
  ItemId modelId;
  std::string name, yap, speak, occupation;
  int movetype = 0;  // 1 patrols, 0 stays, else stands and then walks
  int turnbacktype = 0;
  int showtype = 1;  // 1 always, 2 the master on his floor, 3 by chance
  double showratio = 1, scale = 1, movespeed = 1, width = 80, height = 180;
  std::optional<double> eventarea_width;  // three times the width when it is left out
  double eventarea_height = 50, eventarea_offsetX = 0, eventarea_offsetY = 0;
};

struct PubEvent {
  std::string id;
  int eventtype = 1;  // 1 random, 2 its follow-up, 3 task, 4 its follow-up
  int npcid = 0;
  int activetype = 1;  // 1 the player comes near, 2 talks, 3 enters the floor
  Rewards condition;
  Rewards after, until;  // chapter and stage: what it speaks of begins and ends with their fights
  double ratio = 1;
  std::string content;
};

struct PubEventCondition {
  std::string id;
  int type = 1;  // 1 none, 2 item, 3 task, 4 state, 5 role, 6 record
  ItemId goal_type;
  int64_t goal_param_int = 0;
};

// What a choice leads to.
struct PubEventResult {
  std::string id;
  std::string result_content;
  Rewards task_result, gift, special_gift, buffId, npcswitch;
  Rewards unlock_lvl;  // chapter and stage
  int get_condition_id = 0, lose_condition_id = 0;
  int is_close_event = 1;
  int nextevent = 0;
};

struct PubEventOption : PubEventResult {
  std::string select_content;
  double special_result_ratio = 0;
  int special_result_id = 0;
};

struct PubEventOptions {  // by event
  std::string id;
  std::vector<PubEventOption> options;
};

struct PubQuestion {  // with up to four answers
  struct Answer {
    std::string content, ret, special_event;
    double special_ratio = 0;
  };
  std::string id;
  std::vector<Answer> answers;
};

struct PubTask {
  std::string id;
  std::string description;
};

void read(const Row&, PubNpc&);
void read(const Row&, PubEvent&);
void read(const Row&, PubEventCondition&);
void read(const Row&, PubEventResult&);
void read(const Row&, PubEventOption&);
void read(const Row&, PubEventOptions&);
void read(const Row&, PubQuestion&);
void read(const Row&, PubTask&);

}  // namespace game
