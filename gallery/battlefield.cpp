// A field of battle with one of everything that can lie on it, and a fighter to walk through.
#include "engine/draw/clip.h"
#include "engine/physics/world.h"
#include "gallery/board.h"
#include "gallery/pit.h"
#include "game/battle/fighter/monsterspear.h"
#include "game/battle/role/inputdecision.h"
#include "game/battle/role/rolebuilder.h"
#include "game/battle/skill/spawn.h"
#include "game/battle/world/find.h"
#include "game/battle/world/ground.h"
#include "game/battle/world/npc.h"
#include "game/battle/world/portal.h"
#include "game/battle/world/traps.h"
#include "game/battle/world/trigger.h"
#include "game/player/preload.h"
#include "game/ui/util/drops.h"
#include "game/ui/util/toasts.h"

namespace gallery {
using namespace engine;
using namespace game;
namespace {

// A clipped picture and the Field that battle code talks to, in one object. init() registers it,
// lays the things out from left to right and brings the heroine; update() then steps the physics,
// replaces her if she is gone and moves the view after her. What is laid out hangs in layer_,
// inside the scaled view_, so it scrolls as one.
class Battlefield : public ClipRect, public Field {
 public:
  explicit Battlefield(float from) : from_(from) {}

  void init() override {
    setSize(kStage);
    SkillBook::addSkills();
    addRoles();
    for (const std::string& sheet : Util::getNeedFrames()) pictures().loadSheet(sheet);
    // The field is registered and its limits are set before any role, trap or trigger is made, so
    // that whatever asks for the current field while it is being built gets this one.
    useField(this);
    sceneWidth = kWidth;
    limitAreaBeginY = 36, limitAreaEndY = 150;

    view_ = &add<Node>();
    view_->setScale(kScale);
    // Tiles the soil by its left edge until the width is covered; the last tile may reach past
    // kWidth, where the camera does not go.
    for (float x = 0; x < kWidth; x += kScreen.width) {
      Sprite& soil = view_->add<Sprite>("map/ground.png");
      soil.setAnchor(0, 0);
      soil.setX(x);
    }
    layer_ = &view_->add<Node>();
    // A child of the view, so that the outlines scale and scroll with the bodies they show, and
    // above layer_ so that nothing hides them.
    bodies_ = &view_->addChild(make<DebugShapes>(), 10);
    bodies_->setVisible(false);
    // Hangs on this node and not on the view, so it stays in its corner while the field scrolls.
    life_ = &caption(*this, "", {90, 530});
    layGround();
    layTriggers();
    layFinds();
    layTraps();
    // Needs layer_, and has to come before updates start.
    come();
    listenKeys(
        {[this](const std::string& key) { press(key); }, [this](const std::string& key) { letGo(key); }});
    setUpdates(true);
  }

  void update(double seconds) override {
    world().step(seconds);
    // me_ is weak and turns empty when her node is gone. A new heroine is made at from_ before the
    // lines below look at her.
    if (!me_) come();
    life_->setText("life " + std::to_string(std::lround(100 * me_->stats.mLife / me_->getMaxLife())) + " %");
    // Half of what is visible, in units of the field. A stage 780 wide would show 1000 units at a
    // scale of 0.78: half is 500, and the camera would run from 0 to 5800, never showing anything
    // beyond either end.
    const float half = kStage.width / kScale / 2;
    camera_ = {std::clamp(me_->getPosition().x, half, kWidth - half) - half, 0};
    // The camera counts in field units but the view is placed in those of its parent, hence the
    // scale; the view moves against the camera.
    view_->setX(-camera_.x * kScale);
  }

  Node* mainLayer() override { return layer_; }
  Node* enemyLayer() override { return layer_; }
  Vec2 camera() const override { return camera_; }
  bool hasWaves() const override { return true; }
  // This and the next two answer the field's events with a toast, so that a trigger can be seen to
  // work without a real scene behind it.
  void onContactEnemyTrigger(std::string_view node, std::string_view) override {
    UIUtil::toast("here comes " + std::string(node));
  }
  // The follow-up goes along with the toast and is not called here.
  void addNpcLayerDialog(std::string_view id, std::function<void()> end) override {
    UIUtil::toast("talk " + std::string(id), std::move(end));
  }
  void jumpToDream(int, std::function<void()>) override { UIUtil::toast("a dream"); }

 private:
  static constexpr float kWidth = 6800, kScale = 0.78f;
  void press(const std::string& key) {
    if (key == "b") bodies_->setVisible(!bodies_->isVisible());
    // controlOf() gives 0 for a key that is no control, and such keys are dropped.
    if (const int code = controlOf(key)) InputDecision::current()->onButtonPressed(code);
  }
  void letGo(const std::string& key) {
    if (const int code = controlOf(key)) InputDecision::current()->onButtonRelease(code);
  }
  // Used at the start and again whenever she is gone. Her own handle me_ and the field's role have
  // to be set together, or the battle code and the camera would follow different figures.
  void come() {
    Player& player = layer_->addChild(RoleBuilder::createPlayer({.pos = {from_, 90}}));
    player.setRight(true);
    me_ = player;
    role = player;
  }
  // Captions hang in layer_, so they scroll with the things they name.
  void name(const char* text, float x, float y = 560) { caption(*layer_, text, {x, y}, 22); }

