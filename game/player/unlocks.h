// Features that open as the story goes on, and how long the player has been here.
#pragma once
#include "game/player/store.h"

namespace game {
struct Unlock;
}

namespace game::GameDataMgr {

struct JhUnlock {
  bool isLock = false;
  std::string unlockHintStr;
};
JhUnlock getJhUnlockInfo(std::string_view tag);  // "QHT", "XUANSHANG", "sl_jinyan2" ...
const Unlock* getUnlockInfoByLvl(int main, int sub);
void setJhUnlockHasShow(std::string_view tag, int state = 1);
bool getJhUnlockHasShow(std::string_view tag);
void checkJnUnLockShow();
int getLoginDays();
int getLoginElapseDays();

}  // namespace game::GameDataMgr
