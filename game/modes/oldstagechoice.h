// The older choice of a chapter's stages: ten icons beside a sheet, and straight into the fight, without
// stamina. Developers reach it from their list. Opened with "main", the chapter.
#pragma once
#include <vector>

#include "game/ui/baselayer.h"
#include "game/ui/roundicon.h"
#include "game/ui/screens.h"

namespace game {

class OldStageChoice : public BaseLayer {
 public:
  explicit OldStageChoice(const ScreenArguments& arguments);

 private:
  void choose(int sub);
  void showInfo();
  void go();

  const int main_;
  int sub_ = 1;
  bool isGo_ = false;
  engine::Node& content_;
  std::vector<IconSublevelItem*> icons_;
};

}  // namespace game
