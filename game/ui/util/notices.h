// The red dots on the hub's buttons. Each check counts what waits and announces the number; the screen that
// owns the button listens:
//
//   "signInnotice" "tasknotice" "mailnotice" "AchiveRewardNotice" "JiJieRewardNotice" "SingleGiftNotice"
//   "loginRewardNotice", each with "num"
#pragma once
#include <string_view>

#include "engine/scene/node.h"

namespace game::UIUtil {

bool checkSignInData();
void checkCanSignToday();  // asks the service
void setCanSignToday(bool can);
bool checkTaskData();
bool checkMailData();
bool checkHintStateAll();  // the three above that need no service; true when anything waits
void getMailData();        // fetches the mails anew
void fetchMails(std::function<void(bool good)> done);  // the same, and tells when it is done
void checkAchiveReward();
void checkJinJieReward();
void checkSingleGift();
void checkLoginPrizeReward();
bool checkLoginPrizeisDone();

// Shows and hides a dot on the button as the event tells.
void bindMark(engine::Node& button, std::string_view event);

}  // namespace game::UIUtil
