// How the player's role looks: her weapon's school, clothes and glow, the skeletons of her skills, and what
// flies about her when she finds, heals, rises or casts.
#pragma once
#include <deque>
#include <functional>
#include <map>
#include <string>

#include "engine/draw/sprite.h"
#include "engine/figure/figure.h"
#include "game/core/resourcemgr.h"
#include "game/core/reward.h"

namespace game {

class Player;

class Appearance {
 public:
  explicit Appearance(Player& me) : me(me) {}
  void initShow();
  void initEffectColor();  // by the weapon's element
  void addSkillSpines();
  void addSkillEffct(std::string_view id);
  void clearAllSkillEffct();

  void changeWeaponEnd();
  // The old figure stays until the new one is there; only the newest request counts.
  void changeShow(const ItemId& clothes, bool animate = true, const ItemId& weapon = {}, bool reload = false);
  void changeClothesAnimate(std::function<void()> then);
  void showJianqi();
  void moveJianqi();

  void castFlash();
  void backBloodAnimate();
  void continuityDmgBuffAni();  // the aura of a set of decorations
  void setAuraVisible(bool on);
  void levelUpLook(std::function<void()> wave);
  void doDreamEffect(std::function<void()> then);
  void playWinAnimation();
  void winAnimationOver();
  void collectAnimation(const ItemId& id, int64_t num);
  bool isTouched(engine::Vec2 screen) const;

  // The compass of a treasure hunt.
  void addBlinkSprite();
  void updateCompass();
  void showBlink();
  void hideBlink();
  void stopBlink();
  void showFindMark(bool on);
  double compassSpeed = 0.5;  // degrees a frame

 private:
  void showNextDrop();
  Player& me;
  std::map<std::string, engine::Weak<engine::Figure>> mSkillAnis;
  engine::Weak<engine::Node> role_buff_ani, compassbg, blinkSprite, findMark;
  std::deque<Reward> dropQueue;
  bool isShowingDropItem = false;
  int request_ = 0;
};

}  // namespace game
