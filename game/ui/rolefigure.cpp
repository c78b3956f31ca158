/*
 * Builds the player's animated figure, dresses it and lets it speak in bubbles. wear() makes a new
 * body when the skeleton changes and otherwise dresses the present one, keeps a second figure for
 * effects beside it, and starts the resting animation. Both figures hang under holder_, which is
 * scaled and mirrored; the bubbles hang on the node itself, so their words aren't. init() has to
 * run before the animation methods, as mAni is null until then.
 */
#include "game/ui/rolefigure.h"

#include "engine/base/random.h"
#include "game/core/schools.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/fighters.h"
#include "game/core/tables/story.h"
#include "game/player/looks.h"
#include "game/player/stages.h"
#include "game/ui/outfit.h"
#include "game/ui/talkframe.h"

namespace game {
using namespace engine;

void RoleFigure::init() {
  holder_ = &add<Node>();
  holder_->setScale(faceDirection_ ? -size_ : size_, size_);  // drawn looking left
  changeShow();
}

void RoleFigure::changeShow(const SaveRecord& owner) { wear(Outfit(owner)); }

void RoleFigure::wear(const Outfit& outfit) {
  bool isNew = !mAni || outfit.files.json != skeleton_;
  if (isNew) {
    if (mAni) mAni->removeFromParent();
    skeleton_ = outfit.files.json;
    mAni = &holder_->add<Figure>(skeleton_, outfit.files.atlases());
    mAni->setFade("", "", 0.1);
  } else {
    outfit.putOn(*mAni);
  }

  const Character* looks = CfgMgr::getCharacter().find(GameDataMgr::roleKind(outfit.weapon) - 1);
  // Without a row, or with an empty anistay in it, the pose stays as it was.
  if (looks && !looks->anistay.empty()) anistay = looks->anistay;
  if (isCrowded && GameDataMgr::roleKind(outfit.weapon) == School::Spear) anistay = "admire";
  const std::string effects = looks ? looks->eftspinedata : "";
  if (effects != effects_) {
    // Makes the body start over as well, so that both figures begin together.
    isNew = true;
    if (mEftAni) mEftAni->removeFromParent();
    mEftAni = effects.empty() ? nullptr : &holder_->add<Figure>(effects);
    effects_ = effects;
  }
  if (mEftAni) outfit.colourInk(*mEftAni);
  // New clothes on the same skeleton and effects let the running pose go on undisturbed.
  if (isNew || mAni->animation() != anistay) playAnimation(anistay, true);
  outfit.showJianqi(*mAni);
}

void RoleFigure::playAnimation(std::string_view name, bool loop) {
  mAni->setAnimation(name, loop);
  // Effects that lack this animation go on with what they play.
  if (mEftAni && mEftAni->hasAnimation(name)) mEftAni->setAnimation(name, loop);
}

void RoleFigure::addAnimation(std::string_view name, bool loop, double delay) {
  mAni->queueAnimation(name, loop, delay);
  if (mEftAni && mEftAni->hasAnimation(name)) mEftAni->queueAnimation(name, loop, delay);
}

// Applies to the body that stands now; one that wear() builds later hasn't gone through this.
void RoleFigure::freeHands() {
  for (const char* slot : {"weapon", "weapon_1", "weapon-far"}) mAni->setSlotVisible(slot, false);
  moveJianqi(*mAni);
}

void RoleFigure::talk() {
  // Begins where the game's dice stand, so with other words each time, and never moves them.
  static Random luck(dice().state());
  if (nodeTalk_) nodeTalk_->removeFromParent();
  if (!isHeard(*this)) return after(2, [this] { talk(); }), void();
  const double pause = double(luck.whole(1, 10) + 5);
  const int chapter = GameDataMgr::record().asset.empty()
                          ? 1
                          : std::max(1, StageMgr::getMainByKey(StageMgr::getNewestStage(true)));
  const RoleSpeak* row = CfgMgr::getRoleSpeakContent().find(chapter);
  // Without a line for the chapter the talking ends, as no further call is set.
  if (!row || row->lines.empty()) return;
  const std::string& line = row->lines[size_t(luck.whole(0, int64_t(row->lines.size()) - 1))];
  if (line.empty()) return;
  auto& bubble = add<TalkFrame>(line, faceDirection_);
  nodeTalk_ = bubble;
  bubble.setName("talk");
  // The place follows the figure's size, the bubble's own scale doesn't: facing right at size 2 it
  // sits at 70, 390, still scaled by 0.8.
  bubble.setPosition((faceDirection_ ? 35 : -35) * size_, 195 * size_);
  bubble.setOpacity(0);
  bubble.setScale(0.8f);
  bubble.run(sequence(fadeIn(0.5), delay(3), removeSelf()));
  bubble.endUnheard();
  // The 3.5 covers the bubble's fade and delay. A draw of 4 makes a pause of 9, so the next line
  // comes after 12.5 seconds.
  after(3.5 + pause, [this] { talk(); });
}

// The target owns the figure, so the reference holds only while it stays there.
RoleFigure& UIUtil::showRole(Node& target, Vec2 at, bool facesRight, bool talks, float size) {
  RoleFigure& role = target.add<RoleFigure>(facesRight, size);
  role.setName("role");
  role.setPosition(at);
  if (talks) role.talk();
  return role;
}

}  // namespace game
