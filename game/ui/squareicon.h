// An item in its square, as every screen shows it: the frame of its grade, its picture, its name and count,
// and the marks that it bears. It stands on its centre; whoever makes it places and scales it.
#pragma once
#include <functional>
#include <string_view>

#include "engine/draw/label.h"
#include "engine/widget/widget.h"
#include "game/ui/util/items.h"

namespace game {

class SquareIcon : public engine::Widget {
 public:
  static constexpr float kSide = 130;
  enum class Mark { Lock, Element, Equipped, New, Veil, kCount };

  SquareIcon();
  explicit SquareIcon(const ItemId& id, const SaveRecord& userdata = GameDataMgr::record());

  void show(const ItemId& id, const SaveRecord& userdata = GameDataMgr::record());
  void setPicture(std::string_view picture, float scale = 1);  // "" shows none
  void setGrades(UIUtil::Grades grades);
  void setEmptyFrame();                  // a place that holds nothing
  void setCount(std::string_view text);  // in the lower right corner
  void setLabel(std::string_view text);  // hangs below the frame
  void setRaised(float pixels);          // the frame makes room for the name
  void setMark(Mark mark, bool on, std::string_view picture = "");
  bool hasMark(Mark mark) const;
  void setEnabled(bool on) override;  // off: grey
  // Lit up, and with a tick when several can be chosen.
  void setChosen(bool on, bool ticked = false);

 protected:
  void showPressed(bool pressed) override;
  engine::Node& plate() { return *plate_; }  // 130 x 130, moves as one when pressed
  engine::Sprite& frame() { return *frame_; }

 private:
  engine::Label& write(engine::Label*& label, std::string_view text, float size, float widest);
  engine::Node* plate_ = nullptr;
  engine::Sprite *frame_ = nullptr, *cover_ = nullptr, *picture_ = nullptr, *chosen_ = nullptr;
  engine::Label *count_ = nullptr, *name_ = nullptr;
  engine::Sprite* marks_[size_t(Mark::kCount)] = {};
};

namespace UIUtil {
// The icon of prizes and goods, with name and count. A tap tells all about the item.
struct IconOptions {
  bool noname = false;
  const SaveRecord* owner = nullptr;  // whose piece it is; the player's own without one
};
engine::New<SquareIcon> createIconItem(const ItemId& id, int64_t count = 1, const IconOptions& options = {});
// What a tap on such an icon opens, beside the place where the icon is.
void showItemDetail(const engine::Node& icon, const ItemId& id, const SaveRecord* owner = nullptr);
}  // namespace UIUtil

}  // namespace game
