// The game's one notion of "now", and durations and dates as texts.
#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <utility>

namespace game::Util {

double getCurTime();  // the last time that the service told, going on from there; else the device's clock
double getCurLocalTime();  // the device's clock

std::string getDateString();                                 // "20170315", local day of getCurTime
std::string formatDateString(std::string_view d);            // "2017年03月15日"
std::string getDateString(double seconds);                   // local day of that time
int isTimePeriod(double current, double start, double end);  // 0 inside, 1 after, -1 before; 0 and 0: always
std::pair<int, std::string> getWeekIndexAndName();           // Monday is 1, 一
std::string getTimeCountStr(double seconds);                 // "1小时2分5秒"
std::string getTimeFormat(double seconds);                   // "01:01:05", hours only when there are any
int64_t getDayCounts(double seconds = getCurTime());         // a number for each day of the local calendar
bool checkLocalTime();  // false only for a definite "no": who is in doubt lets the player through

}  // namespace game::Util

namespace game {

// Whether the device's clock can be trusted.
struct ClockVerdict {
  int code = 1;
  double time = 0;
  bool islegal = true;
};

namespace TimeUtil {
int64_t getTime();
// Whether more than the span has passed since then, and how far the two are apart.
std::pair<bool, double> isInTimeArea(double lastTime, double span);
ClockVerdict checkServerTime();
}  // namespace TimeUtil

// Counters on show, one tick a second, by key. They go on below 0 until their owner stops them.
namespace Timer {
inline constexpr const char* TireTimeCount = "TireTimeCount";
inline constexpr const char* SceneTimeCount = "SceneTimeCount";
inline constexpr const char* PlayGameTimeCount = "PlayGameTimeCount";

void countdown(std::string_view key, double from,
               std::function<void(double)> f = nullptr);  // ignored while it runs
void start(std::string_view key);                         // counts up from 0
void restart(std::string_view key);
void pause(std::string_view key);
void resume(std::string_view key);
void stop(std::string_view key);  // the last value stays readable
void stopAll();
double getTime(std::string_view key);
bool isRunning(std::string_view key);
}  // namespace Timer

}  // namespace game
