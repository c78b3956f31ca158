// Attacks without a fight around them: the blows of each school's combos, and every attack function that
// tables can name, cast at somebody who stands there.
#include "engine/widget/field.h"
#include "engine/widget/layout.h"
#include "engine/widget/scroll.h"
#include "gallery/pit.h"
#include "game/battle/role/player.h"
#include "game/core/schools.h"
#include "game/core/tables/cfg_mgr.h"

namespace gallery {
using namespace engine;
using namespace game;
namespace {

// In the order of schools().
constexpr struct {
  // The index doubles as the school's number: combos() stores it and looks up schools() with it,
  // so a row moved out of place would pair one school's model with another's steps.
  const char *name, *model;
} kSchools[] = {{"sword", "0"}, {"blades", "1"}, {"spear", "2"}, {"bow", "3"}};

New<Node> combos() {
  auto root = Node::make<Node>();
  Pit& pit = root->add<Pit>();
  pit.change("0");
  // Shared by the school buttons, which write it, and the step buttons, which read it. It is on
  // the heap because those handlers run long after combos() has returned, and it starts at 0 to
  // match the model chosen just above.
  const auto school = std::make_shared<int>(0);
  for (int i = 0; i < 4; ++i)
    button(
        *root, kSchools[i].name, {90.f + 120 * float(i), 530},
        [&pit, school, i] {
          *school = i;
          pit.change(kSchools[i].model);
        },
        110);
  for (const bool air : {false, true})
    for (int step = 1; step <= 5; ++step)
      button(
          *root, (air ? "air " : "step ") + std::to_string(step),
          {90.f + 120 * float(step - 1), air ? 50.f : 100.f},
          [&pit, school, air, step] {
            // Tested at each press, before me() and other() are used.
            if (!pit.stands()) return;
            CharacterBase& c = pit.me();
            const int first = schools()[size_t(*school)].firstStep;
            c.states.forceStay();
            // The index runs from 1 to 5 in the air as well; only the skill's id tells ground from
            // air.
            c.mCurAttackIndex = step;
            // Steps count from 1 and ids from firstStep, hence the minus one: step 3 loads
            // firstStep + 2 on the ground and firstStep + 12 in the air.
            c.states.doAttack(SkillBook::loadSkill(first + (air ? 10 : 0) + step - 1), &pit.other());
          },
          110);
  return root;
}

// The nine skills of each school and its ultimate, and what else the heroine can do.
New<Node> arts() {
  auto root = Node::make<Node>();
  Pit& pit = root->add<Pit>();
  pit.change("0");
  // Looked up at each press instead of kept, because pit.change() may put somebody else there. It
  // gives null when nobody stands or when the figure is not a Player, and the buttons below do
  // nothing then.
  const auto heroine = [&pit] { return pit.stands() ? dynamic_cast<Player*>(&pit.me()) : nullptr; };
  for (int i = 0; i < 4; ++i)
    button(
        *root, kSchools[i].name, {90.f + 120 * float(i), 530}, [&pit, i] { pit.change(kSchools[i].model); },
        110);
  for (int skill = 1; skill <= 10; ++skill)
    button(
        *root, std::to_string(skill), {50.f + 90 * float(skill - 1), 100},
        [heroine, skill] {
          Player* role = heroine();
          if (!role) return;
          // With pID 2, skill 3 becomes 43003 and skill 10 becomes 43010.
          const int id = 41000 + 1000 * role->pID + skill;
          // Which sheets are needed depends on the school of the moment, so they are loaded at the
          // press, ahead of the attack that shows them. An id without a row only skips the
          // loading.
          if (const Skill* row = CfgMgr::getSkillConfig(id))
            for (const std::string& sheet : row->res)
              pictures().loadSheet("animateframes/" + sheet + ".plist");
          role->resetMp();
          role->applySkillAttack(false, id);
        },
        84);
  // Makes a deed for one thing, with the same signature as the others in the table. It keeps the
  // bare pointer, so what is passed in has to be a literal or live as long.
  const auto throws = [&pit](const char* thing) {
    return [&pit, thing](Player& role) {
      // Copied out before the change, since role may not outlast it. Below, the heroine is fetched
      // again through pit.me() and role is left alone.
      const std::string school = std::to_string(role.pID);
      GameDataMgr::record().curHiddenWeapon = thing;
      pit.change(school);  // she takes it along when she comes
      if (auto* again = dynamic_cast<Player*>(&pit.me())) again->applyHiddenWeapon();
    };
  };
  const std::pair<const char*, std::function<void(Player&)>> deeds[] = {
      {"stone", throws("11001")},
      {"charm", throws("11002")},
      {"trap", throws("11003")},
      {"clothes", [](Player& role) { role.appearance.changeShow("22010"); }},
      {"level up", [](Player& role) { role.lvlUp(); }},
      {"fall", [](Player& role) { role.damage.subtractLife(1e6); }},
      {"rise", [](Player& role) { role.relive(); }},
      {"win", [](Player& role) { role.appearance.playWinAnimation(); }},
      {"find", [](Player& role) { role.collectAnimation("31101", 2); }},
      {"aura", [](Player& role) { role.appearance.continuityDmgBuffAni(); }},
  };
  float x = 50;
  for (const auto& [name, deed] : deeds) {
    // The handler takes its own copy of the deed, because the table is gone once arts() returns.
    button(
        *root, name, {x, 50},
        [heroine, deed = deed] {
          if (Player* role = heroine()) deed(*role);
        },
        84);
    x += 90;
  }
  return root;
}

// Runs one attack function directly, without loading a skill for it. The name has to be one that
// attackFunctions() knows; functions() takes its rows from names(), so theirs are.
void cast(Pit& pit, const std::string& function) {
  if (!pit.stands()) return;
  CharacterBase& c = pit.me();
  // A figure that has not struck yet has no skill record, so one is made for the function to work
  // with. It stays with her, and later casts use it again.
  if (!c.mSkill) {
    c.mSkill = std::make_shared<SkillRecord>();
    c.mSkill->hxend = 450;  // far enough for what goes out and comes back
  }
  (*attackFunctions().find(function))(c, &pit.other());
}

New<Node> functions() {
  auto root = Node::make<Node>();
  Pit& pit = root->add<Pit>();
  pit.setX(-180);
  // A function called by its name does not tell which row it belongs to, so the sheets of all
  // weapon skills are loaded beforehand.
  for (const Skill& row : CfgMgr::getWeaponSkill())
    for (const std::string& sheet : row.res) pictures().loadSheet("animateframes/" + sheet + ".plist");
  ListView& list = root->addChild(styled<ListView>("list"));
  list.setPosition(kStage.width - 300, 0);
  list.setSize({300, kStage.height - 60});
  TextField& part = root->addChild(styled<TextField>("field"));
  part.setPosition(kStage.width - 150, kStage.height - 30);
  part.setPlaceholder("part of a name", {140, 130, 120});
  // Builds the rows anew from the text in the field. An empty text is found in every name, so
  // clearing the field brings the whole list back; capitals count.
  const auto fill = [&pit, &list, &part] {
    list.removeAll();
    for (const std::string& name : attackFunctions().names()) {
      if (name.find(part.text()) == std::string::npos) continue;
      auto row = Node::make<Panel>();
      row->setSize({290, 44});
      button(
          *row, name, {145, 22}, [&pit, name] { cast(pit, name); }, 280);
      list.append(std::move(row));
    }
  };
  part.onEvent([fill](TextField::Event e) {
    if (e == TextField::Event::Inserted || e == TextField::Event::Deleted) fill();
  });
  // No event has come from the field yet, so the first filling is done by hand.
  fill();
  return root;
}

}  // namespace

Shows attacks() {
  return {{"Combos", "Arrows walk, space jumps, B shows the bodies.", combos},
          {"Heroine", "Arrows walk, space jumps and glides, J strikes, B shows the bodies.", arts},
          {"Attacks", "What each function does by itself. Arrows walk, B shows the bodies.", functions}};
}

}  // namespace gallery
