/*
 * Shows how much gas has been gathered and lets the button be pressed when it is full. The
 * constructor builds the icon and the ring once, for the weapon held at that moment; from then on
 * setGas() alone changes the look.
 */
#include "game/battle/control/aoyibutton.h"

#include "game/core/schools.h"
#include "game/core/switches.h"
#include "game/player/looks.h"
#include "game/player/weapons.h"

namespace game {
using namespace engine;
namespace {

constexpr float kIcon = 0.7f, kRing = 1.16f, kRestSize = 0.9f, kSmall = 0.5f;

}  // namespace

std::string ultimateOf(const ItemId& weapon) { return schoolOf(GameDataMgr::roleKind(weapon)).ultimate; }

AoyiButton::AoyiButton()
    : ControlButton({.background = "ui/main/zur-gqxz-duoyongdi.png",
                     .normal = "icons/skill/" + ultimateOf(GameDataMgr::getCurWeapons()) + ".png"}),
      size_(switches().isPC ? kSmall : kRestSize) {
  const Vec2 middle{width() / 2, height() / 2};
  buttonSprite->setScale(kIcon);
  Sprite& ring = add<Sprite>("ui/main/zur-gqxz-duoyongdi01.png");
  prog = &add<ProgressSprite>("ui/main/zur-gqxz-duoyongdi02.png");
  // The cast gives both entries one type, which the braced list needs.
  for (Sprite* sprite : {&ring, static_cast<Sprite*>(prog)}) {
    sprite->setPosition(middle);
    sprite->setRotation(180);
    sprite->setScale(kRing);
    sprite->setZ(-1);
  }
  setGas(0);
}

// Safe to repeat with the same value: the flames are made on reaching the full gas, kept while it
// stays full and removed below it. A full ring can still be disabled through usable.
void AoyiButton::setGas(double gas, bool usable) {
  const bool full = gas >= MAX_LIFEGAS;
  prog->setProgress(float(gas / MAX_LIFEGAS * 100));
  setEnabled(full && usable);
  setGray(!full);
  setScale(switches().isPC ? kSmall : full ? 1 : size_);
  // Once the flames are gone the weak pointer is empty, so the next full ring lights new ones.
  if (!full && aoyiLight) aoyiLight->removeFromParent();
  if (!full || aoyiLight) return;
  Sprite& flames = add<Sprite>("#gas-full.png");
  flames.setPosition(width() / 2, height() / 2);
  flames.setZ(-2);
  flames.run(forever(sequence(scaleTo(0.3, 1.06f), scaleTo(0.3, 0.98f))));
  Sprite& sparks = flames.add<Sprite>("#qtePower01.png");
  sparks.setPosition(flames.width() / 2, flames.height() / 2);
  sparks.setScale(0.7f);
  sparks.run(forever(animate(Frames::numbered("qtePower%02d.png", 1, 10, 1.0 / 12))));
  aoyiLight = flames;
}

}  // namespace game
