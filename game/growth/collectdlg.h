// The atlas: every weapon, dress and trinket that there is, and which of them she has. She tries on what is
// tapped. Takes "idx", the page to begin with.
#pragma once
#include <array>
#include <vector>

#include "engine/widget/scroll.h"
#include "game/ui/basedlg.h"
#include "game/ui/radiomenu.h"
#include "game/ui/screens.h"
#include "game/ui/squareicon.h"

namespace game {

class RoleFigure;

class CollectDlg : public BaseDlg {
 public:
  explicit CollectDlg(const ScreenArguments& arguments);
  void onEnter() override;

 private:
  struct Entry {
    ItemId id;  // of a piece in the bag, or the model's
    bool isHave = false;
  };
  void listEntries();
  void showTab(int index);
  void addCell(const Entry& entry, engine::Vec2 at);
  void select(SquareIcon& cell, const Entry& entry);
  void showDetail(const Entry& entry);
  void tryOn(const ItemId& id);

  std::array<std::vector<Entry>, 3> entries_;  // a page each
  RadioMenu* tabs_ = nullptr;
  engine::ScrollView& list_;
  engine::Node &none_, &detail_;
  engine::Weak<SquareIcon> selected_, shown_;
  RoleFigure* she_ = nullptr;
};

}  // namespace game
