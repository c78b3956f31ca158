// Every time that the game can ask for. Set by hand in tests and plays, so that a month passes in a second.
#pragma once
#include <cstdint>
#include <string>

namespace engine {

struct Date {
  int year = 1970, month = 1, day = 1, hour = 0, minute = 0, second = 0;
  int weekday = 4;  // 0 is Sunday
  int yearday = 0;  // 0 is the first of January
};

class Clock {
 public:
  double now() const;        // seconds since 1970 with fractions: the device's clock
  double monotonic() const;  // runs on in pauses and while the machine sleeps; the player can't move it
  // The time that the server told, going on from there; the device's clock when it never told any.
  double corrected() const;
  void correct(double serverNow);
  bool isCorrected() const { return hasServer_; }

  // From here on the clock stands still and moves by advance() alone. The loop does that in scripted runs.
  void setByHand(double now);
  void advance(double seconds);
  bool isByHand() const { return byHand_; }

 private:
  bool byHand_ = false;
  double hand_ = 0, handMonotonic_ = 0;
  bool hasServer_ = false;
  double server_ = 0, serverAt_ = 0;
};

Clock& clock();

Date localDate(double seconds);
double localTime(const Date& date);  // seconds of a local date; parts out of range carry over

}  // namespace engine
