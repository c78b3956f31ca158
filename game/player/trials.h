// The four trials against time. The easiest map of each is open every day, the others on the trial's own
// days.
#pragma once
#include <string>
#include <string_view>

namespace game {

// What is fought for: damage, copper under a storm, what guards carry, snowmen. The digit in a map's id.
enum class TrialKind { None, Experience, Copper, Chests, Snowmen };

namespace Trials {

struct Trial {
  std::string_view tag, title, ids, help;  // feature, name, how its maps' ids begin, file with its rules
  std::string_view days;                   // "周一/周四/周日"
  int week;                                // a bit for each of them; Monday is the lowest
};
const Trial* find(std::string_view tag);
const Trial& trialOf(std::string_view map);   // "612"; the first for one that belongs to none
TrialKind kindOf(std::string_view map);       // of "612" the first
int gradeOf(std::string_view map);            // 1 to 3
std::string unlockTag(std::string_view map);  // "sl_jinyan2"
std::string_view daysOf(std::string_view map);
bool isOpenToday(std::string_view map);

}  // namespace Trials
}  // namespace game
