/*
 * Builds the fixed parts of a map: the hilly ground, border lines, platforms, leaves that rustle
 * and the arrows at an exit. Most shapes come straight from the map's data through onCreateBody(),
 * in field coordinates. LeafShake differs, because it has to measure its picture first. Contacts
 * here do no more than shake a picture.
 */
#include "game/battle/world/ground.h"

#include <cmath>
#include <numbers>

#include "game/battle/world/field.h"
#include "game/battle/world/oneshot.h"

namespace game {
using namespace engine;
namespace {

std::vector<Vec2> repeated(const MapGround& data) {
  std::vector<Vec2> keys;
  // A number of 0 leaves no keys, and hills() then returns an empty outline.
  for (int i = 0; i < data.number; ++i) keys.insert(keys.end(), data.posdata.begin(), data.posdata.end());
  return keys;
}

void rustle(Sprite* picture) {
  // A platform without a picture passes null here.
  if (picture) picture->run(shake(0.3, 2, 2));
}

}  // namespace

// --- Ground ---

Ground::Ground(const MapGround& pointData) : borderVerticesPoints(hills(repeated(pointData))) {
  mTag = TAG_GROUND;
}

// Joins the keys with half a cosine wave each, so that the slope is level at every key and the
// hills meet without a kink. Keys (0, 100) and (64, 0) give n = 2 and the points (0, 100), (32,
// 50) and (64, 0).
std::vector<Vec2> Ground::hills(const std::vector<Vec2>& keys) {
  constexpr float kStep = 32;
  std::vector<Vec2> hills;
  for (size_t i = 1; i < keys.size(); ++i) {
    const Vec2 from = keys[i - 1], to = keys[i];
    hills.push_back(from);
    // Rounded down, so steps are 32 or wider: 70 makes two of 35. Keys closer than 32 give n = 0,
    // and the loop with its division by n is skipped.
    const int n = int(std::floor((to.x - from.x) / kStep));
    const float middle = (from.y + to.y) / 2, half = (from.y - to.y) / 2;
    for (int j = 1; j <= n; ++j) {
      const float t = float(j) / float(n);
      hills.push_back(
          {from.x + t * (to.x - from.x), middle + half * std::cos(t * std::numbers::pi_v<float>)});
    }
  }
  // Needed when the last two keys lie closer than one step, since then only the first of them was
  // added.
  if (keys.size() > 1 && hills.back() != keys.back()) hills.push_back(keys.back());
  return hills;
}

BodyRef Ground::onCreateBody() { return world().ground(borderVerticesPoints, kind::ground.options()); }

// --- lines ---

Line::Line(Tag tag, Vec2 from, Vec2 to, BodyKind kind) : startpoint(from), endpoint(to), kind_(kind) {
  mTag = tag;
}

BodyRef Line::onCreateBody() {
  FixtureOptions options = kind_.options();
  options.friction = 0;
  return world().edge(startpoint, endpoint, options);
}

void Destination::init() {
  Line::init();
  play(*this, {x_, 50}, -1,
       {.frames = "convoy_des%04d.png",
        .count = 6,
        .each = 0.2,
        .anchor = {0.5f, 0},
        .loop = true,
        .sheet = "animateframes/convoy_des"});
}

// --- GroundPlatform ---

GroundPlatform::GroundPlatform(const MapPlatform& data)
    : data(data), yy(data.from.y), isTreeLeaf(data.id == 1 || data.id == 2) {
  mTag = TAG_PLATFORM;
}

void GroundPlatform::init() {
  CollisionBaseEx::init();
  // The body has been built by now, so a platform without a picture can still be stood on.
  if (data.src.empty()) return;
  sp = &add<Sprite>("map/" + data.src);
  sp->setPosition(data.pos);
  sp->setScale(data.scale.x, data.scale.y);
}

BodyRef GroundPlatform::onCreateBody() {
  BodyKind kind = kind::platform;
  // Number 1 only reports contacts and carries nobody; 2 is solid, yet rustles just the same. The
  // kind is a copy, so the shared constant keeps its value.
  kind.sensor = data.id == 1;
  return world().edge(data.from, data.to, kind.options());
}

void GroundPlatform::onContactBegin(Contact&, CollisionBaseEx* other) {
  if (isTreeLeaf && other && other == field().role.get()) rustle(sp);
}

// --- LeafShake ---

LeafShake::LeafShake(Vec2 pos, std::string_view src) : move(add<Sprite>("map/" + std::string(src))) {
  mTag = TAG_LEAFSHAKE;
  setPosition(pos);
  setSize(move.size());
  setAnchor(0.5f, 0.5f);
  setCascade(true);
  move.setPosition(width() / 2, height() / 2);
}

// The leaf may hang in another layer than the fighters, so its box goes through world coordinates
// into theirs. This waits for entering, because the world box depends on the parents. Corners
// (100, 50) and (180, 110) give half sizes 40 and 30 around (140, 80). The update mode stays at
// none, so the body remains where it was measured.
void LeafShake::onEnter() {
  const Node* layer = field().enemyLayer();
  if (!layer) return;
  const Rect seen = worldBox();
  const Vec2 low = layer->toLocal({seen.left(), seen.bottom()}),
             high = layer->toLocal({seen.right(), seen.top()});
  setBody(world().centredBox({}, {(high.x - low.x) / 2, (high.y - low.y) / 2}, kind::trigger.options(),
                             (low + high) * 0.5f));
}

// Whoever touches it makes it rustle, unlike the leaves of a platform, which answer the player's
// role alone.
void LeafShake::onContactBegin(Contact&, CollisionBaseEx*) { rustle(&move); }

// --- EdgePoint ---

EdgePoint::EdgePoint(const MapPlace& item) : index(item.id) {
  mTag = TAG_EDGEPOINT;
  setPosition(item.pos);
  Sprite& arrow = add<Sprite>("#zur-zhishijiantou.png");
  const bool atLeft = item.pos.x < 100;
  arrow.setFlip(atLeft, false);
  // Set towards the inside of the field: a point at x = 40 shows its arrow at 140, one at 1900 at
  // 1800.
  arrow.setX(atLeft ? 100 : -100);
  arrow.run(forever(sequence(moveBy(0.2, {10, 0}), moveBy(0.2, {-10, 0}))));
}

BodyRef EdgePoint::onCreateBody() { return world().centredBox({}, {10, 200}, {}, position()); }

}  // namespace game
