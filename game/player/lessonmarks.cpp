/*
 * Keeps tutorial marks in one map of the save record, where the presence of a number is what
 * counts. Lessons and gifts share these numbers, so a new mark must not repeat one in use. Once
 * kTutorialOver is marked no lesson is due, whatever else is missing. The flags for the back key
 * and the running guide live in the session.
 */
#include "game/player/lessonmarks.h"

#include <map>

#include "game/core/switches.h"
#include "game/player/session.h"
#include "game/player/transaction.h"

namespace game::GameDataMgr {
namespace {

constexpr int kTutorialOver = 3003;

// The mark is set inside the transaction, so it comes with the gift or not at all; needsave stays
// off, since saving belongs to the commit.
bool giveOnce(int mark, const Rewards& gift) {
  return Transaction("newBie_gift")
      .need(!getGuide(mark), "已经领取过了")
      .give(gift)
      .mark([mark](SaveRecord&) { setGuide(mark); })
      .commit()
      .ok;
}

}  // namespace

bool getGuide(int mark) { return record().guides.contains(std::to_string(mark)); }

void setGuide(int mark, bool needsave) {
  record().guides[std::to_string(mark)] = 1;
  if (needsave) saveNow(true);
}

void clearGuide() {
  record().guides.clear();
  save();
}

bool allGuideOver() {
  static const std::string over = std::to_string(kTutorialOver);
  return record().guides.contains(over);
}

bool isLessonDue(int stage) {
  constexpr int lessons[] = {1003, 2004, kTutorialOver};
  // The range check has to come before the index. Stage 2 looks for mark 2004.
  return !allGuideOver() && stage >= 1 && stage <= 3 && !getGuide(lessons[stage - 1]);
}

const Rewards& giftOf(GiftMark mark) {
  static const std::map<GiftMark, Rewards> gifts = {
      {kPassedLessons, {{"230240110"}, {"230250110"}, {"230260110"}, {"41001"}, {"212070211-1"}}},
      {kFreeStamina, {{"3028"}}},
      {kTreasureMaps, {{"39001", 3}}}};
  // This throws for a mark without a row, so a new GiftMark needs one in the map.
  return gifts.at(mark);
}

bool takeGift(GiftMark mark) { return giveOnce(mark, giftOf(mark)); }
bool takeLessonGift(int lesson, const Rewards& gift) { return giveOnce(lesson, gift); }

void skipAllGuide() { setGuide(kTutorialOver); }
bool isSkipGuide() { return false; }

GuideStep getCurGuide() {
  if (switches().DEBUG_USER) return {2000, 1};
  return {record().mainGuide, record().subGuide};
}

// The step is read once and kept in the session: a later saveGuide shows in getCurGuide but not
// here.
GuideStep getGlobalGuide() {
  auto& cached = session().guide;
  if (!cached) {
    const GuideStep now = getCurGuide();
    cached = std::pair{now.main, now.sub};
  }
  return {cached->first, cached->second};
}

bool isFreshman() { return getCurGuide() == GuideStep{1, 1}; }

void saveGuide(int main, int sub) {
  record().mainGuide = main;
  record().subGuide = sub;
}

bool isCanTouchKeyBack() { return session().canTouchKeyBack; }
void setCanTouchKeyBack(bool on) { session().canTouchKeyBack = on; }
bool isNewbieGuide() { return session().isnewbieguide; }
void setNewbieGuide(bool on) { session().isnewbieguide = on; }

}  // namespace game::GameDataMgr
