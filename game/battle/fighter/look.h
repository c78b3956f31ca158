// What is seen of a fighter: his skeletons, which play together, the shadow, and what hangs over his head.
#pragma once
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/draw/sprite.h"
#include "engine/figure/figure.h"
#include "game/battle/world/actor.h"
#include "game/core/resourcemgr.h"
#include "game/core/tables/fighters.h"

namespace game {

class CharacterBase;
class TalkFrame;

// His animations by what they are for; an empty name: he has none.
struct AniNames {
  explicit AniNames(const Character& row);
  AniNames() = default;
  std::string Stay, Run, PrepareJump, RunPrepareJump, JumpUp, JumpDown, JumpStand, JumpRun, Hurt, Dizzy,
      HurtFly, HurtFall, HurtLand, HurtStand, StayToRun, RunToStay, LvlUp = "shengli";
};

class Look {
 public:
  explicit Look(CharacterBase& me) : me(me) {}
  void initShow(const SkeletonFiles& files);  // the holder, the skeletons, the shadow
  void onEnterStage();                        // how he appears

  // --- animation: all skeletons play the same
  void setSpineAni(const SkeletonFiles& files);  // another main skeleton; plays Stay
  // One that he lacks is over at once, whatever it was for.
  void playAnimation(std::string_view name, bool loop);
  void addAnimation(std::string_view name, bool loop, double delay = 0);
  // From any other one in a few pictures. What was never named here, such as blows and hurts, begins at once.
  void flowInto(std::string_view movement);
  void clearAnimation();
  void setToSetupPose();
  const std::string& current() const;  // of the main skeleton
  bool has(std::string_view name) const;
  // 1 is the fighters' own speed, which is 1.3 times as authored.
  void setTimeScale(double scale);
  void playAlong(engine::Figure& figure);  // a further one, as long as it lives

  // --- looks
  void setAlpha(double opacity);
  void setVisible(bool on);  // skeletons and shadow
  void setShadowVisible(bool on);
  void flashRed(double hold = 0.3);
  void showHue();  // his own, or none: also what takes ice and stone away again
  void setRight(bool right);
  engine::Node& at(std::string_view bone);  // a node that keeps to that bone; his animation without one

  // --- words and marks
  void talk(std::string_view text);  // one bubble, for three seconds
  void stopTalk();
  bool isTalking() const { return bool(mTalkNode); }
  std::optional<engine::Rect> words() const;  // where they stand in the picture
  void showFriendMark();
  void showSkillName(std::string_view name);
  void bossQTEPrompt();  // in the middle of the screen
  void standupAttackAni();
  void showTraceShadow();  // stays on the ground while he is in the air; one at a time
  void removeTraceShadow();
  void updateTraceShadow();

  AniNames mAniName;
  engine::Node* mAniHolder = nullptr;  // mirrored by where he looks
  engine::Figure *mAni = nullptr, *mEftAni = nullptr, *mBottomEftAni = nullptr;
  engine::Weak<engine::Node> mShadow, mFriendMark;
  engine::Weak<engine::Node> mTraceShadow, wdEffect;
  bool noBornShound = false;

 private:
  template <class F>
  void each(F f);
  engine::Figure& addFigure(const std::string& skeleton, int z);
  void appear();
  void showShadow();
  CharacterBase& me;
  std::vector<engine::Weak<engine::Figure>> along_;
  engine::Weak<TalkFrame> mTalkNode;
  engine::Timer over_;  // of an animation that he lacks
  double timeScale_ = 1;
  bool hidden_ = false, shadow_ = true;
};

}  // namespace game
