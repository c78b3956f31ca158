/*
 * Shows the life of one person as two bars over each other, with head and name from his row of the
 * enemy table. Changes arrive as differences, and the item keeps the running total itself.
 */
#include "game/battle/control/hpitem.h"

#include "game/battle/control/roleinfo.h"
#include "game/battle/fighter/enemy.h"
#include "game/ui/csbloader.h"
#include "game/ui/util/bind.h"
#include "game/ui/util/placing.h"

namespace game {
using namespace engine;
namespace {

constexpr float kLength = 200, kHeight = 12, kNameWidth = 200;

}  // namespace

void HpItem::init() {
  Node& root = addChild(CsbLoader::createNode("ui2/hpitem.csb"));
  const auto bar = [&](const char* place, const char* picture) {
    auto& made = UIUtil::bindWidget(root, place).add<ProgressSprite>(picture, ProgressSprite::Way::FromLeft);
    made.setSize({kLength, kHeight});
    made.setProgress(100);
    return &made;
  };
  bar_white = bar("bar_white", "ui/main/zur-xuetiao-boss-1.png");
  bar_red = bar("bar_red", "ui/main/zur-xuetiao-boss-2.png");
  icon_ = &UIUtil::bindWidget<Sprite>(root, "icon");
  // Without a row the most stays 0; updateHp() then shows an empty bar instead of dividing by
  // zero.
  if (const Enemy* row = RoleBuilder::enemyData(enemy_)) {
    most_ = life_ = row->hp;
    icon_->setPicture("icons/" + row->model.text() + ".png");
    Text& name = UIUtil::bindWidget<Text>(root, "name");
    name.setText(row->name);
    UIUtil::narrow(name, kNameWidth);
  }
}

void HpItem::updateHp(double change) {
  life_ += change;
  // With 200 at most, a change of -50 leaves 150 and a share of 75.
  const float share = float(most_ > 0 ? life_ / most_ * 100 : 0);
  bar_red->setProgress(share);
  // The red bar jumps and the white one follows after 0.1 seconds. Stopping its old run first lets
  // quick blows continue from where it stands.
  bar_white->stopActions();
  bar_white->run(sequence(delay(0.1), progress(0.1, bar_white->percent(), bar_red->percent())));
  // A flinch cut short could leave its tint behind, so the colour is reset before the next one.
  icon_->stopActions();
  icon_->setColor({});
  if (change < 0) flinch(*icon_);
}

}  // namespace game
