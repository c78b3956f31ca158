// What a phone's system and its shops report to the game.
#pragma once
#include <string>
#include <string_view>

namespace game {

void bindShell();  // once, at start: payments

void onAdsVideoOpen();
void onAdsVideoClose();
void onAdsVideoComplete();  // a rewarded film was watched
void onCommentSuccess();    // the store's page was visited

// A platform's login: how, and as whom.
void onPlatomKeyBack(std::string_view loginMode, std::string_view key);
void onAndroidPlatomKeyBack(std::string_view json);  // {"loginmode": …, "openid": …}
void getPlatomInfo();                                // asks for the name that he has there
void onPlatomInfoBack(std::string_view nickname);
void onLoginFail();
void onSDKLogOut();  // saved and uploaded first, then back to the title page
std::string platformAccount(
    std::string_view openid);  // as the service knows it: most channels put their name before it

}  // namespace game
