// Marks of tutorial steps and hints already seen. Mark 3003 ends the tutorial; before, the record is saved
// only when she has walked the road, won a battle or ended a lesson.
#pragma once
#include "game/player/store.h"

namespace game::GameDataMgr {

bool getGuide(int mark);
void setGuide(int mark, bool needsave = false);
void clearGuide();
bool allGuideOver();
void skipAllGuide();
bool isLessonDue(int stage);  // stages 1 to 3 of the first chapter each end with one
bool isSkipGuide();

// Gifts that the story's first steps bring. Each is given together with its mark, in one save and once: it is
// there when the game ends before the dialog that tells of it.
enum GiftMark { kPassedLessons = 8, kFreeStamina = 9, kTreasureMaps = 15 };
const Rewards& giftOf(GiftMark mark);
bool takeGift(GiftMark mark);  // false when it was taken before
// What a lesson hands out for its practice, however often it begins anew. Its number is the mark.
bool takeLessonGift(int lesson, const Rewards& gift);

inline constexpr int kRoadWalked = 1000;  // the prologue is behind her
inline constexpr int kLetterRead = 2010;  // and so is the scene behind the second chapter

struct GuideStep {
  int main = 1, sub = 1;
  friend bool operator==(GuideStep, GuideStep) = default;
};
GuideStep getCurGuide();
GuideStep getGlobalGuide();
bool isFreshman();
void saveGuide(int main, int sub);

bool isCanTouchKeyBack();
void setCanTouchKeyBack(bool on);
bool isNewbieGuide();
void setNewbieGuide(bool on);

}  // namespace game::GameDataMgr
