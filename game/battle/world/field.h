// The running fight, as everybody in it knows it: how wide the field is, who is there, and what the scene
// does for them. Every answer has a default, so that a fighter runs alone in a test, in the gallery and in
// the tavern.
//
//   field().shakeScene(0.3, 50);
//   if (Actor* role = field().role.get()) …
#pragma once
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/owner.h"
#include "game/battle/world/actor.h"
#include "game/core/reward.h"
#include "game/player/preload.h"
#include "game/player/trials.h"

namespace game {

using Util::BattleType;
class BreakableTrap;

struct Field {
  virtual ~Field() = default;

  // --- the place
  float sceneWidth = 0;                            // 0: open at both ends
  float limitAreaBeginY = 0, limitAreaEndY = 250;  // where feet may stand
  int main = 0, sub = 0;
  BattleType mBattleType = BattleType::None;
  TrialKind mLimitType = TrialKind::None;
  std::string timeLimitId;
  bool mIsTrain = false;
  bool hasAddPortal = false;
  int cameraMode = 1;  // 2: the screen is locked
  bool isLocked() const { return cameraMode == 2; }
  float cameraMinMove = 0, cameraMaxMove = 0;  // and between these its left edge moves

  // --- who is there. Weak: gone counts as dead. Walk over enemysNow() and friendsNow().
  engine::Weak<Actor> role, convoy, defend, steal;
  std::vector<engine::Weak<Actor>> enemys, friends;
  std::vector<engine::Weak<BreakableTrap>> hurtedTraps;  // which the ultimate strikes, too

  // --- how far it has come
  virtual bool isStart() const { return true; }  // she may fight
  virtual bool isGameOver() const { return false; }
  virtual bool isWon() const { return false; }  // nobody is left to fight, though he may still fall
  virtual bool isGuiding() const { return false; }
  virtual bool hasVictoryTime() const { return false; }  // to pick up what lies there
  virtual std::string getMissionName() const { return {}; }
  // The first end holds; later ones do nothing.
  virtual void gameOver(bool /*win*/, bool /*norelive*/ = false) {}

  // --- its layers; none where there is no scene
  virtual engine::Node* mainLayer() { return nullptr; }   // the picture that shakes; screen places
  virtual engine::Node* enemyLayer() { return nullptr; }  // fighters and things; field places
  virtual engine::Vec2 camera() const { return {}; }      // the field's point at the screen's lower left

  // --- what the scene does
  virtual void shakeScene(double /*seconds*/ = 0.1, float /*range*/ = 10) {}
  virtual void slowAct(double /*rate*/, double /*seconds*/) {}
  virtual void pauseGame(std::string_view /*reason*/) {}  // each reason holds by itself
  virtual void resumeGame(std::string_view /*reason*/) {}
  virtual void focusViewWidthScaleGap(engine::Node& /*fallen*/) {}
  virtual void setFreeCamera() {}
  // On the field as a fighter of his camp; none when nobody can come.
  virtual Actor* addEnemy(engine::New<Actor> /*fighter*/, int /*z*/ = 0) { return nullptr; }
  virtual void addEnemyNumber(int /*more*/) {}  // that must die before the field is cleared
  // He falls: told once a life, of either side. That he has gone is told by his own "event_dead".
  virtual void onEnemyKill(Actor& /*fallen*/) {}
  virtual void roleRose() {}  // the player's role lives again
  // Everybody but the player's role, until nobody has a reason any more.
  virtual void setNPCActive(bool /*on*/, std::string_view /*reason*/) {}
  virtual void combo(int /*attackid*/) {}        // 0: a stroke, which counts each time
  virtual void addHurtTotal(double /*life*/) {}  // that the player's role dealt
  virtual void noteDrop(const Reward&) {}        // taken, for the result
  virtual std::vector<engine::Vec2> getRelivePositions() const { return {}; }

  virtual void onContactEnemyTriggerPre(std::string_view /*node*/, std::string_view /*refreshtag*/) {}
  virtual void onContactEnemyTrigger(std::string_view /*node*/, std::string_view /*refreshtag*/) {}
  virtual bool hasWaves() const { return false; }  // it answers the two above
  virtual bool isTalking() const { return false; }
  virtual void afterTalk(std::function<void()> f) { f(); }  // at once when nobody talks
  virtual void addNpcLayerDialog(std::string_view /*id*/, std::function<void()> /*end*/ = nullptr) {}
  virtual void jumpToDream(int /*type*/, std::function<void()> /*back*/ = nullptr) {}

  // The two large skeletons behind and before the fighters, of the player's skill 41009.
  virtual void playSkillAni(std::string_view /*animation*/, bool /*loop*/) {}
  virtual void addSkillAni(std::string_view /*animation*/, bool /*loop*/) {}
  virtual void addBlindEffct() {}
  virtual void removeBlindEffct() {}
  virtual void addBlackMask() {}
  virtual void removeBlackMask() {}

  std::vector<Actor*> enemysNow() const { return alive(enemys); }  // a copy: its walk may add and remove
  std::vector<Actor*> friendsNow() const { return alive(friends); }
  bool isOnScreen(engine::Vec2 fieldPoint) const;  // a rim of 10 doesn't count
  engine::Vec2 toScreen(engine::Vec2 p) const { return p - camera(); }
  engine::Vec2 fromScreen(engine::Vec2 p) const { return p + camera(); }
  struct Ends {
    float left, right;
  };
  std::optional<Ends> ends() const;  // of a screen that is locked, else of the field; none where it is open
  engine::Vec2 nearest(engine::Vec2 p) const;  // place where feet can go, between these

 private:
  static std::vector<Actor*> alive(const std::vector<engine::Weak<Actor>>& list);
};

Field& field();                              // the running one, or one that does nothing
void useField(engine::Weak<Field> running);  // it ends with its owner

}  // namespace game
