// All about one material or soul, and what can be done with it: eaten, put together, learnt from, taken to
// the forge. The forge's own modes only confirm: the pop-up hands itself to the callback, and the forge reads
// its id, costtype and costnum, pays and changes the piece. "app.item.DetailMatInfo" takes
//
//   id         the thing
//   isPackage  false: not the player's own, so without a lock
//   pos        {x, y}
#pragma once
#include "game/growth/bag/detailpopup.h"
#include "game/player/transaction.h"

namespace game {

class DetailMatInfo : public DetailPopup {
 public:
  static constexpr const char* kJustShow = "JUSTSHOW";
  static constexpr const char* kBag = "FROM_PACKAGE_NORMAL";
  static constexpr const char* kTakeGem = "STRENGHTHALL_XQXX";   // a gem in its socket; it costs something
  static constexpr const char* kSetGem = "STRENGHTHALL_XQXQ";    // a gem chosen from the list
  static constexpr const char* kBindSoul = "STRENGHTHALL_QHQH";  // a soul chosen from the list
  static constexpr const char* kTakeSoul = "STRENGHTHALL_QHXX";  // a piece's soul, cheaper by the second
  struct Settings {
    ItemId id = {};
    std::string from = kJustShow;
    std::function<void(DetailMatInfo&)> callback = {};
    bool isPackage = true;
    engine::Weak<IconEquipItem> fromItem = {};  // the cell that was tapped
    std::optional<engine::Vec2> pos = {};
  };
  explicit DetailMatInfo(Settings settings);
  explicit DetailMatInfo(const ScreenArguments& arguments);
  void onEnter() override;

  ItemId costtype;
  int64_t costnum = 0;

 private:
  void refresh();
  void showButtons();
  void confirm(std::string_view title, const Reward& price);
  void showSoulPrice();
  float layOut();
  void btn_do_handler();
  void btn_tmp_handler(int button);
  void goToTreasure();
  void finish(const Transaction::Outcome& outcome, const std::string& told);

  Settings settings_;
};

}  // namespace game
