/*
 * Plays each change of life out over the following updates, on ten bars of equal worth. changeHp()
 * sets hp and a goal as a share of one bar, and update() moves the top bar there and lets the
 * trail follow. A goal below zero runs on into the next bar: checkEmpty() refills the emptied one
 * and raises hp and goal by a whole bar.
 */
#include "game/ui/bossbloodbar.h"

#include <algorithm>
#include <cmath>
#include <string>

namespace game {
using namespace engine;
namespace {

constexpr int kColors = 10;
constexpr double kSlow = 0.1, kQuick = 1, kNearly = 0.01;
constexpr float kRim = 6;  // of the frame

// 0 is the frame, 1 the trail, then come the colours.
std::string picture(int number) { return "ui/main/zur-xuetiao-boss-" + std::to_string(number) + ".png"; }
// Colour 0 counts as 10, since (0 + 9) % 10 + 2 gives picture 11 as well; so colour 1 has one
// beneath it.
std::string colored(int color) { return picture((color + kColors - 1) % kColors + 2); }

}  // namespace

BossBloodBar::BossBloodBar(double total, int dir) : hpMax(std::max(total, 0.0) / kColors), hp(hpMax) {
  Sprite& frame = add<Sprite>(picture(0));
  next_ = &add<LoadingBar>();
  trail_ = &add<LoadingBar>(picture(1));
  bar_ = &add<LoadingBar>();
  showColors();
  setSize(bar_->size());
  setAnchor(0.5f, 0.5f);
  frame.setSize({width() + 2 * kRim, height() + 2 * kRim});
  frame.setFlip(dir == 1, false);
  frame.setPosition(width() / 2, height() / 2);
  for (LoadingBar* bar : {next_, trail_, bar_}) {
    bar->setFromRight(dir == 1);
    bar->setPosition(width() / 2, height() / 2);
  }
  trail_->setVisible(false);
  setUpdates(true);
}

void BossBloodBar::showColors() {
  next_->setPicture(colored(colorIndex - 1));
  bar_->setPicture(colored(colorIndex));
}

void BossBloodBar::changeHp(double change) {
  hp += change;
  targetBloodValue = hpMax > 0 ? hp / hpMax : 0;
  isMove = true;
  // With 100 to a bar, a blow of 30 on a full one is quick, with the goal 0.7. One of 250 has the
  // goal -1.5, which is 2.5 bars away, and slides a tenth of the remaining way at each update.
  const bool quick = change < 0 && std::abs(targetBloodValue - percent() / 100) <= 1;
  speed = quick ? kQuick : kSlow;
  trail_->setVisible(quick);
  if (!quick) return;
  trail_->setPercent(percent());
  targetValue = targetBloodValue;
}

void BossBloodBar::setNormal(bool on) {
  isEndless_ = !on;
  if (!on) return;
  // A full bar of 100 becomes 0 here; the refill that remainBarNum grants and the nine of the
  // later colours then make up the total of 1000.
  hp = hpMax > 0 ? std::fmod(std::abs(hp), hpMax) : 0;
  remainBarNum = 1;
  isMove = false;
  // Blows that did not count may have emptied some.
  count = colorIndex = kColors;
  showColors();
  next_->setVisible(true);
  bar_->setVisible(true);
  setUpdates(true);
}

void BossBloodBar::update(double) {
  if (isMove) moveBar();
  if (speed == kQuick) moveTrail();
}

void BossBloodBar::moveBar() {
  bar_->setPercent(percent() * (1 - speed) + targetBloodValue * 100 * speed);
  if (std::abs(percent() / 100 - targetBloodValue) <= kNearly) {
    bar_->setPercent(targetBloodValue * 100);
    isMove = false;
  }
  next_->setVisible(count > 1);
  if (std::floor(percent()) >= std::floor(targetBloodValue * 100)) checkEmpty();
}

void BossBloodBar::moveTrail() {
  trail_->setPercent(trail_->percent() * 0.9 + targetValue * 100 * 0.1);
  if (trail_->percent() > kNearly) return;
  trail_->setPercent(100);
  // changeHp() gave the trail its own copy of the goal, so it passes from bar to bar by itself.
  targetValue += 1;
}

void BossBloodBar::checkEmpty() {
  if (percent() > kNearly) return;
  const bool nextColor = --remainBarNum < 0;
  if (nextColor && !isEndless_) --count;
  if (count <= 0) {
    trail_->setVisible(false);
    bar_->setVisible(false);
    setUpdates(false);
    return;
  }
  bar_->setPercent(100);
  targetBloodValue += 1;
  hp += hpMax;
  if (!nextColor) return;
  colorIndex = colorIndex > 1 ? colorIndex - 1 : kColors;
  showColors();
}

}  // namespace game
