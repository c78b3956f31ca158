/*
 * A portal that opens, waits for the player's role and takes her to a dream once. init() prepares
 * the hidden picture of the open portal, and the appearing animation shows it when it ends. A
 * separate timer arms the portal; from then on update() compares positions until onTrigger() calls
 * the field and closes it.
 */
#include "game/battle/world/portal.h"

#include <cmath>

#include "engine/draw/sprite.h"
#include "game/battle/world/field.h"
#include "game/battle/world/oneshot.h"
#include "game/core/nodeeffects.h"

namespace game {
using namespace engine;
namespace {

// Half extents, used both for the body and for the test in update(): 59 aside and 23 in depth
// triggers, 60 aside does not.
constexpr float hw = 60, hh = 24;  // how near is near enough

}  // namespace

Portal::Portal(Vec2 pos, int type) : type(type) {
  mTag = TAG_PORTAL;
  qteHide = true;
  groundPos = pos.y;
  setPosition(pos);
}

void Portal::init() {
  CollisionBaseEx::init();
  SetUpdateMode(UPDATE_MODE_NODE_TO_BODY);
  Sprite& open = play(*this, {}, 20,
                      {.frames = "TransmissionExport_%03d.png",
                       .count = 45,
                       .anchor = {0.5f, 0.165f},
                       .scale = {2, 2},
                       .loop = true,
                       .sheet = "animateframes/Transmission"});
  // Made now so that its sheet can load meanwhile, but kept out of sight until the appearing is
  // over.
  open.setVisible(false);
  mShadow = open;
  // The appearing takes 9 frames of 0.06 seconds, about 0.54, once its sheet is there. The timer
  // does not wait for that sheet.
  doNextFrame([this] { isCanTrigge = true; }, 0.8);
  appearAni();
}

void Portal::appearAni() {
  play(*this, {}, 30,
       {.frames = "TransmissionAppearExport_%03d.png",
        .count = 9,
        .anchor = {0.5f, 0.185f},
        .scale = {2, 2},
        .sheet = "animateframes/TransmissionAppearUp"},
       [this] {
         if (mShadow) mShadow->setVisible(true);
       });
}

BodyRef Portal::onCreateBody() { return floatingBox({}, {hw, hh}, kind::trigger, position()); }

void Portal::update(double seconds) {
  CollisionBaseEx::update(seconds);
  const Actor* role = field().role.get();
  // A busy role does not use the portal up: if she still stands here when she is free again, it
  // triggers then.
  if (!isCanTrigge || !role || role->isDead() || role->isBusy()) return;
  if (std::abs(role->getGroundPos() - y()) < hh && std::abs(role->getPosition().x - x()) < hw) onTrigger();
}

void Portal::onTrigger() {
  field().jumpToDream(type);
  close();
}

void Portal::close() {
  // Must be cleared at once, because update() goes on during the 0.2 seconds before removal and
  // would trigger again.
  isCanTrigge = false;
  Util::setColorCascade(*this, {100, 100, 100});
  // The field may stand still by now.
  Util::doNextFrame(guarded(*this, [this] { removeFromParent(); }), 0.2);
}

}  // namespace game
