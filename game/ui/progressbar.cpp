/*
 * Drives two bars from one percent: the front one gets there in 0.2 seconds, the other in 0.4.
 * Pictures and direction come from Settings and can be changed later by setUI.
 */
#include "game/ui/progressbar.h"

#include <utility>

#include "game/ui/csbloader.h"
#include "game/ui/util/bind.h"
#include "game/ui/util/motion.h"

namespace game {
using namespace engine;

ProgressBar::ProgressBar(const Settings& settings) {
  setAnchor(0.5f, 0.5f);
  layout_ = &addChild(CsbLoader::createNode("ui/main/progressBar.csb"));
  bg_ = &UIUtil::bindWidget<Sprite>(*layout_, "bg");
  progress_ = &UIUtil::bindWidget<LoadingBar>(*layout_, "progress");
  subProgress_ = &UIUtil::bindWidget<LoadingBar>(*layout_, "subProgress");
  setUI(settings);
}

void ProgressBar::setUI(const Settings& settings) {
  settings_ = settings;
  layout_->setRotation(settings.dir == 0 ? -270 : 0);
  for (LoadingBar* bar : {progress_, subProgress_}) bar->setFromRight(settings.reverse);
  if (!settings.progress.empty()) progress_->setPicture(settings.progress);
  // Without a picture of its own the slower bar takes the front one's; with neither, it keeps the
  // layout's.
  const std::string& sub = settings.subProgress.empty() ? settings.progress : settings.subProgress;
  if (!sub.empty()) subProgress_->setPicture(sub);
  bg_->setVisible(!settings.bg.empty());
  if (!settings.bg.empty()) static_cast<Sprite*>(bg_)->setPicture(settings.bg);
}

void ProgressBar::setpercent(double percent) {
  // The slower bar ends half a point further on: 40 sends it to 40.5.
  UIUtil::progressTo(subProgress_, 0.4, percent + 0.5);
  UIUtil::progressTo(progress_, 0.2, percent);
}

Size ProgressBar::getContentSize() const {
  Size size = progress_->size();
  if (settings_.dir != 0) std::swap(size.width, size.height);
  return size;
}

// Follows the bar as it stands now, not the percent last asked for. At 30 percent the point lies
// at 0.3 of the width, or at 0.7 when reversed.
Vec2 ProgressBar::getPercentPos() const {
  const Size size = progress_->size();
  const float share = float(progress_->percent()) / 100;
  return progress_->toWorld({size.width * (settings_.reverse ? 1 - share : share), size.height / 2});
}

}  // namespace game
