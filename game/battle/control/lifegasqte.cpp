/*
 * Plays the ultimate as a screen over the running fight: an entrance, a time of tapping, and one
 * last blow. Each tap and a steady timer drop a weapon of the school's kind and strike everyone in
 * sight with a weak copy of her first standing attack. Only taps are counted, and their number
 * scales the second copy, which makes the last blow. That blow is handed to the fighter, because
 * the screen closes at about the same moment. Leaving the screen brings the controls back and
 * removes the backdrop, which hangs in the field and not under this node.
 */
#include "game/battle/control/lifegasqte.h"

#include <algorithm>
#include <cmath>

#include "engine/base/random.h"
#include "engine/base/utf8.h"
#include "game/battle/world/trap.h"
#include "game/core/audio.h"
#include "game/core/notification.h"
#include "game/core/schools.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/player/looks.h"
#include "game/player/weapons.h"
#include "game/ui/colors.h"
#include "game/ui/csbloader.h"
#include "game/ui/outfit.h"
#include "game/ui/rolefigure.h"
#include "game/ui/roundicon.h"
#include "game/ui/util/placing.h"

namespace game {
using namespace engine;
namespace {

constexpr double kIntro = 1.75, kFirstStrike = 1, kEachStrike = 0.5, kVolley = 0.1, kEnd = 0.5;
constexpr Vec2 kMiddle{640, 360}, kSun{648, 424}, kFloor{640, 76}, kPrompt{640, 420};
constexpr Vec2 kHeroine{190, -190}, kName{338, 645};
constexpr float kLarge = 3.1f, kPortrait = 1.4f, kWord = 78, kWordGap = 85;
constexpr size_t kMostSwords = 20;

float between(int low, int high) { return float(dice().whole(low, high)); }

// Arrows rain as swords do.
bool isBow() { return GameDataMgr::roleKind(GameDataMgr::getCurWeapons()) == School::Bow; }

// How hard each tap makes the last blow: less where they were many.
double rateOf(int taps) {
  constexpr double rates[] = {0.6, 0.7, 0.8};
  // The first threshold reached decides, so their order in the table matters. A missing one is
  // passed over, and when none is reached the rate is 0.6.
  for (int i = 0; i < 3; ++i) {
    const std::string enough = CfgMgr::getConfig("qte_clicktimes" + std::to_string(i + 1));
    if (!enough.empty() && taps >= std::atof(enough.c_str())) return rates[i];
  }
  return rates[0];
}

// No tap makes it weaker.
double strengthOf(int taps) {
  // A higher count can fall to a lower rate: 19 taps at 0.7 give 13.3, but 20 at 0.6 only 12, so
  // the best value up to the count is kept. Without a tap the result is 0.
  double best = 0;
  for (int i = 1; i <= taps; ++i) best = std::max(best, i * rateOf(i));
  return best;
}

// The last one throws each away from where he looks, however high he is.
void hitAll(CharacterBase& role, const SkillRef& skill, bool last) {
  for (CharacterBase* enemy : enemysOfField())
    if (enemy->isInScreen(last)) enemy->doHurtEx(role, skill, true, last ? !enemy->isRight() : true);
  // The loop goes over a copy, so that traps which leave the field's list when struck don't
  // disturb it; the weak pointer tells whether one still exists.
  for (const Weak<BreakableTrap>& trap : std::vector(field().hurtedTraps))
    if (trap && trap->isInScreen()) trap->beHurted(last ? nullptr : &role);
}

}  // namespace

// The constructor picks the row by the value of School, so the rows must stay in the order of that
// enum. Each holds the portrait, the sound of a strike, the closing effect and the method that
// draws a strike.
const LifeGasQTE::Look LifeGasQTE::kLooks[] = {
    {"qte/zur-qte-banshenren_1.png", "sound/s/16", "qte/effect/SwordSuperSkillEnd.csb",
     &LifeGasQTE::throwSword},
    {"qte/zur-qte-banshenren_2.png", "sound/s/shuangdaoaoyi", "qte/effect/blade/BothEdgeSuperSkillEnd.csb",
     &LifeGasQTE::slash},
    {"qte/zur-qte-banshenren_3.png", "sound/s/16", "qte/effect/SpearSuperSkillEffect.csb",
     &LifeGasQTE::thrust}};

LifeGasQTE::LifeGasQTE(School school, ScreenArguments arguments)
    : look_(kLooks[school]), arguments_(std::move(arguments)) {}

void LifeGasQTE::init() {
  const CharacterBase* role = globalRole();
  const bool strikes = role && !role->mStandAttackList.empty();
  // Without a fighter or a standing attack an empty record stands in, so the code below has
  // something to copy.
  const SkillRef first = strikes ? role->mStandAttackList.front() : std::make_shared<SkillRecord>();
  // Both are copies, so what is changed here doesn't reach the attack she fights with. The weak
  // one loses per and fixed altogether; the last one keeps its per, which lastQte() multiplies.
  mDotSkill = SkillBook::copyOf(*first);
  mDotSkill->isqte = mDotSkill->nohurt = true;
  mDotSkill->per = mDotSkill->fixed = 0;
  mDotSkill->hitsd.clear();  // each strike has a sound of its own
  mDotSkill->hmvt = mDotSkill->hmvx = mDotSkill->hmvy = 0;
  mLastSkill = SkillBook::copyOf(*first);
  mLastSkill->isqte = true;
  mDotSkill->kind = mLastSkill->kind = 3;  // nothing of it comes back to her, who isn't in the picture
  mLastSkill->fixed = mLastSkill->suckblood = 0;
  mLastSkill->crit = false;
  mLastSkill->flyx = 300, mLastSkill->flyy = 1200, mLastSkill->flyrate = 1;
}

void LifeGasQTE::onEnter() {
  // Held weakly, because the controls may be gone before this screen when the fight is torn down.
  // The reason for hiding must be the same word as for showing, or they would stay hidden.
  const Weak<ControlLayer> controls = dynamic_cast<ControlLayer*>(&hud());
  if (controls) controls->hide("ultimate");
  atExit([this, controls] {  // also when the fight ends before it does
    if (controls) controls->show("ultimate");
    if (back_) back_->removeFromParent();
  });
  audio::playSound("sound/s/21");
  showScreen();
  listenTouch({.began =
                   [this](const Touch&) {
                     // The prompt goes as soon as the finger is down, but the blow counts when it
                     // is lifted. Keys have no such first step, so tap() removes the prompt too.
                     if (promptNode) promptNode->removeFromParent();
                     return true;
                   },
               .ended = [this](const Touch&) { tap(); }});
  listenKeys({.pressed = [this](const std::string& key) {
    if (key != "escape") tap();
  }});
  after(kIntro, [this] { promptClick(); });
  // Counted from the entrance like the timer above: with the default of 8 seconds, tapping is open
  // from 1.75 to 8, which is 6.25 seconds.
  after(arguments_["time"].number(8), [this] { lastQte(); });
}

// --- what she looks like

void LifeGasQTE::showScreen() {
  Node* field = game::field().mainLayer();
  const Node* fighters = game::field().enemyLayer();
  // One step below the fighters, so that the backdrop covers the field but not them. When the
  // field has no such layers it becomes a child of this screen.
  Node& back = field && fighters ? field->addChild(make<Layer>(), fighters->z() - 1) : add<Layer>();
  back_ = back;
  Sprite& floor = back.add<Sprite>("#ult-floor.png");
  floor.setPosition(kFloor);
  Sprite& sun = back.add<Sprite>("#ult-sun.png");
  sun.setPosition(kSun);
  sun.setScale(0.2f);
  sun.run(ease(Ease::BackOut, scaleTo(0.5, 1)));
  sun.run(forever(rotateBy(60, 360)));
  showPortrait();
  // Her slide takes 0.3 seconds, so she arrives just when tapping opens.
  back.after(kIntro - 0.3, [this] { showHeroine(); });
}

// She sweeps past, with paler ones behind her, through streaks of light.
void LifeGasQTE::showPortrait() {
  Node& enter = add<Node>();
  enterNode = enter;
  // Ten streaks start on the screen and ten one screen's width to the left. All move right by one
  // width, so the second ten fill the place the first ten leave.
  for (int i = 0; i < 20; ++i) {
    Sprite& streak = enter.add<Sprite>("qte/qte-beijinguangtiao.png");
    const float row = i < 10 ? 0 : -kScreen.width;
    streak.setPosition(row + between(0, 1280), 200 + 20 * float(i % 10) + between(-60, 60));
    streak.setScale(between(150, 300) / 100, 0.12f);
    streak.run(moveBy(1.5, {kScreen.width, 0}));
  }
  const std::string picture = Outfit().picture(look_.portrait);
  const auto portrait = [&](double arrives, double opacity) -> Sprite& {
    Sprite& she = enter.add<Sprite>(picture);
    she.setAnchor(0.5f, 0);  // the screen's edge hides where the picture ends
    she.setScale(kPortrait);
    she.setPosition(kScreen.width + 300, 0);
    she.setOpacity(opacity);
    // Whatever the time of arrival, the wait fills it up to one second, so all the figures sweep
    // out together.
    she.run(sequence(ease(Ease::Out, engine::moveTo(arrives, {kMiddle.x + 100, 0})), delay(1 - arrives),
                     ease(Ease::In, engine::moveTo(0.5, {-300, 0}))));
    return she;
  };
  // From 0.7 seconds at opacity 51 to 0.55 at 204: the paler a figure, the later it arrives, which
  // makes the trail behind the full one at 0.5.
  for (int i = 1; i <= 4; ++i) portrait(0.75 - 0.05 * i, 51 * i);
  portrait(0.5, 255);
  Sprite& shout = enter.add<Sprite>(picture);
  shout.setPosition(kMiddle + Vec2{100, 60});
  shout.setScale(kPortrait);
  shout.setOpacity(0);
  // Unseen for 0.75 seconds, then at opacity 200 at once, growing and fading for 0.3.
  shout.run(sequence(delay(0.75), fadeTo(0, 200), together(scaleTo(0.3, 3), fadeOut(0.3))));
}

void LifeGasQTE::showHeroine() {
  RoleFigure& she = back_->add<RoleFigure>(true, kLarge);
  she.playAnimation("aoyi", true);
  she.setPosition(kHeroine - Vec2{600, 0});
  she.run(ease(Ease::Out, engine::moveTo(0.3, kHeroine)));

  const std::string name = IconSkillItem::nameOf(ultimateOf(GameDataMgr::getCurWeapons()));
  Vec2 at = kName;
  double wait = 0.2;
  // Place and delay are shared between calls: each node lands 85 lower and 0.08 seconds later than
  // the one before. The seal, passed last, therefore ends the column whatever the length of the
  // name.
  const auto comes = [&](Node& node) {
    node.setPosition(at);
    node.setOpacity(0);
    node.setScale(3);
    node.run(sequence(delay(wait += 0.08), together(scaleTo(0.08, 1), fadeIn(0.08))));
    at.y -= kWordGap;
  };
  // Decoded first, since a Chinese letter takes several bytes in UTF-8 and cutting by bytes would
  // break it.
  for (const char32_t letter : utf8::decode(name)) {
    Label& word = back_->add<Label>(utf8::encode(letter), kWord);
    word.setColor(kCream);
    comes(word);
  }
  Sprite& seal = back_->add<Sprite>("#seal-blank.png");
  UIUtil::write(seal, "奥义", {seal.width() / 2, seal.height() / 2}, 20, kCream);
  comes(seal);
}

void LifeGasQTE::promptClick() {
  canClick = true;
  if (enterNode) enterNode->removeFromParent();
  margin = CsbLoader::playCsbEffect(*this, "qte/effect/SuperSkillMargin.csb", kMiddle, {}, true);
  Node& prompt = addChild(make<Node>(), 1);
  promptNode = prompt;
  prompt.setPosition(kPrompt);
  Sprite& ring = prompt.add<Sprite>("#ult-tap.png");
  ring.setPosition(-40, 85);
  ring.run(forever(sequence(scaleTo(0.15, 0.8f), scaleTo(0.15, 1))));
  Sprite& hand = prompt.add<Sprite>("#finger.png");
  hand.setPosition(0, 20);
  hand.run(forever(sequence(moveBy(0.15, {8, -12}), moveBy(0.15, {-8, 12}))));
  UIUtil::write(prompt, "疾点屏幕", {0, -80}, 50, kCream).setOutline(4, kInk);
  prompt.run(forever(shake(1.5, 10, 10)));
  // These strikes call addDownWeapon() directly, so they don't raise the count of taps. They run
  // as an action of this node, which is how stopActions() in lastQte() ends them.
  run(sequence(delay(kFirstStrike),
               forever(sequence(call([this] { addDownWeapon(); }), delay(kEachStrike)))));
}

// --- blows

void LifeGasQTE::tap() {
  if (!canClick || isPaused()) return;  // keys come through the pause menu
  if (promptNode) promptNode->removeFromParent();
  ++hurtCount;
  addDownWeapon();
}

void LifeGasQTE::addDownWeapon() {
  CharacterBase* role = globalRole();
  if (role) role->attackid = attackid++;
  // Weapon and sound come with every call, but enemies are struck at most once in 0.1 seconds.
  // Calls at 0, 0.05 and 0.12 seconds show three weapons and strike twice.
  if (role && showEnemyHurtAni) {
    showEnemyHurtAni = false;
    hitAll(*role, mDotSkill, false);
    after(kVolley, [this] { showEnemyHurtAni = true; });
  }
  audio::playSound(look_.sound);
  (this->*look_.strike)();
  field().shakeScene();
}

void LifeGasQTE::throwSword() {
  constexpr float kFall = 800;
  Node& holder = add<Node>();
  holder.setPosition(between(440, 1260), 10 + between(1, 100));  // she stays in sight
  swordAniQueue.push_back(holder);
  if (swordAniQueue.size() > kMostSwords) {
    // The oldest may have removed itself already, since a holder lives only 2.25 seconds; the
    // queue keeps its empty entry until it is pushed out.
    if (swordAniQueue.front()) swordAniQueue.front()->removeFromParent();
    swordAniQueue.pop_front();
  }
  const float degrees = between(60, 120), radians = degrees * float(M_PI) / 180;
  const std::string kind = isBow() ? "#ult-arrow" : "#ult-sword";
  Sprite& sword = holder.add<Sprite>(kind + ".png");
  sword.setAnchor(424 / 434.f, 0.5f);  // its tip
  sword.setRotation(degrees);
  // The holder stands where the tip lands, and the sword starts 800 away against its direction: at
  // 90 degrees straight above, at 60 degrees at about (-400, 693).
  sword.setPosition(-std::cos(radians) * kFall, std::sin(radians) * kFall);
  sword.run(sequence(ease(Ease::In, engine::moveTo(0.25, {0, 0})), call([&holder, &sword, kind] {
                       sword.setPicture(kind + "-down.png");
                       Sprite& hit = holder.addChild(make<Sprite>("#ult-hit.png"), -1);
                       hit.setPosition(0, 10);
                       AudioUtil::playSoundWidthGap("sound/s/22");
                     })));
  holder.run(sequence(delay(1.25), fadeOut(1), removeSelf()));
}

void LifeGasQTE::slash() {
  const Vec2 at{kScreen.width * between(35, 65) / 100, kScreen.height * between(30, 70) / 100};
  const float angle = between(0, 180);
  // The ink and the blade share place and angle, so they lie on each other, while each draws its
  // own variant from 1 to 3.
  for (const char* kind : {"SuperSkillInk", "Blade"})
    CsbLoader::playCsb(
        *this, "qte/effect/blade/BothEdge" + std::string(kind) + std::to_string(dice().whole(1, 3)) + ".csb",
        {.pos = at, .angle = angle, .stayT = 1});
}

// Always in the middle across; only the height changes, between 5 and 95 percent of the screen.
void LifeGasQTE::thrust() {
  CsbLoader::playCsb(*this, "qte/effect/SpearSuperSkillSpear.csb",
                     {.timeSpeed = 0.9,
                      .pos = Vec2{kMiddle.x, kScreen.height * between(5, 95) / 100},
                      .scale = 1.5f,
                      .stayT = 1});
}

// --- the end

void LifeGasQTE::lastQte() {
  // Tapping closes first, so the count is final before the last blow is worked out from it.
  canClick = false;
  stopActions();
  if (promptNode) promptNode->removeFromParent();
  if (margin) margin->removeFromParent();
  if (back_) back_->run(fadeOut(kEnd));
  for (const Weak<Node>& sword : swordAniQueue)
    if (sword) sword->stopActions(), sword->run(fadeOut(kEnd));
  field().removeBlackMask();
  audio::playSound("sound/s/17");
  CsbLoader::playCsbEffect(*this, isBow() ? "qte/effect/BowSuperSkillEnd.csb" : look_.end, kMiddle);
  after(kEnd, [this] { close(); });

  CharacterBase* role = globalRole();
  if (!role) return;
  // Ten taps at a rate of 0.6 multiply per by 6.
  mLastSkill->per *= strengthOf(hurtCount);
  role->attackid = attackid++;
  role->doNextFrame(  // hers: this screen is gone by then
      [role, last = mLastSkill] {
        hitAll(*role, last, true);
        field().shakeScene();
        field().slowAct(0.2, 1);
      },
      kEnd);
}

void LifeGasQTE::close() {
  audio::playSound("sound/s/18");
  // Removing the node may destroy it together with its members, so the arguments are copied first,
  // and nothing below the removal may touch a member.
  const ScreenArguments arguments = arguments_;
  removeFromParent();
  field().removeBlackMask();
  arguments.call("closed");
  EventMgr().send(GB_EVENT_LIFE_GAS_QTE_FINISHED);
}

// Ties each screen name to a factory. The names can be opened only after this has run, and each
// factory carries its school by value, since the local lambda is gone by the time it is used.
void addControlScreens() {
  const auto add = [](const char* name, LifeGasQTE::School school) {
    Screens::add(name, [school](const ScreenArguments& arguments) -> New<Node> {
      return Node::make<LifeGasQTE>(school, arguments);
    });
  };
  add("app.layer.LifeGasQTESword", LifeGasQTE::Sword);
  add("app.layer.LifeGasQTEBlade", LifeGasQTE::Blade);
  add("app.layer.LifeGasQTESpear", LifeGasQTE::Spear);
}

}  // namespace game
