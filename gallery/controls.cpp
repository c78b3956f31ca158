// The controls and the head-up display of a fight, over a field with a boss and a partner, at three quarters
// of their size.
#include "engine/draw/clip.h"
#include "gallery/board.h"
#include "game/battle/control/gestures.h"
#include "game/battle/control/lifegasqte.h"
#include "game/battle/control/qte.h"
#include "game/battle/fighter/effects.h"
#include "game/battle/fighter/enemy.h"
#include "game/battle/role/inputdecision.h"
#include "game/battle/role/rolebuilder.h"
#include "game/battle/skill/spawn.h"
#include "game/core/constants.h"
#include "game/player/currency.h"
#include "game/player/preload.h"
#include "game/player/skills.h"

namespace gallery {
using namespace engine;
using namespace game;
namespace {

// Shrinks a field as wide as the game's screen to the width of the stage.
constexpr float kZoom = kStage.width / kScreen.width;

// A clipped, scaled field with a heroine, a boss, a partner and the controls. The shows below add
// it to a stage, which runs init(), and then work on its public members: controls, boss and
// partner. Whatever they lay over the fight goes into mainLayer() or its parent, to be scaled like
// the rest.
class Duel : public ClipRect, public Field {
 public:
  void init() override {
    setSize(kStage);
    game::Effect::addEffects();
    SkillBook::addSkills();
    addRoles();
    for (const std::string& sheet : Util::getNeedFrames()) pictures().loadSheet(sheet);
    for (int slot = 1; slot <= 3; ++slot) {
      // Slots 1, 2 and 3 get the skills 41001, 41003 and 41005. Each is added to the player before
      // it is put into its slot.
      const std::string id = "4100" + std::to_string(slot * 2 - 1);
      GameDataMgr::addSkill(id);
      GameDataMgr::setCurSkill(slot, id);
    }
    GameDataMgr::setPlayerLvl(30);
    sceneWidth = kScreen.width;
    limitAreaBeginY = 36, limitAreaEndY = 150;
    main = 1, sub = 10;
    // Registered before the roles and the controls are made, so that they find this field if they
    // ask for it.
    useField(this);

    Node& view = add<Node>();
    view.setScale(kZoom);
    for (const char* layer : {"map/bg-sky.png", "map/bg-mountains.png", "map/bg-pines.png", "map/ground.png"})
      view.add<Sprite>(layer).setPosition(kScreen.width / 2, kScreen.height / 2);
    view_ = &view.add<Node>();
    // Z 10 leaves room on both sides: ultimates() lays its darkness at 9, behind the fighters, and
    // its game at 20, before them.
    layer_ = &view_->addChild(make<Node>(), 10);
    Player& heroine = layer_->addChild(RoleBuilder::createPlayer({.pos = {400, 90}}));
    role = heroine;

    // Has to exist before put() is called, which hands the partner to the controls for a life bar.
    controls = &view.add<ControlLayer>(main, sub);
    useHud(Weak<Hud>(controls));
    // Passes the buttons on to whoever decides for the heroine now, looked up at each touch, as
    // there may be nobody. Only a press can give true; a release gives false.
    controls->setClickListener([](bool pressed, int code, int skill) {
      InputDecision* input = InputDecision::current();
      if (!input) return false;
      if (pressed) return input->onButtonPressed(code, skill);
      input->onButtonRelease(code);
      return false;
    });
    boss = put("14001", 800, 3);
    partner = put("5002", 250, 1);
    setUpdates(true);
  }
  void update(double seconds) override { world().step(seconds); }
  Node* mainLayer() override { return view_; }
  Node* enemyLayer() override { return layer_; }

  ControlLayer* controls = nullptr;
  // Weak, because a fighter may leave the field while the buttons that name them remain; the deeds
  // test them before use.
  Weak<CharacterBase> boss, partner;

