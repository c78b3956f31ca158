// The player's record on the web service: packed, sent, fetched, and which of two copies goes on.
//
// Changes made and changes confirmed are two numbers, so that uploads that overlap lose nothing. An answer
// may be lost, though the service took the record: so each copy that goes out has a name of its own, and
// tells from which login it comes. A record knows the copies of its own device and the one that it goes on
// from; any other means that the player went on elsewhere.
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

// Now, whatever was sent before. Without a record worth it nothing is sent and that is the answer. Nor does a
// device that was left open replace what the player did elsewhere since: that is told by "iselsewhere".
void uploadUserData(engine::Owner owner, HttpClient::Answer callback);
// How the upload ends that was begun last; without one it begins now.
void whenUploaded(engine::Owner owner, HttpClient::Answer callback);
void getUserDataByUserId(engine::Owner owner, HttpClient::Answer callback,
                         std::string_view userId);  // "data"; 2: none

// Every minute: the record when it has changed, the rankings always. A blocked account ends it and is told by
// the event "isblocked".
void startIntervalUploadUserData();
// "iselsewhere" or "isblocked", from when it was told until the next login; else empty. Whoever it was told
// to may have been on his way out.
std::string haltedBy();
void stopIntervalUploadUserData();
void addCountUploadUserData();
int64_t countUploadUserData();  // changes that the service has not confirmed

// Whether the record on this device goes on where the service's copy stands.
bool isLocalNewer(const SaveRecord& local, const SaveRecord& fromService);
// Whether the player went on elsewhere while this device had something that it never sent, and hasn't heard
// of it.
bool isLost(const SaveRecord& local, const SaveRecord& fromService);

}  // namespace game::nf
