// The bag beside a screen: what the player has, under five tabs, or for one place of the body only what fits
// there. A tap tells about a thing; many can be sold at once. "app.layer.PackageItemLayer" and
// "app.item.PackageItemLayer" take
//
//   from   the mode
//   index  the place to fill, as Wearing counts them
#pragma once
#include <map>
#include <set>

#include "game/ui/iconequipitem.h"
#include "game/ui/knapsack.h"
#include "game/ui/radiomenu.h"
#include "game/ui/screens.h"

namespace game {

class PackageItemLayer : public engine::Node {
 public:
  static constexpr const char *kBag = "BTNPACKAGE", *kEmptySlot = "EMPTYSLOT",
                              *kChange = "BTN_EQUIP_GENGHUAN";
  struct Settings {
    std::string from = kBag;
    int index = 0;
    std::function<void(bool in)> slides = {};  // the screen beside it makes room, and takes it back
  };
  explicit PackageItemLayer(Settings settings);
  explicit PackageItemLayer(const ScreenArguments& arguments);
  void onEnter() override;
  void onExit() override;

  void refresh(bool clearMainId = false);
  void close();                               // slides out
  void jumptoTab(int tab);                    // of the whole bag
  engine::Vec2 getItemPos(const ItemId& id);  // in the picture
  void autoClick(const ItemId& id);           // as a tap on it, wherever it is
  const ItemId& getSelectMainId() const { return selectMainId; }
  std::vector<ItemId> getSelectResult() const;  // an entry for each unit that is to be sold
  int64_t selectedUnits() const;

  bool isWhole() const { return settings_.from == kBag; }

 private:
  void tellSlide(bool in);
  void buildTabs();
  void buildSale();
  void rebuild();
  void forgetGone();
  void showTab();
  void showCount();
  void dress(IconEquipItem& cell);  // one that has come into view
  void onCell(IconEquipItem& cell);
  void onStep(IconEquipItem& cell, int64_t delta);
  void openDetail(IconEquipItem& cell);
  void widen();

  void setSelling(bool on);
  void chooseForSale(const ItemId& id);
  void btn_sell_handler();
  void checkbox_sell_handler(bool all);
  void updateSellNum();

  Settings settings_;
  engine::Node& packagenode;
  Knapsack* listcommon = nullptr;
  RadioMenu* tabs_ = nullptr;
  std::vector<ItemId> listItems;
  int curIndex = 1;
  ItemId selectMainId, active_;       // chosen by a tap; the cell with plus and minus
  std::map<ItemId, int64_t> chosen_;  // for sale: how many of each
  std::set<ItemId> seen_;             // isn't new the next time
  bool isSell = false, toggles_ = false, isMoving_ = true, isIn_ = false;
};

}  // namespace game
