// The ultimate. The field is dark, she stands behind it as tall as a temple's guardian, and every tap on the
// screen throws a blow; the more there were, the harder the last one hits.
//
// A screen of its own for each school, "app.layer.LifeGasQTESword", "…Blade" and "…Spear": opened with "time"
// in seconds, it calls "closed" when it is over.
#pragma once
#include <deque>

#include "game/battle/control/controllayer.h"
#include "game/ui/screens.h"

namespace game {

class LifeGasQTE : public engine::Layer {
 public:
  enum School { Sword, Blade, Spear };
  LifeGasQTE(School school, ScreenArguments arguments);
  void init() override;
  void onEnter() override;

 private:
  void showScreen();
  void showPortrait();
  void showHeroine();
  void promptClick();
  void tap();
  void addDownWeapon();
  void lastQte();
  void close();
  void throwSword();
  void slash();
  void thrust();

  struct Look {
    const char *portrait, *sound, *end;  // of her, of each blow, of the last one
    void (LifeGasQTE::*strike)();
  };
  static const Look kLooks[];
  const Look& look_;
  ScreenArguments arguments_;
  bool canClick = false, showEnemyHurtAni = true;
  int hurtCount = 0;     // taps that counted
  int attackid = 99999;  // each blow is one of its own for the combo
  SkillRef mDotSkill, mLastSkill;
  std::deque<engine::Weak<engine::Node>> swordAniQueue;
  engine::Weak<engine::Node> back_;  // what stands behind the fighters
  engine::Weak<engine::Node> enterNode, promptNode, margin;
};

void addControlScreens();  // the screens of this room by name, once at start

}  // namespace game
