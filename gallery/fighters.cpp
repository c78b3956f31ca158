// Fighters as the field has them: how they stand, run, jump and strike, and what a blow or an ailment does to
// them. Arrows walk, space jumps, J strikes, B shows the bodies.
#include "gallery/gallery.h"
#include "game/battle/fighter/effects.h"
#include "game/battle/fighter/enemy.h"

namespace gallery {
using namespace engine;
using namespace game;
namespace {

class Pit : public Node, public Field {
 public:
  void init() override {
    Effect::addEffects();
    world().clear();
    sceneWidth = kStage.width;
    limitAreaBeginY = 200, limitAreaEndY = 290;
    useField(this);
    for (const float y : {limitAreaBeginY, limitAreaEndY}) {
      Sprite& rim = add<Sprite>("white.png");
      rim.setSize({kStage.width, 2});
      rim.setPosition(kStage.width / 2, y);
      rim.setColor({0, 0, 0});
      rim.setOpacity(40);
    }
    layer_ = &add<Node>();
    bodies_ = &addChild(make<DebugShapes>(), 10);
    bodies_->setVisible(false);
    listenKeys(
        {[this](const std::string& key) { press(key); }, [this](const std::string& key) { letGo(key); }});
    setUpdates(true);
    change("12001");
  }
  void update(double seconds) override {
    world().step(seconds);
    if (!me_) change(id_);  // he died
  }
  void onExit() override {
    useField(nullptr);
    world().clear();
  }
  Node* mainLayer() override { return layer_; }
  Node* enemyLayer() override { return layer_; }

  void change(const std::string& model) {
    id_ = model;
    layer_->removeChildren();
    me_ = put(model, 330, CAMP_ENEMY);
    other_ = put("12005", 600, CAMP_FRIEND);
    if (me_) me_->setRight(true);
  }
  CharacterBase& me() { return *me_; }
  CharacterBase& other() { return *other_; }
  bool stands() const { return me_ && other_; }

 private:
  CharacterBase* put(const std::string& model, float x, Camp camp) {
    Enemy row;
    row.model = ItemId(model);
    row.hp = 1000, row.ak = 60;
    if (const Enemy* born = RoleBuilder::enemyData(model + "010"))
      row.attack = born->attack, row.skill = born->skill;
    return &layer_->add<EnemyRole>(Placement{.pos = {x, 240}, .camp = camp, .isWood = true}, row);
  }
  void press(const std::string& key) {
    if (key == "b") bodies_->setVisible(!bodies_->isVisible());
    if (!stands()) return;
    Motion& m = me_->motion;
    if (key == "left" || key == "right") m.moveLRTag = key == "left" ? Way::left : Way::right;
    if (key == "up" || key == "down") m.moveUDTag = key == "up" ? Way::up : Way::down;
    if (key == "left" || key == "right" || key == "up" || key == "down")
      me_->doRun(m.moveLRTag == Way::none ? me_->isRight() : m.moveLRTag == Way::right);
    if (key == "space") me_->doJump(true);
    if (key == "j" && !me_->mSkillList.empty()) me_->states.doAttack(me_->mSkillList[0], other_.get());
  }
  void letGo(const std::string& key) {
    if (!stands()) return;
    if (key == "space") me_->motion.stopFly();
    if (key == "left" || key == "right" || key == "up" || key == "down") me_->motion.doStay();
  }

  std::string id_;
  Node *layer_ = nullptr, *bodies_ = nullptr;
  Weak<CharacterBase> me_, other_;
};

using Deed = std::function<void(CharacterBase& me, CharacterBase& other)>;
struct Deeds {
  const char* name;
  Deed run;
};

New<Node> withButtons(const std::vector<Deeds>& deeds) {
  auto root = Node::make<Node>();
  Pit& pit = root->add<Pit>();
  int i = 0;
  for (const char* model : {"12001", "12006", "13004", "14001", "0"})
    button(
        *root, model, {60.f + 90 * float(i++), 530}, [&pit, model] { pit.change(model); }, 84);
  i = 0;
  for (const Deeds& deed : deeds) {
    button(
        *root, deed.name, {60.f + 101 * float(i % 9), 130.f - 46 * float(i / 9)},
        [&pit, run = deed.run] {
          if (pit.stands()) run(pit.me(), pit.other());
        },
        96);
    ++i;
  }
  return root;
}

New<Node> states() {
  const auto walk = [](Way way) {
    return [way](CharacterBase& c, CharacterBase&) {
      c.motion.moveLRTag = way;
      c.doRun(way == Way::right);
    };
  };
  const auto strike = [](size_t which) {
    return [which](CharacterBase& c, CharacterBase& other) {
      if (c.mSkillList.size() > which) c.states.doAttack(c.mSkillList[which], &other);
    };
  };
  return withButtons({
      {"left", walk(Way::left)},
      {"right", walk(Way::right)},
      {"stay", [](CharacterBase& c, CharacterBase&) { c.motion.doStay(); }},
      {"jump", [](CharacterBase& c, CharacterBase&) { c.doJump(false); }},
      {"glide", [](CharacterBase& c, CharacterBase&) { c.doJump(true); }},
      {"blow", strike(0)},
      {"special", strike(1)},
      {"push",
       [](CharacterBase& c, CharacterBase&) {
         c.motion.setKeepMove(0, {c.facing() * 900, 0});
       }},
      {"trace", [](CharacterBase& c, CharacterBase& o) { c.motion.startTrace(&o, 1, 400); }},
      {"talk", [](CharacterBase& c, CharacterBase&) { c.look.talk("此路是我开！"); }},
      {"skill name", [](CharacterBase& c, CharacterBase&) { c.look.showSkillName("横扫千军"); }},
      {"friend", [](CharacterBase& c, CharacterBase&) { c.look.showFriendMark(); }},
      {"stand-up", [](CharacterBase& c, CharacterBase&) { c.look.standupAttackAni(); }},
      {"appear", [](CharacterBase& c, CharacterBase&) { c.onEnterStage(); }},
      {"off", [](CharacterBase& c, CharacterBase&) { c.setActive(!c.isActive()); }},
      {"die", [](CharacterBase& c, CharacterBase&) { c.death.doDie(); }},
  });
}

}  // namespace

Shows fighters() {
  return {{"States", "Arrows walk, space jumps and glides, J strikes, B shows the bodies.", states}};
}

}  // namespace gallery
