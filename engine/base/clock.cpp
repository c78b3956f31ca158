/*
 * Gives the time either from the system or from two counters moved by hand. The server's time is
 * kept as a pair, what it told and the monotonic time then, so changes to the device's clock don't
 * touch it. The local date functions use the system's time zone.
 */
#include "engine/base/clock.h"

#include <ctime>

namespace engine {
namespace {

constexpr double kDay = 24 * 60 * 60;

double secondsOf(clockid_t system) {
  std::timespec t{};
  clock_gettime(system, &t);
  return double(t.tv_sec) + double(t.tv_nsec) * 1e-9;
}

}  // namespace

double Clock::now() const { return byHand_ ? hand_ : secondsOf(CLOCK_REALTIME); }

double Clock::monotonic() const { return byHand_ ? handMonotonic_ : secondsOf(CLOCK_BOOTTIME); }

// Told 1000 when monotonic() was 50, this gives 1030 at 80.
double Clock::corrected() const { return hasServer_ ? server_ + (monotonic() - serverAt_) : now(); }

void Clock::correct(double serverNow) {
  hasServer_ = true;
  server_ = serverNow;
  serverAt_ = monotonic();
}

void Clock::setByHand(double now) {
  // Must come before the switch: monotonic() jumps there, and the server's time would jump along.
  if (hasServer_) server_ = corrected();
  if (!byHand_) handMonotonic_ = kDay;  // the same at every start: sums of small steps round alike
  byHand_ = true;
  hand_ = now;
  serverAt_ = handMonotonic_;
}

void Clock::advance(double seconds) {
  if (!byHand_) return;
  hand_ += seconds;
  handMonotonic_ += seconds;
}

Clock& clock() {
  static Clock clock;
  return clock;
}

Date localDate(double seconds) {
  const std::time_t whole = std::time_t(seconds);
  std::tm t{};
  localtime_r(&whole, &t);
  return {t.tm_year + 1900, t.tm_mon + 1, t.tm_mday, t.tm_hour, t.tm_min, t.tm_sec, t.tm_wday, t.tm_yday};
}

double localTime(const Date& d) {
  std::tm parts{};
  parts.tm_year = d.year - 1900;
  parts.tm_mon = d.month - 1;
  parts.tm_mday = d.day;
  parts.tm_hour = d.hour;
  parts.tm_min = d.minute;
  parts.tm_sec = d.second;
  // Leaves it to mktime whether summer time holds on that date.
  parts.tm_isdst = -1;
  return double(std::mktime(&parts));
}

}  // namespace engine
