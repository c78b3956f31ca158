// Invitations: the player's own code, the place for a friend's, and the friends who came, with a prize for
// each tier that they reach.
#pragma once
#include "engine/widget/field.h"
#include "engine/widget/scroll.h"
#include "game/player/invites.h"
#include "game/ui/basedlg.h"

namespace game {

class InviteDlg : public BaseDlg {
 public:
  InviteDlg();

 private:
  void requestData();
  void updateUI(const Invites::Info& info);
  void showEntry(bool on);
  void createListView(const std::vector<Invites::Friend>& friends);
  engine::New<engine::Node> createListItem(const Invites::Friend& who);
  void addTier(engine::Node& row, const Invites::Friend& who, size_t tier);
  void invite();

  engine::TextField* input_ = nullptr;
  engine::ListView* list_ = nullptr;
};

}  // namespace game
