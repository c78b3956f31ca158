// What fighters show on the controls and the head-up display. Outside a fight there is none, and nothing
// happens.
#pragma once
#include <string_view>

#include "engine/base/owner.h"
#include "engine/scene/node.h"

namespace game {

class CharacterBase;
struct Enemy;

struct Hud {
  virtual ~Hud() = default;
  virtual engine::Node* layer() { return nullptr; }  // for what flies over the controls; screen places

  virtual void initBossUIView(CharacterBase&, const Enemy&) {}
  virtual void updateBossHpView(CharacterBase&, double /*change*/) {}
  virtual void setBossHpBarNormal(bool) {}
  virtual void removeBossHpView(CharacterBase&) {}
  virtual void initFriendHpView(CharacterBase&, std::string_view /*enemy*/) {}
  virtual void updateFriendHpView(CharacterBase&, double /*change*/) {}

  // The player's role.
  virtual void changeHp(double /*change*/) {}
  virtual void changeMp() {}
  virtual void setCurHP(double) {}
  virtual void reset() {}  // life and magic are full
  virtual void setSkillEnable(int /*slot, from 1*/, bool) {}
  virtual void hpButtonTips(bool) {}  // little life is left
  // Gives where what flies to it belongs: both leave together.
  virtual engine::Node* showMoneyFrame() { return nullptr; }
  virtual void showSkillName(int /*skill*/) {}

  virtual void setEnabled(bool) {}
  virtual void releaseAll() {}
  virtual void showVictoryTime(double /*seconds*/) {}
  virtual bool hasClickOver() const { return false; }  // the countdown was skipped
};
Hud& hud();
void useHud(engine::Weak<Hud> running);

}  // namespace game
