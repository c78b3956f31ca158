// A field of battle with one of everything that can lie on it, and a fighter to walk through.
#include "engine/draw/clip.h"
#include "engine/physics/world.h"
#include "gallery/board.h"
#include "game/battle/fighter/effects.h"
#include "game/battle/fighter/enemy.h"
#include "game/battle/fighter/monsterspear.h"
#include "game/battle/skill/spawn.h"
#include "game/battle/world/find.h"
#include "game/battle/world/ground.h"
#include "game/battle/world/npc.h"
#include "game/battle/world/portal.h"
#include "game/battle/world/traps.h"
#include "game/battle/world/trigger.h"
#include "game/ui/util/drops.h"
#include "game/ui/util/items.h"
#include "game/ui/util/toasts.h"

namespace gallery {
using namespace engine;
using namespace game;
namespace {

// Stands in for the player's role: she finds things.
class Walker : public EnemyRole, public Finder {
 public:
  using EnemyRole::EnemyRole;
  Finder* finder() override { return this; }
  void collectAnimation(const ItemId& id, int64_t num) override {
    if (!id.empty()) UIUtil::toast("+" + std::to_string(num) + " " + UIUtil::getNameById(id));
  }
  void addGas(double quantity) override { UIUtil::toast("gas +" + std::to_string(int(quantity))); }
  void addGrass(std::string_view id) override { UIUtil::toast("grass " + std::string(id)); }
};

class Battlefield : public ClipRect, public Field {
 public:
  explicit Battlefield(float from) : from_(from) {}

  void init() override {
    setSize(kStage);
    Effect::addEffects();
    SkillBook::addSkills();
    useField(this);
    sceneWidth = kWidth;
    limitAreaBeginY = 36, limitAreaEndY = 150;

    view_ = &add<Node>();
    view_->setScale(kScale);
    for (float x = 0; x < kWidth; x += kScreen.width) {
      Sprite& soil = view_->add<Sprite>("map/ground.png");
      soil.setAnchor(0, 0);
      soil.setX(x);
    }
    layer_ = &view_->add<Node>();
    bodies_ = &view_->addChild(make<DebugShapes>(), 10);
    bodies_->setVisible(false);
    layGround();
    layTriggers();
    layFinds();
    layTraps();
    come();
    listenKeys(
        {[this](const std::string& key) { press(key); }, [this](const std::string& key) { letGo(key); }});
    setUpdates(true);
  }

  void update(double seconds) override {
    world().step(seconds);
    if (!me_) come();
    const float half = kStage.width / kScale / 2;
    camera_ = {std::clamp(me_->getPosition().x, half, kWidth - half) - half, 0};
    view_->setX(-camera_.x * kScale);
  }

  Node* mainLayer() override { return layer_; }
  Node* enemyLayer() override { return layer_; }
  Vec2 camera() const override { return camera_; }
  bool hasWaves() const override { return true; }
  void onContactEnemyTrigger(std::string_view node, std::string_view) override {
    UIUtil::toast("here comes " + std::string(node));
  }
  void jumpToDream(int type, std::function<void()>) override {
    UIUtil::toast("dream " + std::to_string(type));
  }

  void press(const std::string& key) {
    if (key == "b") bodies_->setVisible(!bodies_->isVisible());
    if (!me_) return;
    Motion& m = me_->motion;
    if (key == "left" || key == "right") m.moveLRTag = key == "left" ? Way::left : Way::right;
    if (key == "up" || key == "down") m.moveUDTag = key == "up" ? Way::up : Way::down;
    if (isWay(key)) me_->doRun(m.moveLRTag == Way::none ? me_->isRight() : m.moveLRTag == Way::right);
    if (key == "space") me_->doJump(false);
    if (key == "j" && !me_->mSkillList.empty()) me_->states.doAttack(me_->mSkillList[0], nullptr);
  }

 private:
  static constexpr float kWidth = 6800, kScale = 0.78f;
  static bool isWay(const std::string& key) {
    return key == "left" || key == "right" || key == "up" || key == "down";
  }
  void letGo(const std::string& key) {
    if (me_ && isWay(key)) me_->motion.doStay();
  }
  void come() {
    Enemy row;
    row.model = ItemId("12001");
    row.hp = 1000, row.ak = 60;
    if (const Enemy* born = RoleBuilder::enemyData("12001010")) row.attack = born->attack;
    Walker& walker =
        layer_->add<Walker>(Placement{.pos = {from_, 90}, .camp = CAMP_FRIEND, .isWood = true}, row);
    walker.setRight(true);
    me_ = walker;
    role = walker;
  }
  void name(const char* text, float x, float y = 560) { caption(*layer_, text, {x, y}, 22); }

  void layGround() {
    layer_->add<Ground>(MapGround{{{0, 0}, {kWidth, 0}}});
    layer_->add<EdgeGround>(Vec2{0, 0}, Vec2{0, 1440});
    layer_->add<EdgeGround>(Vec2{kWidth, 1440}, Vec2{kWidth, 0});
    name("platform", 500);
    MapPlatform plank;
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
    layer_->add<NPC>(talk, Vec2{2500, 130});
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
        {"falling plank", "16041"}, {"stone lion", "16051"},   {"barrels", "170011050"},
    };
    float x = 3800;
    for (const auto& [text, code] : traps) {
      name(text, x);
      MapPlace place;
      place.id = code, place.pos = {x, 90};
      if (auto trap = makeTrap(place)) layer_->addChild(std::move(trap));
      x += 380;
    }
    name("a boss's spear", x);
    Enemy boss;
    boss.model = ItemId("14001");
    auto& owner =
        layer_->add<EnemyRole>(Placement{.pos = {x + 300, 120}, .camp = CAMP_ENEMY, .isWood = true}, boss);
    layer_->add<MonsterSpear>(owner, Vec2{x, 90}, Size{100, 150}, 10);
  }

  const float from_;
  Node *view_ = nullptr, *layer_ = nullptr, *bodies_ = nullptr;
  Weak<CharacterBase> me_;
  Vec2 camera_;
};

Show from(const char* name, float x) {
  return {name, "Arrows walk, space jumps, J strikes what can be broken, B shows the bodies.", [x] {
            auto root = playerStage();
            root->add<Battlefield>(x);
            return root;
          }};
}

}  // namespace

Shows battlefield() {
  return {from("Ground", 200), from("Triggers", 1450), from("Finds", 2700), from("Traps", 3600)};
}

}  // namespace gallery
