/*
 * Loads a panel, fades it in and unrolls its paper on entering, where the layout has the rod for
 * it. The back key and a tap beside the panel both close it softly, and onExit tells the opener.
 * Without a file only the back key and the exit callback are at work.
 */
#include "game/ui/pubbaselayer.h"

#include "engine/widget/widget.h"
#include "game/core/audio.h"
#include "game/ui/csbloader.h"
#include "game/ui/softly.h"
#include "game/ui/util/bind.h"
#include "game/ui/util/toasts.h"

namespace game {
using namespace engine;
namespace {
constexpr Vec2 kOverPlate{774, 682};  // a message there hides neither the panel's name nor a price
}

PubBaseLayer::PubBaseLayer(std::string_view file) {
  listenBack([this] { closeSoftly(*this); });
  if (file.empty()) return;
  layout = &addChild(CsbLoader::createNode(file));
  contentnode = &UIUtil::bindWidget(*layout, "contentnode");
  UIUtil::closeBeside(*this, *layout, [this] { closeSoftly(*this); });
  setOpacity(0);
  run(fadeIn(0.12));
}

void PubBaseLayer::onEnter() {
  if (!contentnode || !contentnode->child("pubstickR")) return;
  unroll();
  UIUtil::toastsAt(*this, kOverPlate);
}

void PubBaseLayer::onExit() {
  // Emptied before it is called, so it runs once even if it leads to another onExit.
  if (const auto callback = std::exchange(_exitCallback, nullptr)) callback();
}

void PubBaseLayer::unroll() {
  Node& wrap = UIUtil::bindWidget(*contentnode, "wrapnode");
  Node& rod = UIUtil::bindWidget(*contentnode, "pubstickR");
  auto& paper = UIUtil::bindWidget<LoadingBar>(*contentnode, "pubbg");
  // The rod starts 60 right of the left one, and the paper's percent follows from the rod's place,
  // so its edge stays at the rod. With left 100 and end 700 it starts at 160, where the paper
  // shows 10 percent.
  const float left = UIUtil::bindWidget(*contentnode, "pubstickL").x(), begin = left + 60, end = rod.x();
  wrap.setVisible(false);
  paper.setPercent(0);
  audio::playSound(AudioUtil::sound.at(30));
  rod.setX(begin);
  rod.run(sequence(ease(Ease::SineInOut, tween(0.4,
                                               [left, begin, end, &paper](Node& it, float t) {
                                                 it.setX(begin + (end - begin) * t);
                                                 paper.setPercent(100 * (it.x() - left) / (end - left));
                                               })),
                   call([&wrap] {
                     wrap.setOpacity(0);
                     wrap.setVisible(true);
                     wrap.run(fadeIn(0.25));
                   })));
}

}  // namespace game
