/*
 * Takes a picture of the running fight to put behind a page, and shows the fallen heroine with her
 * row of lamps. Every lamp has its flame from the start, only unseen, so lighting and putting out
 * are mere fades. The views keep plain pointers to nodes that the layout owns, so they must not be
 * used once it is gone.
 */
#include "game/battle/stage/still.h"

#include "engine/draw/sprite.h"
#include "game/battle/stage/basescene.h"
#include "game/core/nodeeffects.h"
#include "game/ui/rolefigure.h"
#include "game/ui/util/bind.h"

namespace game {
using namespace engine;
namespace {

constexpr int kBehind = -1, kLamps = 7, kMiddle = kLamps / 2;
constexpr float kGap = 116, kRise = 13;  // the outer ones stand farther back
constexpr Vec2 kLampMiddle{0, 57};       // of the picture, from its foot
constexpr double kFall = 0.55;           // seconds until she kneels

// Null when no battle runs or no picture could be made; the blurred version then shows its shade
// alone.
Node* addPicture(Node& parent) {
  BaseScene* scene = BaseScene::running();
  auto picture = scene ? Util::getBlurSpriteByNodes({scene->mainLayer()}) : nullptr;
  return picture ? &parent.addChild(std::move(picture), kBehind) : nullptr;
}

}  // namespace

void addBlurredFight(Node& parent, double shade) {
  addPicture(parent);
  parent.addChild(Node::make<ColorLayer>(Color{28, 22, 16, 255}, 0), kBehind).run(fadeTo(0.4, shade));
}

void addGreyFight(Node& parent) {
  parent.addChild(Node::make<ColorLayer>(Color{0, 0, 0, 255}), kBehind);  // an ultimate has no scenery
  Util::graySprite(addPicture(parent));
}

FallenView::FallenView(Node& layout, bool burns, bool falls)
    : lamps_(UIUtil::bindWidget(layout, "lamps"), burns) {
  RoleFigure& she = UIUtil::showRole(UIUtil::bindWidget(layout, "role_node"), {}, false, false, 2.05f);
  she.playAnimation("death_origin", false);
  // Both ways end in the same pose, 0.55 seconds into the animation: either it plays until then,
  // or it is moved there at once. The body is then frozen by a time scale of 0.
  if (!falls) she.body().advance(kFall);
  she.after(falls ? kFall : 0, [&she] { she.body().setTimeScale(0); });
}

Lamps::Lamps(Node& row, bool burns) {
  for (int i = 0; i < kLamps; ++i) {
    // Counts from the middle lamp, i = 3. The first one is 3 away and stands at x -348, y 39; the
    // middle one at 0, 0.
    const int away = std::abs(i - kMiddle);
    Node& lamp = row.add<Node>();
    lamp.setPosition(float(i - kMiddle) * kGap, kRise * float(away));
    lamp.add<Sprite>("ui/stage/life-lamp-out.png").setPosition(kLampMiddle);
    Sprite& flame = lamp.add<Sprite>("ui/stage/life-lamp.png");
    flame.setPosition(kLampMiddle);
    flame.setOpacity(burns && away == 0 ? 255 : 0);
    if (burns && away == 0)
      flame.run(forever(sequence(fadeTo(0.3, 210), fadeTo(0.2, 255), fadeTo(0.5, 230))));
    flames_.push_back(&flame);
  }
}

void Lamps::light(double wait) {
  // The lamps follow at 0.05 seconds, so the seventh starts 0.3 after the first.
  for (size_t i = 0; i < flames_.size(); ++i)
    flames_[i]->run(sequence(delay(wait + 0.05 * double(i)), fadeIn(0.15)));
}

void Lamps::putOut() {
  for (Node* flame : flames_) {
    // The middle flame may flicker forever, which would bring it back during the fade.
    flame->stopActions();
    flame->run(fadeOut(0.3));
  }
}

}  // namespace game
