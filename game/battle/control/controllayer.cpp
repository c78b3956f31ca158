/*
 * Turns the stick, the buttons and the keyboard into event codes for one listener, and moves the
 * controls away and back. Presses sent through send() pass if open_ is set, while releases pass at
 * any time. hide() and disable() collect reasons in hidden_ and off_, and openIfFree() opens again
 * when both are empty. place() registers what slides, hands buttons the address of open_ and notes
 * their home. init() builds all the controls, and most other methods use them unchecked, so it has
 * to run first.
 */
#include "game/battle/control/controllayer.h"

#include <algorithm>

#include "engine/scene/director.h"
#include "game/battle/control/roleinfo.h"
#include "game/battle/role/eqskill.h"
#include "game/battle/role/player.h"
#include "game/core/audio.h"
#include "game/core/constants.h"
#include "game/core/notification.h"
#include "game/core/switches.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/online/dataeye.h"
#include "game/player/achieve.h"
#include "game/player/currency.h"
#include "game/player/daily.h"
#include "game/player/deeds.h"
#include "game/player/kongfu.h"
#include "game/player/lessonmarks.h"
#include "game/player/playerlevel.h"
#include "game/player/profile.h"
#include "game/player/skills.h"
#include "game/ui/colors.h"
#include "game/ui/depths.h"
#include "game/ui/rootscene.h"
#include "game/ui/util/prompts.h"
#include "game/ui/util/toasts.h"

