/*
 * Fills a layout loaded from a file with a boss's picture, name and life bar. init() has to run
 * before the setters, which look up their widgets below root_.
 */
#include "game/battle/control/bossinfo.h"

#include <cstdio>

#include "game/ui/bossbloodbar.h"
#include "game/ui/csbloader.h"
#include "game/ui/util/bind.h"

namespace game {
using namespace engine;

BossInfo::BossInfo(const Enemy& data, double life) : data_(data), life_(life) {}

void BossInfo::init() {
  root_ = &addChild(CsbLoader::createNode("ui2/bossInfo.csb"));
  setIcon(data_.model.text(), data_.lv);
  setName(data_.name);
  setLife(life_);
}

void BossInfo::setIcon(std::string_view model, int level) {
  std::string file(model);
  if (model == "12036") {  // wears other armour at each level
    char digits[8];
    // Two digits, so level 7 gives "1203607"; the remainder keeps level 100 and above from adding
    // a third.
    std::snprintf(digits, sizeof digits, "%02d", level % 100);
    file += digits;
  }
  Image& icon = UIUtil::bindWidget<Image>(*root_, "icon");
  // Without a battle icon the general one is taken, by the bare model without level digits.
  if (!icon.setPicture("icons/icons_battle/" + file + ".png"))
    icon.setPicture("icons/" + std::string(model) + ".png");
}

void BossInfo::setName(std::string_view name) { UIUtil::setText(*root_, "name", name); }

void BossInfo::setLife(double most) {
  // A bar is made for a fixed life, so a new life needs a new bar.
  if (bar_) bar_->removeFromParent();
  bar_ = &UIUtil::bindWidget(*root_, "bar").add<BossBloodBar>(most, 1);
}

void BossInfo::updateHp(double change) { bar_->changeHp(change); }
void BossInfo::setNormal(bool on) { bar_->setNormal(on); }

}  // namespace game
