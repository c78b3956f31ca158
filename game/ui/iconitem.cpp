/*
 * Loads a node tree from a csb file, keeps pointers to its widgets and fills them with an item's
 * picture and name. setItem looks among the currencies first, then among the bag's items, and
 * keeps the bare name, from which setNum later builds a new title. The scale is shared: setIcon
 * fits new pictures by it, and scaleChildren changes it.
 */
#include "game/ui/iconitem.h"

#include <algorithm>

#include "game/ui/csbloader.h"
#include "game/ui/util/bind.h"
#include "game/ui/util/items.h"
#include "game/ui/util/placing.h"

namespace game {
using namespace engine;
namespace {

constexpr int kTurn = 1;
std::string withCount(const std::string& name, int64_t num) {
  return num > 1 ? name + "x" + std::to_string(num) : name;
}

}  // namespace

IconItem::IconItem(const ItemId& id, int64_t num) {
  Node& root = addChild(CsbLoader::createNode("ui2/WeaponItem.csb"));
  for (auto [image, widget] :
       {std::pair{&fg, "fg"}, {&bg, "bg"}, {&icon, "icon"}, {&name_bg, "name_bg"}, {&equip, "equip"}})
    *image = &UIUtil::bindWidget<Image>(root, widget);
  title_ = &UIUtil::bindWidget<Text>(root, "name");
  setItem(id, num);
}

void IconItem::setItem(const ItemId& id, int64_t num) {
  const UIUtil::CurrencyIcon currency = UIUtil::getCurrencyIconInfo(id);
  const std::string path = currency.name.empty() ? UIUtil::getPackageItemIconById(id) : currency.path;
  const std::string called = currency.name.empty() ? UIUtil::getNameById(id) : currency.name;
  // An unknown item leaves the earlier picture, name and label as they were.
  if (id.empty() || called.empty()) return;
  setIcon(path);
  bareName_ = called;
  label_ = withCount(bareName_, num);
  setTitle(label_);
}

// Changes the plate alone: getLabel still gives the text made by the last setItem.
void IconItem::setNum(int64_t num) { setTitle(withCount(bareName_, num)); }

void IconItem::setIcon(std::string_view path) {
  constexpr float kInside = 74;  // of the ring
  icon->setPicture(path);
  UIUtil::fitInto(*icon, scale_ * kInside);
}

void IconItem::setTitle(std::string_view text) {
  title_->setText(text);
  // The plate grows with its text but never gets narrower than 96: a text 50 wide gives 96, one
  // 100 wide gives 132.
  name_bg->setSize({std::max(96.f, title_->width() + 32), name_bg->height()});
}

void IconItem::setSelected(bool status) {
  const std::string colour = status ? "hong" : "hei";
  fg->setPicture("ui/main/zur-anniu-" + colour + "-1.png");
  bg->setPicture("ui/main/zur-anniu-" + colour + "-2.png");
  // A stopped turn leaves the ring at whatever angle it had reached, so the angle is set anew.
  // selectAnim relies on this too, so that turns don't add up.
  fg->stopActions(kTurn);
  fg->setRotation(status ? -90 : 0);
}

void IconItem::selectAnim(bool ok) {
  setSelected(ok);
  if (ok) fg->run(forever(rotateBy(5, 360)), kTurn);
}

void IconItem::scaleChildren(float scale) {
  // The icon's scale already holds its fit into the ring, so it changes by the ratio: 0.8 at scale
  // 1 becomes 0.4 at 0.5, and 0.8 again at 1. A scale of 0 would spoil the next division.
  icon->setScale(icon->scaleX() * scale / scale_);
  scale_ = scale;
  for (Node* part : {bg, equip, fg}) part->setScale(scale);
  for (Node* part : {(Node*)name_bg, (Node*)title_}) part->setY(-55 * scale);  // stays readable
}

}  // namespace game
