/*
 * Answers from a fixed table which trial a map belongs to, how hard it is and whether it is open
 * today. The middle digit of a map's id picks the trial and the last one the grade; the other
 * functions build on trialOf and gradeOf.
 */
#include "game/player/trials.h"

#include <algorithm>

#include "game/core/gametime.h"

namespace game::Trials {
namespace {

constexpr int Mon = 1, Tue = 2, Wed = 4, Thu = 8, Fri = 16, Sat = 32, Sun = 64, kEveryDay = 127;
constexpr std::string_view kAlways = "周一至周日";
constexpr Trial kTrials[] = {
    {"sl_jinyan", "经验试炼", "61", "tips_limit_jingyan.txt", "周三/周六/周日", Wed | Sat | Sun},
    {"sl_tongqian", "铜钱试炼", "62", "tips_limit_tongqian.txt", "周一/周四/周日", Mon | Thu | Sun},
    {"sl_cailiao", "材料试炼", "63", "tips_limit_cailiao.txt", "周二/周五/周日", Tue | Fri | Sun},
    {"sl_qihun", "器魂试炼", "64", "tips_limit_qihun.txt", kAlways, kEveryDay},
};

}  // namespace

const Trial* find(std::string_view tag) {
  const auto found = std::ranges::find(kTrials, tag, &Trial::tag);
  return found == std::end(kTrials) ? nullptr : found;
}

const Trial& trialOf(std::string_view map) {
  const auto found = std::ranges::find(kTrials, map.substr(0, 2), &Trial::ids);
  return found == std::end(kTrials) ? kTrials[0] : *found;
}

// Stricter than trialOf, which falls back to the first row: "623" gives Copper, while "625" or a
// longer id gives None.
TrialKind kindOf(std::string_view map) {
  const bool known =
      map.size() == 3 && map[0] == '6' && map[1] >= '1' && map[1] <= '4' && map[2] >= '1' && map[2] <= '3';
  return known ? TrialKind(map[1] - '0') : TrialKind::None;
}

// The last digit is held within 1 to 3, so "619" counts as 3; an id of another length counts as 1.
int gradeOf(std::string_view map) { return map.size() == 3 ? std::clamp(map[2] - '0', 1, 3) : 1; }

std::string unlockTag(std::string_view map) {
  const int grade = gradeOf(map);
  return std::string(trialOf(map).tag) + (grade > 1 ? std::to_string(grade) : "");
}

std::string_view daysOf(std::string_view map) { return gradeOf(map) == 1 ? kAlways : trialOf(map).days; }

bool isOpenToday(std::string_view map) {
  const int day = Util::getWeekIndexAndName().first;
  // Day 3 tests 1 << 2, which is Wed. The first trial's 4 + 32 + 64 = 100 contains it, so "612" is
  // open then, but not on day 4, whose bit is 8.
  return gradeOf(map) == 1 || trialOf(map).week & 1 << (day - 1);
}

}  // namespace game::Trials
