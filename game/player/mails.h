// The player's letters. The service keeps them with their marks; here lies a copy, which the hub counts.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/base/value.h"

namespace game::GameDataMgr {

struct Mail {
  std::string id, date, content, foruuid, exchange_code, exchange_data;
  int status_read = 0, status_get = 0, status_delete = 0;
  bool hasGift() const { return !exchange_code.empty(); }
};

std::vector<Mail>& getMailData();
void initMailData();
void saveMailData();
void resetMailData();

// The letters of an answer, each once and without those that make no sense; nothing when the whole doesn't. A
// gift is claimed when the record lists it, whatever the service has heard of it.
std::optional<std::vector<Mail>> readMails(const engine::Value& answer);
Mail* findMail(std::string_view id);

}  // namespace game::GameDataMgr
