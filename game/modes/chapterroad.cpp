/*
 * Builds a chapter's landscape from a table, sets a tappable marker on each stage and moves the
 * heroine between them. A tap is only handed to the callback; the owner decides whether to answer
 * with choose(), which redraws the old and the new marker, shifts the halo and sends her off.
 * chosen_ holds the present stage, with 0 for none yet, so the first choose() places her without a
 * run. Stage numbers count from 1, the tables and markers_ from 0.
 */
#include "game/modes/chapterroad.h"

#include <algorithm>

#include "engine/draw/sprite.h"
#include "game/player/stages.h"
#include "game/ui/rolefigure.h"

namespace game {
using namespace engine;
namespace {

// In the order of the stages. The road winds: it climbs to the right up to the fifth, turns back
// to the left up to the eighth, then goes right again. The run in choose() follows this order, so
// moving a point also changes her way.
constexpr Vec2 kStages[] = {{92, 190},  {238, 196}, {392, 192}, {556, 212}, {690, 284},
                            {566, 324}, {408, 332}, {226, 358}, {298, 426}, {496, 446}};
constexpr float kFirst = 0.8f, kLast = 0.56f, kChosen = 0.92f;  // the farther away the smaller
constexpr float kHerSize = 0.62f, kAbove = 12, kSpeed = 420;

struct Thing {
  const char* picture;
  Vec2 at;  // its foot
  float scale = 1;
};
struct Land {
  const char* name;
  const char* far;  // the layer behind the road
  std::vector<Thing> things;
  const char* road = "ui/choice/road-1.png";
};

// A chapter outside the table gets the nearest land instead of an access out of range: 0 shows the
// first, 9 the sixth. The list is built once, so the reference stays good.
const Land& landOf(int chapter) {
  static const std::vector<Land> lands = {
      {"黑风寨",
       "map/bg-mountains.png",
       {{"ui/choice/grove.png", {130, 240}},
        {"ui/choice/broken-bridge.png", {320, 218}},
        {"ui/choice/arrow-slope.png", {500, 362}},
        {"ui/choice/watchtower.png", {714, 326}},
        {"ui/choice/stronghold.png", {640, 486}}}},
      {"芦花荡",
       "map/bg-river.png",
       {{"map/near/reeds.png", {150, 236}, 0.4f},
        {"ui/choice/pond.png", {330, 208}, 0.8f},
        {"map/town/ferry.png", {330, 232}, 0.5f},
        {"map/town/hay.png", {160, 392}, 0.3f},
        {"map/near/reeds.png", {470, 352}, 0.3f},
        {"ui/choice/pond.png", {620, 416}, 0.9f},
        {"map/town/hut.png", {640, 446}, 0.5f},
        {"map/town/banner.png", {718, 442}, 0.4f},
        {"map/town/ferry.png", {574, 430}, 0.3f},
        {"map/town/willow.png", {656, 300}, 0.38f}}},
      {"青石渡",
       "map/bg-village.png",
       {{"map/town/stele.png", {170, 234}, 0.4f},
        {"map/town/stall.png", {320, 232}, 0.4f},
        {"map/town/shop.png", {634, 322}, 0.32f},
        {"map/town/willow.png", {384, 374}, 0.3f},
        {"map/town/archway.png", {614, 436}, 0.6f}}},
      {"关外",
       "map/bg-dunes.png",
       {{"map/town/rocks.png", {160, 236}, 0.4f},
        {"map/town/cart.png", {320, 232}, 0.4f},
        {"map/town/banner.png", {630, 296}, 0.5f},
        {"map/town/hay.png", {376, 376}, 0.3f},
        {"map/town/inn.png", {614, 436}, 0.45f}},
       "ui/choice/road-2.png"},  // sand
      {"西京",
       "map/bg-city.png",
       {{"map/town/lamp.png", {170, 236}, 0.5f},
        {"map/town/stall.png", {320, 232}, 0.4f},
        {"map/town/drum.png", {630, 296}, 0.4f},
        {"map/town/lamp.png", {376, 374}, 0.4f},
        {"map/town/school.png", {614, 436}, 0.6f}}},
      {"天命阁",
       "map/bg-pines.png",
       {{"map/town/stele.png", {170, 236}, 0.4f},
        {"map/town/brazier.png", {320, 232}, 0.4f},
        {"map/town/pine.png", {630, 296}, 0.5f},
        {"map/town/brazier.png", {376, 376}, 0.4f},
        {"map/town/inn.png", {614, 436}, 0.75f}}},
  };
  return lands[size_t(std::clamp(chapter, 1, int(lands.size())) - 1)];
}

float sizeOf(int sub) { return kFirst + (kLast - kFirst) * float(sub - 1) / 9; }
// Takes 1 to 10 without a check, so the number of stages in a chapter must not outgrow kStages.
Vec2 placeOf(int sub) { return kStages[sub - 1]; }

}  // namespace

std::string ChapterRoad::nameOf(int chapter) { return landOf(chapter).name; }

// Children are added from the back to the front: land, halo, markers, heroine. She waits at the
// first stage until choose() is called, while chosen_ is still 0.
ChapterRoad::ChapterRoad(int chapter, std::function<void(int)> tapped)
    : chapter_(chapter), tapped_(std::move(tapped)) {
  addLand();
  halo_ = &add<Sprite>("#halo.png");
  for (int sub = 1; sub <= StageMgr::getSubTotal(); ++sub) addMarker(sub);
  she_ = &UIUtil::showRole(*this, placeOf(1), true, false, kHerSize);
}

void ChapterRoad::addLand() {
  // Stretches a layer to the width of the screen from its lower left corner; the height follows in
  // proportion. A picture without width keeps its scale, as the division would fail.
  const auto fill = [this](const char* picture, float y, float opacity) {
    Sprite& part = add<Sprite>(picture);
    part.setAnchor(0, 0);
    part.setY(y);
    part.setOpacity(opacity);
    if (part.width() > 0) part.setScale(kScreen.width / part.width());
  };
  fill("map/bg-sky.png", 0, 255);
  fill(landOf(chapter_).far, 250, 200);
  add<Sprite>("map/bg-sun.png").setPosition(622, 560);
  add<Sprite>(landOf(chapter_).road).setPosition(kScreen.width / 2, kScreen.height / 2);
  // The anchor at the middle of the lower edge makes the table's position the foot of the thing,
  // so another scale lets it grow upwards without leaving the ground.
  for (const Thing& thing : landOf(chapter_).things) {
    Sprite& made = add<Sprite>(thing.picture);
    made.setAnchor(0.5f, 0);
    made.setScale(thing.scale);
    made.setPosition(thing.at);
  }
  Sprite& birds = add<Sprite>("ui/choice/birds.png");
  birds.setPosition(456, 612);
  // The two moves cancel each other, so the birds come back to the same place every 18 seconds and
  // don't drift away.
  birds.run(forever(sequence(moveBy(9, {40, 12}), moveBy(9, {-40, -12}))));
}

// Must be called in rising order from 1, because show() finds a marker by its place in markers_.
// For the same reason the marker is stored before show() fills it.
void ChapterRoad::addMarker(int sub) {
  auto made = Node::make<Widget>();
  made->setSize({90, 90});
  made->setAnchor(0.5f, 0.5f);
  made->setPosition(placeOf(sub));
  made->setName("stage_" + std::to_string(sub));
  made->onClick([this, sub] { tapped_(sub); });
  made->setSwallows(false);  // whoever swipes may begin on it
  markers_.push_back(&addChild(std::move(made)));
  show(sub, false);
}

// Draws the marker anew from the player's record: number, lock and stars are thrown away and made
// again. Places inside count in the 90 by 90 box, so 45, 45 is its middle. The click hangs on the
// marker itself and outlives this.
void ChapterRoad::show(int sub, bool chosen) {
  Widget& marker = *markers_[size_t(sub - 1)];
  marker.removeChildren();
  const bool locked = StageMgr::isSubLock(chapter_, sub);
  marker.setScale(chosen ? kChosen : sizeOf(sub));
  Sprite& disc = marker.add<Sprite>("ui2/sublevel/" + std::to_string(sub) + (chosen ? "_1.png" : "_0.png"));
  disc.setPosition(45, 45);
  disc.setOpacity(locked ? 150 : 255);
  if (locked) {
    Sprite& lock = marker.add<Sprite>("#lock.png");
    lock.setScale(0.6f);
    lock.setPosition(70, 16);
  }
  const int star = StageMgr::getStarAndScore(chapter_, sub).star;
  // The record counts the other way round: 1 is the best and gives three stars, 3 gives one, 0
  // means none yet. The row is centred at 45 with steps of 26, so three stars stand at 19, 45 and
  // 71, two at 32 and 58.
  for (int i = 0, stars = star ? 4 - star : 0; i < stars; ++i) {
    Sprite& one = marker.add<Sprite>("#star-on.png");
    one.setScale(0.55f);
    one.setPosition(45 + (float(i) - float(stars - 1) / 2) * 26, -4);
  }
}

void ChapterRoad::choose(int sub, bool runs) {
  const int from = chosen_;
  if (from) show(from, false);
  show(sub, true);
  chosen_ = sub;
  halo_->setPosition(placeOf(sub));
  // Makes the halo 110 wide whatever the size of its picture; the lower bound of 1 keeps a picture
  // without width from dividing by zero.
  halo_->setScale(110 / std::max(halo_->width(), 1.f));
  const Vec2 end = placeOf(sub) + Vec2{0, kAbove};
  // A run still under way has to end first, or its remaining steps would go on pulling her along
  // the old way.
  she_->stopActions();
  if (!from || !runs || std::abs(from - sub) > 4) {  // too far to run
    she_->setPosition(end);
    she_->playAnimation(she_->anistay, true);
    return;
  }
  she_->playAnimation("yidong", true);
  std::vector<Action> way;
  Vec2 at = she_->position();
  // One leg for each stage in between: from 2 to 5 she passes 3 and 4. If a run was cut short, the
  // first leg starts where she is now, not at the old stage. With from equal to sub there is no
  // leg, and she just goes back to standing.
  for (int next = from; next != sub;) {
    next += next < sub ? 1 : -1;
    const Vec2 to = placeOf(next) + Vec2{0, kAbove};
    const bool right = to.x > at.x;
    way.push_back(call([this, right] { she_->setScaleX(right ? 1 : -1); }));
    // The time follows from the length, so her speed is the same on short and long legs: from
    // stage 1 to 2 it is about 146 / 420 = 0.35 seconds.
    way.push_back(engine::moveTo((to - at).length() / kSpeed, to));
    at = to;
  }
  way.push_back(call([this] { she_->playAnimation(she_->anistay, true); }));
  she_->run(sequence(std::move(way)));
}

}  // namespace game
