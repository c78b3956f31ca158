/*
 * Gives the floor its bodies and turns contacts into actions. Ways out change the floor or leave
 * the tavern, areas round people call back as she comes and goes, and barriers only stand in the
 * way. The ways out and barriers take place and size from their map entries. The cat and the
 * moving things have no body here: the one answers touches, the others just loop an animation.
 */
#include "game/tavern/pubtriggers.h"

#include "engine/base/random.h"
#include "engine/draw/sprite.h"
#include "game/battle/world/field.h"
#include "game/core/audio.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/story.h"
#include "game/tavern/pubscenemanager.h"
#include "game/ui/talkframe.h"

namespace game {
using namespace engine;
namespace {

constexpr float kArea = 30;
constexpr double kSeen = 1.5;  // since she has come
constexpr float kUpArrow = -50, kDownArrow = 30, kArrowWay = 50;
constexpr float kUpSteps = 40, kDownSteps = 14;  // degrees: the arrow lies along them

// Without the first test, a contact with no partner would pass for her whenever the field has no
// role.
bool isHer(const CollisionBaseEx* other) { return other && other == field().role.get(); }

}  // namespace

// --- ways out

PubEventPointTrigger::PubEventPointTrigger(const MapPlace& entry)
    : data(entry), id(int(Value(entry.id).integer())) {}

void PubEventPointTrigger::init() {
  setPosition(data.pos);
  CollisionBaseEx::init();
  SetUpdateMode(UPDATE_MODE_NODE_TO_BODY);
  // The map gives the centre, so the ground line lies half a height below it: a centre at 200 and
  // a height of 60 give 170.
  setGroundPos(data.pos.y - data.size.height / 2);
  setGroundArea(kArea);
  // The way out of the house gets no arrow, and isNew_ stays false, so it works from the first
  // moment.
  if (id == PUB_TRIGGER_ID_EXIT) return;
  const bool up = id == PUB_TRIGGER_ID_NEXTFLOOR;
  // lastFloor() is 0 when she has come in from outside; then no stairs brought her and the arrows
  // work at once.
  isNew_ = PubSceneManager::lastFloor() > 0;
  after(kSeen, [this] { isNew_ = false; });
  // This node carries the tilt, so the arrow's moves, which change only its x, run along the
  // steps.
  Node& steps = add<Node>();
  steps.setX(up ? kUpArrow : kDownArrow);
  steps.setRotation(up ? -kUpSteps : -kDownSteps);
  auto& arrow = steps.add<Sprite>("ui2/pub/arrowbig_enable.png");
  arrow.setFlip(!up, false);
  // The moves cancel out, 50 and -50, so the endless loop doesn't drift. One round takes 0.5 + 4 *
  // 0.3 = 1.7 seconds.
  const Action there = moveBy(0.3, {kArrowWay, 0}), back = moveBy(0.3, {-kArrowWay, 0});
  arrow.run(forever(sequence(delay(0.5), there, back, there, back)));
}

BodyRef PubEventPointTrigger::onCreateBody() {
  return world().centredBox({}, {data.size.width / 2, data.size.height / 2}, kind::trigger.options(),
                            data.pos);
}

void PubEventPointTrigger::onContactBegin(Contact&, CollisionBaseEx* other) {
  if (!other || other->mTag != TAG_CHARACTER) return;
  // If she left the last floor going left and still goes left, this refuses her; turning right
  // opens the way even before kSeen is over.
  if (isNew_ && !PubSceneManager::hasTurned()) return;  // what brought her would lead her straight back
  id == PUB_TRIGGER_ID_EXIT ? PubSceneManager::exitPub() : PubSceneManager::changeFloor(id);
}

// --- round people

void PubNpcBaseTrigger::init() {
  CollisionBaseEx::init();
  SetUpdateMode(UPDATE_MODE_NODE_TO_BODY);
}

BodyRef PubNpcBaseTrigger::onCreateBody() {
  // The box stands on the node's position instead of being centred on it: a size of 200 by 300
  // reaches 100 to either side and from 0 to 300 upwards.
  return floatingBox({0, size_.height / 2}, {size_.width / 2, size_.height / 2}, kind::trigger, position());
}

void PubNpcBaseTrigger::onContactBegin(Contact&, CollisionBaseEx* other) {
  if (!isHer(other)) return;
  isActive_ = true;
  if (begin_) begin_();
}

void PubNpcBaseTrigger::onContactEnd(Contact&, CollisionBaseEx* other) {
  // The order matters: somebody else's leaving must not clear the flag, and an end without a
  // beginning calls nothing.
  if (isHer(other) && std::exchange(isActive_, false) && end_) end_();
}

// --- what is solid

pubSceneBarrier::pubSceneBarrier(const MapPlace& entry) : data(entry) { mTag = TAG_PRISON; }

void pubSceneBarrier::init() {
  setPosition(data.pos);
  CollisionBaseEx::init();
  SetUpdateMode(UPDATE_MODE_NODE_TO_BODY);
  setGroundPos(data.pos.y - data.size.height / 2);
}

BodyRef pubSceneBarrier::onCreateBody() {
  return world().centredBox({}, {data.size.width / 2, data.size.height / 2}, kind::ground.options(),
                            data.pos);
}

PubLandFormBlock::PubLandFormBlock(std::vector<Vec2> corners) : corners_(std::move(corners)) {
  mTag = TAG_PRISON;
}

// The corners are map coordinates already, so no position is passed as it is for the boxes.
BodyRef PubLandFormBlock::onCreateBody() { return world().polygon(corners_, kind::ground.options()); }

// --- the cat

PubCat::PubCat(const MapPlace& place) {
  setName("cat");
  setSize(place.size);
  setAnchor(0.5f, 0.5f);
  setPosition(place.pos);
}

void PubCat::onEnter() {
  listenTouch({.ended = [this](const Touch&) { answer(); }});
}

void PubCat::answer() {
  const RoleSpeak* row = CfgMgr::getRoleSpeakContent().find("cat");
  // While the last words hang there, 2.5 seconds in all, another touch does nothing. An empty list
  // must stop here, or the draw below would range from 0 to -1.
  if (words_ || !row || row->lines.empty()) return;
  auto& words = add<TalkFrame>(row->lines[size_t(dice().whole(0, std::ssize(row->lines) - 1))]);
  words_ = words;
  words.setPosition(width() / 6, height());  // over its back; a lantern hangs before its head
  words.setOpacity(0);
  words.run(sequence(fadeIn(0.2), delay(2), fadeOut(0.3), removeSelf()));
  audio::playSound("sound/jiuguan/mao");
}

// --- what moves

namespace PunSceneAnim {

// The pointer is into a static table, so the delayed start in create() can still use it.
const Res* getRes(std::string_view id) {
  static constexpr Res known[] = {{10001, "qizi", "4", {50, 100}},
                                  {10002, "denglong2", "2", {0, 80}},
                                  {10003, "chuang", "3", {0, -50}},
                                  {10004, "chuang", "3", {0, -70}},
                                  {10005, "denglong1", "1", {0, 120}}};
  for (const Res& res : known)
    if (std::to_string(res.id) == id) return &res;
  return nullptr;
}

void create(Node& layer, const std::vector<MapPlace>& section) {
  double begins = 0;
  for (const MapPlace& entry : section) {
    const Res* res = getRes(entry.id);
    if (!res) continue;
    auto& thing = layer.add<Figure>(std::string("spine/pubscene/") + res->res);
    thing.setPosition(entry.pos + res->offset);
    // Adds up over the section: draws of 0.4 and 0.6 start the first thing after 0.2 seconds and
    // the second after 0.5. Unknown ids take no share.
    begins += 0.5 * dice().real();
    thing.after(begins, [&thing, res] { thing.setAnimation(res->animation, true); });
  }
}

}  // namespace PunSceneAnim
}  // namespace game