  void layGround() {
    layer_->add<Ground>(MapGround{{{0, 0}, {kWidth, 0}}});
    layer_->add<EdgeGround>(Vec2{0, 0}, Vec2{0, 1440});
    layer_->add<EdgeGround>(Vec2{kWidth, 1440}, Vec2{kWidth, 0});
    name("platform", 500);
    MapPlatform plank;
    // The picture's x of 500 is the middle of the walkable line from 380 to 620; moving one means
    // moving the other.
    plank.from = {380, 260}, plank.to = {620, 260}, plank.id = 2;
    plank.src = "town/fence.png", plank.pos = {500, 200};
    layer_->add<GroundPlatform>(plank);
    name("leaves", 800);
    layer_->add<LeafShake>(Vec2{800, 260}, "town/willow.png");
    name("where an escort ends", 1050);
    layer_->add<Destination>(1050.f);
    name("way out", 1300);
    MapPlace way;
    way.id = "1", way.pos = {1300, 200};
    layer_->add<EdgePoint>(way);
    name("enemies turn back", 200);
    layer_->add<Prison>(MapSegment{{200, 0}, {200, 720}});
    name("a fall ends here", 1300, 20);
    layer_->add<DeathLine>(MapSegment{{1200, -10}, {1400, -10}});
  }
  void layTriggers() {
    name("enemies come", 1600);
    MapArea area;
    area.id = "10101", area.pos = {1600, 0}, area.size = Size{10, 720};
    layer_->add<Trigger>(area);
    name("side dungeon", 1900);
    layer_->add<InstanceZoneTrigger>(Vec2{1900, 90}, 7);
    name("portal", 2200);
    layer_->add<Portal>(Vec2{2200, 90}, 1);
    name("somebody to talk to", 2500);
    Dialogue talk;
    talk.id = "1", talk.npc = "shusheng";
    layer_->add<NPC>(talk, Vec2{2500, 130}, 1, Size{200, 200});
  }
  void layFinds() {
    name("what falls", 2850);
    UIUtil::scatter({{"91000", 30}, {"211010111", 1}, {"32005", 3}, {"31101", 1}}, {2850, 100}, *layer_);
    name("soul", 3100);
    layer_->add<LifeGas>(Vec2{3100, 150});
    name("treasure", 3300);
    layer_->add<Box>(Reward{"32001", 5}, Vec2{3300, 90});
    name("grass", 3500);
    MapPlace grass;
    grass.id = "50001", grass.pos = {3500, 90};
    layer_->add<Grass>(grass);
  }
  void layTraps() {
    constexpr std::pair<const char*, const char*> traps[] = {
        {"spikes", "16001"},        {"poison water", "16011"}, {"fissure", "16021"},
        {"falling plank", "16041"}, {"stone lion", "16051"},   {"barrels", "170011100"},
    };
    // Six traps at 380 apart stand from 3800 to 5700, which leaves x at 6080 for the spear and
    // 6380 for its boss, still inside the width of 6800. One more trap would push the boss to
    // 6760, almost against the wall.
    float x = 3800;
    for (const auto& [text, code] : traps) {
      name(text, x);
      MapPlace place;
      // The caption is wrapped in a string_view so that its letters are compared; with two plain
      // pointers it would be their addresses.
      place.id = code,
      place.pos = {x, std::string_view(text) == "stone lion" ? 160.f : 90.f};  // guards her lane
      // If no trap is made for a code, its caption stands alone and the row goes on.
      if (auto trap = makeTrap(place)) layer_->addChild(std::move(trap));
      x += 380;
    }
    name("a boss's spear", x);
    Enemy boss;
    boss.model = ItemId("14001");
    // The spear takes its owner by reference, so the boss has to be made first.
    auto& owner =
        layer_->add<EnemyRole>(Placement{.pos = {x + 300, 120}, .camp = CAMP_ENEMY, .isWood = true}, boss);
    layer_->add<MonsterSpear>(owner, Vec2{x, 90}, Size{100, 150}, 10);
  }

  const float from_;
  Node *view_ = nullptr, *layer_ = nullptr, *bodies_ = nullptr;
  Weak<Player> me_;
  Label* life_ = nullptr;
  Vec2 camera_;
};

// Keeps only the name and the place; a new stage and a new field are built each time the show is
// opened.
Show from(const char* name, float x) {
  return {name, "Arrows walk, space jumps, J strikes what can be broken, B shows the bodies.", [x] {
            auto root = playerStage();
            root->add<Battlefield>(x);
            return root;
          }};
}

}  // namespace

// Four doors into the same field, each a little to the left of its first exhibit: 1450 before the
// trigger at 1600, 2700 before the finds at 2850, 3600 before the spikes at 3800.
Shows battlefield() {
  return {from("Ground", 300), from("Triggers", 1450), from("Finds", 2700), from("Traps", 3600)};
}

}  // namespace gallery
