// The player's record on the web service: packed, sent, fetched, and which of two copies goes on.
//
// Changes made and changes confirmed are two numbers, so that uploads that overlap lose nothing. The device
// also remembers the tag of the record that the service confirmed last: a service that still holds that one
// has nothing newer than this device.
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

void setConfirmed(std::string_view userId, int64_t saveTag);  // what the service holds now
// Whether the record on this device goes on where the service's copy stands: that copy is the last one that
// came from here, and the player has played on since.
bool isLocalNewer(const SaveRecord& local, const SaveRecord& fromService);

}  // namespace game::nf
