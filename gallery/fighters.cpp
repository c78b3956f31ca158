// Fighters as the field has them: how they stand, run, jump and strike, and what a blow or an ailment does to
// them.
#include "gallery/pit.h"

namespace gallery {
using namespace engine;
using namespace game;
namespace {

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
