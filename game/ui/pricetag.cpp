/*
 * Shows either a price or a text on a plate. Each is made at its first use, and setting one puts
 * the other out of sight. Both hang on face_, so that showPressed can move them together.
 */
#include "game/ui/pricetag.h"

#include "game/ui/colors.h"
#include "game/ui/util/placing.h"

namespace game {
using namespace engine;

PriceTag::PriceTag(Size size) {
  Widget::setSize(size);
  setAnchor(0.5f, 0.5f);
  plate_ = &add<Sprite>("ui/stall/price.png");
  plate_->setSize(size);
  plate_->setPosition(size.width / 2, size.height / 2);
  face_ = &add<Node>();
  face_->setPosition(size.width / 2 + 7, size.height / 2 + 2);
}

void PriceTag::setPrice(const Reward& price) {
  if (!price_) price_ = &face_->add<PriceRow>(Reward{}, 26.f);
  if (text_) text_->setText("");
  price_->setVisible(true);
  price_->setPrice(price);
  // Leaves 40 of the width free: on the default tag of 144 the price gets 104.
  UIUtil::narrow(*price_, width() - 40);
}

void PriceTag::setText(std::string_view text) {
  if (price_) price_->setVisible(false);
  if (!text_) {
    text_ = &face_->add<Label>("", 26);
    text_->setColor(kInk);
  }
  text_->setText(text);
  UIUtil::narrow(*text_, width() - 40);
}

void PriceTag::setEnabled(bool on) {
  Widget::setEnabled(on);
  setOpacity(on ? 255 : 130);
}

void PriceTag::setLit(bool on) {
  isLit_ = on;
  showPressed(false);
}

// Pressed goes before lit, for the plate and the ink alike. The face sinks by 3, from 2 above the
// middle to 1 below it.
void PriceTag::showPressed(bool pressed) {
  plate_->setPicture(pressed  ? "ui/stall/price-down.png"
                     : isLit_ ? "ui/stall/price-on.png"
                              : "ui/stall/price.png");
  if (price_) price_->setInk(isLit_ && !pressed ? kCream : kInk);
  face_->setY(height() / 2 + (pressed ? -1 : 2));
}

}  // namespace game
