/*
 * Draws an item as a square icon and opens its details on a tap. The parts hang on an inner plate,
 * so that pressing and raising move them together while the widget keeps its own place and scale.
 * Frame, picture and cover exist from the start; count, name, marks and highlight are made when
 * first needed, then rewritten or hidden. createIconItem fills an icon from a record and ties its
 * tap to showItemDetail.
 */
#include "game/ui/squareicon.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/director.h"
#include "game/core/nodeeffects.h"
#include "game/core/texts.h"
#include "game/player/bag.h"
#include "game/ui/colors.h"
#include "game/ui/depths.h"
#include "game/ui/screens.h"
#include "game/ui/util/placing.h"
#include "game/ui/util/toasts.h"

namespace game {
using namespace engine;
namespace {

constexpr float kHalf = SquareIcon::kSide / 2;

// Where each mark sits on the frame, and its picture where it is always the same.
struct Place {
  Vec2 at;
  const char* picture;
  int z;
};
// Indexed by SquareIcon::Mark, so the rows must keep the order of that enum. The second, Element,
// has no picture of its own: setMark has to be given one. With kHalf at 65 the red dot sits at
// 118, 118.
constexpr Place kPlaces[] = {{{101, 86}, "#logo_lock.png", 5},
                             {{27, 31}, "", 5},
                             {{35, 95}, "ui2/detailinfo/equiped.png", 4},
                             {{kHalf + kHalf - 12, kHalf + kHalf - 12}, "#dot-red.png", 6},
                             {{kHalf, kHalf + 10}, "ui2/qh/ui_qianghua_dagou.png", 6}};

}  // namespace

SquareIcon::SquareIcon() {
  Widget::setSize({kSide, kSide});
  setAnchor(0.5f, 0.5f);
  plate_ = &add<Node>();
  plate_->setSize({kSide, kSide});
  // Anchored in its middle, so that showPressed shrinks the plate towards the centre, not into a
  // corner.
  plate_->setAnchor(0.5f, 0.5f);
  plate_->setPosition(kHalf, kHalf);
  const auto layer = [this](std::string_view picture) {
    Sprite& sprite = plate_->add<Sprite>(picture);
    sprite.setPosition(kHalf, kHalf);
    return &sprite;
  };
  // Added from back to front: the cover's corners lie over the picture.
  frame_ = layer("#pack_level_color1.png");
  picture_ = layer("");
  cover_ = layer("#pack_level_color_cover_1.png");
}

SquareIcon::SquareIcon(const ItemId& id, const SaveRecord& userdata) : SquareIcon() { show(id, userdata); }

void SquareIcon::show(const ItemId& id, const SaveRecord& userdata) {
  setGrades(UIUtil::getGrades(id, userdata));
  // Currencies are drawn small, to stand beside numbers.
  const bool isCurrency = !UIUtil::getCurrencyIconInfo(id).path.empty();
  setPicture(UIUtil::getItemResPath(id), isCurrency ? 0 : 1);
}

// A positive scale is taken as it is; 0 fits the picture into the frame. An empty name only hides
// the sprite, and the next name shows it again.
void SquareIcon::setPicture(std::string_view picture, float scale) {
  picture_->setVisible(!picture.empty());
  if (picture.empty()) return;
  // The loaded sheet has the same pictures, and draws faster.
  const std::string framed = "#" + Util::getNameFromPath(picture);
  // Frames are looked up by file name alone. Without the test for the folder, a picture from
  // elsewhere with the same name would be replaced by the one in the sheet.
  const bool isInSheet = picture.starts_with("icons/package/") && pictures().frame(framed);
  picture_->setPicture(isInSheet ? framed : picture);
  constexpr float kInside = 92;  // what the frame leaves free
  // Has to follow setPicture, since the fitting measures the picture that is now set.
  scale > 0 ? picture_->setScale(scale) : UIUtil::fitInto(*picture_, kInside);
}

// Grade 3 with a limit of 5 shows frame 3 under cover 5; at 5 of 5 the cover is hidden, as it has
// nothing to add.
void SquareIcon::setGrades(UIUtil::Grades grades) {
  frame_->setPicture("#pack_level_color" + std::to_string(grades.pj) + ".png");
  cover_->setPicture("#pack_level_color_cover_" + std::to_string(grades.limit) + ".png");
  cover_->setVisible(grades.limit != grades.pj);  // its corners tell what it may become
}

// Touches only frame and cover: a picture set before stays until setPicture("") hides it.
void SquareIcon::setEmptyFrame() {
  frame_->setPicture("ui2/detailinfo/levelcolor_1.png");
  cover_->setVisible(false);
}

// Long texts are written smaller, so that they keep clear of what is beside them.
Label& SquareIcon::write(Label*& label, std::string_view text, float size, float widest) {
  // The pointer comes by reference, so the label made on first use is kept in the caller's member.
  if (!label) {
    label = &plate_->add<Label>("", size, Label::kTextFont);
    label->setZ(5);
  }
  // Back to full size before measuring: the label may still be shrunk from an earlier, longer
  // text.
  label->setFontSize(size);
  label->setText(text);
  // Only ever shrinks. At size 24 with 108 allowed, a text 144 wide gets 24 * 0.75 = 18. The lower
  // bound of 1 keeps an empty label from dividing by zero.
  label->setFontSize(std::floor(size * std::min(1.f, widest / std::max(label->width(), 1.f))));
  return *label;
}

void SquareIcon::setCount(std::string_view text) {
  // Nothing to clear, so no label is made for it. One that exists is written empty below.
  if (text.empty() && !count_) return;
  constexpr float kFont = 24, kLeast = 18;  // as it is seen, also on a small icon
  // Small icons get a larger font to make up for their scale: at 0.6 it is 18 / 0.6 = 30, at full
  // size 24. Scales below 0.5 count as 0.5, so 36 is the most. The scale is read at the moment of
  // this call.
  Label& label = write(count_, text, std::max(kFont, kLeast / std::max(scaleX(), 0.5f)), kSide - 22);
  label.setColor(kPaper);
  label.setOutline(4, kInk);
  label.setAnchor(1, 0);
  label.setPosition(kSide - 14, 10);
}

void SquareIcon::setLabel(std::string_view text) {
  if (text.empty() && !name_) return;
  Label& label = write(name_, text, 23, kSide + 12);
  label.setColor(kInk);
  label.setOutline(3, kPaper);
  label.setAnchor(0.5f, 1);
  label.setPosition(kHalf, 2);
}

void SquareIcon::setRaised(float pixels) { plate_->setY(kHalf + pixels); }

// Switching off only hides the sprite, so its picture is still there when the mark returns without
// a new one.
void SquareIcon::setMark(Mark mark, bool on, std::string_view picture) {
  Sprite*& sprite = marks_[size_t(mark)];
  if (!on) {
    if (sprite) sprite->setVisible(false);
    return;
  }
  const Place& place = kPlaces[size_t(mark)];
  if (!sprite) {
    sprite = &plate_->add<Sprite>(place.picture);
    sprite->setPosition(place.at);
    sprite->setZ(place.z);
  }
  if (!picture.empty()) sprite->setPicture(picture);
  sprite->setVisible(true);
}

bool SquareIcon::hasMark(Mark mark) const {
  const Sprite* sprite = marks_[size_t(mark)];
  return sprite && sprite->isVisible();
}

void SquareIcon::setChosen(bool on, bool ticked) {
  if (on && !chosen_) {
    chosen_ = &plate_->add<Sprite>("#frame-on.png");
    chosen_->setPosition(kHalf, kHalf);
    chosen_->setSize({kSide + 14, kSide + 14});
    chosen_->setZ(4);
  }
  if (chosen_) chosen_->setVisible(on);
  // The tick is the Veil mark, so each call here overrides what setMark(Mark::Veil) did before.
  setMark(Mark::Veil, on && ticked);
}

void SquareIcon::setEnabled(bool on) {
  Widget::setEnabled(on);
  const auto isText = [](Node& node) { return dynamic_cast<Label*>(&node) != nullptr; };
  on ? Util::unGrayCascade(this, isText) : Util::grayCascade(this, isText);
}

void SquareIcon::showPressed(bool pressed) { plate_->setScale(pressed ? 0.94f : 1); }

New<SquareIcon> UIUtil::createIconItem(const ItemId& id, int64_t count, const IconOptions& options) {
  // A buff whose path equals that of an empty id has no picture of its own. The player is told,
  // and the icon is made all the same.
  if (id.isBuff() && getItemResPath(id) == getItemResPath("")) toast(id.text() + "不存在此物品");
  auto icon = Node::make<SquareIcon>(id, options.owner ? *options.owner : GameDataMgr::record());
  icon->setName("item_" + id.text());
  // A single piece shows no number, while 0 shows "x0".
  if (count != 1) icon->setCount("x" + std::to_string(count));
  icon->setLabel(options.noname ? "" : getNameById(id));
  icon->setRaised(options.noname ? 0 : 10);
  // The owner's record may be gone by the time of the tap.
  auto owner = options.owner ? std::make_shared<SaveRecord>(*options.owner) : nullptr;
  // The handler belongs to the icon, so a plain pointer to it will do. Without an owner the shared
  // pointer is null, and showItemDetail then sends no record.
  icon->onClick([icon = icon.get(), id, owner] { showItemDetail(*icon, id, owner.get()); });
  return icon;
}

void UIUtil::showItemDetail(const Node& icon, const ItemId& id, const SaveRecord* owner) {
  const bool isMaterial = PackageDataManager::isMat(id) || id.isSoul();
  if (!id.isEquip() && !isMaterial) return;
  const float left = icon.worldBox().x;
  // Opens to the side with more room: a left edge at 200 in the left half gives 328, one at 900 in
  // the right half gives 532.
  const float x = left < kScreen.width / 2 ? left + 128 : left - 368;
  ScreenArguments arguments{{"id", id.text()}, {"pos", Value::Map{{"x", x}, {"y", isMaterial ? 540 : 630}}}};
  if (isMaterial) arguments.data.set("isPackage", false);
  if (owner && !isMaterial) arguments.data.set("gdata", owner->write());
  Node* scroll = Screens::openAbove(
      depth::kDetail, isMaterial ? "app.item.DetailMatInfo" : "app.item.DetailEquipInfo", arguments);
  if (!scroll) return;
  // Beside it only the next icon hears a touch: no price does, nor what else lies there.
  scroll->listenTouch({.began =
                           [scroll](const Touch& touch) {
                             const std::vector<Node*> asked = director().touched(touch.point);
                             const auto next = std::ranges::find(asked, scroll) + 1;
                             return next == asked.end() || !dynamic_cast<const SquareIcon*>(*next);
                           },
                       .anywhere = true});
}

}  // namespace game
