// One letter in its pigeonhole: whether it was read, how it begins, and its gift or the basket for it.
#pragma once
#include <functional>

#include "engine/widget/widget.h"
#include "game/player/mails.h"

namespace game {

class MailItem : public engine::Widget {
 public:
  using Call = std::function<void(const GameDataMgr::Mail&)>;
  MailItem(const GameDataMgr::Mail& data, Call showDetail, Call delMail);
  void refresh();

  GameDataMgr::Mail data;

 private:
  Call showDetail_, delMail_;
};

}  // namespace game
