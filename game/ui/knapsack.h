// The bag's contents as a grid that scrolls. However much it holds, only the cells in view exist; those that
// left it are used again for the next row.
#pragma once
#include <functional>
#include <vector>

#include "engine/widget/scroll.h"
#include "game/ui/iconequipitem.h"

namespace game {

class Knapsack : public engine::ListView {
 public:
  struct Settings {
    int columns = 5;
    float cell = 112;  // from one to the next
    float scale = 0.74f;
    int cells = 0;  // at least so many; empty places fill up the rest
    // id and num are the grid's own business.
    IconEquipItem::Settings icon = {.from = "ITEM_PACKAGE_BTN", .isShowName = false};
    // A cell has come into view: the owner tells whether it is chosen.
    std::function<void(IconEquipItem&)> shown = {};
  };
  explicit Knapsack(Settings settings);

  void setItems(std::vector<ItemId> ids);  // back to the top
  void refresh();                          // the same things have changed
  float passed();                          // how far down it was scrolled
  void comeBack(float passed);             // there again, with other things
  const std::vector<ItemId>& items() const { return items_; }
  IconEquipItem* cell(const ItemId& id);  // none while it is out of view

 private:
  engine::New<engine::Node> makeRow();
  void fillRow(engine::Node& row, size_t index);
  Settings settings_;
  std::vector<ItemId> items_;
};

}  // namespace game
