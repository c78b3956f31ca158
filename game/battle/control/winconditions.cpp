/*
 * Shows a goal and two conditions below it, taken from a stage's row. init() builds them with the
 * conditions transparent; settle() then holds the goal in view, moves and shrinks the whole to the
 * corner, and fades the conditions in. mark() sets the flag of one condition and needs the rows
 * that init() made.
 */
#include "game/battle/control/winconditions.h"

#include <algorithm>

#include "game/core/tables/stages.h"
#include "game/ui/colors.h"
#include "game/ui/csbloader.h"
#include "game/ui/util/bind.h"

namespace game {
using namespace engine;
namespace {

constexpr float kSize = 48, kSmall = 0.6f, kStrokeMargin = 220;
constexpr float kBelow[] = {70, 128};
constexpr float kFarthest = 145;  // to the left of the middle: beyond it messages come up

}  // namespace

void WinConditions::init() {
  stroke_ = &add<Sprite>("#start-goal.png");
  goal_ = &add<Label>("", kSize);
  goal_->setColor(kCream);
  goal_->setOutline(3, kInk);
  setGoal(row_ ? row_->v_desc1 : "");
  for (int i = 0; i < 2; ++i) {
    const std::string text = !row_ ? "" : i == 0 ? row_->v_desc2 : row_->v_desc3;
    Node& row = addChild(CsbLoader::createNode("ui2/SubConditionNode.csb"));
    // Half the goal's width to the left, but no more than 145: a goal 200 wide gives -100, one 400
    // wide gives -145.
    row.setPosition(-std::min(goal_->width() / 2, kFarthest), -kBelow[i]);
    UIUtil::setText(row, "content", text);
    UIUtil::bindWidget(row, "flag_icon").setVisible(false);
    row.setVisible(!text.empty());
    row.setOpacity(0);
    conditions_[i] = &row;
  }
}

void WinConditions::setGoal(std::string_view text) {
  if (goal_->text() == text) return;
  goal_->setText(text);
  // Room for the words and 220 more: words 280 wide on a stroke of 250 give a scale of 2. The max
  // keeps a width of zero out of the division.
  stroke_->setScaleX((goal_->width() + kStrokeMargin) / std::max(stroke_->width(), 1.f));
}

void WinConditions::settle(std::function<Vec2()> corner, std::function<void()> settled) {
  setOpacity(0);
  // The corner is asked for when the move starts, two seconds on, and not when settle() is called.
  run(sequence(fadeIn(1), delay(1), call([this, corner, settled] {
                 run(sequence(together(engine::moveTo(0.3, corner()), scaleTo(0.3, kSmall)),
                              call([this, settled] {
                                settled_ = true;
                                conditions_[0]->run(fadeIn(0.5));
                                conditions_[1]->run(fadeIn(0.7));
                                if (settled) settled();
                              })));
               })));
}

void WinConditions::mark(int which, bool holds) {
  const size_t row = which == 1 ? 0 : 1;
  // An unset mark equals neither answer, so the first call shows the flag even for false.
  if (std::exchange(marks_[row], holds) == holds) return;  // asked in every frame
  Image& flag = UIUtil::bindWidget<Image>(*conditions_[row], "flag_icon");
  flag.setPicture(holds ? "ui2/public/gou.png" : "ui2/public/cha.png");
  flag.setVisible(true);
}

}  // namespace game
