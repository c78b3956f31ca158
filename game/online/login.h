// From an account to a record that can be played: the service says who it is, then the newer of its copy and
// this device's becomes the record of the run. Nothing about the account is remembered before the service has
// accepted it.
#pragma once
#include <functional>
#include <optional>

#include "game/online/netfunctions.h"

namespace game {

enum class LoginEnd {
  New,       // a fresh record; the account was made just now
  Known,     // the player's record
  Replaced,  // the same, but he went on elsewhere, and what he did here last was never sent
  Refused,   // the service doesn't take this account; it is forgotten
  Unreachable,
  Banned,
  NoRecord,  // who it is was told, but what he has could not be fetched: nothing was changed
};

void login(const nf::Account& account, engine::Owner owner, std::function<void(LoginEnd)> done);
// The account that this device was accepted with last; none when there was none.
std::optional<nf::Account> storedAccount();
// The record is to be bound to this account. Until the service has said so the device may have to come with
// either: if the old one is refused, the new one is tried. Before he is bound to yet another one it is found
// out which holds.
void bindTo(const nf::Account& account, HttpClient::Answer done);

}  // namespace game
