// For whoever tries the service: a player who is nobody, and what he can be given. They speak to the service
// that the build setting "testAddress" names, or else to the game's own.
#pragma once
#include <string_view>

#include "game/online/httpclient.h"

namespace game::nf {

void registerLoginTool(engine::Owner owner, HttpClient::Answer callback);  // always the same one: "uuid"
void uploadUserDataTool(engine::Owner owner, HttpClient::Answer callback, std::string_view uuid,
                        std::string_view data);  // any packed record
void uploadRankDataTest(engine::Owner owner, HttpClient::Answer callback,
                        std::string_view uuid);  // the scores of today's player, under a name of six digits

}  // namespace game::nf
