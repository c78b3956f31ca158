#include "game/ui/rolefigure.h"

#include "engine/base/random.h"
#include "engine/draw/sprite.h"
#include "game/core/nodeeffects.h"
#include "game/core/resourcemgr.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/fighters.h"
#include "game/core/tables/story.h"
#include "game/player/clothes.h"
#include "game/player/looks.h"
#include "game/player/preload.h"
#include "game/player/stages.h"
#include "game/player/weapons.h"
#include "game/ui/talkframe.h"

namespace game {
using namespace engine;
namespace {

constexpr const char *kGlowingBlade = "21124", *kGlow = "jianqi";
constexpr float kElementHue[] = {0, 0, 3.46f, 1.01f};  // by element: none, ice, fire, thunder

}  // namespace

void RoleFigure::init() {
  holder_ = &add<Node>();
  holder_->setScale(faceDirection_ ? -size_ : size_, size_);  // drawn looking left
  changeShow();
}

void RoleFigure::changeShow(const SaveRecord& owner) {
  const ItemId weapon = GameDataMgr::getCurWeapons(owner), worn = GameDataMgr::getCurClothes(owner);
  const int kind = GameDataMgr::roleKind(weapon);
  const std::string clothes = GameDataMgr::getClothePngById(weapon, worn, owner) + ".atlas",
                    blade = GameDataMgr::getWeaponPngById(weapon, owner) + ".atlas";
  const std::string skeleton = GameDataMgr::getSpineDataById(weapon, worn) + ".json";
  if (!mAni || skeleton != skeleton_) {
    if (mAni) mAni->removeFromParent();
    skeleton_ = skeleton;
    mAni =
        &holder_->add<Figure>(skeleton, std::vector{Util::getRoleDir(kind) + "hero.atlas", clothes, blade});
  } else {
    mAni->setAtlas(1, clothes);
    mAni->setAtlas(2, blade);
  }

  const Character* looks = CfgMgr::getCharacter().find(kind - 1);
  if (looks && !looks->anistay.empty()) anistay = looks->anistay;
  const std::string effects = looks ? looks->eftspinedata : "";
  if (effects != effects_) {
    if (mEftAni) mEftAni->removeFromParent();
    mEftAni =
        effects.empty() ? nullptr : &holder_->add<Figure>(effects + ".json", std::vector{effects + ".atlas"});
    effects_ = effects;
  }
  if (mEftAni) {
    const int element = GameDataMgr::getWeaponAttr(weapon, owner);
    element >= 1 && element <= 3 ? Util::changeSpriteHue(mEftAni, {kElementHue[element], 1, ""})
                                 : Util::removeShader(mEftAni);
  }
  playAnimation(anistay, true);
  showJianqi(weapon);
}

void RoleFigure::playAnimation(std::string_view name, bool loop) {
  mAni->setAnimation(name, loop);
  if (mEftAni && mEftAni->hasAnimation(name)) mEftAni->setAnimation(name, loop);
}

void RoleFigure::addAnimation(std::string_view name, bool loop, double delay) {
  mAni->queueAnimation(name, loop, delay);
  if (mEftAni && mEftAni->hasAnimation(name)) mEftAni->queueAnimation(name, loop, delay);
}

void RoleFigure::showJianqi(const ItemId& weapon) {
  Node* slot = mAni->slotNode("changjian");
  if (!slot) return;
  if (Node* old = slot->child(kGlow)) old->removeFromParent();
  if (weapon.base() != ItemId(kGlowingBlade)) return;
  auto& glow = slot->add<Sprite>("#jianqi_ice_00.png");
  glow.setName(kGlow);
  glow.setAnchor(0.5f, 0);
  glow.setPosition(-15, -1);
  glow.setRotation(90);
  glow.setScale(1.2f);
  glow.setBlend(Blend::Additive);
  glow.run(forever(ResourceMgr::getAnimateFormat("jianqi_ice_%02d.png", 0, 11, 0.07)));
}

void RoleFigure::talk() {
  // Begins where the game's dice stand, so with other words each time, and never moves them.
  static Random luck(dice().state());
  if (nodeTalk_) nodeTalk_->removeFromParent();
  const double pause = double(luck.whole(1, 10) + 5);
  const int chapter = GameDataMgr::record().asset.empty()
                          ? 1
                          : std::max(1, StageMgr::getMainByKey(StageMgr::getNewestStage(true)));
  const RoleSpeak* row = CfgMgr::getRoleSpeakContent().find(chapter);
  if (!row || row->lines.empty()) return;
  const std::string& line = row->lines[size_t(luck.whole(0, int64_t(row->lines.size()) - 1))];
  if (line.empty()) return;
  auto& bubble = add<TalkFrame>(line, faceDirection_);
  nodeTalk_ = bubble;
  bubble.setName("talk");
  bubble.setPosition((faceDirection_ ? 35 : -35) * size_, 195 * size_);
  bubble.setCascadeBelow(true);
  bubble.setOpacity(0);
  bubble.setScale(0.8f);
  bubble.run(sequence(fadeIn(0.5), delay(3), removeSelf()));
  after(3.5 + pause, [this] { talk(); });
}

RoleFigure& UIUtil::showRole(Node& target, Vec2 at, bool facesRight, bool talks, float size) {
  RoleFigure& role = target.add<RoleFigure>(facesRight, size);
  role.setName("role");
  role.setPosition(at);
  if (talks) role.talk();
  return role;
}

}  // namespace game
