/*
 * Reads dialogues, cut scenes, music and named values, whose rows differ in shape. Some are maps
 * of columns, a dialogue line is a list read by position, and speeches and settings are the bare
 * value of the row.
 */
#include "game/core/tables/story.h"

namespace game {

void read(const Row& row, DialogueLine& line) {
  // The order here is the data's format: item 0 is the body, item 3 the area, item 7 disappear.
  const std::array<std::string*, 8> fields = {&line.body,    &line.name,  &line.face, &line.area,
                                              &line.content, &line.sound, &line.cmds, &line.disappear};
  for (size_t i = 0; i < fields.size(); i++) take(row.value().at(i), *fields[i]);
}

void read(const Row& row, Dialogue& d) {
  for (const engine::Value& line : row.value()["items"].items())
    read(Row(row.id(), line), d.items.emplace_back());
  row.read("npc", d.npc).read("trriger", d.trriger).read("disappear", d.disappear).read("enemy", d.enemy);
}

// A take rather than a read, so that Row::read can fill lists of steps, including the repeat list
// inside a step.
bool take(const engine::Value& value, CutStep& step) {
  Row("", value)
      .read("who", step.who)
      .read("walk", step.walk)
      .read("play", step.play)
      .read("loop", step.loop)
      .read("queued", step.queued)
      .read("face", step.face)
      .read("until", step.until)
      .read("say", step.say)
      .read("aside", step.aside)
      .read("sounds", step.sounds)
      .read("particles", step.particles)
      .read("wait", step.wait)
      .read("along", step.along)
      .read("repeat", step.repeat);
  return value.isMap();
}

void read(const Row& row, CutStory& c) {
  row.read("title", c.title)
      .read("music", c.music)
      .read("gate", c.gate)
      .read("poses", c.poses)
      .read("steps", c.steps)
      .read("next", c.next)
      .read("skip", c.skip)
      .read("stat", c.stat);
}

void read(const Row& row, RoleSpeak& s) { take(row.value(), s.lines); }

// The "id" column goes to track, because m.id already holds the key by which the table finds the
// row.
void read(const Row& row, Music& m) {
  row.read("id", m.track).read("name", m.name).read("res", m.res).read("duration", m.duration);
}

// Without its column time stays unset, which is distinct from 0 seconds.
void read(const Row& row, Constant& c) { row.read("num", c.num).read("time", c.time); }

void read(const Row& row, Setting& s) { take(row.value(), s.text); }

void read(const Row& row, OnlineParm& p) {
  row.read("is_on", p.is_on);
  // Takes every entry as a number, so is_on appears among the fields too.
  for (const auto& [name, value] : row.value().entries()) p.fields.emplace_back(name, value.number());
}

void read(const Row& row, StatNode& n) { row.read("lvl", n.lvl).read("info", n.info).read("umId", n.umId); }

}  // namespace game
