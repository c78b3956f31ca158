/*
 * Turns one item of a map into one node. A group is built and returned directly; anything else is
 * tried in turn as a skeleton from the table, shaking leaves, a built-in effect, a layout and at
 * last a plain picture. The node then gets the values that the map sets for it, and after them the
 * movement that belongs to its id. Rain is separate: it fills a given layer once its frames are
 * loaded.
 */
#include "game/battle/stage/scenery.h"

#include <algorithm>

#include "engine/base/random.h"
#include "engine/draw/particles.h"
#include "engine/draw/sprite.h"
#include "engine/figure/figure.h"
#include "engine/system/files.h"
#include "game/battle/world/field.h"
#include "game/battle/world/ground.h"
#include "game/core/nodeeffects.h"
#include "game/core/resourcemgr.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/stages.h"
#include "game/ui/csbloader.h"

namespace game {
using namespace engine;
namespace {

constexpr int kStar = 200008, kCrane = 200200, kSinger = 600606;
constexpr int kWheel = 200001, kDust = 200007, kLamp = 200009,  // what their pictures do besides
    kBreathes = 200010, kHangs = 200011, kFlickers = 200012, kRises = 200013;

constexpr struct {
  int id;
  const char* file;
  bool follows;
} kParticles[] = {{kStar, "start", true},         {200002, "flower", true},
                  {200201, "dandelion", false},   {200202, "snow", false},
                  {270001, "BrothelFire1", true}, {270002, "BrothelFire2", true},
                  {270003, "BrothelFire3", true}, {270004, "BrothelSmoke", true}};

New<Node> figure(const std::string& skeleton, const std::string& atlas) {
  return Node::make<Figure>(skeleton + ".json", std::vector{atlas + ".atlas"});
}

// Null for an id that it doesn't know, 0 among them; makeScenery() then goes on to layouts and
// pictures.
New<Node> builtIn(int id) {
  for (const auto& p : kParticles)
    if (p.id == id) {
      auto particles = Node::make<Particles>(std::string("particles/") + p.file + ".plist");
      if (p.follows) particles->spec().follows = true;
      if (id == kStar) particles->spec().life = float(dice().whole(7, 10));
      return particles;
    }
  if (id != kCrane && id != kSinger) return nullptr;
  const std::string file = id == kCrane ? "spine/dayan" : "spine/yuzhongmohuagege";
  New<Node> made = figure(file, file);
  auto& bird = static_cast<Figure&>(*made);
  bird.setAnimation(id == kCrane ? "fei" : "idle", true);
  if (id == kCrane) bird.setOpacity(200), bird.setTimeScale(0.8 + 0.4 * dice().real());
  return made;
}

// Equal things don't move in step.
New<Node> animated(const SceneAnimate& row, const std::string& animation) {
  New<Node> made = figure(row.filename, row.texturefile);
  auto& figure = static_cast<Figure&>(*made);
  // The start is put off by a random part of 1.5 seconds. The row's own animation goes before the
  // one that the map names, and the name is copied because it is needed after this function has
  // returned.
  figure.after(1.5 * dice().real(), [&figure, name = row.animate.empty() ? animation : row.animate] {
    figure.setAnimation(name, true);
  });
  return made;
}

// A layout that plays, or its placeholder. Both keep the place that they take here.
New<Node> layoutEffect(const MapItem& item) {
  // "map/Effects/fog.png" becomes "fog.png" here and "fog.csb" below. Without a slash, rfind()
  // gives npos, and npos + 1 is 0, so the whole name is kept.
  std::string name = item.src.substr(item.src.rfind('/') + 1);
  // Replaces every "png" in the name, not only the ending. The loop ends because "csb" brings in
  // no new one.
  for (size_t at; (at = name.find("png")) != std::string::npos;) name.replace(at, 3, "csb");
  const std::string file = "sceneEffects/" + name;
  auto holder = Node::make<Node>();
  Node* shown = nullptr;
  if (files().exists(file)) shown = CsbLoader::playCsbEffect(*holder, file, item.pos, {}, true);
  if (!shown) {
    shown = &holder->add<Sprite>("ui2/blankhold.png");
    return holder;
  }
  if (shown->children().empty()) return holder;
  Node& first = *shown->children().front();
  // An anchor off the middle becomes a shift by the size of the first child: with x 0 and a child
  // 200 wide the layout moves by -100. Without an anchor the shift is zero.
  const Vec2 anchor = item.anchor.value_or(Vec2{0.5f, 0.5f});
  shown->setPosition(shown->position() +
                     Vec2{(anchor.x - 0.5f) * first.width(), (anchor.y - 0.5f) * first.height()});
  if (item.alpha) first.setOpacity(*item.alpha);
  return holder;
}

// A name with '#' is a sprite frame and is passed on unchanged; any other is a file under map/.
New<Node> picture(const std::string& src) {
  return Node::make<Sprite>(src.find('#') != std::string::npos ? src : "map/" + src);
}

New<Node> group(const MapItem& item) {
  auto made = Node::make<Node>();
  made->setPosition(item.pos);
  for (const MapPicture& part : item.children) {
    New<Node> child = part.animTag == "leafshake" ? New<Node>(Node::make<LeafShake>(part.pos, part.src))
                                                  : picture(part.src);
    child->setPosition(part.pos);
    child->setScale(part.scale.x, part.scale.y);
    child->setAnchor(part.anchor.x, part.anchor.y);
    made->addChild(std::move(child));
  }
  return made;
}

// A lamp that somebody blows out as soon as she has passed it.
void goOut(Node& lamp, Node& glow) {
  lamp.onFrame([&lamp, &glow](double) {
    const Actor* role = field().role.get();
    // Waits as long as there is no role, or she is less than 60 past the lamp: one at 500 goes out
    // when she reaches 560.
    if (!role || role->getPosition().x < lamp.x() + 60) return;
    // The glow pulses forever, so that has to end first; it would keep setting the opacity against
    // the fade.
    glow.stopActions();
    glow.run(fadeOut(0.3));
    lamp.run(tintTo(0.3, {150, 150, 165, 255}));
    // Takes away the very function that is running, so it stays last: nothing captured may be used
    // after it.
    lamp.onFrame(nullptr);
  });
}

void behave(Node& thing, const MapItem& item) {
  const int id = item.id;
  if (id == kWheel) thing.run(forever(rotateBy(1, 10)));
  if (id == kBreathes) thing.run(Util::toAndFro(scaleTo(2.4, 1.02f), scaleTo(2.4, 1)));
  if (id == kFlickers)
    thing.run(forever(sequence(fadeTo(0.9, 205), fadeTo(0.4, 245), fadeTo(1.3, 220), fadeTo(0.7, 255))));
  if (id == kRises) {  // steam: comes, drifts up and thins out
    // Each round starts 14 below the item's place and ends 26 above it. Fading in and out takes 1
    // + 2.2 seconds, just as long as the drift of 3.2, so the jump back happens while nothing is
    // seen.
    const Vec2 from = item.pos - Vec2{0, 14};
    thing.run(forever(sequence(call([from](Node& it) { it.setPosition(from), it.setOpacity(0); }),
                               together(moveBy(3.2, {6, 40}), sequence(fadeTo(1, 255), fadeOut(2.2))))));
  }
  if (id == kHangs) {
    // The time of a swing is drawn for each thing, so that hanging things side by side fall out of
    // step.
    const double swing = 1.6 + 0.6 * dice().real();
    thing.run(Util::toAndFro(rotateTo(swing, 2.5f), rotateTo(swing, -2.5f)));
  }
  if (id == kDust) {
    thing.run(forever(ResourceMgr::getAnimateFormat("sceneDust%02d.png", 1, 10, 0.2)));
    thing.setOpacity(76);
    thing.setScale(1);
    thing.setBlend(Blend::Additive);
  }
  if (id == kLamp) {
    auto& glow = thing.add<Sprite>("particles/lamp.png");
    // The glow is a child of the lamp, so this place is measured in the lamp's picture and moves
    // and scales with it.
    glow.setPosition(94.95f, 187.5f);
    glow.setScale(1.8f);
    glow.setBlend(Blend::Additive);
    glow.run(forever(sequence(fadeTo(1, 127), fadeTo(1, 204))));
    if (item.userdata == "goes out") goOut(thing, glow);
  }
}

}  // namespace

New<Node> makeScenery(const MapItem& item, int depth) {
  // A group leaves here: it takes its depth from the item's zOrder instead of the argument, and
  // gets none of the scale, alpha, flip or behaviour handled below.
  if (!item.children.empty()) {
    New<Node> made = group(item);
    made->setZ(item.zOrder);
    return made;
  }
  const SceneAnimate* row = item.id ? CfgMgr::getSceneAnimate(item.id) : nullptr;
  // The order decides when several would fit: a row in the table wins over the leafshake tag, and
  // that over the built-in effects.
  New<Node> made = row                           ? animated(*row, item.userdata)
                   : item.animTag == "leafshake" ? New<Node>(Node::make<LeafShake>(item.pos, item.src))
                                                 : builtIn(item.id);
  // Only what nothing above has made can be a layout: a file, not a frame, with "Effects" in its
  // path.
  const bool isLayout =
      !made && item.src.find('#') == std::string::npos && item.src.find("Effects") != std::string::npos;
  if (isLayout)
    made = layoutEffect(item);
  else if (!made && !item.src.empty())
    made = picture(item.src);
  if (!made) return nullptr;

  Node& thing = *made;
  // A layout was already given item.pos inside its holder; setting it on the holder too would
  // count it twice.
  if (!isLayout) thing.setPosition(item.pos);
  const bool isParticles = dynamic_cast<Particles*>(&thing) != nullptr;
  // Particles keep their own size, whatever scale the map gives.
  if (item.scale && !isParticles) thing.setScale(item.scale->x, item.scale->y);
  if (item.rotation) thing.setRotation(float(*item.rotation));
  if (item.alpha) thing.setOpacity(*item.alpha);
  if (item.color) thing.setColor(*item.color);
  if (item.anchor) thing.setAnchor(item.anchor->x, item.anchor->y);
  if (auto* sprite = dynamic_cast<Sprite*>(&thing)) {
    if (item.flipx || item.flipy) sprite->setFlip(item.flipx, item.flipy);
  } else {
    // Without a flip of its own, a node is mirrored by turning the sign of its scale. This has to
    // follow setScale() above, which would undo it.
    if (item.flipx) thing.setScaleX(-thing.scaleX());
    if (item.flipy) thing.setScaleY(-thing.scaleY());
  }
  // Comes after the map's values because a behaviour may replace them: dust ends with opacity 76
  // and scale 1 whatever the map says.
  behave(thing, item);
  thing.setZ(depth);
  return made;
}

void addRainEffect(Node& layer, std::string_view kind) {
  constexpr int kCurtain = 14, kFrames = 5;
  // "rain1" starts at frame 0 and "rain2" at frame 5; any other kind adds nothing.
  const int first = kind == "rain1" ? 0 : kind == "rain2" ? kFrames : -1;
  if (first < 0) return;
  ResourceMgr::loadFramesAsync(
      {"animateframes/rain.plist"}, layer, [&layer, first](const std::string&, bool) {
        for (int i = 0; i < kCurtain; ++i) {
          auto& sheet = layer.add<Sprite>("#rain000" + std::to_string(first) + ".png");
          const Size size = sheet.size();
          sheet.setScale(2);
          // The sheets are drawn at double size, so they stand two widths apart: with a width of
          // 100 their centres are at 50, 250, 450 and so on.
          sheet.setPosition(size.width / 2 + 2 * size.width * float(i),
                            first ? size.height : kScreen.height / 2);
          sheet.run(forever(ResourceMgr::getAnimateFormat("rain%04d.png", first, kFrames, 0.1)));
        }
      });
}

}  // namespace game
