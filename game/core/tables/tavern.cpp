/*
 * Reads the tavern's people, its events and their conditions, results, options, questions and
 * tasks. An option is a result with extra columns, so its reader first runs the one for results on
 * the same row. Item strings joined by "_" are read as text and then parsed.
 */
#include "game/core/tables/tavern.h"

namespace game {

void read(const Row& row, PubNpc& n) {
  row.read("modelId", n.modelId).read("name", n.name).read("yap", n.yap).read("speak", n.speak);
  row.read("occupation", n.occupation).read("movetype", n.movetype).read("turnbacktype", n.turnbacktype);
  row.read("showtype", n.showtype).read("showratio", n.showratio).read("scale", n.scale);
  row.read("movespeed", n.movespeed).read("width", n.width).read("height", n.height);
  row.read("eventarea_width", n.eventarea_width).read("eventarea_height", n.eventarea_height);
  row.read("eventarea_offsetX", n.eventarea_offsetX).read("eventarea_offsetY", n.eventarea_offsetY);
}

void read(const Row& row, PubEvent& e) {
  row.read("eventtype", e.eventtype).read("npcid", e.npcid).read("activetype", e.activetype);
  row.read("condition", e.condition).read("ratio", e.ratio).read("content", e.content);
  // Both start empty, so a missing column passes empty text to the parser.
  std::string after, until;
  row.read("after", after).read("until", until);
  e.after = parseItemStr(after, '_'), e.until = parseItemStr(until, '_');
}

void read(const Row& row, PubEventCondition& c) {
  row.read("type", c.type).read("goal_type", c.goal_type).read("goal_param_int", c.goal_param_int);
}

void read(const Row& row, PubEventResult& r) {
  row.read("result_content", r.result_content).read("task_result", r.task_result).read("gift", r.gift);
  row.read("special_gift", r.special_gift).read("buffId", r.buffId).read("npcswitch", r.npcswitch);
  std::string stages;
  row.read("unlock_lvl", stages);
  // "0" stands for no stages and leaves unlock_lvl as it was; other text, even empty, is parsed.
  if (stages != "0") r.unlock_lvl = parseItemStr(stages, '_');
  row.read("get_condition_id", r.get_condition_id).read("lose_condition_id", r.lose_condition_id);
  row.read("is_close_event", r.is_close_event).read("nextevent", r.nextevent);
}

void read(const Row& row, PubEventOption& o) {
  // The cast picks the reader for results; without it this function would call itself without end.
  read(row, static_cast<PubEventResult&>(o));
  row.read("select_content", o.select_content).read("special_result_ratio", o.special_result_ratio);
  row.read("special_result_id", o.special_result_id);
}

void read(const Row& row, PubEventOptions& o) {
  for (const auto& [number, option] : row.value().entries()) {
    // These options aren't rows of a Table, so the id is set here, from the entry's key. The
    // option is then read under its own number instead of the id of the surrounding row.
    o.options.emplace_back().id = number;
    read(Row(number, option), o.options.back());
  }
}

void read(const Row& row, PubQuestion& q) {
  // Each round starts with a fresh answer, so nothing carries over from the one before.
  for (const char* n : {"1", "2", "3", "4"}) {
    PubQuestion::Answer answer;
    const std::string number = n;
    row.read("select_content_" + number, answer.content).read("select_ret_" + number, answer.ret);
    row.read("select_special_ratio_" + number, answer.special_ratio);
    row.read("select_special_event_" + number, answer.special_event);
    // Answers without text are dropped and the rest close up: if only 1 and 3 have text, answer 3
    // ends at index 1. An index is therefore not the column's number.
    if (!answer.content.empty()) q.answers.push_back(std::move(answer));
  }
}

void read(const Row& row, PubTask& t) { row.read("description", t.description); }

}  // namespace game
