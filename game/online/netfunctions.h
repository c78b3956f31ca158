// Every question that the game asks its web service. The answer says in "error_code" how it went: 1 is good,
// except where a line tells otherwise; what could not be asked comes back as HttpClient's failures.
#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "game/online/httpclient.h"

namespace game::nf {

using engine::Owner;
using HttpClient::Answer;

// --- the account
struct Account {
  std::string mode;  // "YOUKE" guest, "SELFACCOUNT", "QQ", "WX"
  std::string id;
  std::string password = "";
};
// 1 new, 2 known, 3 banned: with "uuid", "account_id", "invite_code".
void registerLogin(Owner, Answer, const Account& account);
void bindAccount(Owner, Answer, std::string_view tel);  // sends a check code; 2: taken
void bindAccount(Owner, Answer, std::string_view tel,
                 std::string_view checkcode);  // "account_id", "password"
void bindThirdAccount(Owner, Answer, std::string_view account, std::string_view channel);  // 2: taken
void selfAccountRegisterGetCheckCode(Owner, Answer, std::string_view tel);                 // 2: taken
void selfAccountRegister(Owner, Answer, std::string_view account, std::string_view password,
                         std::string_view checkcode);
void selfAccountForgotPwdGetCheckCode(Owner, Answer, std::string_view tel);  // 2: unknown
void ForgotPwdVerifyCheckCode(Owner, Answer, std::string_view tel, std::string_view checkcode);
void rename(Owner, Answer, std::string_view newname);  // 2: taken
void getRandomName(Owner, Answer);                     // "nickname"
void deleteUser(Owner, Answer);                        // him and all that the service holds of him
void uploadUserInfo();                                 // name and level, for other players

// --- rankings
// Without values the six of the player himself; without a level his own.
void uploadRankData(Owner, Answer, engine::Value values = {}, int fightLevel = 0);
// "1" to "6", or chapter x 10 + stage. "result", "resultSelf", "resultAll": lists of {id, uuid, name, value}.
// Names are one short line each.
void getRankResultData(Owner, Answer, int index, int fightLevel = 0);
void thumbsUp(std::string_view commentedid, int rankid);
void getThumbsUpInfo(Owner, Answer, std::string_view uuid,
                     int rankid);  // {"totalnum"}; only called when it is known

// --- what the operators say
void getGameSwitchData(Owner, Answer);                          // "data": switch to text
void requestGameSwitch(Owner, std::function<void(bool good)>);  // and remembers them
void getNoticeData(Owner, Answer);                              // "content"
void sendFeedBackData(Owner, Answer, std::string_view message);

// --- mail, codes, sign-in
void getMailData(Owner, Answer);  // "result"
void handleMailData(Owner, Answer, std::string_view mailId, bool read, bool got, bool deleted);
void exchangeGiftCode(Owner, Answer, std::string_view code,
                      std::string_view flag = "normal");          // 2: no such code
void signIn(Owner, Answer, std::string_view signdata = "EMPTY");  // "EMPTY" only asks

// --- other players
void getBulletScreenData(Owner, Answer);  // "result"
void sendBulletScreenData(Owner, Answer, std::string_view message, double time = 1);
// These two answer in "errorcode", where 0 is good.
void inviteFriend(Owner, Answer, std::string_view invitecode);
void getInviteInfo(Owner, Answer);

// --- orders of the two payment services; only called with an order, the player is told of a failure
void requestAlipayInfo(Owner, std::string_view order, std::function<void(const std::string&)>);
void requestWechatInfo(Owner, std::string_view order, std::function<void(const std::string&)>);

}  // namespace game::nf
