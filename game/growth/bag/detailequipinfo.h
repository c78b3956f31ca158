// All about one piece of equipment: grade, level, what it gives, its sockets, gems and soul. From the
// character screen and the bag it can also be changed, taken off and forged. "app.item.DetailEquipInfo" takes
//
//   id     the piece; one that nobody owns is shown as it is given away
//   from   the mode: kJustShow without one
//   pos    {x, y}
//   gdata  the record of its owner, when that is another player
#pragma once
#include "game/growth/bag/detailpopup.h"

namespace game {

class DetailEquipInfo : public DetailPopup {
 public:
  static constexpr const char *kJustShow = "JUSTSHOW",
                              *kWorn = "FROM_DETAILINFO_AREAEQUIP_WITHICON",  // tapped where it is worn
                                  *kBag = "FROM_PACKAGE_NORMAL",
                              *kForSlot = "FROM_PACKAGE_WITH_SELECT";  // from a bag that fills one place
  struct Settings {
    ItemId id = {};
    std::string from = kJustShow;
    std::function<void()> callback = {};           // kWorn: choose another one
    engine::Weak<engine::Node> target = {};        // the bag, closed when the piece was put on
    engine::Weak<IconEquipItem> fromItem = {};     // the cell that was tapped
    int index = 0;                                 // the place to fill
    bool isSell = false;                           // the bag is selling: nothing can be done here
    std::shared_ptr<const SaveRecord> gdata = {};  // another player's
    std::optional<engine::Vec2> pos = {};
  };
  explicit DetailEquipInfo(Settings settings);
  explicit DetailEquipInfo(const ScreenArguments& arguments);
  void onEnter() override;

 private:
  const SaveRecord& owner() const { return settings_.gdata ? *settings_.gdata : GameDataMgr::record(); }
  void write(std::string_view widget, const std::string& text);
  void showValues();
  void showSockets();
  void showSoul();
  void showSet();
  void layOut();
  void refreshMode();
  void showButtons();
  void btn_genghuan_handler();
  void btn_xiexia_handler();
  void btn_dazao_handler();
  void bindlock_handler();

  Settings settings_;
  const bool isEquiped;
};

}  // namespace game
