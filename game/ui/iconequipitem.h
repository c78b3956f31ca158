// A cell of the bag: what lies in it, and how it is chosen, one by one or some of a stack. Who owns the cells
// keeps the counts and answers each step with setSelectNum.
#pragma once
#include <functional>
#include <string>

#include "game/ui/controlbutton.h"
#include "game/ui/squareicon.h"

namespace game {

class IconEquipItem : public SquareIcon {
 public:
  struct Settings {
    ItemId id = {};  // or ID_EMPTYSLOT, ID_LOCK
    // "ITEM_PACKAGE" worn things, "ITEM_PACKAGE_BTN" the bag, "ITEM_JUSTID" the picture alone; shops and
    // lists of spoils ("PUBSHOP", "PUBEATLOVER", "TREASURE_MAP", "TOWER_GET", "ITEM_SUBLEVELSELECT") add
    // their own count
    std::string from = "ITEM_PACKAGE";
    int64_t num = 1;
    bool isShowName = true, isTouch = true;
    std::function<void(IconEquipItem&)> callback = {};
    std::function<void(IconEquipItem&, int64_t delta)> numCallFunc = {};
  };
  explicit IconEquipItem(Settings settings);

  void setId(const ItemId& id);  // another thing in the same cell: for long lists
  void refresh();                // the bag has changed
  void setSelected(bool status);
  void setSelectType(int type) { selectType = type; }
  void setBtnPlusShow(bool state) { showStep(btn_plus, state); }
  void setBtnMinusShow(bool state) { showStep(btn_minus, state); }
  void setSelectNum(int64_t n);
  void selectAll();
  void selectNone();
  void setLocked(bool status);
  bool isResultful() const { return id.base().number() > 0; }  // holds a thing
  void clickHandler();                                         // as a tap would
  engine::Size getContentSize() const { return {kSide, kSide}; }

  ItemId id;
  std::string from;
  int selectType = 1;  // 2: with a count
  bool isSelected = false, isSell = false, isFull = false, isLock = false;

 private:
  bool isBag() const { return from.starts_with("ITEM_PACKAGE"); }
  void fromHandler();
  std::string stackText() const;
  void makeSelector();
  void showStep(ControlButton* button, bool state);
  void btn_num_handler(int delta, bool clicked);
  void showPrice(int64_t units);

  Settings settings_;
  engine::Label *selectNum_ = nullptr, *price_ = nullptr;
  engine::Sprite* priceIcon_ = nullptr;
  ControlButton *btn_plus = nullptr, *btn_minus = nullptr;
  engine::Running steps_;  // while the finger rests on plus or minus
};

}  // namespace game
