// The titles that she has earned; a tap wears one. "app.item.DetailFlagInfo" takes "pos" and calls
// "callback".
#pragma once
#include "engine/widget/scroll.h"
#include "game/growth/bag/detailpopup.h"
#include "game/player/store.h"

namespace game {

class DetailFlagInfoItem : public engine::Widget {
 public:
  explicit DetailFlagInfoItem(const TitlePart::Title& title);
  void setSelected(bool on);
  const TitlePart::Title title;

 private:
  engine::Node &bg1_, &equiped_;
  engine::Text& name_;
};

class DetailFlagInfo : public DetailPopup {
 public:
  explicit DetailFlagInfo(const ScreenArguments& arguments);

 private:
  void pick(size_t index);
  const ScreenArguments arguments_;
  engine::ListView& list_;
  std::vector<DetailFlagInfoItem*> rows_;
};

}  // namespace game
