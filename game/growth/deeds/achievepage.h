// The character screen's fourth page: a board for every kind of deed, and on the table a chest for each
// threshold of points that she has reached.
#pragma once
#include "engine/base/value.h"
#include "engine/widget/scroll.h"
#include "game/growth/character/detailpage.h"

namespace game {

class AchievePage : public DetailPage {
 public:
  explicit AchievePage(DetailInfoLayer& screen);
  void onEnter() override;
  void shown() override;

 private:
  void updateUI(const engine::Value& news);
  void showPoints();
  void initListView();
  void onSelected(size_t index);
  void showAchieveBox();
  void openBox(int reward);

  engine::Node& area_;
  engine::ListView& list_;
  std::vector<int> types_;  // of the rows, from the top
  int open_ = 0;            // the type whose row is unfolded; 0: none
  bool isListed_ = false;
  engine::Weak<engine::Node> box_;
};

}  // namespace game
