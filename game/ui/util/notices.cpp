/*
 * Counts what waits for the player and sends the number out as an event, which a bound button
 * turns into a red dot. Most checks read what is already in memory; signing in and mails can ask
 * the service first and run their check when the answer is there. The counts are made anew at each
 * call, so a check has to be called again after something was taken.
 */
#include "game/ui/util/notices.h"

#include <algorithm>

#include "game/core/gametime.h"
#include "game/core/notification.h"
#include "game/core/switches.h"
#include "game/online/netfunctions.h"
#include "game/player/activities.h"
#include "game/player/mails.h"
#include "game/player/playerlevel.h"
#include "game/player/realms.h"
#include "game/player/session.h"
#include "game/player/tasks.h"
#include "game/ui/util/achieverewards.h"
#include "game/ui/util/covers.h"
#include "game/ui/util/placing.h"
#include "game/ui/util/toasts.h"

namespace game::UIUtil {
using namespace engine;
namespace {

constexpr int kDay = 7;

// Zero is sent as well, since that is what takes a dot away. The result tells whether anything
// waits.
bool announce(std::string_view event, int64_t num) {
  gameDispatcher(event, Value::Map{{"num", num}});
  return num > 0;
}

bool isSignedToday(const Value& answer) {
  const int64_t today = answer["currentday"].integer(), days = answer["dayscount"].integer();
  // The flags come either as a list or as text that holds one; text that can't be parsed counts as
  // empty.
  const Value flags = answer["signdata"].isText() ? Value::parse(answer["signdata"].text()).value_or(Value())
                                                  : answer["signdata"];
  // Days count from 1 and flags from 0: on day 3, flag 2 is read. A day outside the sheet counts
  // as signed, so that no dot calls for it.
  return today < 1 || today > days || flags.at(size_t(today - 1)).integer() != 0;
}

}  // namespace

bool checkSignInData() {
  const Counters& prizes = GameDataMgr::record().signInPrizeStateData;
  const bool today = GameDataMgr::session().canSignToday;
  // Returns without an event, so a dot from before would stay; setCanSignToday sends the 0 for
  // that case.
  if (prizes.empty() && !today) return false;
  return announce("signInnotice",
                  today + std::ranges::count_if(prizes, [](const auto& p) { return p.second == 1; }));
}

void setCanSignToday(bool can) {
  GameDataMgr::session().canSignToday = can;
  if (!checkSignInData()) announce("signInnotice", 0);
}

void checkCanSignToday() {
  if (switches().CONFIG_GOV_REVIEW) return;
  nf::signIn(kForever, [](const Value& answer) {
    // Any other code leaves what was known about today as it is.
    if (answer["error_code"].integer() != 1) return;
    // After a lost answer the sheet brings the day's prize.
    const bool owed = GameDataMgr::record().signInDays.asked;
    setCanSignToday(owed || !isSignedToday(answer));
  });
}

bool checkTaskData() { return announce("tasknotice", TaskMgr::checkIsAchieve()); }

bool checkMailData() {
  return announce("mailnotice",
                  std::ranges::count(GameDataMgr::getMailData(), 0, &GameDataMgr::Mail::status_read));
}

bool checkHintStateAll() {
  // All three run before the results are joined: a || between the calls would skip the later ones
  // after the first hit, and their dots would go stale.
  const bool sign = checkSignInData(), task = checkTaskData(), mail = checkMailData();
  return sign || task || mail;
}

void getMailData() { fetchMails(nullptr); }

void fetchMails(std::function<void(bool good)> done) {
  if (switches().CONFIG_GOV_REVIEW) return;
  nf::getMailData(kForever, [done = std::move(done)](const Value& answer) {
    auto mails = GameDataMgr::readMails(answer);
    if (mails) {
      // Replaces the stored mails once the answer could be read; otherwise the old ones stay.
      // Moving the content out leaves `mails` engaged, so has_value() below still tells the
      // outcome.
      GameDataMgr::getMailData() = std::move(*mails);
      GameDataMgr::saveMailData();
      checkMailData();
    } else {
      toast("获取邮件数据失败!");
    }
    if (done) done(mails.has_value());
  });
}

void checkAchiveReward() { announce("AchiveRewardNotice", countAchieveRewards()); }

void checkJinJieReward() { announce("JiJieRewardNotice", std::ssize(GameDataMgr::getDueRealms())); }

void checkSingleGift() {
  // Sends 1 or nothing at all, so this check doesn't take a dot away.
  if (GameDataMgr::isSingleGiftOffered() && GameDataMgr::getSingleCost() >= GameDataMgr::kSingleGiftFrom)
    announce("SingleGiftNotice", 1);
}

static int64_t countLoginPrizes() {
  int64_t waiting = 0;
  for (int day = 1; day <= kDay; ++day)
    waiting += PlayerDataManager::getNewBieLoginGiftState(day) == PlayerDataManager::Gift_STATE_REACHED;
  return waiting;
}

void checkLoginPrizeReward() { announce("loginRewardNotice", countLoginPrizes()); }

// The last day may be taken first; what the other days brought waits on.
bool checkLoginPrizeisDone() {
  // With day 7 taken and day 3 still waiting, this is false.
  return PlayerDataManager::getNewBieLoginGiftState(kDay) == PlayerDataManager::Gift_STATE_GOTTED &&
         countLoginPrizes() == 0;
}

void bindMark(Node& button, std::string_view event) {
  gameAddListener(event, button, [&button](const Value& notice) {
    // A repeated number above 0 changes nothing, as addMark returns the dot that is there. The
    // void cast gives both branches the same type.
    notice["num"].number() > 0 ? void(addMark(button)) : removeMark(button);
  });
}

}  // namespace game::UIUtil
