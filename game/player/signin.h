// The month's sign-in sheet. The service keeps which days are signed, the record which of them have brought
// their prize. A day counts when both have it: what an answer that was lost or a game that ended in between
// left open is made up for the next time.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/base/value.h"
#include "game/core/reward.h"

namespace game {

inline constexpr int SIGN_IN_STATE_CANSIGN = 1, SIGN_IN_STATE_CANRESIGN = 2, SIGN_IN_STATE_SIGNED = 3,
                     SIGN_IN_STATE_RESIGNED = 4, SIGN_IN_STATE_NODATE = 5;

struct SignInSheet {
  int year = 0, month = 0, dayscount = 0, currentday = 0;
  std::vector<int> signdata;  // of each day: 0 open, 1 signed on its day, 2 signed later

  static std::optional<SignInSheet> read(const engine::Value& answer);  // nothing when it makes no sense
  SignInSheet signedOn(int day) const;                                  // the sheet to ask the service for
  std::string write() const;                                            // the days alone, as it wants them
  bool isOf(const SignInSheet& other) const;                            // the same day of the same month

  int stateOf(int day) const;  // 0: the service has said something strange
  int totalDays() const;
  int continueDays() const;  // up to today, without a gap and without days signed later
};

namespace SignInMgr {

Reward resignPrice();
// What the day brings, once; a day signed later is paid for in the same step. Nothing for a day that isn't
// signed, or when the money is gone.
std::optional<Rewards> takeDay(const SignInSheet& sheet, int day);
// Before and after the service is asked to sign today. On the last of the month its answer may come too late:
// the next sheet begins without the old one.
void noteAsked(const SignInSheet& sheet);
void forgetAsked();
// All days that were signed without bringing their prize.
Rewards takeMissed(const SignInSheet& sheet);

enum Kind { kContinue = 1, kTotal = 2 };
struct Prize {
  Kind kind;
  int number;  // 1 to 3
  int days;    // that it needs
  Rewards prize;
  std::string id() const { return std::to_string(kind * 10000 + number); }
};
std::vector<Prize> prizes(Kind kind);
bool isTaken(const Prize& prize);
std::optional<Rewards> takePrize(const Prize& prize, int days);  // once in a life, when there are enough days

}  // namespace SignInMgr
}  // namespace game
