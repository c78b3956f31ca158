// Bodies that fall, stand and touch; sensors light up while something is in them.
#include "engine/base/random.h"
#include "engine/draw/sprite.h"
#include "engine/physics/world.h"
#include "gallery/gallery.h"

namespace gallery {
using namespace engine;
namespace {

// Steps the physics world at each update and lets a new seal fall into it every 0.4 seconds. Each
// seal is a sprite led by its body; the solids and the sensor are tied to nodes of the show as
// well.
class Falling : public Node {
 public:
  void init() override {
    for (const BodyRef& solid : {world().ground({{20, 120}, {300, 60}, {600, 60}, {910, 140}}),
                                 world().edge({20, 120}, {20, 540}), world().edge({910, 140}, {910, 540}),
                                 world().polygon({{420, 60}, {510, 60}, {490, 130}, {440, 130}})})
      solid->setNode(this);  // ends with the show

    Sprite& light = add<Sprite>("#panel-dark.png");
    light.setSize({160, 120});
    light.setPosition(200, 300);
    light.setOpacity(60);
    FixtureOptions sensor;
    sensor.sensor = true;
    // Not dynamic, so the field stays where it is put instead of falling with the seals.
    sensor.dynamic = false;
    const BodyRef area = world().box({200, 300}, {160, 120}, sensor);
    area->setNode(&light);
    // Makes both handlers, for coming and for going, around one shared count. A plain flag would
    // not do: with two seals inside, the first to leave brings the count to 1 and the light stays
    // on.
    const auto count = [&light, inside = std::make_shared<int>(0)](int change) {
      return
          [&light, inside, change](Contact&, Body*) { light.setOpacity((*inside += change) > 0 ? 200 : 60); };
    };
    area->setHandler({count(1), count(-1), {}});

    touches_ = &caption(*this, "", {465, 530});
    add<DebugShapes>().setZ(10);
    every(0.4, [this] { drop(); });
    setUpdates(true);
  }

  void update(double seconds) override {
    world().step(seconds);
    touches_->setText(std::to_string(world().bodies()) + " bodies, " + std::to_string(count_) + " touches");
  }

 private:
  void drop() {
    // Tested before the new seal is added, so at most 41 are listed. The oldest may be gone
    // already, which its weak handle tells; its entry is dropped either way.
    if (dropped_.size() > 40) {
      if (Node* oldest = dropped_.front().get()) oldest->removeFromParent();
      dropped_.erase(dropped_.begin());
    }
    Sprite& seal = add<Sprite>("#seal.png");
    const float side = float(dice().whole(24, 56));
    seal.setSize({side, side});
    // Body and sprite start from the same place and size, so that what collides is what is seen.
    const Vec2 at{float(dice().whole(60, 860)), 520};
    seal.setPosition(at);
    const BodyRef body = dice().whole(0, 1) ? world().box(at, {side, side}) : world().circle(at, side / 2);
    body->setVelocity({float(dice().whole(-6, 6)), 0});
    body->setNode(&seal);
    // From here on the physics moves the sprite, not the other way round.
    body->follow = Body::Follow::NodeFollowsBody;
    body->setHandler({[this](Contact&, Body*) { ++count_; }, {}, {}});
    dropped_.emplace_back(seal);
  }

  std::vector<Weak<Node>> dropped_;
  Label* touches_ = nullptr;
  int count_ = 0;
};

}  // namespace

Shows bodies() {
  return {{"Falling", "The dark field is a sensor: it lights up while something is in it.",
           [] { return Node::make<Falling>(); }}};
}

}  // namespace gallery
