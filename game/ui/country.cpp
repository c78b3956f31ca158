/*
 * Shows a picture from a layout that can be tapped and selected: icon_ takes the touches and hands
 * main to onClicked, while wave_ swells and fades for as long as it is selected.
 */
#include "game/ui/country.h"

#include "game/ui/csbloader.h"
#include "game/ui/util/bind.h"

namespace game {
using namespace engine;

Country::Country(int main, std::string_view icon) : main(main) {
  Node& layout = addChild(CsbLoader::createNode("ui/main/stage.csb"));
  icon_ = &UIUtil::bindWidget<Image>(layout, "icon");
  wave_ = &UIUtil::bindWidget<Sprite>(layout, "wave");
  wave_->setVisible(false);
  if (!icon.empty()) seticon(icon);
  icon_->onTouch([this](Widget&, Phase phase, const Touch&) {
    if (phase == Phase::Began) icon_->setScale(1.1f);
    if (phase == Phase::Ended || phase == Phase::Cancelled) icon_->setScale(1);
    // Works on a copy, so the callback may set another one. A cancelled touch restores the size
    // but doesn't click.
    if (const auto f = onClicked; f && phase == Phase::Ended) f(this->main);
  });
}

void Country::seticon(std::string_view picture) { icon_->setPicture("ui/main/" + std::string(picture)); }

void Country::setTouchEnabled(bool on) { icon_->setTouchable(on); }

void Country::setSelected(bool on) {
  // Without this a repeated call would start the wave again from the beginning.
  if (on == selected_) return;
  selected_ = on;
  stopActions();
  run(scaleTo(0.5, on ? 1.2f : 1));
  wave_->stopActions();
  // Stopping may leave the wave half grown and half faded, so both are put back before it starts
  // anew.
  wave_->setScale(1);
  wave_->setOpacity(255);
  wave_->setVisible(on);
  if (on)
    wave_->run(forever(sequence(together(scaleTo(2, 1.5f), fadeOut(2)), together(scaleTo(0, 1), fadeIn(0)))));
}

}  // namespace game
