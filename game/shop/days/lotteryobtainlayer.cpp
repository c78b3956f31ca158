/*
 * Lays the prizes out over a dimmed background, each with a glow and a short burst, while the
 * icons fly out from the middle one after another. Touches close the page only after a short
 * delay.
 */
#include "game/shop/days/lotteryobtainlayer.h"

#include "engine/draw/sprite.h"
#include "game/ui/softly.h"
#include "game/ui/squareicon.h"
#include "game/ui/util/keys.h"

namespace game {
using namespace engine;
namespace {

constexpr size_t kRow = 5;
constexpr Vec2 kMiddle{640, 350};

// A single prize takes the middle; others fill rows of five, 180 apart. Index 0 stands at 280, 460
// and index 7 at 640, 260.
Vec2 placeOf(size_t index, size_t count) {
  if (count == 1) return kMiddle;
  return kMiddle + Vec2{180 * (float(index % kRow) - 2), index < kRow ? 110.f : -90.f};
}

}  // namespace

LotteryObtainLayer::LotteryObtainLayer(const Rewards& data) {
  dimBelow(*this, 130);
  // Two rows are all there is room for, so entries past the tenth are not drawn.
  for (size_t i = 0; i < data.size() && i < 2 * kRow; ++i) {
    const Vec2 at = placeOf(i, data.size());
    // Each prize starts 0.06 seconds after the one before, the tenth at 0.54.
    const double when = 0.06 * double(i);
    Sprite& glow = add<Sprite>("ui2/taskdlg/Box2Glow.png");
    glow.setPosition(at);
    glow.setScale(0);
    glow.run(sequence(delay(when),
                      ease(Ease::BackOut, scaleTo(0.3, data.size() == 1 ? 3.f
                                                       : i == 0         ? 2.2f
                                                                        : 1.5f)),
                      forever(sequence(fadeTo(0.7, 150), fadeTo(0.7, 255)))));
    Sprite& burst = add<Sprite>("ui/bells/burst.png");
    burst.setPosition(at);
    burst.setScale(0);
    burst.run(sequence(delay(when), scaleTo(0.08, 0.7f), fadeOut(0.2), removeSelf()));
    SquareIcon& icon = addChild(UIUtil::createIconItem(data[i].id, data[i].num));
    icon.setPosition(kMiddle);
    icon.setScale(0);
    icon.run(
        sequence(delay(when), ease(Ease::BackOut, together(scaleTo(0.3, 1.1f), engine::moveTo(0.3, at)))));
  }
  // Who still strikes the bells sees what they have brought before a touch takes it away.
  listenTouch({});
  // Until this layer is added, a touch does not close the page.
  after(0.8, [this] {
    auto catcher = Node::make<Layer>();
    catcher->listenTouch({.began = [this](const Touch&) { return closeSoftly(*this), true; }});
    addChild(std::move(catcher), 100);
  });
  UIUtil::onlyWayOn(*this, [this] { closeSoftly(*this); });
}

}  // namespace game
