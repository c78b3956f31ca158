#include "game/battle/world/trigger.h"

#include <cstdlib>

#include "engine/base/random.h"
#include "engine/draw/sprite.h"
#include "engine/scene/director.h"
#include "game/battle/world/field.h"
#include "game/core/audio.h"
#include "game/ui/depths.h"
#include "game/ui/util/prompts.h"
#include "game/ui/util/toasts.h"

namespace game {
using namespace engine;
namespace {

constexpr const char *kThief = "REFRESHTAG_THIEF", *kTreasure = "REFRESHTAG_AROUND_ROLE_BAOZANG";

// Sweeps in from the right, shakes, bursts.
Action sweep() {
  constexpr double kJolt = 0.04;
  const auto jolt = [](Vec2 by) { return sequence(moveBy(kJolt, by), moveBy(kJolt, by * -1)); };
  return sequence(moveBy(0.2, {-kScreen.width / 2, 0}),
                  repeat(3, sequence(jolt({5, 0}), jolt({5, 5}), jolt({-5, 5}))),
                  together(scaleTo(0.2, 5), fadeOut(0.2)));
}

}  // namespace

Trigger::Trigger(const MapArea& data, Type type, std::function<void()> callback)
    : data(data), type(type), callback(std::move(callback)) {}

BodyRef Trigger::onCreateBody() {
  const bool treasure = data.refreshtag == kTreasure;
  const float height = treasure && data.size ? data.size->height : 2 * kScreen.height;
  const BodyRef body = world().edge({}, {0, height}, kind::trigger.options());
  body->setPosition({data.pos.x, treasure ? data.pos.y : 0});
  return body;
}

void Trigger::update(double seconds) {
  CollisionBaseEx::update(seconds);
  const Actor* role = field().role.get();
  if (isHigh() && role && role->position().x > data.pos.x) reach(role);
}

// The lines of a treasure map are low: who leaps over one has got past its robbers.
bool Trigger::isHigh() const { return type == Wave && data.refreshtag != kTreasure; }

void Trigger::onContactBegin(Contact&, CollisionBaseEx* other) { reach(other); }

void Trigger::reach(const CollisionBaseEx* other) {
  if (wasTrigger || !other || other->isDead() || !field().hasWaves()) return;
  if (isHigh() && !field().isStart()) return;  // one beside the entrance waits until the first talk is over
  const Actor *role = field().role.get(), *convoy = field().convoy.get();
  if (other == (convoy ? convoy : role)) {
    wasTrigger = true;
    if (type == Wave)
      field().afterTalk(guarded(*this, [this] { showWarning(); }));
    else
      doNextFrame([this] { fire(); });
  } else if (other == role && type == Direct) {
    wasTrigger = true;
    doNextFrame([this] { fire(); }, 1.5);
  }
}

void Trigger::fire() {
  if (callback) callback();
  removeFromParent();
}

void Trigger::showWarning() {
  destroyBody();
  Node* layer = field().mainLayer();  // the warning waits while the fight stands still
  const bool thief = data.refreshtag == kThief;
  if (!layer || (thief && dice().whole(0, 100) > std::atoi(data.id.c_str()))) return;
  field().onContactEnemyTriggerPre(data.id, data.refreshtag);

  auto sign = Node::make<Sprite>(thief ? "control/xiaotou.png" : "#zur-dixi.png");
  sign->setPosition(kScreen.width, kScreen.height / 2);
  sign->run(sequence(sweep(), call([thief, id = data.id, tag = data.refreshtag] {
                       if (!thief) field().onContactEnemyTrigger(id, tag);
                     }),
                     removeSelf()));
  layer->addChild(std::move(sign), depth::kTouchHalo);
  audio::playSound(AudioUtil::soundEffect(11));
}

// --- InstanceZoneTrigger ---

namespace {

constexpr Size kZone{200, 140};

bool stepsIn(const CollisionBaseEx& zone, const CollisionBaseEx* other) {
  return other && !other->isDead() && other->mTag == TAG_CHARACTER && isDepthContact(zone, *other);
}

}  // namespace

InstanceZoneTrigger::InstanceZoneTrigger(Vec2 pos, int id) : id(id) {
  setPosition(pos);
  setGroundPos(pos.y);
  setGroundArea(kZone.height / 2);
}

void InstanceZoneTrigger::init() {
  CollisionBaseEx::init();
  add<Sprite>("map/instanceZonesArea.png");
}

BodyRef InstanceZoneTrigger::onCreateBody() {
  return world().centredBox({}, {kZone.width / 2, kZone.height / 2}, kind::trigger.options(), position());
}

void InstanceZoneTrigger::onContactBegin(Contact&, CollisionBaseEx* other) {
  Scene* scene = director().running();
  if (!scene || !stepsIn(*this, other)) return;
  const std::string number = std::to_string(id);
  UIUtil::toast("进入副本触发区域!" + number);
  UIUtil::promptEnterInstanceZones(
      *scene, [number] { UIUtil::toast("进入副本!" + number); }, "是否要进入副本\n【风雨古道】?");
}

void InstanceZoneTrigger::onContactEnd(Contact&, CollisionBaseEx* other) {
  if (stepsIn(*this, other)) UIUtil::toast("离开副本触发区域!" + std::to_string(id));
}

}  // namespace game
