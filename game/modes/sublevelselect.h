// Choosing a stage of a chapter: the road with its ten stages, a lantern with the name of the chosen one,
// what it asks for and what can be found there. Opened with "main", the chapter.
#pragma once
#include "engine/widget/widget.h"
#include "game/core/itemid.h"
#include "game/modes/chapterroad.h"
#include "game/ui/baselayer.h"
#include "game/ui/screens.h"

namespace game {

class SubLevelSelect : public BaseLayer {
 public:
  explicit SubLevelSelect(const ScreenArguments& arguments);
  void onEnter() override;
  void onExit() override;

  // What its enemies may leave, without money; of these at most five, the best first.
  static std::vector<ItemId> allDropsOf(int main, int sub);
  static std::vector<ItemId> dropsOf(int main, int sub);

 private:
  void turn(int step);  // the lantern
  void refresh();
  void showDrops();
  void askRecord();
  void go();
  void enter();
  bool isLocked() const;
  ItemId battleId() const;

  const ScreenArguments arguments_;
  const int main_;
  int sub_ = 1;
  bool isGo = false, isTurning_ = false;
  engine::Node &page_, &content_, &info_;
  ChapterRoad* road_ = nullptr;
};

}  // namespace game
