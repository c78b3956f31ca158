// The dream that a portal in a fight leads to: she sleeps above, upside down, and stands on still water
// below. Someone there sells things or holds the lots. "app.layer.DreamLayer" takes
//
//   type   1 the merchant, anything else the lots
//   on     "closed": she wakes up, just before the dream is gone
#pragma once
#include "game/player/transaction.h"
#include "game/ui/baselayer.h"
#include "game/ui/screens.h"

namespace game {

class DreamLayer : public BaseLayer {
 public:
  explicit DreamLayer(const ScreenArguments& arguments);
  void onEnter() override;
  void showBeginTalk(std::function<void()> callback);
  void showWorkDlg();

 private:
  void wake();
  ScreenArguments arguments_;
  bool isShop_, hasBegun_ = false;
  engine::Node* talk_ = nullptr;
};

// What the merchant and the lots have in common.
void askToLeaveDream(engine::Node& asker, std::function<void()> leave);
void tellRefusal(const Transaction::Outcome& deal);  // who has too little money comes to where there is more

}  // namespace game
