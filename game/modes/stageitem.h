// One chapter on a map of chapters: its picture, a lock, a dot for each of the first six stages, and the
// switch between the normal and the hard mode. Whoever shows it hears of a tap as "EVENT_CLICKED" with
// {"stage"}; the switch posts "CHANGE_GAMEMODE" with {"mainStage"}.
#pragma once
#include <functional>
#include <vector>

#include "engine/scene/events.h"
#include "engine/widget/widget.h"

namespace game {

class StageItem : public engine::Node {
 public:
  static constexpr const char* EVENT_CLICKED = "EVENT_CLICKED";

  explicit StageItem(int main);
  engine::Dispatcher& dispatcher() { return dispatcher_; }

  void setSelected(bool selected);
  void setEnabled(bool enabled);
  void changeMode(bool unSelected);  // the mode is another one
  void updateLightColor();
  void showModeButtonMark();
  void setspecialStage(int index);  // -1: none
  bool isLock() const;

  // The next stages of this chapter light up one after the other, or the whole chapter opens.
  void prepareUnlockSubAnimate(int index);
  void lightAnimation(std::function<void()> callback);
  void prepareUnlockMainAnimate();
  void unlockAnimate(std::function<void()> callback);

 private:
  void updateLook();
  void updateLock(bool isNew);
  void updateDots();
  void switchMode();
  engine::Sprite& dot(int stage);
  engine::Node& part(const char* name);

  const int main_;
  bool selected_ = false;
  engine::Dispatcher dispatcher_{this};
  engine::Node& page_;
  engine::Image& icon_;
  engine::Button& btn_mode_;
  std::vector<engine::Sprite*> overlays_;
  engine::Node* colours_ = nullptr;  // the picture that fades in while the chapter opens
};

}  // namespace game
