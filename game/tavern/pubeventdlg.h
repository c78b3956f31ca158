// What somebody in the tavern says in an event, on a scroll at the foot of the screen, and the answers to it.
// The talk's owner takes it away when an answer was chosen.
#pragma once
#include "game/tavern/pubeventmanager.h"
#include "game/ui/pubbaselayer.h"

namespace game {

class ControlButton;
class TypeFont;

class PubEventDlg : public PubBaseLayer {
 public:
  explicit PubEventDlg(const PubSaying& saying);
  void init() override;
  void setTouchEvent(PubChoice chosen) { _touchEvent = std::move(chosen); }
  void typeFinish();  // shows the answers

 private:
  void addAnswer(const PubEventOption& option, float y);
  bool areAnswersUp() const;
  void selBtnHandler(const PubEventOption& option);
  void choose(const PubEventResult* result);
  void goOn();  // a tap anywhere, where there is nothing to choose
  void mark(int down);
  void press();  // by a key

  const PubSaying saying_;
  std::vector<ControlButton*> answers_;
  ControlButton* marked_ = nullptr;
  double pressed_ = 0, tapped_ = 0;  // when the last key was, and the last tap in haste
  engine::Vec2 hurried_;             // where that was
  PubChoice _touchEvent;
};

}  // namespace game
