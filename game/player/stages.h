// The story's progress: which stages are open, how well each was won.
#pragma once
#include "game/player/store.h"

namespace game::StageMgr {

// A mode of 0 means the one being played: 1 normal, 2 hard.
void init();
std::string genStageKey(int main, int sub, int mode = 0);  // "A0101"; empty for another mode
ItemId battleId(int main, int sub);                        // "50101": what it costs stands there
int getMainByKey(std::string_view key);
int getSubByKey(std::string_view key);
const StageRecord* getStage(std::string_view key, const SaveRecord& userdata = GameDataMgr::record());

struct StarAndScore {
  int star = 0;  // 0 none, 1 best to 3
  int64_t score = 0;
};
StarAndScore getStarAndScore(int main, int sub);
void setStarAndScore(int main, int sub, std::optional<int> star, std::optional<int64_t> score);
int64_t getScoreAll(const SaveRecord& userdata = GameDataMgr::record());

struct Place {
  int main = 1, sub = 1;
  friend bool operator==(Place, Place) = default;
};
std::string getNewestStage(bool normal = false);
Place getNewestStageMainSub();
bool isNewest(int main, int sub);
Place getCurrent();
void setCurrent(int main, int sub, int mode = 0);
int cutSceneBefore(int main, int sub);  // that leads into the stage, each time; 0: none

bool isMainLock(int main, int mode = 0);
int getMainsUnlock();
void setMainUnlock(int main, int mode = 0);
void setSubUnLock(int main, int sub, int mode = 0);
bool isSubLock(int main, int sub, int mode = 0);
int getSubStatus(int main, int sub, int mode = 0);  // 0 locked, 1 open, 2 passed
bool unLockNext(int main, int sub);                 // true for the first win of the newest stage

int getMainTotal();                     // chapters that are counted; behind the last hard mode opens
inline constexpr int kLastChapter = 6;  // that can be entered: the later ones are still to come
int getSubTotal();
int getMainEnterSceneShowCount();
// Chapter and stage are compared apart: 3-5 is not "more" than 2-7.
bool isMoreThanMainSub(std::string_view key, int main, int sub);
bool isLessThanMainSub(std::string_view key, int main, int sub);
int getMonsterAttrByIndex(int main, int sub, int index, std::string_view enemy);  // index from 1
void setMysteryShopStatus(std::string_view key, int status = 0);

}  // namespace game::StageMgr
