// A skill looked at closely. DetailSkillInfo lies on the character screen: it offers the other skills of the
// worn weapon's school for the place that was tapped. DetailSkillInfoForShow tells about another player's.
#pragma once
#include "engine/widget/scroll.h"
#include "game/growth/bag/detailpopup.h"
#include "game/ui/roundicon.h"

namespace game {

class DetailSkillInfo : public DetailPopup {
 public:
  explicit DetailSkillInfo(const ScreenArguments& arguments);  // "id", the first to look at, and "pos"
  void onEnter() override;

 private:
  void addCell(engine::ListView& list, const std::string& skill);
  void select(IconSkillItem& icon);
  void btn_qh_handler();
  void btn_genghuan_handler();
  engine::Weak<IconSkillItem> chosen_;
};

class DetailSkillInfoForShow : public DetailPopup {
 public:
  explicit DetailSkillInfoForShow(const ScreenArguments& arguments);  // "id", "pos", and his record as "data"
};

}  // namespace game
