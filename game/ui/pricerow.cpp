/*
 * Lays out a price as icon and number and colours the number by what the player holds. setPrice
 * does the layout and ends in refresh, which also runs for a new ink and on "UPDATE_CURRENCY".
 */
#include "game/ui/pricerow.h"

#include "game/core/notification.h"
#include "game/player/bag.h"
#include "game/player/store.h"
#include "game/ui/colors.h"
#include "game/ui/util/items.h"

namespace game {
using namespace engine;
namespace {

constexpr float kGap = 8;

// Ids that the bag knows are counted there, all others in the player's record.
int64_t held(const ItemId& id) {
  return PackageDataManager::isValidId(id) ? PackageDataManager::getItemNum(id) : GameDataMgr::getItem(id);
}

}  // namespace

PriceRow::PriceRow(const Reward& price, float fontSize) : ink_(kInk) {
  setAnchor(0.5f, 0.5f);
  icon_ = &add<Sprite>();
  icon_->setName("icon");
  number_ = &add<Label>("", fontSize);
  number_->setName("num");
  number_->setAnchor(0, 0.5f);
  gameAddListener("UPDATE_CURRENCY", *this, [this](const Value&) { refresh(); });
  setPrice(price);
}

void PriceRow::setPrice(const Reward& price) {
  price_ = price;
  setVisible(!price.id.empty());
  if (price.id.empty()) return;
  icon_->setPicture(UIUtil::getItemResPath(price.id));
  number_->setText(std::to_string(price.num));
  const float high = number_->height() * 1.15f;
  // A number 40 high makes a row of 46, and a picture 92 high is halved to fit; one without height
  // would divide by zero.
  if (icon_->height() > 0) icon_->setScale(high / icon_->height());
  const float wide = icon_->width() * icon_->scaleX();
  setSize({wide + kGap + number_->width(), high});
  icon_->setPosition(wide / 2, high / 2);
  number_->setPosition(wide + kGap, high / 2);
  refresh();
}

void PriceRow::setInk(Color ink) {
  ink_ = ink;
  refresh();
}

void PriceRow::refresh() {
  const Color lacking = ink_ == kInk ? kVermilion : Color::hex(0xffab96);  // on dark ground and on red
  // Holding exactly the price is enough and keeps the normal ink.
  number_->setColor(held(price_.id) < price_.num ? lacking : ink_);
}

}  // namespace game
