/*
 * Keeps the characters that a dialogue can order about, each under its id and behind a wrapper
 * that turns the dialogue's orders into movement, animation and placing. Characters already on the
 * field are entered with add; comeFor creates those a dialogue names and who are still unknown.
 */
#include "game/battle/stage/people.h"

#include "game/battle/fighter/enemy.h"
#include "game/battle/stage/fieldscene.h"

namespace game {
using namespace engine;
namespace {

constexpr Vec2 kOutside{-150, 120};
constexpr double kAppear = 0.25;

}  // namespace

// Holds its character weakly: once that is gone, the id remains and every order to it does
// nothing.
struct People::Person : NPCUtil::Npc {
  explicit Person(CharacterBase& person) : person(person) {}
  void wantMoveTo(double x, double y) override {
    if (person) person->motion.wantMoveTo(float(x), float(y));
  }
  void stopMoveTo() override {
    if (person) person->motion.stopMoveTo();
  }
  void playAnimation(std::string_view name, bool loop) override {
    if (person) person->look.playAnimation(name, loop);
  }
  void setPlace(double x, double y) override {
    if (!person) return;
    person->putAt({float(x), float(y)});
    // Measured after the move, so that the new place decides which way he faces.
    person->setRight(person->getWorldRect().center().x < kScreen.width / 2);  // into the picture
    if (!person->look.mAni) return;
    person->look.mAni->setOpacity(0);
    person->look.mAni->run(fadeIn(kAppear));
  }
  Weak<CharacterBase> person;
};

People::People(FieldScene& scene) : scene(scene) {}
People::~People() = default;

void People::add(const std::string& id, CharacterBase& person) {
  all_[id] = std::make_unique<Person>(person);
}

void People::comeFor(const std::string& dialogue) {
  for (const std::string& id : NPCUtil::getAllNpc(dialogue)) {
    // The id alone counts: who was entered once isn't made again, even if his character has since
    // gone.
    if (all_.contains(id)) continue;
    auto made = RoleBuilder::createEnemy(id, {.pos = kOutside, .isnpc = true});
    if (!made) continue;
    made->look.noBornShound = true;
    made->status.mSkillInvincible = true;
    made->mDecision = std::make_unique<Decision>(*made);  // goes where he is sent, fights nobody
    add(id, scene.enemyLayer()->addChild(std::move(made)));
  }
}

// Null for an unknown id and also for a character that is gone; npc still returns the wrapper in
// the second case.
CharacterBase* People::find(std::string_view id) const {
  const auto found = all_.find(id);
  return found == all_.end() ? nullptr : found->second->person.get();
}

NPCUtil::Npc* People::npc(std::string_view id) const {
  const auto found = all_.find(id);
  return found == all_.end() ? nullptr : found->second.get();
}

std::vector<NPCUtil::Npc*> People::npcs() const {
  std::vector<NPCUtil::Npc*> all;
  for (const auto& [id, person] : all_) all.push_back(person.get());
  return all;
}

}  // namespace game
