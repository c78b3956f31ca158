/*
 * Lets the player's role pick up souls, treasure boxes and grass. Each has a sensor whose contacts
 * are filtered down to her before touched() is called, and there the take flag makes sure that it
 * pays once. A box pays at the touch, and its star is mere show. A soul and grass pay through her
 * Finder on arrival, so nothing is given if she is gone by then.
 */
#include "game/battle/world/find.h"

#include <cmath>
#include <numbers>

#include "engine/base/random.h"
#include "engine/scene/director.h"
#include "game/battle/world/field.h"
#include "game/battle/world/lights.h"
#include "game/battle/world/oneshot.h"
#include "game/core/audio.h"
#include "game/core/notification.h"
#include "game/player/session.h"
#include "game/player/transaction.h"
#include "game/ui/iconitem.h"
#include "game/ui/util/motion.h"
#include "game/ui/util/toasts.h"

namespace game {
using namespace engine;

Find::Find(Vec2 pos, Size sensor) : sensor_(sensor) {
  setPosition(pos);
  // The depth line is taken from the starting place and doesn't follow later moves, such as a
  // soul's circling.
  setGroundPos(pos.y);
}

BodyRef Find::onCreateBody() {
  // The box wants half sizes: a sensor 40 wide reaches 20 to each side.
  return floatingBox({}, {sensor_.width / 2, sensor_.height / 2}, kind::trigger, position());
}

void Find::onContactBegin(Contact&, CollisionBaseEx* other) {
  Actor* role = field().role.get();
  // The role is looked up at each contact, since the field holds her weakly and she may be gone.
  if (role && other == role) touched(*role);
}

// --- LifeGas ---

LifeGas::LifeGas(Vec2 pos, double quantity) : Find(pos, {45, 60}), quantity(quantity), center(pos) {
  mTag = TAG_LIFEGAS;
}

void LifeGas::init() {
  Find::init();
  SetUpdateMode(UPDATE_MODE_NODE_TO_BODY);
  play(*this, {0, 20}, 0,
       {.frames = "hunpo%02d.png",
        .count = 7,
        .each = 0.1,
        .loop = true,
        .sheet = "animateframes/goldEffect"});
}

void LifeGas::update(double seconds) {
  if (take) return fly(seconds);
  constexpr float radius = 20;
  angle += double(dice().whole(1, 3));
  const float turn = float(angle) * std::numbers::pi_v<float> / 180;
  setPosition(center + Vec2{std::cos(turn), std::sin(turn)} * radius);
  // Comes after the new place is set, so that the body is moved to this frame's point of the
  // circle and not to the last one.
  Find::update(seconds);
}

void LifeGas::touched(Actor& role) {
  if (take) return;
  // From the next update on fly() moves the soul instead of the circle. The body stays behind, and
  // this flag keeps its further contacts from starting the flight again.
  take = true;
  audio::playSound("sound/s/20");
  mTakeStart = position();
  // In a wide bow from behind her.
  const auto bow = [&](double least, double more) {
    const double length = least + more * dice().real();
    const double turn = (180 * dice().real() + (role.isRight() ? -90 : 90)) * std::numbers::pi / 180;
    return Vec2{float(length * std::cos(turn)), float(length * std::sin(turn))};
  };
  mTakeControl1 = bow(900, 300);
  mTakeControl2 = bow(700, 200);
}

void LifeGas::fly(double seconds) {
  Actor* role = field().role.get();
  if (!role) return removeFromParent();
  mTakeCount += seconds;
  // The flight takes one second. The cap keeps a long last frame from carrying the soul past her.
  const float t = float(std::min(1.0, mTakeCount)), u = 1 - t;
  const Vec2 target = role->getPosition() + Vec2{0, role->bodySize().height / 2};
  // A cubic Bézier curve. Both controls are offsets, the first from the start and the second from
  // the target, which is read anew each frame, so the curve bends after her while she walks.
  // Halfway the four points weigh 1/8, 3/8, 3/8 and 1/8; at t = 1 only the target is left.
  const Vec2 at = mTakeStart * (u * u * u) + (mTakeStart + mTakeControl1) * (3 * u * u * t) +
                  (target + mTakeControl2) * (3 * u * t * t) + target * (t * t * t);
  const Vec2 way = at - position();
  // Flying straight down gives atan2 -90 and so a rotation of 0: the picture is drawn for that
  // direction. Without any movement there is no direction, and the old rotation stays.
  if (way.length() > 0) setRotation(-std::atan2(way.y, way.x) * 180 / std::numbers::pi_v<float> - 90);
  setPosition(at);
  if (mTakeCount < 1) return;
  if (Finder* finder = role->finder()) finder->addGas(quantity);
  removeFromParent();
}

// --- what lies in boxes and grass ---

namespace {

// Turns, flashes, and flies to her.
Sprite& star(Node& parent, Vec2 at) {
  Sprite& star = parent.add<Sprite>("prop/prop_3.png");
  star.setPosition(at);
  star.run(forever(rotateBy(1, 360)));
  const Vec2 middle{star.width() / 2, star.height() / 2};
  Sprite& glow = star.add<Sprite>("prop/prop_guang.png");
  glow.setPosition(middle);
  glow.run(sequence(fadeOut(0.2), removeSelf()));
  play(star, middle, 1,
       {.frames = "prop_light%02d.png", .first = 1, .count = 15, .each = 0.05, .sheet = "prop/prop_light"});
  audio::playSound(AudioUtil::sound.at(33));
  return star;
}

// To her chest.
void flyTo(Actor& role, Sprite& flying, std::function<void(Finder& her)> then) {
  // She is held weakly, because she may go while the star is in the air; the star is removed
  // either way.
  const auto there = [&flying, then = std::move(then), role = Weak<Actor>(role)] {
    if (role && role->finder()) then(*role->finder());
    flying.removeFromParent();
  };
  UIUtil::follow(flying, role, 1, there, {0, role.bodySize().height / 2});
}

}  // namespace

Box::Box(const Reward& item, Vec2 pos)
    : Find(pos, {67, 67}), item(item), img(add<Sprite>("ui/main/zur-jiesuan-baoxiang.png")) {
  img.setScale(0.7f);
  qteHide = true;
}

void Box::touched(Actor& role) {
  if (take) return;
  take = true;
  // The item and the mark that this mission's box was opened go into one commit, so that they are
  // saved together.
  Transaction("box")
      .give(item.id, item.num)
      .mark([](SaveRecord&) { GameDataMgr::recordGetBox(field().getMissionName()); })
      .commit();
  field().noteDrop(item);
  // Only the sensor ends. The node stays, since it carries the open picture, the icon and the
  // star.
  destroyBody();
  img.setPicture("ui/main/zur-jiesuan-baoxiang02.png");
  Effect::onOpenningBoxEffect(*this);
  audio::playSound("sound/s/31");

  IconItem& icon = add<IconItem>(item.id, item.num);
  icon.setPosition(8, 10);
  icon.scaleChildren(0.7f);
  icon.run(sequence(delay(3), fadeOut(1), removeSelf()));
  UIUtil::toast("恭喜获得:" + icon.getLabel());
  Sprite& flying = star(*this, {});
  flyTo(role, flying, [](Finder& her) { her.collectAnimation({}, 0); });
}

Grass::Grass(const MapPlace& place) : Find(place.pos, {40, 40}), id(place.id) { mTag = TAG_LIFEGAS; }

void Grass::init() {
  Find::init();
  node = play(*this, {}, 0,
              {.frames = "pro_grass%02d.png",
               .count = 15,
               .each = 0.1,
               .anchor = {0.5f, 0.1f},
               .loop = true,
               .sheet = "prop/prop_light"});
}

void Grass::touched(Actor& role) {
  if (take) return;
  take = true;
  destroyBody();
  if (node) node->removeFromParent();
  Sprite& flying = star(*this, {});
  Notification::postNotification("COLLECT_GRASS");
  // Over the controls, so that it is seen while somebody speaks.
  if (Scene* scene = director().running()) {
    const Vec2 at = scene->toLocal(toWorld({}));
    // The star is a child of the grass, which is removed below, so it must move to the scene first
    // to outlive it. Its place was converted beforehand, as the same point has other coordinates
    // there.
    flying.moveTo(*scene);
    flying.setPosition(at);
  }
  // The id is copied into the callback: the grass is gone from the field before the star arrives.
  flyTo(role, flying, [id = id](Finder& her) { her.addGrass(id); });
  removeFromParent();
}

}  // namespace game
