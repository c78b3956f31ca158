// The player's letters: a list, an opened letter with its gift, or the word that none came.
#pragma once
#include "engine/widget/scroll.h"
#include "game/core/reward.h"
#include "game/player/mails.h"
#include "game/ui/basedlg.h"

namespace game {

class MailDlg : public BaseDlg {
 public:
  MailDlg();

  void showDetail(const std::string& id);
  void delMail(const std::string& id, bool isAsked = true);

 private:
  void openMail(const std::string& id);
  void showDetailView(const GameDataMgr::Mail& mail);
  void claim(const std::string& id);
  void openGift(const GameDataMgr::Mail& mail);
  void refreshList();  // stays where it is
  void refreshView();
  void showView(int view);
  void layoutIcons(const Rewards& rewards);

  engine::ListView* list_ = nullptr;
  engine::Node* wnode_ = nullptr;  // buttons and gifts of the open letter
};

}  // namespace game
