// Everybody who fights by his own will, against the heroine or somebody who only stands there, and what can
// be laid on them. The upper row chooses a list, the lower one from it; a new list is a function and its line
// in kLists.
#include <set>

#include "engine/widget/layout.h"
#include "engine/widget/scroll.h"
#include "gallery/pit.h"
#include "game/battle/fighter/enemy.h"
#include "game/battle/role/buffview.h"
#include "game/battle/role/eqskill.h"
#include "game/battle/role/player.h"
#include "game/battle/role/powers.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/items.h"
#include "game/player/forge.h"

namespace gallery {
using namespace engine;
using namespace game;
namespace {

// The fighters are drawn at this scale, so the field is made wider by the same factor and still
// fills the stage.
constexpr float kScale = 0.72f;

// What all the buttons share. Changing a name does nothing by itself; meet puts the pair into the
// pit.
struct Arena {
  Pit* pit = nullptr;
  std::string role = "12005", foe = "12001010";
  void meet() { pit->change(role, foe); }
};
using ArenaRef = std::shared_ptr<Arena>;

// The name is what the button shows; take runs at the click, against the arena as it is then.
struct Choice {
  std::string name;
  std::function<void(Arena&)> take;
};
using Choices = std::vector<Choice>;

Choices enemies(const Arena&) {  // one of each model, of the tenth level where there are many
  Choices all;
  std::set<std::string> models;
  for (const Enemy& row : CfgMgr::getEnemyInfo()) {
    // Ids of eight characters must end in 010, as 12001010 does; ids of other lengths pass. The
    // model is noted only after this test, so a row left out does not use up its model.
    if (row.ally || row.attack.empty() || (row.id.size() == 8 && !row.id.ends_with("010"))) continue;
    if (!models.insert(row.model.text()).second) continue;
    all.push_back({row.name, [id = row.id](Arena& a) { a.foe = id, a.meet(); }});
  }
  return all;
}

Choices wills(const Arena&) {
  Choices all;
  for (const char* name : {"PatrolDecision", "HoldDecision", "GhostDecision", "Decision"})
    all.push_back({name, [name](Arena& a) {
                     // The pair is set up anew first, since the decision belongs to the fighter
                     // who is there afterwards.
                     a.meet();
                     CharacterBase& c = a.pit->other();
                     c.mDecision = (*decisions().find(name))(c, c.data);
                   }});
  return all;
}

Choices roles(const Arena&) {
  Choices all;
  // Changes only the first fighter; the chosen enemy stays.
  for (const auto& [name, model] : std::initializer_list<std::pair<const char*, const char*>>{
           {"dummy", "12005"}, {"sword", "0"}, {"blades", "1"}, {"spear", "2"}, {"bow", "3"}})
    all.push_back({name, [model](Arena& a) { a.role = model, a.meet(); }});
  return all;
}

// All that his model can do, whether he would choose it now or not. Will "Decision" keeps him from others.
Choices skills(const Arena& arena) {
  Choices all;
  // Taken from the enemy standing there when the list is filled. After choosing another enemy the
  // list has to be opened again to show his skills.
  const std::string model = arena.pit->stands() ? arena.pit->other().data.model.text() : "";
  for (const Skill& row : CfgMgr::getWeaponSkill()) {
    // A skill's id is the model followed by two more characters: a model of five characters takes
    // ids of seven that begin with it.
    if (row.id.size() != model.size() + 2 || !row.id.starts_with(model)) continue;
    all.push_back({row.name[1], [id = std::stoi(row.id)](Arena& a) {
                     CharacterBase& c = a.pit->other();
                     // Brought to rest first, so that the attack does not start from whatever he
                     // was doing. Then he is turned to his opponent: to the right if he stands at
                     // the smaller x.
                     c.states.forceStay();
                     c.setRight(c.getPositionX() < a.pit->me().getPositionX());
                     c.states.doAttack(SkillBook::loadSkill(id), &a.pit->me());
                   }});
  }
  return all;
}

Choices buffs(const Arena&) {  // on both
  Choices all;
  for (const Buff& row : CfgMgr::getBuff())
    if (!row.skfun.empty() || !row.gapfun.empty())
      all.push_back({row.name, [id = row.id](Arena& a) {
                       a.pit->me().buffs.addBuff(id);
                       a.pit->other().buffs.addBuff(id);
                     }});
  return all;
}

// --- the heroine: she comes when one of these is taken

Player& heroine(Arena& a) {
  // Somebody else in her place is replaced by role 0, and the pair meets anew. If a Player is
  // there already she stays as she is, with her weapon. The cast below relies on role 0 making a
  // Player.
  if (!dynamic_cast<Player*>(&a.pit->me())) a.role = "0", a.meet();
  return static_cast<Player&>(a.pit->me());
}

Choices casts(const Arena&) {  // all schools'; each comes with its weapon
  Choices all;
  for (const Skill& row : CfgMgr::getWeaponSkill()) {
    // Schools count from 1 and roles from 0, so a skill of school 3 needs role 2. Skills outside 1
    // to 4 are left out.
    const int school = GameDataMgr::getWeaponIndexBySkillId(row.id);
    if (row.kind != 1 || row.id.size() != 5 || school < 1 || school > 4) continue;
    all.push_back({row.name[1], [id = std::stoi(row.id), school](Arena& a) {
                     // Only another weapon calls for a new meeting; casting again within one
                     // school goes on with the same pair.
                     if (a.role != std::to_string(school - 1)) a.role = std::to_string(school - 1), a.meet();
                     Player& she = heroine(a);
                     // The sheets are loaded here, ahead of the delayed cast that draws from them.
                     for (const std::string& sheet : CfgMgr::getSkillConfig(id)->res)
                       pictures().loadSheet("animateframes/" + sheet + ".plist");
                     she.after(0.6, [&she, id] {  // she may have come this moment
                       she.resetMp();
                       she.applySkillAttack(true, id);
                     });
                   }});
  }
  return all;
}

Choices wardrobe(const Arena&) {
  Choices all;
  // Weapons are only those with five characters beginning with 21; the clothes are taken without a
  // filter. Both get the same ending to make a full item id.
  for (const Equip& row : CfgMgr::getWeapon())
    if (row.id.starts_with("21") && row.id.size() == 5)
      all.push_back({row.name, [id = row.id](Arena& a) { heroine(a).changeWeapon(ItemId(id + "0111-1")); }});
  for (const Equip& row : CfgMgr::getClothes())
    all.push_back(
        {row.name, [id = row.id](Arena& a) { heroine(a).appearance.changeShow(ItemId(id + "0111-1")); }});
  return all;
}

Choices powers(const Arena&) {  // with numbers that can be seen
  Choices all;
  for (const std::string& name : powerNames())
    all.push_back({name.substr(0, name.find("Att")), [name](Arena& a) {
                     Powers::putOn(heroine(a), name, {0, 30, 30, 5, 5}, {0, 30, 30, 5, 5});
                   }});
  return all;
}

// Holds functions, not finished lists, so each click on the upper row builds its choices from the
// arena of that moment.
constexpr struct {
  const char* name;
  Choices (*choices)(const Arena&);
} kLists[] = {{"Enemy", enemies}, {"Skill", skills}, {"Will", wills},    {"Against", roles},
              {"Buff", buffs},    {"Cast", casts},   {"Wear", wardrobe}, {"Power", powers}};

New<Node> show() {
  auto root = Node::make<Node>();
  const auto arena = std::make_shared<Arena>();
  Pit& pit = root->add<Pit>(kStage.width / kScale);
  pit.setScale(kScale);
  arena->pit = &pit;
  // Must come before the first fill and any click, as the choices ask the pit who stands there.
  arena->meet();

  ListView& list = root->addChild(Node::make<ListView>(ScrollView::Way::Horizontal));
  list.setName("choices");
  list.setPosition(0, 448);
  list.setSize({kStage.width, 56});
  list.setMargin(6);
  // Copied into each upper button. The shared arena lives as long as a button holds it, while the
  // list is only referred to and belongs to the same root.
  const auto fill = [&list, arena](Choices (*choices)(const Arena&)) {
    list.removeAll();
    for (const Choice& choice : choices(*arena)) {
      auto cell = Node::make<Panel>();
      cell->setSize({112, 50});
      button(
          *cell, choice.name, {56, 25},
          [arena, take = choice.take] {
            // A click while the pit has nobody standing is ignored, since the choices reach
            // straight for the fighters.
            if (arena->pit->stands()) take(*arena);
          },
          110);
      list.append(std::move(cell));
    }
  };
  float x = 70;
  for (const auto& each : kLists) {
    // Eight buttons, 112 apart, have their centres from x = 70 to 854.
    button(
        *root, each.name, {x, 534}, [fill, choices = each.choices] { fill(choices); }, 104);
    x += 112;
  }
  fill(kLists[0].choices);
  return root;
}

// What each effect of a buff looks like, and the icons of those that have one.
New<Node> looks() {
  auto root = Node::make<Node>();
  root->add<Pit>(kStage.width / kScale).setVisible(false);  // gives them a field
  Node& row = root->add<Node>();
  row.setScale(kScale);
  int i = 0;
  for (const std::string& name : buffEffects().names()) {
    // Eight to a row: number 9 stands at x = 90 + 160 = 250 in the lower row, at y = 60.
    const Vec2 at{90 + 160 * float(i % 8), i < 8 ? 420.f : 60.f};
    ++i;
    auto made = RoleBuilder::createEnemy("12001010", {.pos = at, .isWood = true});
    CharacterBase& c = row.addChild(std::move(made));
    // Each effect is added a little after its bearer has been made, by the bearer's own timer.
    c.after(0.6, [&c, name] { buffEffects().find(name)->add(c); });
    // The captions hang on the unscaled root, so the place of the figure is scaled by hand: x =
    // 250 becomes 180.
    caption(*root, name, {at.x * kScale, at.y * kScale - 20}, 14);
  }
  // These are held by nobody in the scene; they exist only to make the view show an icon for every
  // buff that has one.
  std::vector<std::shared_ptr<HeldBuff>> held;
  for (const Buff& buff : CfgMgr::getBuff()) held.push_back(std::make_shared<HeldBuff>(buff.id));
  BuffView& icons = root->add<BuffView>();
  icons.setPosition(20, 540);
  icons.setScale(0.92f);
  icons.update(held);
  return root;
}

}  // namespace

Shows arena() {
  return {{"Arena", "Arrows walk, space jumps, J strikes, B shows the bodies.", show},
          {"Buffs", "What each shows as long as it lasts.", looks}};
}

}  // namespace gallery
