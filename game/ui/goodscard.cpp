/*
 * Draws a card from parts that are made on first use and changed in place later, except the
 * ribbon, which is built anew each time. The parts take their places from the card's size when
 * they are made. Their z order puts the picture above the frame and the ribbon above both.
 */
#include "game/ui/goodscard.h"

#include "game/core/nodeeffects.h"
#include "game/ui/colors.h"
#include "game/ui/util/placing.h"

namespace game {
using namespace engine;

GoodsCard::GoodsCard(Size size) {
  Widget::setSize(size);
  setAnchor(0.5f, 0.5f);
  frame_ = &add<Sprite>("ui/stall/goods.png");
  frame_->setSize(size);
  frame_->setPosition(size.width / 2, size.height / 2);
}

void GoodsCard::setLit(bool on) { frame_->setPicture(on ? "ui/stall/goods-on.png" : "ui/stall/goods.png"); }

void GoodsCard::setTitle(std::string_view text, float fontSize) {
  if (!title_) {
    title_ = &add<Label>();
    title_->setColor(kInk);
    // Placed once, by the font size of the first call: on a card 206 high, size 24 gives 206 - 18
    // - 12 = 176.
    title_->setPosition(width() / 2, height() - 18 - fontSize / 2);
  }
  title_->setFontSize(fontSize);
  title_->setText(text);
  // Comes last because the width depends on the size and the text just set.
  UIUtil::narrow(*title_, width() - 34);
}

void GoodsCard::setPicture(std::string_view file, float widest) {
  if (!picture_) {
    picture_ = &add<Sprite>();
    picture_->setZ(1);
    // Midway between the board's upper edge and 36 below the card's: (206 - 36 + 63) / 2 = 116.5.
    picture_->setPosition(width() / 2, (height() - 36 + kBoard) / 2);
  }
  picture_->setPicture(file);
  UIUtil::fitInto(*picture_, widest);
}

void GoodsCard::setRibbon(std::string_view what, std::string_view much) {
  if (ribbon_) ribbon_->removeFromParent();
  ribbon_ = nullptr;
  if (what.empty()) return;
  Sprite& ribbon = add<Sprite>("ui/stall/gift.png");
  ribbon.setPosition(width() - 36, height() - 36);
  ribbon.setScale(0.9f);  // beside six digits
  ribbon.setZ(2);
  const auto write = [&](std::string_view text, float y, float size, Color color) {
    UIUtil::narrow(UIUtil::write(ribbon, text, {ribbon.width() / 2, y}, size, color), 70);
  };
  write(what, 61, 20, kCream);
  write(much, 38, 21, kGold);
  ribbon_ = &ribbon;
}

// Asking for the tag creates it, so a card without a price must not be asked.
PriceTag& GoodsCard::tag() {
  if (!tag_) {
    tag_ = &add<PriceTag>();
    tag_->setName("price");
    tag_->setPosition(width() / 2, 34);
  }
  return *tag_;
}

}  // namespace game
