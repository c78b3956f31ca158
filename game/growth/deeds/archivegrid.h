// An older wall of deeds, sixteen icons of which two are won, and what a tap on one shows.
#pragma once
#include "game/growth/bag/detailpopup.h"
#include "game/ui/basedlg.h"
#include "game/ui/roundicon.h"

namespace game {

class ArchiveGrid : public BaseDlg {
 public:
  ArchiveGrid();

 private:
  std::vector<IconArchiveItem*> icons_;
};

class DetailArchiveInfo : public DetailPopup {
 public:
  explicit DetailArchiveInfo(const ScreenArguments& arguments);  // "id" and "pos"
};

}  // namespace game
