// The day's tasks as cards, the points that they brought, and the five chests that points open.
#pragma once
#include "engine/widget/scroll.h"
#include "game/ui/basedlg.h"

namespace game {

struct DailyTaskInfo;
class RoleFigure;

class TaskDlg : public BaseDlg {
 public:
  TaskDlg();

 private:
  void createView(bool stays = false);    // where it was scrolled to, unless another task is done
  void reCreateList(bool stays = false);  // a moment later: the card that was pressed moves
  engine::New<engine::Node> createCard(const DailyTaskInfo& task);
  void press(const DailyTaskInfo& task);
  void addChests();
  void refreshView();
  void refreshChest(int chest);
  void touchChest(int chest);

  engine::ListView* list_ = nullptr;
  engine::LoadingBar* bar_ = nullptr;
  engine::Node* runner_ = nullptr;  // she runs on the tip of the bar
  RoleFigure* role_ = nullptr;
  engine::Timer rebuild_;
  int64_t score_ = 0;  // that the bar shows or runs to
  int64_t done_ = 0;   // cards in front that wait to be taken
};

}  // namespace game
