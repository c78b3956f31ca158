// A line for one of the tasks that the game counts by itself: what there is to do, how far it is, and what it
// brings. Its listeners do what its buttons ask for.
#pragma once
#include "engine/scene/events.h"
#include "engine/scene/node.h"

namespace game {

struct Task;

class TaskItem : public engine::Node {
 public:
  static constexpr const char *EVENT_GO_BTN_CLICKED = "EVENT_GO_BTN_CLICKED",
                              *EVENT_GET_BTN_CLICKED = "EVENT_GET_BTN_CLICKED";
  explicit TaskItem(std::string id);
  void updateUI();
  void onget_btntouched() { tell(EVENT_GET_BTN_CLICKED); }
  void ongo_btntouched() { tell(EVENT_GO_BTN_CLICKED); }
  engine::Dispatcher& dispatcher() { return dispatcher_; }

 private:
  void tell(const char* event);
  void showRewards();
  const std::string id_;
  const Task* row_;
  engine::Node* layout_ = nullptr;
  engine::Node *ring_ = nullptr, *full_ = nullptr;  // how far, and done
  engine::Dispatcher dispatcher_{this};
};

}  // namespace game