namespace game {
using namespace engine;
namespace {

constexpr Vec2 kStickAt{160, 160}, kAttackAt{1180, 100};
constexpr Vec2 kSkillsAt[] = {{1022, 72}, {1036, 170}, {1105, 241}};  // on a ring round the attack
// Offsets from the places above, slot by slot, not places of their own.
constexpr Vec2 kSkillsAway[] = {{250, -400}, {400, -250}, {400, -250}};
constexpr Vec2 kDownRight{220, -220}, kUp{0, 240};
constexpr float kSkillIcon = 0.7f;  // three of them don't touch
constexpr double kSlide = 0.2, kBlink = 0.8;
constexpr int kSlideTag = 71, kBlinkTag = 72, kSightTag = 73;
constexpr double kThrough = 90;  // opacity of what lies over her
constexpr double kFoodCooling = 12;
constexpr int kUltimateGuide = 7;

struct Key {
  const char* name;
  int code;
};
constexpr Key kKeys[] = {{"a", EVENT_TOUCH_LEFT},     {"left", EVENT_TOUCH_LEFT},
                         {"d", EVENT_TOUCH_RIGHT},    {"right", EVENT_TOUCH_RIGHT},
                         {"w", EVENT_TOUCH_UP},       {"up", EVENT_TOUCH_UP},
                         {"s", EVENT_TOUCH_DOWN},     {"down", EVENT_TOUCH_DOWN},
                         {"space", EVENT_TOUCH_JUMP}, {"j", EVENT_TOUCH_ATTACK}};
constexpr const char* kSkillKeys[] = {"k", "l", "u"};
constexpr const char* kUltimateKey = "i";

// Callers use the result as a condition, so this rests on EVENT_TOUCH_NONE being 0 and on no key
// in the table having that code.
int codeOf(std::string_view key) {
  for (const Key& known : kKeys)
    if (key == known.name) return known.code;
  return EVENT_TOUCH_NONE;
}

// Null when there is no role, and also when the role is a fighter of another class.
Player* player() { return dynamic_cast<Player*>(globalRole()); }

}  // namespace

ControlLayer::ControlLayer(int main, int sub) : main_(main), sub_(sub) {}

// away is an offset: the stick at {160, 160} with {0, -270} slides to {160, -110}. Without fades a
// node keeps its opacity in slide() and is passed over by giveSight().
void ControlLayer::place(Node& node, Vec2 home, Vec2 away, bool fades) {
  node.setPosition(home);
  // The button gets the address of open_, so one change of the flag reaches all the buttons.
  if (auto* button = dynamic_cast<ControlButton*>(&node)) button->gate = &open_, button->home = home;
  sliders_.push_back({node, home, away, fades});
}

// The order matters towards the end: checkSkillUnlock() needs the skill buttons, and giveSight()
// needs the list that place() has filled by then.
void ControlLayer::init() {
  rocker = &add<CRocker>(kStickAt);
  rocker->setCallback([this](CRocker::Status, Vec2 stick) { point(stick); });
  place(*rocker, kStickAt, {0, -270}, false);
  const auto small = [this](const char* picture, Vec2 at) {
    auto& button = add<ControlButton>(ControlButton::Settings{.normal = picture, .scale = 1.1f});
    place(button, at, kUp);
    return &button;
  };
  stopBtn = small("#zur-anniu-zanting-1.png", {1240, 680});
  stopBtn->onButtonRelease([this] {
    if (onPause) onPause();
  });
  flywordBtn = small("ui2/flyword_btn.png", {1240, 610});
  flywordBtn->onButtonRelease([this] {
    if (!onFlyword) return;
    DataEye::remainsStat("flywordbtn_click_ingame");
    onFlyword();
  });
  // For controls that count as long as they are held: press and release send the same code, so the
  // listener can tell how long.
  const auto held = [this](ControlButton::Settings look, Vec2 at, int code) {
    look.outCallback = true;  // a finger that slides off lets go
    auto& button = add<ControlButton>(std::move(look));
    button.onButtonPressed([this, code] { send(true, code); });
    button.onButtonRelease([this, code] { send(false, code); });
    place(button, at, kDownRight);
    return &button;
  };
  attackBtn = held({.background = "#zur-anniu-da.png", .scale = 1.2f, .originalscale = 1.1f}, kAttackAt,
                   EVENT_TOUCH_ATTACK);
  attackBtn->setScale(1.1f);
  jumpBtn = held({.background = "#zur-anniu-di.png", .normal = "#zur-tiao-1.png", .scale = 1.1f}, {1210, 260},
                 EVENT_TOUCH_JUMP);
  addAoyi();
  for (const int slot : {2, 1, 0}) addSkill(slot);
  addFood();
  addHud();
  addKeys();
  Notification::addListener(*this, "UPDATE_GAS", [this](const Value& gas) { addLifeGas(gas.number()); });
  checkSkillUnlock();
  every(0.1, [this] { giveSight(); });
}

// --- off and on

void ControlLayer::hide(std::string_view reason) {
  if (!hidden_.add(reason)) return;
  // Lets go of everything before the controls slide off, so that she doesn't run on with nothing
  // in sight.
  close();
  slide(true);
  UIUtil::withdrawUpgradePackage();
}

void ControlLayer::show(std::string_view reason) {
  if (!hidden_.drop(reason)) return;
  // The controls return even if off_ still holds a reason; they are then seen but dead until
  // enable() drops it.
  slide(false);
  openIfFree();
}

void ControlLayer::disable(std::string_view reason) {
  if (off_.add(reason)) close();
}

void ControlLayer::enable(std::string_view reason) {
  if (off_.drop(reason)) openIfFree();
}

void ControlLayer::close() {
  releaseAll();
  open_ = false;
  rocker->setEnabled(false);
}

// Whichever of show() and enable() comes last does the opening. Keys held through the break are
// pressed anew, the attack included, because close() had released them.
void ControlLayer::openIfFree() {
  if (hidden_.any() || off_.any()) return;
  open_ = true;
  rocker->setEnabled(move_);
  pressHeld(true);
}

void ControlLayer::releaseAll() {
  // The stick goes first: should cancel() report a centred stick, point() presses held keys again,
  // and the loop below then releases them.
  rocker->cancel();
  attackBtn->cancel();
  // Walks a copy, so the director's list may change while the listener is at work.
  for (const std::string& key : std::vector(director().keysDown()))
    if (const int code = codeOf(key)) send(false, code);
}

void ControlLayer::slide(bool out) {
  for (Slider& slider : sliders_) {
    // The slide sets its own opacity, so giveSight() has to judge afresh afterwards.
    slider.through = false;
    Node* node = slider.node.get();
    // A control may have been removed since it was placed, as happens to the tavern's button.
    if (!node) continue;
    const Vec2 to = out ? slider.home + slider.away : slider.home;
    node->stopActions(kSlideTag);
    // Outside the running scene an action wouldn't advance, so the end state is set at once.
    if (!isRunningScene()) {
      node->setPosition(to);
      if (slider.fades) node->setOpacity(out ? 0 : 255);
      continue;
    }
    // Both actions carry one tag, so a slide the other way stops the movement and the fade
    // together.
    node->run(engine::moveTo(kSlide, to), kSlideTag);
    if (slider.fades) node->run(fadeTo(kSlide, out ? 0 : 255), kSlideTag);
  }
  // The stage's clock, conditions and countdown stand still while the controls are hidden.
  for (Node* shown : course_->children()) out ? shown->pauseBelow() : shown->resumeBelow();
}

// Runs every tenth of a second. Buttons that overlap her or what somebody is saying turn half
// clear, and solid again when the way is free.
void ControlLayer::giveSight() {
  const CharacterBase* role = globalRole();
  if (!role || hidden_.any()) return;
  std::vector<Rect> seen = {role->getWorldRect()};
  std::vector<CharacterBase*> speakers = enemysOfField();
  // Each of these three may be null, which the loop below allows for.
  speakers.insert(speakers.end(), {globalConvoy(), globalDefend(), asFighter(field().steal.get())});
  for (const CharacterBase* one : speakers)
    if (const auto words = one ? one->look.words() : std::nullopt) seen.push_back(*words);
  for (Slider& slider : sliders_) {
    ControlButton* button = dynamic_cast<ControlButton*>(slider.node.get());
    if (!button || !slider.fades) continue;
    const bool through = std::ranges::any_of(
        seen, [box = button->worldBox()](const Rect& part) { return box.intersects(part); });
    // Stores the new state and compares it with the old. Without this the fade would start over
    // ten times a second.
    if (std::exchange(slider.through, through) == through) continue;
    button->stopActions(kSightTag);
    button->run(fadeTo(0.2, through ? kThrough : 255), kSightTag);
  }
}

// Stops more than the stick: keyPressed() ignores all keys while move_ is false, skills and attack
// among them. The buttons on the screen still work.
void ControlLayer::disableMove() {
  rocker->cancel();
  move_ = false;
  rocker->setEnabled(false);
  rocker->setVisible(false);
}

void ControlLayer::enableMove() {
  move_ = true;
  // During a break the stick stays off, and openIfFree() enables it later because move_ is set.
  rocker->setEnabled(open_);
  rocker->setVisible(true);
}

void ControlLayer::resetCooling() {
  for (const Skill& skill : skills_)
    if (skill.button) skill.button->reset();
  xuebao->reset();
}

// --- single controls

Node& ControlLayer::node(Control which) const {
  // Indexed by Control, so the order here has to follow that enumeration from kStick to kRole.
  Node* nodes[] = {rocker,  attackBtn, jumpBtn, skills_[0].button, skills_[1].button, skills_[2].button,
                   aoyiBtn, xuebao,    stopBtn, flywordBtn,        roleHpView};
  return *nodes[which];
}

// Hiding is immediate. A button that appears shrinks from double size to its usual one and then
// plays its cooling effect; other nodes just appear.
void ControlLayer::setShown(Control which, bool on) {
  Node& control = node(which);
  if (control.isVisible() == on) return;
  control.setVisible(on);
  auto* button = dynamic_cast<ControlButton*>(&control);
  if (!on || !button) return;
  // Read before the scale is changed, because buttons rest at different sizes, the ultimate's at
  // 0.5 on a PC.
  const float rest = button->scaleX();
  button->setScale(2);
  button->run(sequence(scaleTo(0.15, rest), call([button] { button->showCDAni(); })));
}

void ControlLayer::invisibleAll() {
  for (int which = kStick; which <= kRole; ++which) setShown(Control(which), false);
}

// A skill shows when its row exists, her level reaches row->unlock and she has learned the
// weapon's school. DEBUG_SKILL waives the level and the school but not the row. On Windows the
// buttons stay as they are.
void ControlLayer::checkSkillUnlock() {
  if (switches().platform == "windows") return;
  for (int slot = 0; slot < 3; ++slot) {
    const std::string& id = skills_[slot].id;
    // The namespace is needed: plain Skill means the layer's own slot with its button, not the
    // table's row.
    const game::Skill* row = CfgMgr::getSkillConfig(id);
    const ItemId school(std::to_string(GameDataMgr::getWeaponIdBySkillId(id)));
    const bool isHers = switches().DEBUG_SKILL || (row && PlayerDataManager::getPlayerLvl() >= row->unlock &&
                                                   GameDataMgr::isStudyKongFu(school));
    setShown(Control(kSkill1 + slot), row && isHers);
  }
}

// --- what the controls send

bool ControlLayer::send(bool pressed, int code, int skill) {
  if (pressed && !open_) return false;  // letting go always counts
  // The listener's answer goes back to the caller, and without a listener it is false.
  return listener_ && listener_(pressed, code, skill);
}

void ControlLayer::point(Vec2 stick) {
  // The role gets the stick's exact direction as well, since the codes below know just four.
  if (CharacterBase* role = globalRole()) role->motion.touch = stick;
  // A centred axis releases both its directions, as it isn't noted which was pressed. A stick at
  // {1, 0} releases up and down, then presses right.
  if (stick.y != 0)
    send(true, stick.y > 0 ? EVENT_TOUCH_UP : EVENT_TOUCH_DOWN);
  else
    send(false, EVENT_TOUCH_UP), send(false, EVENT_TOUCH_DOWN);
  if (stick.x != 0)
    send(true, stick.x > 0 ? EVENT_TOUCH_RIGHT : EVENT_TOUCH_LEFT);
  else
    send(false, EVENT_TOUCH_RIGHT), send(false, EVENT_TOUCH_LEFT);
  // The releases above also ended the directions of keys that are still down, so those are sent
  // again. The attack wasn't released and isn't repeated.
  if (stick == Vec2{}) pressHeld(false);
}

void ControlLayer::addKeys() {
  const std::string& on = switches().platform;
  if (on == "android" || on == "ios") return;
  listenKeys({.pressed = [this](const std::string& key) { keyPressed(key); },
              .released = [this](const std::string& key) { keyReleased(key); }});
}

void ControlLayer::keyPressed(const std::string& key) {
  if (!move_) return;
  if (const int code = codeOf(key)) return send(true, code), void();
  // Skills and the ultimate go through their buttons and not straight to send(), so a key takes
  // the same path as a finger.
  for (int slot = 0; slot < 3; ++slot)
    if (key == kSkillKeys[slot]) skills_[slot].button->click();
  if (key == kUltimateKey) aoyiBtn->click();
}

void ControlLayer::keyReleased(const std::string& key) {
  const int code = codeOf(key);
  if (!code) return;
  send(false, code);
  // With "a" and "left" both down, letting go of "a" releases left, and the held "left" presses it
  // again. Jump and attack leave the directions alone, so nothing has to be restored after them.
  if (code != EVENT_TOUCH_JUMP && code != EVENT_TOUCH_ATTACK) pressHeld(false);
}

// Keys that are still down count anew: another way, the same one by its other key, or all after a break.
void ControlLayer::pressHeld(bool attack) {
  // Jump is left out even after a break, or she would leap by herself as soon as the controls
  // open.
  for (const std::string& key : std::vector(director().keysDown()))
    if (const int code = codeOf(key);
        code && code != EVENT_TOUCH_JUMP && (attack || code != EVENT_TOUCH_ATTACK))
      keyPressed(key);
}

// --- skills

void ControlLayer::addSkill(int slot) {
  const Texts chosen = GameDataMgr::getCurSkills();
  Skill& skill = skills_[slot];
  // With two skills chosen, slot 2 gets an empty id.
  skill.id = size_t(slot) < chosen.size() ? chosen[size_t(slot)] : "";
  const game::Skill* row = CfgMgr::getSkillConfig(skill.id);
  const std::string icon = "icons/skill/" + skill.id + ".png";
  // A slot without a row still gets its button, because node() and keyPressed() use the pointer
  // unchecked. It has no handler, though, and checkSkillUnlock() hides it except on Windows.
  skill.button = &add<ControlButton>(
      ControlButton::Settings{.background = "#zur-anniu-di.png",
                              .scale = 1.1f,
                              .cd = row ? row->level(GameDataMgr::getSkillLv(skill.id)).cd : 1,
                              .cdimage = row ? icon : "#zur-anniu-di.png"});
  place(*skill.button, kSkillsAt[slot], kSkillsAway[slot]);
  if (!row) return;
  for (Sprite* picture : {skill.button->getCDBgSprite(), static_cast<Sprite*>(skill.button->getCDSprite())})
    picture->setScale(kSkillIcon);
  // Returns what send() says, so the button learns whether the skill was accepted.
  skill.button->onButtonPressed(
      [this, id = std::atoi(skill.id.c_str())] { return send(true, EVENT_TOUCH_SKILL, id); });
}

void ControlLayer::setSkillEnable(int slot, bool on) {
  // Slots count from 1 here but from 0 in skills_; other numbers are ignored.
  if (slot >= 1 && slot <= 3) skills_[slot - 1].button->setSkillEnable(on);
}

// --- the ultimate

void ControlLayer::addAoyi() {
  const bool small = switches().isPC;
  aoyiBtn = &add<AoyiButton>();
  place(*aoyiBtn, small ? Vec2{500, 660} : Vec2{860, 90}, small ? kUp : Vec2{0, -300});
  aoyiBtn->onButtonPressed([this] { pressAoyi(); });
}

void ControlLayer::addLifeGas(double quantity) {
  // Surplus is lost: 95 and a gain of 10 make 100. A negative quantity stops at 0.
  lifegas = std::clamp(lifegas + quantity, 0.0, MAX_LIFEGAS);
  // After a victory the ring may still fill, but the button stays disabled.
  aoyiBtn->setGas(lifegas, !won_);
  if (CharacterBase* role = globalRole()) EQSkill::gasChanged(*role, lifegas, MAX_LIFEGAS);
}

// The first press ever opens an explanation, and the ultimate follows when that is closed. The gas
// isn't spent until releaseAoyi(), so a refused press costs nothing.
void ControlLayer::pressAoyi() {
  const CharacterBase* role = globalRole();
  if (!role || role->isDead() || field().isGameOver()) return;
  if (field().isWon()) return;  // nobody is left for it
  if (role->mIsSkillAttack) return UIUtil::toast("施放技能中无法使用奥义");
  constexpr const char* kExplains = "app.layer.GuideLayer";
  Node& scene = *parent();             // her combo hangs there, above the controls
  if (scene.child(kExplains)) return;  // it is being explained
  if (GameDataMgr::getGuide(kUltimateGuide)) return releaseAoyi();
  // All stands still while she reads; the ultimate's time begins afterwards.
  constexpr const char* kReason = "lesson";
  // Marked before the page opens, so the explanation comes once.
  GameDataMgr::setGuide(kUltimateGuide);
  field().addBlackMask();
  field().pauseGame(kReason);
  ScreenArguments page{{"id", kUltimateGuide}};
  // The pause is lifted with the same reason it was set with, and before the ultimate starts. The
  // guard ties the handler to this layer.
  page.on("closeback", guarded(*this, [this] {
            field().resumeGame(kReason);
            releaseAoyi();
          }));
  Screens::openOn(scene, depth::kUILayer, kExplains, page);
}

void ControlLayer::releaseAoyi() {
  // Emptied before onAoyi() is called, so gas gained during that call counts towards the next
  // ultimate.
  lifegas = 0;
  aoyiBtn->setGas(0);
  did(Deed::Ultimate);
  if (onAoyi) onAoyi();
}

// --- food

void ControlLayer::addFood() {
  xuebao = &add<ControlButton>(ControlButton::Settings{
      .background = "#add_hp_di.png", .scale = 1.1f, .cd = kFoodCooling, .cdimage = "#zur-anniu-xuebao.png"});
  place(*xuebao, {75, 390}, {-200, 0});
  const Vec2 middle{xuebao->width() / 2, xuebao->height() / 2};
  Sprite& coin = xuebao->add<Sprite>("icons/91000.png");
  coin.setPosition(middle + Vec2{-36, -45});
  coin.setScale(0.5f);
  // Settled when the button is built; the label doesn't follow a later change.
  const bool isFree = field().isGuiding();  // as eat() has it
  Label& price = xuebao->add<Label>(isFree ? "免费" : std::to_string(GameDataMgr::getAddHpCost()), 20.f,
                                    Label::kTextFont);
  price.setAnchor(0, 0.5f);
  price.setPosition(middle + Vec2{-18, -45});
  price.setColor(kCream);
  price.setOutline(2, kInk);
  xuebao->onButtonRelease([this] { return eat(); });
  // It lies within the stick's reach: who taps it again while it cools doesn't mean to walk.
  xuebao->add<Node>().listenTouch(
      {.began = [this](const Touch& touch) { return xuebao->iscding && xuebao->hit(touch.point); },
       .anywhere = true});
}

// True means that she has eaten. The payment is the last test, so a refusal for death, victory or
// full life costs nothing.
bool ControlLayer::eat() {
  Player* role = player();
  if (!role || role->isDead()) return false;
  if (field().isWon()) return UIUtil::toast("打完了，省着吃。"), false;
  // On the first road she learns to eat, hungry or not.
  if (role->stats.mLife >= role->getMaxLife() && !GameDataMgr::isNewbieGuide())
    return UIUtil::toast("气血是满的，省着吃。"), false;
  // While she is being guided the left side is false, so consumeCoin() isn't even called and the
  // meal is free.
  if (!field().isGuiding() &&
      !GameDataMgr::consumeCoin(GameDataMgr::getAddHpCost(), {.source = "xuebao_buy"})) {
    // Too few coins: the enemies are halted and she is offered more, but she has to tap again to
    // eat.
    if (RootScene* scene = RootScene::running()) scene->pauseAllEnemy();
    UIUtil::showFoodCharge();
    return false;
  }
  hpButtonTips(false);
  role->addHP();
  did(Deed::Healed);
  GameDataMgr::addGrandCollectKeyData("c5", 1);
  Notification::postNotification("ADD_HP");
  audio::playSound("sound/s/7116");
  return true;
}

void ControlLayer::hpButtonTips(bool on) {
  // Repeated calls with the same value change nothing, so the blinking doesn't start over. It
  // doesn't begin during cooling either, but it can be ended then.
  if (on == xuebao->isRunning(kBlinkTag) || (on && xuebao->isCDing())) return;
  if (on) return xuebao->run(forever(sequence(fadeOut(kBlink), fadeIn(kBlink))), kBlinkTag), void();
  xuebao->stopActions(kBlinkTag);
  // The blinking may have been stopped halfway through a fade.
  xuebao->setOpacity(255);
}

// --- the tavern

void ControlLayer::onPubScene() {
  // Starts after kStick and leaves out kFlyword, so she can still walk and use that button.
  for (int which = kStick + 1; which <= kRole; ++which)
    if (which != kFlyword) setShown(Control(which), false);
  // A second call replaces the button and doesn't leave two on the same spot.
  if (pubNpcBtn) pubNpcBtn->removeFromParent();
  auto& speak = add<ControlButton>(
      ControlButton::Settings{.background = "ui2/pub/role_qa.png", .scale = 1.1f, .outCallback = true});
  speak.setName("btn_speak");
  // The attack button is hidden here, and its key clicks this one.
  speak.listenKeys({.pressed = [&speak](const std::string& key) {
    if (codeOf(key) == EVENT_TOUCH_ATTACK) speak.click();
  }});
  // Doesn't fade with the others: its opacity tells whether there is somebody to talk to, and
  // slide() or giveSight() would overwrite that.
  place(speak, kAttackAt, kDownRight, false);
  pubNpcBtn = speak;
  hidePubRoleIcon();
}

void ControlLayer::showPubRoleIcon(std::function<void()> talk) {
  if (!pubNpcBtn) return;
  // Replaces the handler of whoever was near before.
  pubNpcBtn->onButtonRelease([talk = std::move(talk)] {
    if (talk) talk();
  });
  pubNpcBtn->stopActions(kBlinkTag);
  pubNpcBtn->run(fadeTo(0.5, 255), kBlinkTag);
}

void ControlLayer::hidePubRoleIcon() {
  if (!pubNpcBtn) return;
  // The dimmed button stays in sight, so its handler is emptied, or a tap would still start the
  // last talk.
  pubNpcBtn->onButtonRelease([] {});
  pubNpcBtn->stopActions(kBlinkTag);
  pubNpcBtn->run(fadeTo(0.5, 50), kBlinkTag);
}

}  // namespace game
