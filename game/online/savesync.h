// The player's record on the web service: packed, sent, fetched, and which of two copies goes on.
//
// Changes made and changes confirmed are two numbers, so that uploads that overlap lose nothing. An answer
// may be lost, though the service took the record: so each copy that goes out has a name of its own, and what
// is newer can be told from the two records alone.
#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "game/online/httpclient.h"
#include "game/player/record.h"

namespace game::nf {

std::string ys(std::string_view text);                    // zlib
std::optional<std::string> unYs(std::string_view bytes);  // nothing when broken or far too big
std::string pack(const SaveRecord& record);               // without what would let others in as this player
std::optional<engine::Value> unpack(std::string_view data);  // also in quotes and with escaped slashes

// Now, whatever was sent before. Without a record worth it nothing is sent and that is the answer.
void uploadUserData(engine::Owner owner, HttpClient::Answer callback);
void getUserDataByUserId(engine::Owner owner, HttpClient::Answer callback,
                         std::string_view userId);  // "data"; 2: none

// Every minute: the record when it has changed, the rankings always. A blocked account ends it and is told by
// the event "isblocked".
void startIntervalUploadUserData();
void stopIntervalUploadUserData();
void addCountUploadUserData();
int64_t countUploadUserData();  // changes that the service has not confirmed

// Whether the record on this device goes on where the service's copy stands: it began with that very copy, or
// the copy was sent from here and the player has played on since. Else he was on another device.
bool isLocalNewer(const SaveRecord& local, const SaveRecord& fromService);

}  // namespace game::nf
