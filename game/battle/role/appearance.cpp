/*
 * Dresses the player's figure and plays the pictures and sounds around her. An Outfit made from
 * weapon and clothes names the skeleton files and colours the figure; changeShow loads them
 * asynchronously, and dress then gives the present figure a new skin or replaces it. Figures of
 * skills hang on the same holder and play along with the body. Found items wait in dropQueue and
 * are shown one at a time. The figure may be absent, which is why so much here tests me.look.mAni
 * first.
 */
#include "game/battle/role/appearance.h"

#include "engine/base/random.h"
#include "engine/draw/label.h"
#include "game/battle/fighter/hud.h"
#include "game/battle/role/player.h"
#include "game/battle/world/oneshot.h"
#include "game/core/audio.h"
#include "game/core/resourcemgr.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/player/skills.h"
#include "game/ui/util/items.h"
#include "game/ui/util/toasts.h"

namespace game {
using namespace engine;
namespace {

constexpr int kGasTint = 7401;  // tag of the action, so that tints don't pile up
constexpr const char* kScreenWide = "41009";

}  // namespace

void Appearance::initShow() {
  const Outfit outfit(me.weaponId, me.clothesId);
  // dress compares against this later, to tell a change of skin from a change of skeleton.
  skeleton_ = outfit.files.json;
  if (me.look.mEftAni) outfit.colourInk(*me.look.mEftAni);
  if (me.look.mAni) outfit.showJianqi(*me.look.mAni);
  addSkillSpines();
}

// --- what she wears

void Appearance::changeShow(const ItemId& clothes, bool animate, const ItemId& weapon) {
  // An empty weapon stands for the one she has. Only clothesId is written later, so a weapon
  // passed in affects the look and not me.weaponId.
  const Outfit outfit(weapon.empty() ? me.weaponId : weapon, clothes);
  const int request = ++request_;
  ResourceMgr::loadSpineAsync({outfit.files}, me, [=, this](const std::string&, bool good) {
    if (!good || request != request_) return;
    const auto wear = [=, this] {
      // Asked again because changeClothesAnimate calls this 0.1 seconds later, and a newer request
      // may have come in meanwhile. If request 1 still waits when 2 is made, 1 no longer equals
      // request_ and is dropped.
      if (request != request_) return;
      me.clothesId = clothes;
      dress(outfit);
    };
    animate ? changeClothesAnimate(wear) : wear();
  });
}

void Appearance::dress(const Outfit& outfit) {
  if (!me.look.mAni) return;
  // The same skeleton file needs just another skin and lets her movement run on; another file
  // means a new figure, which knows nothing of the state she was in.
  if (outfit.files.json == skeleton_) {
    outfit.putOn(*me.look.mAni);
  } else {
    skeleton_ = outfit.files.json;
    me.look.setSpineAni(outfit.files);
    me.resetControlState();
    me.states.forceStay();  // what the old figure played never ends
  }
  if (me.look.mEftAni) outfit.colourInk(*me.look.mEftAni);
  outfit.showJianqi(*me.look.mAni);
}

void Appearance::changeWeaponEnd() {
  if (!me.look.mAni) return;
  dress(Outfit(me.weaponId, me.clothesId));
  me.status.closeInvincible();
  // dress forces the stay only when the skeleton changed, so it is done here for the other case.
  me.states.forceStay();
}

void Appearance::changeClothesAnimate(std::function<void()> then) {
  if (Node* parent = me.parent())
    play(*parent, me.position() + Vec2{30, -30}, me.z(),
         {.frames = "change_clothes%04d.png",
          .count = 19,
          .each = 0.04,
          .anchor = {0.5f, 0},
          .sheet = "animateframes/change_clothes"});
  // The cloud lasts 19 x 0.04 = 0.76 seconds, so the change at 0.1 falls while it still plays. It
  // also takes place when she has no parent to hang the cloud on.
  me.after(0.1, std::move(then));
}

void Appearance::clearSpineInfo(const ItemId& clothes, const ItemId& weapon) {
  ResourceMgr::removeUnuseClothes(Outfit(weapon, clothes).files.json);
}

void Appearance::showJianqi() {
  if (me.look.mAni) Outfit(me.weaponId, me.clothesId).showJianqi(*me.look.mAni);
}

void Appearance::moveJianqi() {
  if (me.look.mAni) game::moveJianqi(*me.look.mAni);
}

// --- skeletons of her skills

void Appearance::addSkillSpines() {
  // addSkillEffct passes over a skill that already has a figure, so the old ones must go first;
  // this also clears sceneSkeletons_.
  clearAllSkillEffct();
  for (const std::string& skill : GameDataMgr::getCurSkills()) addSkillEffct(skill);
}

void Appearance::addSkillEffct(const std::string& skill) {
  if (skill == kScreenWide) sceneSkeletons_ = true;
  const Skill* row = CfgMgr::getSkillConfig(skill);
  // The lookup leaves an empty entry for a new skill. A figure that has gone counts as none and is
  // made again.
  if (!row || row->spine.empty() || mSkillAnis[skill] || !me.look.mAniHolder) return;
  auto& figure = me.look.mAniHolder->add<Figure>(row->spine);
  mSkillAnis[skill] = figure;
  me.look.playAlong(figure);
}

void Appearance::clearAllSkillEffct() {
  for (auto& [skill, figure] : mSkillAnis)
    if (figure) figure->removeFromParent();
  mSkillAnis.clear();
  sceneSkeletons_ = false;
}

void Appearance::onAnimStart(const std::string& animation) {
  // playWinAnimation hides the weapon for the level-up animation; whatever else begins brings it
  // back here.
  if (animation != me.look.mAniName.LvlUp) showWeapon(true);
  if (sceneSkeletons_) field().playSkillAni(animation, false);
}

// --- moments

void Appearance::castFlash() {
  const Vec2 middle{0, 130};
  play(me, middle, 100,
       {.frames = "skill_light_%02d.png",
        .count = 5,
        .each = 0.02,
        .anchor = {36 / 73.f, 203 / 405.f},
        .scale = {3, 3},
        .rotation = float(dice().real() * 360),
        .sheet = "animateframes/skill_light"});
  // The second ring waits hidden for 0.05 seconds; each shrinks from 1.5 to 0.2 in 0.1 seconds and
  // then removes itself.
  for (double begin : {0.0, 0.05}) {
    auto ring = Node::make<Sprite>("animateframes/skill_ring.png");
    ring->setPosition(middle);
    ring->setScale(1.5f);
    ring->setVisible(begin == 0);
    ring->run(sequence(delay(begin), show(), scaleTo(0.1, 0.2f), removeSelf()));
    me.addChild(std::move(ring), 20);
  }
  // One turn shared by the three lines keeps them 120 degrees apart: a turn of 50 gives 50, 170
  // and 290.
  const float turn = float(dice().real() * 360);
  for (float more : {0.f, 120.f, 240.f})
    play(me, middle, 100,
         {.frames = "skill_line_%02d.png",
          .count = 7,
          .each = 0.03,
          .anchor = {970 / 989.f, 40 / 79.f},
          .rotation = turn + more,
          .sheet = "animateframes/skill_line"});
}

void Appearance::gasTint() {
  Figure* body = me.look.mAni;
  if (!body || body->isRunning(kGasTint)) return;
  body->run(sequence(tintTo(0.2, {215, 255, 235}), call([](Node& n) { n.setColor({}); })), kGasTint);
}

void Appearance::backBloodAnimate() {
  if (me.look.mAni)
    play(*me.look.mAni, {0, 110}, 1,
         {.frames = "backblood%04d.png", .count = 10, .each = 0.1, .sheet = "animateframes/backblood"});
}

void Appearance::continuityDmgBuffAni() {
  // The aura loops without end and just one is remembered, so a former one must go before its
  // reference is overwritten.
  if (role_buff_ani) role_buff_ani->removeFromParent();
  role_buff_ani = play(me, {0, 120}, 10,
                       {.frames = "role_buff_%02d.png",
                        .count = 9,
                        .each = 0.09,
                        .loop = true,
                        .sheet = "animateframes/role_buff"});
}

void Appearance::setAuraVisible(bool on) {
  if (role_buff_ani) role_buff_ani->setVisible(on);
}

void Appearance::levelUpLook(std::function<void()> wave) {
  audio::playSound(AudioUtil::UIEffect.at("shenji"));
  play(me, {}, 1000,
       {.frames = "ProtagonistUpgradeExport_%03d.png",
        .count = 15,
        .each = 1 / 15.0,
        .anchor = {0.5f, 0.08f},
        .scale = {2, 2},
        .sheet = "animateframes/ProtagonistUpgrade"});
  auto label = Node::make<Label>("升级", 35);
  label->setColor({180, 150, 0});
  label->setOutline(2);
  label->setPosition(0, 260);
  label->setOpacity(0);
  // wave is called after 0.1 + 0.3 = 0.4 seconds, as the word starts to rise and fade; the label
  // is gone at 0.8.
  label->run(sequence(fadeIn(0.1), delay(0.3), call(std::move(wave)),
                      together(fadeOut(0.3), moveBy(0.3, {0, 100})), delay(0.1), removeSelf()));
  me.addChild(std::move(label), 1001);
}

void Appearance::doDreamEffect(std::function<void()> then) {
  audio::playSound("sound/s/levelup");
  play(me, {0, 0}, 1000,
       {.frames = "TransmissionVanishExport_%03d.png",
        .count = 13,
        .each = 0.05,
        .anchor = {0.5f, 0.0875f},
        .scale = {2, 2},
        .sheet = "animateframes/TransmissionVanish"},
       [this, then = std::move(then)] { me.after(0, then); });  // it stops the fight: the cloud goes first
}

void Appearance::playWinAnimation() {
  me.look.playAnimation(me.look.mAniName.LvlUp, false);
  me.look.addAnimation(me.look.mAniName.Stay, true);
  if (role_buff_ani) continuityDmgBuffAni();
  moveJianqi();
  showWeapon(false);
}

void Appearance::showWeapon(bool on) {
  if (!me.look.mAni) return;
  for (const char* hand : {"weapon_1", "weapon-far"}) me.look.mAni->setSlotVisible(hand, on);
}

void Appearance::yap() { me.look.talk("无言以对..."); }

bool Appearance::isTouched(Vec2 screen) const {
  // Measured from her own origin: with a width of 80 and a height of 200, x may be -40 to 40 and y
  // 0 to 200.
  const Vec2 at = me.toLocal(screen);
  return std::abs(at.x) <= me.mWidth / 2 && at.y >= 0 && at.y <= me.mHeight;
}

// --- what she finds

void Appearance::collectAnimation(const ItemId& id, int64_t num) {
  audio::playSound("sound/s/7123");
  if (id.empty()) return;  // a chest has told itself what was in it
  if (UIUtil::getCurrencyIconInfo(id).name.empty()) {
    dropQueue.push_back({id, num});
    if (!isShowingDropItem) showNextDrop();
    return;
  }
  Node* layer = hud().showMoneyFrame();
  if (!layer) return;
  // Five icons, whatever num is. The last one sets off after 0.4 seconds and arrives at 0.7.
  for (int i = 0; i < 5; ++i) {
    auto icon = Node::make<Sprite>("icons/" + id.text() + ".png");
    icon->setPosition(layer->toLocal(me.toWorld({0, 260})));
    icon->run(sequence(delay(i * 0.1), ease(Ease::Out, moveTo(0.3, {200, 456})), removeSelf()));
    layer->addChild(std::move(icon));
  }
}

// One at a time. What waits as the fight ends is seen among its spoils, not above the last words.
void Appearance::showNextDrop() {
  if (field().isGameOver()) dropQueue.clear();
  // The flag follows the queue, so once that has run empty the next collectAnimation starts the
  // chain again.
  isShowingDropItem = !dropQueue.empty();
  if (!isShowingDropItem) return;
  const Reward item = dropQueue.front();
  dropQueue.pop_front();
  auto icon = Node::make<Sprite>(UIUtil::getPackageItemIconById(item.id));
  icon->setPosition(0, 260);
  icon->setOpacity(0);
  icon->run(sequence(
      fadeIn(0.3), delay(0.4), together(fadeOut(0.5), moveBy(0.5, {0, -100})), delay(0.5), call([this, item] {
        if (!field().isGameOver())  // else it would still lie there when the fight's spoils are shown
          UIUtil::toast("获得  " + UIUtil::getNameById(item.id) + " x" + std::to_string(item.num));
        // Called after the fight has ended too: that call empties the queue and clears the flag.
        // An item takes 0.3 + 0.4 + 0.5 + 0.5 = 1.7 seconds before the next one comes.
        showNextDrop();
      }),
      removeSelf()));
  me.addChild(std::move(icon), 20);
}

// --- the compass

void Appearance::addBlinkSprite() {
  const auto add = [&](const char* picture) -> Node& {
    auto& part = me.add<Sprite>(picture);
    part.setPosition(0, me.mHeight + 36);
    part.setZ(20);
    return part;
  };
  compassbg = add("control/Compass.png");
  blinkSprite = add("control/compass_bar.png");
  findMark = add("control/find.png");
  findMark->setOpacity(0);
  findMark->run(forever(blink(0.2, 1)));
  compassSpeed = 0.5;
}

void Appearance::updateCompass() {
  // The remainder keeps the angle under 360: 359.75 + 0.5 = 360.25 becomes 0.25.
  if (blinkSprite) blinkSprite->setRotation(std::fmod(blinkSprite->rotation() + float(compassSpeed), 360.f));
}

void Appearance::showBlink() {
  if (blinkSprite) blinkSprite->setOpacity(255);
  if (compassbg) compassbg->setVisible(true);
}

void Appearance::hideBlink() {
  if (blinkSprite) blinkSprite->setOpacity(0);
  if (compassbg) compassbg->setVisible(false);
}

void Appearance::stopBlink() {
  // Once the parts are gone the weak references are empty, and the other compass methods do
  // nothing until addBlinkSprite makes new ones.
  for (auto* part : {&compassbg, &blinkSprite, &findMark})
    if (*part) (*part)->removeFromParent();
}

void Appearance::showFindMark(bool on) {
  if (findMark) findMark->setOpacity(on ? 255 : 0);
}

}  // namespace game
