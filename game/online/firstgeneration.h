// The web service's first language, before each question had a path of its own: one address, and a record
// whose only key names the operation. The old scores and developers' tools still speak it.
#pragma once
#include <string>
#include <string_view>

#include "game/online/httpclient.h"

namespace game::HttpClient {

// The answer is what stands under the operation's name and "Response" or "Res"; {"code": -1} when nothing
// does. Without an address it goes to the service's own.
void callNetFunction(std::string_view name, engine::Value::Map fields, engine::Owner owner, Answer callback,
                     const std::string& address = "");
std::string getLeadBoardURL();  // of the old scores

}  // namespace game::HttpClient

namespace game::nf::first {

// By this device, which was its player then. "code" 1 is good.
void registerUser(engine::Owner owner, HttpClient::Answer callback);
void selectUser(engine::Owner owner, HttpClient::Answer callback);    // "isAdd": registered, "userName"
void saveUserData(engine::Owner owner, HttpClient::Answer callback);  // the whole record
void getUserData(engine::Owner owner, HttpClient::Answer callback);   // "data"
// "jjc" or "tower". "isAdd": it was taken.
void addRankData(engine::Owner owner, HttpClient::Answer callback, std::string_view ranking, int64_t score);

}  // namespace game::nf::first
