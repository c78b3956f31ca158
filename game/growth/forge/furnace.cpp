/*
 * Builds the furnace from layered sprites and animates what lies in it. init() adds the layers
 * once and must come first, since the methods that change the picture work on those nodes.
 * setCold() recolours the iron and mouth and has burn() light new flames, take() lays a piece in
 * place_, where glint() adds its flashes, and showSpirit() fills the two nodes added before and
 * after place_. The state last shown is kept, so that a repeated setCold() or showSpirit() with
 * the same values returns at once.
 */
#include "game/growth/forge/furnace.h"

#include "game/core/nodeeffects.h"
#include "game/ui/util/items.h"

namespace game {
using namespace engine;
namespace {

constexpr float kPiece = 2.1f;
constexpr Color kWarm{255, 255, 255, 255},
    kColdIron = Color::hex(0x9fb9c6), kColdMouth = Color::hex(0x6a90a8), kColdCoals = Color::hex(0x7fb2c8);
constexpr const char* kSpirits[] = {"", "ui/forge/", "ui/forge/fire/", "ui/forge/thunder/"};

// A part of the furnace drawn round its own 0,0: `middle` is that of its picture.
Sprite& part(Node& to, const std::string& picture, Vec2 middle = {}) {
  Sprite& made = to.add<Sprite>(picture);
  made.setPosition(middle);
  return made;
}

ParticleSpec sparks(bool cold) {
  ParticleSpec spec;
  spec.picture = "particles/ember.png";
  spec.most = 40, spec.rate = 9, spec.life = 2.2f, spec.lifeSpread = 0.8f;
  spec.speed = 70, spec.speedSpread = 30, spec.angle = 90, spec.angleSpread = 24;
  spec.area = {110, 20};
  spec.startSize = 13, spec.startSizeSpread = 5, spec.endSize = 3;
  spec.sway = 14, spec.swaySeconds = 1.4f;
  spec.startColor = cold ? Color::hex(0xbfe9f2) : Color::hex(0xffd27a);
  spec.endColor = spec.startColor;
  // Only the alpha differs from the start colour, so an ember fades without changing its hue.
  spec.endColor.a = 0;
  return spec;
}

}  // namespace

void Furnace::init() {
  iron_ = {&part(*this, "ui/forge/furnace.png", {-48, -64}),
           &part(*this, "ui/forge/furnace-hoop.png", {-40, 0})};
  mouth_ = &part(*this, "ui/forge/mouth.png");
  fires_ = &add<Node>();
  iron_.push_back(&part(*this, "ui/forge/furnace-ring.png"));
  frost_ = &part(*this, "ui/forge/frost.png", {0, -14});
  behind_ = &add<Node>();
  place_ = &add<Node>();
  before_ = &add<Node>();
  embers_ = &add<Particles>(sparks(false));
  embers_->setPosition(0, -90);
  // The opposite of what is wanted: setCold(false) returns early when nothing changes, and this
  // first call has to colour the parts and light the flames.
  isCold_ = true;
  setCold(false);
}

// Each layer of flames stands there twice, mirrored; by turns one fades and stretches while the other rests.
void Furnace::burn(const char* flames, double time, Vec2 sway) {
  const std::string picture = std::string(isCold_ ? "ui/forge/cold/" : "ui/forge/") + flames + ".png";
  for (const bool mirrored : {false, true}) {
    Sprite& layer = part(*fires_, picture);
    layer.setFlip(mirrored, false);
    layer.setOpacity(mirrored ? 0 : 255);
    layer.setAnchor(0.5f, 0.1f);
    // With the anchor at a tenth of the height, -0.4 of it centres the resting picture on 0, while
    // the stretch goes mostly upwards from near the foot.
    layer.setY(-layer.height() * 0.4f);
    // The plain layer starts opaque and runs turn(false) first, the mirrored one starts unseen and
    // runs turn(true) first, so both take the same time in opposite directions.
    const auto turn = [&](bool seen) {
      return together(fadeTo(time, seen ? 255 : 0), scaleTo(time, 1, seen ? 1 + sway.y : 1),
                      rotateTo(time, seen ? sway.x : -sway.x));
    };
    layer.run(Util::toAndFro(turn(mirrored), turn(!mirrored)));
  }
}

void Furnace::setCold(bool on) {
  if (isCold_ == on) return;
  // Has to be set before burn(), which picks the folder of its pictures by it.
  isCold_ = on;
  for (Sprite* iron : iron_) iron->setColor(on ? kColdIron : kWarm);
  mouth_->setColor(on ? kColdMouth : kWarm);
  frost_->setVisible(on);
  // burn() only adds sprites, so the old flames and coals must go first.
  fires_->removeChildren();
  burn("flame-back", 0.62, {1.5f, 0.05f});
  burn("flame-front", 0.41, {2.5f, 0.08f});
  part(*fires_, on ? "ui/forge/cold/coals.png" : "ui/forge/coals.png").setColor(on ? kColdCoals : kWarm);
  embers_->spec() = sparks(on);
  // Back in the warm fire no beast stays. In the call from init() this does nothing, as 0 and
  // false are the starting values.
  if (!on) showSpirit(0, false);
}

void Furnace::take(const ItemId& id, std::optional<Vec2> from) {
  // Clears the glints too, since they are children of the same node.
  place_->removeChildren();
  taken_ = id;
  if (id.empty()) return;
  Sprite& piece = place_->add<Sprite>(UIUtil::getPackageItemIconById(id));
  // Held weakly, because a later take() removes the sprite without resetting piece_; pulse()
  // therefore tests it.
  piece_ = Weak<Sprite>(piece);
  if (!from) return piece.setScale(kPiece);
  // The flight ends at place_'s own 0,0, so the screen point is first turned into its coordinates.
  // The piece grows from 1 past its size to 2.31 and settles at 2.1.
  piece.setPosition(place_->toLocal(*from));
  piece.setOpacity(100);
  piece.setScale(1);
  piece.run(together(fadeIn(0.05), ease(Ease::Out, engine::moveTo(0.2, {})),
                     sequence(scaleTo(0.2, kPiece * 1.1f), scaleTo(0.1, kPiece))));
}

void Furnace::pulse() {
  if (piece_) piece_->run(sequence(scaleTo(0.3, kPiece * 1.2f), scaleTo(0.3, kPiece)));
}

void Furnace::flare() {
  // A flare still under way is stopped and its scale set back, so quick repeats each start from
  // rest instead of piling up.
  fires_->stopActions(1);
  fires_->setScale(1);
  fires_->run(sequence(ease(Ease::Out, scaleTo(0.08, 1.02f, 1.12f)), ease(Ease::SineInOut, scaleTo(0.4, 1))),
              1);
}

void Furnace::glint() {
  constexpr Vec2 kSpots[] = {{82, 82}, {-20, 6}, {36, 14}};
  constexpr double kEach = 0.5, kRound = 2.4;
  double when = 0.3;
  for (const Vec2 spot : kSpots) {
    Sprite& flash = part(*place_, "ui/forge/glint.png", spot);
    flash.setScale(0);
    // A flash takes 0.14 + 0.3 = 0.44 seconds and rests for the remainder of 2.4. With starts at
    // 0.3, 0.8 and 1.3 and equal rounds, the three keep their distance of half a second.
    flash.run(
        sequence(delay(when), forever(sequence(scaleTo(0.14, 1), together(scaleTo(0.3, 0), rotateBy(0.3, 45)),
                                               delay(kRound - 0.44)))));
    when += kEach;
  }
}

void Furnace::showSpirit(int element, bool isBound) {
  if (element == element_ && isBound == isBound_) return;
  // Only another element makes the beast rise anew; if just the binding changes, the parts are
  // swapped in place and go on breathing.
  const bool isNew = element && element != element_;
  element_ = element;
  isBound_ = isBound;
  behind_->removeChildren();
  before_->removeChildren();
  // Comes after the clearing, so 0 takes the beast away, and it keeps the index within kSpirits.
  if (element < 1 || element > 3) return;
  const std::string folder = kSpirits[element];
  Sprite& tail = isBound ? part(*behind_, folder + "spirit-tail-bound.png", {10, -20})
                         : part(*behind_, folder + "spirit-tail.png", {115, -65});
  Sprite& loop = part(*before_, folder + "spirit-loop.png", {-5, 40});
  Sprite& head = part(*before_, folder + "spirit-head.png", {30, 90});
  const struct {
    Sprite& part;
    double from;  // it comes out of the censer tail first
    Vec2 breath;
    double time;
  } parts[] = {{tail, 0, {2, 2}, 1.9}, {loop, 0.18, {-2, 3}, 1.6}, {head, 0.36, {3, 5}, 1.3}};
  for (const auto& [sprite, from, breath, time] : parts) {
    Sprite& node = sprite;
    const Action breathe = Util::toAndFro(moveBy(time, breath), moveBy(time, {-breath.x, -breath.y}));
    if (!isNew) {
      node.run(breathe);
      continue;
    }
    const Vec2 home = node.position();
    node.setOpacity(0);
    node.setPosition(home + Vec2{70, -90});
    node.run(sequence(delay(from), together(fadeIn(0.25), ease(Ease::Out, engine::moveTo(0.4, home)))));
    // The breathing moves by steps relative to where the part is, so it must wait for the arrival:
    // the head sets out at 0.36, is home at 0.76 and breathes from 0.81.
    node.after(from + 0.45, [&node, breathe] { node.run(breathe); });
  }
}

}  // namespace game
