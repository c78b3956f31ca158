// The board of one kind of deed: its next aim, or the last one when all are done, and a blossom for each that
// is. Unfolded it tells what to do and how far she is.
#pragma once
#include "engine/widget/widget.h"
#include "game/core/tables/tasks.h"

namespace game {

class DetailAchieveItem : public engine::Widget {
 public:
  DetailAchieveItem(const AchievementInfo& row, bool isDetail);

 private:
  void showChain(int type, engine::Vec2 middle);
  void showProgress(const AchievementInfo& row);
};

}  // namespace game
