/*
 * Reads the service's sign-in sheet and pays out the prizes of its days. The sheet says which days
 * are signed, while the record remembers which of them have been paid, so a prize needs both: a
 * mark on the sheet and no entry in the record. The record keeps two months of paid days, and
 * paidDays turns it to the month of the sheet in hand. Prizes go through a Transaction that
 * carries the record's mark along with the goods.
 */
#include "game/player/signin.h"

#include <algorithm>

#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/shops.h"
#include "game/core/tables/tasks.h"
#include "game/player/store.h"
#include "game/player/transaction.h"

namespace game {
namespace {

constexpr int kPrizes = 3, kTaken = 2;

using GameDataMgr::record;

// The days of the sheet's month that have brought their prize.
std::vector<int>& paidDays(const SignInSheet& sheet) {
  DailyPart::Signed& own = record().signInDays;
  const int month = sheet.year * 100 + sheet.month;
  if (own.month == month) return own.days;
  // Swaps the two months and drops the asked day. If neither is the sheet's, the older one is
  // overwritten: holding 202405 and 202404, a sheet of 202406 leaves 202406, empty, and 202405. A
  // sheet of 202404 just gets its days back.
  own = {own.otherMonth, own.otherDays, 0, own.month, own.days};
  if (own.month != month) own.month = month, own.days = {};
  return own.days;
}

// Looks into both months without swapping them, so asking changes nothing in the record.
bool isPaid(const SignInSheet& sheet, int day) {
  const DailyPart::Signed& own = record().signInDays;
  const int month = sheet.year * 100 + sheet.month;
  const auto has = [day](const std::vector<int>& days) { return std::ranges::find(days, day) != days.end(); };
  return (own.month == month && has(own.days)) || (own.otherMonth == month && has(own.otherDays));
}

}  // namespace

std::optional<SignInSheet> SignInSheet::read(const engine::Value& answer) {
  // Anything out of range becomes 0, which no valid field can be, so one test further down rejects
  // it.
  const auto within = [&](const char* key, int low, int high) {
    const int64_t n = answer[key].integer(-1);
    return n >= low && n <= high ? int(n) : 0;
  };
  SignInSheet sheet{within("year", 2000, 9999), within("month", 1, 12), within("dayscount", 28, 31), 0, {}};
  // With a bad dayscount of 0 this range is empty and the day becomes 0 too, so the check of
  // currentday covers both.
  sheet.currentday = within("currentday", 1, sheet.dayscount);
  // The marks come as text inside the answer and need a second parse. Their number must equal
  // dayscount, which lets later code index any day up to currentday.
  const auto days = engine::Value::parse(answer["signdata"].text());
  if (!sheet.year || !sheet.month || !sheet.currentday || !days ||
      int(days->items().size()) != sheet.dayscount)
    return std::nullopt;
  for (const engine::Value& day : days->items()) sheet.signdata.push_back(int(day.integer(-1)));
  return sheet;
}

SignInSheet SignInSheet::signedOn(int day) const {
  SignInSheet sheet = *this;
  // Today is marked 1 and an earlier day 2, signed afterwards. Other days leave the copy
  // unchanged.
  if (day >= 1 && day <= currentday) sheet.signdata[size_t(day - 1)] = day == currentday ? 1 : 2;
  return sheet;
}

std::string SignInSheet::write() const {
  engine::Value days = engine::Value::list();
  for (const int day : signdata) days.push(day);
  return days.write();
}

// The marks aren't compared: two sheets of the same date match even if one has more days signed.
bool SignInSheet::isOf(const SignInSheet& other) const {
  return year == other.year && month == other.month && currentday == other.currentday;
}

int SignInSheet::stateOf(int day) const {
  // Comes before the lookup, as days past the end of the month have no mark. Days count from 1; a
  // 0 would make at() throw.
  if (day > currentday) return SIGN_IN_STATE_NODATE;
  const int mark = signdata.at(size_t(day - 1));
  const int open = day == currentday ? SIGN_IN_STATE_CANSIGN : SIGN_IN_STATE_CANRESIGN;
  if (mark == 0) return open;
  if (mark == 1) return SIGN_IN_STATE_SIGNED;
  // A day signed afterwards stays open until its prize is in the record, so an interrupted
  // purchase can be taken up again.
  if (mark == 2) return isPaid(*this, day) ? SIGN_IN_STATE_RESIGNED : open;
  return 0;
}

int SignInSheet::totalDays() const {
  int total = 0;
  for (int day = 1; day <= currentday; ++day) {
    const int state = stateOf(day);
    total += state == SIGN_IN_STATE_SIGNED || state == SIGN_IN_STATE_RESIGNED;
  }
  return total;
}

int SignInSheet::continueDays() const {
  // On day 10, not signed yet, with 7 to 9 signed, counting starts at 9 and gives 3. A day signed
  // afterwards ends the run.
  const int last = currentday - (stateOf(currentday) == SIGN_IN_STATE_CANSIGN);  // today may still follow
  int days = 0;
  while (days < last && stateOf(last - days) == SIGN_IN_STATE_SIGNED) ++days;
  return days;
}

namespace SignInMgr {

Reward resignPrice() {
  const Goods* row = CfgMgr::getGoods(9, 12, "9001");
  return {GameDataMgr::ID_YB, row ? int64_t(row->price) : 0};
}

std::optional<Rewards> takeDay(const SignInSheet& sheet, int day) {
  // Refusing paid days here lets callers try a day repeatedly without paying it twice.
  if (day < 1 || day > sheet.currentday || isPaid(sheet, day)) return std::nullopt;
  const int mark = sheet.signdata.at(size_t(day - 1));
  const SignIn* row = CfgMgr::getSigInCfg(1).find(day);
  if (!row || (mark != 1 && mark != 2)) return std::nullopt;
  Transaction take("sign", mark == 2 ? "签到花费" : "签到奖励");
  // Only a day signed afterwards costs something, and only today's regular signing counts as the
  // deed.
  if (mark == 2) take.cost({resignPrice()});
  if (mark == 1 && day == sheet.currentday) take.count(Deed::SignedIn);
  const Transaction::Outcome taken = take.give(row->prizeid, row->prizenum)
                                         .mark([&](SaveRecord&) {
                                           paidDays(sheet).push_back(day);
                                           forgetAsked();
                                         })
                                         .commit();
  return taken ? std::optional(Rewards{{row->prizeid, row->prizenum}}) : std::nullopt;
}

void noteAsked(const SignInSheet& sheet) {
  // Called for its effect: the record must be on the sheet's month first, since a change of month
  // sets asked back to 0.
  paidDays(sheet);
  record().signInDays.asked = sheet.currentday;
  GameDataMgr::save();
}

void forgetAsked() {
  if (std::exchange(record().signInDays.asked, 0)) GameDataMgr::save();
}

Rewards takeMissed(const SignInSheet& sheet) {
  Rewards all;
  // A copy, because paidDays rearranges the original inside the transaction.
  const DailyPart::Signed last = record().signInDays;
  const SignIn* open = last.asked ? CfgMgr::getSigInCfg(1).find(last.asked) : nullptr;
  // Year and month form one number, so December 202412 sorts before January 202501. A day asked
  // about in the sheet's own month is left to the loop below, where the sheet shows whether it was
  // signed.
  if (open && last.month < sheet.year * 100 + sheet.month) {
    all = {{open->prizeid, open->prizenum}};
    Transaction("sign", "签到奖励")
        .give(all)
        .mark([&](SaveRecord& own) {
          // Must precede paidDays: the day belongs to the old month, which is still the current
          // one in the record here.
          own.signInDays.days.push_back(last.asked);
          paidDays(sheet);
        })
        .commit();
  }
  forgetAsked();
  for (int day = 1; day <= sheet.currentday; ++day)
    if (sheet.signdata.at(size_t(day - 1)) == 1)  // later ones are asked about once more: they cost something
      if (const auto taken = takeDay(sheet, day)) combineRewards(all, *taken);
  return all;
}

std::vector<Prize> prizes(Kind kind) {
  std::vector<Prize> all;
  // Numbers without a row are skipped, so the list can be shorter than kPrizes.
  for (int number = 1; number <= kPrizes; ++number)
    if (const SignIn* row = CfgMgr::getSigInCfg(kind + 1).find(number))
      all.push_back({kind, number, row->days, row->prizecfg});
  return all;
}

bool isTaken(const Prize& prize) {
  const auto found = record().signInPrizeStateData.find(prize.id());
  return found != record().signInPrizeStateData.end() && found->second == kTaken;
}

std::optional<Rewards> takePrize(const Prize& prize, int days) {
  // The caller supplies the day count that fits the prize's kind; here it is only compared with
  // the required days.
  if (days < prize.days || isTaken(prize)) return std::nullopt;
  Transaction("sign", "签到奖励")
      .give(prize.prize)
      .mark([&](SaveRecord& own) { own.signInPrizeStateData[prize.id()] = kTaken; })
      .commit();
  return prize.prize;
}

}  // namespace SignInMgr
}  // namespace game
