// How the player's role looks: her weapon's school, clothes and glow, the skeletons of her skills, and what
// flies about her when she finds, heals, rises or casts.
#pragma once
#include <deque>
#include <functional>
#include <map>
#include <string>

#include "engine/draw/sprite.h"
#include "engine/figure/figure.h"
#include "game/core/reward.h"
#include "game/ui/outfit.h"

namespace game {

class Player;

class Appearance {
 public:
  explicit Appearance(Player& me) : me(me) {}
  void initShow();

  // --- what she wears
  // The old figure stays until the new one is there; only the newest request counts.
  void changeShow(const ItemId& clothes, bool animate = true, const ItemId& weapon = {});
  void changeClothesAnimate(std::function<void()> then);
  void changeWeaponEnd();  // the weapon that she has now, in her hand
  static void clearSpineInfo(const ItemId& clothes, const ItemId& weapon);  // lets go of what they loaded
  void showJianqi();
  void moveJianqi();

  // --- skeletons that move along with hers, by skill
  void addSkillSpines();  // of the skills in use
  void addSkillEffct(const std::string& skill);
  void clearAllSkillEffct();
  void onAnimStart(const std::string& animation);

  // --- moments
  void castFlash();
  void gasTint();
  void backBloodAnimate();
  void continuityDmgBuffAni();  // the aura of a set of decorations
  void setAuraVisible(bool on);
  void levelUpLook(std::function<void()> wave);
  void doDreamEffect(std::function<void()> then);
  void playWinAnimation();  // with empty hands
  void showWeapon(bool on);
  void yap();
  void collectAnimation(const ItemId& id, int64_t num);
  bool isTouched(engine::Vec2 screen) const;

  // --- the compass of a treasure hunt
  void addBlinkSprite();
  void updateCompass();
  void showBlink();
  void hideBlink();
  void stopBlink();
  void showFindMark(bool on);
  double compassSpeed = 0.5;  // degrees a frame

 private:
  void dress(const Outfit& outfit);
  void showNextDrop();
  Player& me;
  std::string skeleton_;
  int request_ = 0;  // the newest change of clothes
  std::map<std::string, engine::Weak<engine::Figure>> mSkillAnis;
  bool sceneSkeletons_ = false;  // one of her skills has two, as large as the screen
  engine::Weak<engine::Node> role_buff_ani, compassbg, blinkSprite, findMark;
  std::deque<Reward> dropQueue;
  bool isShowingDropItem = false;
};

}  // namespace game