 private:
  // Type 3 stands for an enemy here and any other for a friend; it decides the camp, the list the
  // fighter is entered in and whether a friend's life bar is made.
  CharacterBase* put(const std::string& id, float x, int type) {
    Enemy row;
    // Tries the bare id and then two endings: for 14001 these are 14001, 14001010 and 1400110.
    // There is no break, so the last one found wins; if none is, the row keeps its defaults.
    for (const char* level : {"", "010", "10"})
      if (const Enemy* born = RoleBuilder::enemyData(id + level)) row = *born;
    // The row is a copy, so these changes leave the table's own entry as it was.
    row.type = type;
    row.hp = 10000;
    const Camp camp = type == 3 ? CAMP_ENEMY : CAMP_FRIEND;
    auto& made =
        layer_->add<EnemyRole>(Placement{.pos = {x, 130}, .camp = camp, .isWood = true}, std::move(row));
    (type == 3 ? enemys : friends).push_back(made);
    // The id is read from the finished role, because row has been moved away by now.
    if (type != 3) controls->initFriendHpView(made, made.data.id);
    return &made;
  }
  Node *view_ = nullptr, *layer_ = nullptr;
};

New<Node> display() {
  auto show = playerStage();
  Duel& duel = show->add<Duel>();
  ControlLayer& controls = *duel.controls;
  // Makes a deed that changes the boss's life bar by a fixed amount. The amount is copied into it,
  // while duel and controls are the nodes themselves.
  const auto hit = [&duel, &controls](double life) {
    return [&duel, &controls, life] {
      if (duel.boss) controls.updateBossHpView(*duel.boss, life);
    };
  };
  // The captured names are references to nodes that show owns, not to locals of display(), so the
  // deeds can still use them after it has returned.
  const struct {
    const char* name;
    std::function<void()> run;
  } deeds[] = {{"hurt", [&] { controls.changeHp(-30); }},
               {"low", [&] { controls.hpButtonTips(true); }},
               {"-400", hit(-400)},
               {"-2500", hit(-2500)},
               {"+300", hit(300)},
               {"partner",
                [&] {
                  if (duel.partner) controls.updateFriendHpView(*duel.partner, -1500);
                }},
               {"goal",
                [&] {
                  controls.addTimeCount();
                  controls.addWinCondition([&] {
                    controls.refreshWinCondition(1, true);
                    controls.refreshWinCondition(2, false);
                  });
                }},
               {"gas", [&] { controls.addLifeGas(50); }},
               {"name", [&] { controls.showSkillName(41001); }},
               {"won", [&] { controls.showVictoryTime(10); }},
               {"away", [&, out = false]() mutable {
                  // Kept inside the deed from press to press. It starts as false, so the first
                  // press hides the controls and the second shows them again.
                  out = !out;
                  out ? controls.hide("gallery") : controls.show("gallery");
                }}};
  int i = 0;
  // Eleven deeds at 84 apart end at 884; at 80 wide, each leaves a gap of 4.
  for (const auto& deed : deeds) button(*show, deed.name, {44.f + 84 * float(i++), 541}, deed.run, 80);
  return show;
}

// In the dark, as a fight has it, with what each school throws.
New<Node> ultimates() {
  auto show = playerStage();
  Duel& duel = show->add<Duel>();
  duel.controls->hide("gallery");
  duel.mainLayer()->addChild(Node::make<ColorLayer>(Color{0, 0, 0, 255}), 9);
  // The position in this list is also the number turned into LifeGasQTE::School and the one that
  // picks the button's name, so the three have to keep the same order.
  const char* schools[] = {"211050111-1", "212010111-1", "213010111-1"};
  for (int school = 0; school < 3; ++school)
    button(*show,
           school == 0   ? "sword"
           : school == 1 ? "blades"
                         : "spear",
           {60.f + 110 * float(school), 541}, [&duel, weapon = schools[school], school] {
             // The weapon is put on record before the game is built, so that it is there if the
             // game looks for it.
             GameDataMgr::record().curWeapons = weapon;
             duel.mainLayer()->addChild(
                 Node::make<LifeGasQTE>(LifeGasQTE::School(school), ScreenArguments{{"time", 8}}), 20);
           });
  return show;
}

New<Node> strokes() {
  auto show = playerStage();
  Duel& duel = show->add<Duel>();
  // The scaled view that also holds the controls; what is added here comes later than they do and
  // so is drawn over them.
  Node& above = *duel.mainLayer()->parent();
  button(*show, "trial", {60, 541}, [&above] { above.add<GestureRecognizer>(); });
  button(*show, "window", {200, 541}, [&duel, &above] {
    auto& window = above.add<GestureDetectorLayer>();
    // Takes the enemies that are on the field at the time of the press.
    for (CharacterBase* enemy : enemysOfField()) window.addEnemy(*enemy);
    // The timer is the window's own, so it cannot fire for a window that is already gone.
    window.after(5, [&window] { window.removeFromParent(); });
  });
  button(*show, "swipe", {340, 541}, [&above] { above.add<QTE>(nullptr).activeQTE(); });
  return show;
}

}  // namespace

Shows controls() {
  return {
      {"Controls", "WASD or arrows walk, space jumps, J strikes, K, L, U cast, I is the ultimate.", display},
      {"Ultimates", "Tap as fast as you can.", ultimates},
      {"Strokes", "Copy what is drawn; then strike with the finger.", strokes}};
}

}  // namespace gallery
