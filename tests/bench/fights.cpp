// How long a frame of a fight takes, with the game's own content and nothing drawn.
#include <cstdio>

#include "engine/base/clock.h"
#include "engine/draw/canvas.h"
#include "engine/scene/director.h"
#include "engine/system/files.h"
#include "game/battle/fighter/enemy.h"
#include "game/battle/role/rolebuilder.h"
#include "game/battle/skill/spawn.h"
#include "game/player/store.h"
#include "tests/bench/works.h"

using namespace engine;
using namespace game;

namespace {

// The ring is both the running scene and the field of the fight. Its update steps the physics
// world, so director().frame() moves bodies too, and both layers are the ring itself.
struct Ring : Scene, Field {
  Ring() {
    setUpdates(true);
    sceneWidth = 2000;
  }
  void update(double seconds) override { world().step(seconds); }
  Node* mainLayer() override { return this; }
  Node* enemyLayer() override { return this; }
};

}  // namespace

// Twenty of them run, jump, strike, are thrown and burn.
double fighters() {
  const auto renderer = makeRenderer(RenderMode::Blind);
  files().setSearchPath({"build/res"});
  engine::clock().setByHand(1e9);
  GameDataMgr::setRecord({});
  SkillBook::addSkills();
  addRoles();
  director().setInterval(1.0 / 60);
  director().replace(Node::make<Ring>());
  director().frame();
  auto& ring = static_cast<Ring&>(*director().running());
  useField(&ring);

  constexpr int kAll = 20;
  std::vector<CharacterBase*> all;
  for (int i = 0; i < kAll; ++i) {
    // Fighters 0, 4, 8, 12 and 16 get the second row, the other fifteen the first.
    const Enemy* row = RoleBuilder::enemyData(i % 4 ? "12001010" : "12006010");
    // The comma lets one statement print and return. The huge number keeps the work far above its
    // goal, where 0 would look like a success.
    if (!row) return std::fprintf(stderr, "no enemies\n"), 1e9;
    const Camp camp = i % 2 ? CAMP_ENEMY : CAMP_FRIEND;
    // The places run from 100 to 1810, inside the width of 2000.
    all.push_back(&ring.add<EnemyRole>(Placement{.pos = {100.f + 90 * i, 100}, .camp = camp}, *row));
    (i % 2 ? ring.enemys : ring.friends).push_back(all.back());
  }
  auto blow = std::make_shared<SkillRecord>();
  blow->per = 0.1, blow->interrupt = true, blow->flyrate = 0.5, blow->flyx = 200, blow->flyy = 900;

  int frame = 0, hurt = 0, strikes = 0;
  const double result = median([&] {
    // One fighter acts in each frame and the next one is its target; the last wraps round to the
    // first.
    CharacterBase &c = *all[size_t(frame % kAll)], &next = *all[size_t((frame + 1) % kAll)];
    // The acting fighter is healed first, so every fighter gets its full life back once in 20
    // frames and the blows and burns of a long run don't add up.
    c.stats.mLife = c.getMaxLife();
    // The action changes after all twenty had a turn, and the cycle repeats after 80 frames. In
    // frame 45, 45 / 20 % 4 is 2: fighter 5 strikes fighter 6.
    switch (frame / kAll % 4) {
      case 0:
        c.doJump(true);
        break;
      case 1:
        c.motion.moveLRTag = frame % 2 ? Way::left : Way::right, c.doRun(frame % 2 == 0);
        break;
      case 2:
        strikes += c.states.doAttack(c.mSkillList.front(), &next);
        break;
      case 3:
        c.doHurtEx(next, blow, true, frame % 2), hurt += c.states.is(State::hurting);
        break;
    }
    c.status.show(Status::Burn, 1);
    ++frame;
    engine::clock().advance(1.0 / 60);
    director().frame();
  });
  // Both counts include the warm-up rounds. The message only warns; the median is still returned.
  if (!hurt || !strikes) std::fprintf(stderr, "nobody fights\n");
  director().clear();
  return result;
}
