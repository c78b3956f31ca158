// An item in an ink ring with its name on a plate below: for pop-ups and gift packs. It takes no touches
// itself.
#pragma once
#include <string>

#include "engine/widget/widget.h"
#include "game/core/itemid.h"

namespace game {

class IconItem : public engine::Node {
 public:
  explicit IconItem(const ItemId& id, int64_t num = 1);

  void setItem(const ItemId& id, int64_t num = 1);  // changes nothing for what is no item
  void setNum(int64_t num);
  void setIcon(std::string_view path);
  void setTitle(std::string_view text);
  const std::string& getLabel() const { return label_; }
  engine::Size getContentSize() const { return bg->size(); }
  void setSelected(bool status);
  void selectAnim(bool ok);  // selected, and its ring turns
  void setEquipped(bool visible) { equip->setVisible(visible); }
  void scaleChildren(float scale);

 private:
  engine::Image *fg = nullptr, *bg = nullptr, *icon = nullptr, *name_bg = nullptr, *equip = nullptr;
  engine::Text* title_ = nullptr;
  std::string bareName_, label_;
  float scale_ = 1;
};

}  // namespace game
