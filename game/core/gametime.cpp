#include "game/core/gametime.h"

#include <chrono>
#include <cmath>
#include <cstdio>
#include <map>
#include <vector>

#include "engine/base/clock.h"
#include "engine/scene/timer.h"
#include "game/core/switches.h"

namespace game {
namespace Util {

double getCurTime() { return engine::clock().corrected(); }
double getCurLocalTime() { return engine::clock().now(); }

std::string getDateString() { return getDateString(getCurTime()); }

std::string getDateString(double seconds) {
  const engine::Date d = engine::localDate(seconds);
  char text[32];
  std::snprintf(text, sizeof text, "%04d%02d%02d", d.year, d.month, d.day);
  return text;
}

std::string formatDateString(std::string_view d) {
  const auto part = [&](size_t at, size_t count) {
    return std::string(d.substr(std::min(at, d.size()), count));
  };
  return part(0, 4) + "年" + part(4, 2) + "月" + part(6, 2) + "日";
}

int isTimePeriod(double current, double start, double end) {
  if (start == 0 && end == 0) return 0;
  if (start <= current && current <= end) return 0;
  return current > end ? 1 : -1;
}

std::pair<int, std::string> getWeekIndexAndName() {
  constexpr const char* names[] = {"一", "二", "三", "四", "五", "六", "日"};
  const int day = (engine::localDate(getCurTime()).weekday + 6) % 7;
  return {day + 1, names[day]};
}

std::string getTimeCountStr(double seconds) {
  const int64_t t = int64_t(std::max(0.0, seconds));
  std::string text;
  if (t >= 3600) text += std::to_string(t / 3600) + "小时";
  if (t / 60 % 60 > 0) text += std::to_string(t / 60 % 60) + "分";
  return text + std::to_string(t % 60) + "秒";
}

std::string getTimeFormat(double seconds) {
  const long t = long(std::max(0.0, seconds));
  char text[48];
  if (t >= 3600)
    std::snprintf(text, sizeof text, "%02ld:%02ld:%02ld", t / 3600, t / 60 % 60, t % 60);
  else
    std::snprintf(text, sizeof text, "%02ld:%02ld", t / 60, t % 60);
  return text;
}

int64_t getDayCounts(double seconds) {
  using namespace std::chrono;
  const engine::Date d = engine::localDate(seconds);
  return sys_days(year(d.year) / d.month / d.day).time_since_epoch().count();
}

bool checkLocalTime() {
  const ClockVerdict verdict = TimeUtil::checkServerTime();
  return verdict.code != 1 || verdict.islegal;
}

}  // namespace Util

namespace TimeUtil {

int64_t getTime() { return int64_t(Util::getCurLocalTime()); }

std::pair<bool, double> isInTimeArea(double lastTime, double span) {
  const double elapsed = std::abs(double(getTime()) - lastTime);
  return {elapsed > span, std::abs(elapsed - span)};
}

ClockVerdict checkServerTime() {
  const double here = Util::getCurLocalTime(), there = Util::getCurTime();
  if (switches().CONFIG_GOV_REVIEW) return {1, here, true};
  const bool legal = std::abs(there - here) < 120;
  return {legal ? 1 : -1, there, legal};
}

}  // namespace TimeUtil

namespace {

struct Counter {
  engine::Timer timer;
  double value = 0;
  bool counts = true;
};

std::map<std::string, Counter, std::less<>>& counters() {
  static std::map<std::string, Counter, std::less<>> all;
  return all;
}

void begin(std::string_view key, double from, int step, std::function<void(double)> f) {
  Counter& counter = counters()[std::string(key)];
  if (counter.timer.isRunning()) return;
  counter.value = from;
  counter.counts = true;
  counter.timer =
      engine::schedule(engine::kForever, 1, [key = std::string(key), step, f = std::move(f)](double) {
        Counter& c = counters()[key];
        if (!c.counts) return;
        c.value += step;
        if (f) f(c.value);
      });
}

}  // namespace

namespace Timer {

void countdown(std::string_view key, double from, std::function<void(double)> f) {
  begin(key, from, -1, std::move(f));
}
void start(std::string_view key) { begin(key, 0, 1, nullptr); }

void restart(std::string_view key) {
  if (const auto it = counters().find(key); it != counters().end()) it->second.value = 0;
  start(key);
}

void pause(std::string_view key) {
  if (const auto it = counters().find(key); it != counters().end()) it->second.counts = false;
}

void resume(std::string_view key) {
  if (const auto it = counters().find(key); it != counters().end()) it->second.counts = true;
}

void stop(std::string_view key) {
  if (const auto it = counters().find(key); it != counters().end()) it->second.timer.stop();
}

void stopAll() {
  for (auto& [key, counter] : counters()) counter.timer.stop();
}

double getTime(std::string_view key) {
  const auto it = counters().find(key);
  return it == counters().end() ? 0 : it->second.value;
}

bool isRunning(std::string_view key) {
  const auto it = counters().find(key);
  return it != counters().end() && it->second.timer.isRunning();
}

}  // namespace Timer
}  // namespace game
