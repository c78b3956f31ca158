/*
 * Reads the rows of tasks, achievements, sign-in and activities. An activity differs from the
 * rest: it holds numbered tiers, gathered until a number is missing.
 */
#include "game/core/tables/tasks.h"

namespace game {

void read(const Row& row, Task& t) {
  row.read("type", t.type)
      .read("desc", t.desc)
      .read("icon", t.icon)
      .read("num", t.num)
      .read("items", t.items);
}

void read(const Row& row, DailyTaskInfo& t) {
  row.read("name", t.name).read("desc", t.desc).read("eventid", t.eventid).read("descnum", t.descnum);
  row.read("isjump", t.isjump).read("hyreward", t.hyreward).read("reward", t.reward);
}

void read(const Row& row, ActivityChest& c) { row.read("all", c.all).read("reward", c.reward); }

void read(const Row& row, AchievementInfo& a) {
  row.read("type", a.type)
      .read("name", a.name)
      .read("desc", a.desc)
      .read("num", a.num)
      .read("value", a.value);
  row.read("fname", a.fname).read("flevel", a.flevel).read("popids", a.popids);
}

void read(const Row& row, AchievementReward& r) { row.read("value", r.value).read("reward", r.reward); }

// Rows for single days and rows for streaks or totals share this reader; columns that a row lacks
// leave their fields at 0 or empty.
void read(const Row& row, SignIn& s) {
  row.read("prizeid", s.prizeid)
      .read("prizenum", s.prizenum)
      .read("days", s.days)
      .read("prizecfg", s.prizecfg);
}

void read(const Row& row, LoginPrize& p) {
  row.read("gift_name", p.gift_name).read("gift_content", p.gift_content);
}

void read(const Row& row, ActivityInfo& a) {
  // Numbers must run from 1 without gaps: with "1", "2" and "4", two tiers are read and "4" is
  // left out. This keeps tier n at tiers.at(n).
  for (int tier = 1; row.value().has(std::to_string(tier)); tier++) {
    const Row values(row.id(), row.value()[std::to_string(tier)]);
    // The reference holds only until the next emplace_back, which may move the tiers.
    ActivityInfo::Tier& t = a.tiers.values().emplace_back();
    values.read("need", t.need).read("reward", t.reward);
  }
}

}  // namespace game
