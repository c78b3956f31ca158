/*
 * Passes button codes on to the player's role and remembers those that can't be obeyed at once.
 * While the role is afraid, presses of a direction or of attack go into late_, and others are
 * dropped. changeLate empties that list through the same two paths as fresh input, and update
 * calls it in every frame before the role goes on with what it was doing.
 */
#include "game/battle/role/inputdecision.h"

#include "engine/base/clock.h"
#include "game/battle/role/player.h"

namespace game {
namespace {

constexpr double kJumpGap = 0.2;  // seconds; what comes sooner is the same press
InputDecision* newest = nullptr;

Way wayOf(int code) {
  switch (code) {
    case EVENT_TOUCH_LEFT:
      return Way::left;
    case EVENT_TOUCH_RIGHT:
      return Way::right;
    case EVENT_TOUCH_UP:
      return Way::up;
    case EVENT_TOUCH_DOWN:
      return Way::down;
    default:
      return Way::none;
  }
}

}  // namespace

InputDecision::InputDecision(CharacterBase& target) : Decision(target) { newest = this; }

InputDecision::~InputDecision() {
  // A newer decision may have taken the place already; an old one that goes later must not clear
  // it.
  if (newest == this) newest = nullptr;
}

InputDecision* InputDecision::current() { return newest; }
Player* InputDecision::player() const { return dynamic_cast<Player*>(&mTarget); }
bool InputDecision::isAfraid() const { return mTarget.buffInfo()[buff::kj] > 0; }

bool InputDecision::onButtonPressed(int code, int skill) {
  Player* role = player();
  if (!role || role->isDead() || role->hasWon() || field().isGameOver()) return false;
  if (isAfraid()) {
    if (wayOf(code) != Way::none || code == EVENT_TOUCH_ATTACK) change(code, true);
    return false;
  }
  // What was kept back comes first, so the new press is applied on top of it and not undone by it.
  changeLate();
  if (const Way way = wayOf(code); way != Way::none) {
    role->applyMove(way);
    return false;
  }
  switch (code) {
    case EVENT_TOUCH_JUMP:
      // An ignored press doesn't move the time: after a jump at 10.0 the press at 10.1 is lost,
      // but one at 10.25 counts.
      if (const double now = engine::clock().monotonic(); now - mJumpPressTime >= kJumpGap) {
        mJumpPressTime = now;
        role->doJump(true);
      }
      return false;
    case EVENT_TOUCH_ATTACK:
      role->applyAttack(true);
      return false;
    case EVENT_TOUCH_SKILL:
      return role->applySkillAttack(false, skill);
    case EVENT_TOUCH_HIDDEN_WEAPON:
      return role->applyHiddenWeapon();
    case EVENT_TOUCH_SWITCH_WEAPONS:
      return role->applySwitchWeapon();
    default:
      return false;
  }
}

void InputDecision::onButtonRelease(int code) {
  // Even a release that can act at once goes through the list, where it replaces a waiting press
  // of the same button.
  change(code, false);
  if (!isAfraid()) changeLate();
}

void InputDecision::change(int code, bool held) {
  // One entry per button, the latest, which also moves to the end of the order.
  std::erase_if(late_, [code](const auto& other) { return other.first == code; });
  late_.emplace_back(code, held);
}

void InputDecision::release(int code) {
  Player* role = player();
  if (!role) return;
  if (const Way way = wayOf(code); way != Way::none) role->stopMove(way);
  if (code == EVENT_TOUCH_JUMP) role->motion.stopFly();
  if (code == EVENT_TOUCH_ATTACK) role->stopAttack();
}

void InputDecision::changeLate() {
  // The list is emptied before the loop, because onButtonPressed calls changeLate itself and,
  // under fear, writes the press back into the list; changing it during the walk would break the
  // loop.
  for (const auto& [code, held] : std::exchange(late_, {}))
    held ? void(onButtonPressed(code)) : release(code);
}

void InputDecision::update(double) {
  changeLate();
  if (Player* role = player()) role->goOn();
}

}  // namespace game
