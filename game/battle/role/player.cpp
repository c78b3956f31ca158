#include "game/battle/role/player.h"

#include "game/battle/fighter/effects.h"
#include "game/battle/fighter/hud.h"
#include "game/battle/world/npc.h"
#include "game/core/notification.h"
#include "game/player/looks.h"
#include "game/player/offers.h"
#include "game/player/playerlevel.h"
#include "game/player/weapons.h"
#include "game/ui/outfit.h"

namespace game {
using namespace engine;
namespace {

constexpr double kMagicGap = 5;  // seconds in which one point comes back

int schoolWorn() { return GameDataMgr::roleKind(GameDataMgr::getCurWeapons()) - 1; }

Placement dressed(Placement placement) {
  placement.skeleton = Outfit(GameDataMgr::getCurWeapons(), GameDataMgr::getCurClothes()).files;
  return placement;
}

// All else that she is worth comes from the record.
Enemy rowOf(int school) {
  Enemy row;
  row.model = ItemId(int64_t(school));
  row.mvsp = row.mvspg = 7.8;
  row.jumpsp = 40;
  return row;
}

}  // namespace

Player::Player(Placement placement)
    : CharacterBase(dressed(std::move(placement)), rowOf(schoolWorn())),
      pID(schoolWorn()),
      weaponId(GameDataMgr::getCurWeapons()),
      clothesId(GameDataMgr::getCurClothes()) {}

void Player::init() {
  CharacterBase::init();
  initCombos();
  initHiddenWeaponSkill();
  initWeaponSkill();
  initTrinketAdd();
  initTrinketSkill();
  setRight(true);
  stats.mMaxMagic = PlayerDataManager::getMaxMagic();
  stats.mMagic = getMaxMP();
  Notification::addListener(*this, "EVENT_PALYER_LVLUP", [this](const Value&) { lvlUp(); });
  every(kMagicGap, [this] { addMp(1 + buffInfo()[buff::mpaddp]); });
  if (!placement.nobuff) installEquipment();
  stats.mLife = getMaxLife();
  stats.mMagic = getMaxMP();  // what she has eaten may have raised it
}

void Player::initShow() {
  CharacterBase::initShow();
  appearance.initShow();
}

BodyRef Player::onCreateBody() { return placement.nobody ? nullptr : CharacterBase::onCreateBody(); }

void Player::update(double seconds) {
  CharacterBase::update(seconds);
  if (_needDoLvlup && (states.is(State::idle) || states.is(State::running))) doLvlUp();
  if (look.mTraceShadow) look.mTraceShadow->setX(getPositionX() - 50 * facing());
  updateHpView();
  appearance.updateCompass();
}

// --- walking and jumping

void Player::applyMove(Way way) {
  const bool sideways = way == Way::left || way == Way::right;
  (sideways ? mWantLR : mWantUD) = way;
  motion.moveLRTag = mWantLR;  // neither goes on as her death or a fright has left it
  motion.moveUDTag = mWantUD;
  applyRun(sideways ? way == Way::right : mWantMoveRight);
}

void Player::applyRun(bool right) {
  mWantMoveRight = right;
  mOnTouchMove = true;
  doRun(right);
}

void Player::stopMove(Way way) {
  const bool sideways = way == Way::left || way == Way::right;
  Way& held = sideways ? mWantLR : mWantUD;
  if (held != way) return;  // the other one was pressed since
  held = (sideways ? motion.moveLRTag : motion.moveUDTag) = Way::none;
  if (mWantLR != Way::none || mWantUD != Way::none) return;
  mOnTouchMove = false;
  doStay(isRight());  // whichever way a cast, a hit or confusion has turned her
}

// Where the stick or the keys still point to.
void Player::runOn() {
  if (!mOnTouchMove || !isActive()) return;
  motion.moveLRTag = mWantLR;
  motion.moveUDTag = mWantUD;
  doRun(mWantMoveRight);
}

void Player::doRun(bool right) {
  if (!mIsSkillAttack || motion.isSkillMove) CharacterBase::doRun(right);
}

void Player::doJump(bool fly) {
  if (!mIsHideWeaponAttack && !mIsSkillAttack) CharacterBase::doJump(fly);
}

void Player::stopAllOperation() {
  stopAttack();
  mOnTouchMove = false;
  motion.doStay();
  endCombo();
  mIsSkillAttack = false;
}

void Player::resetControlState() {
  endCombo();
  mIsHideWeaponAttack = mIsSkillAttack = false;
  motion.stopKeepMove();
}

// --- her states

void Player::onIdle(State from) {
  mIsSkillAttack = false;
  if (from == State::hurting) appearance.showJianqi();  // a throw had put it out
  // Whatever broke a combo or a throw off ends it. Only a step that is through may lead to the next one.
  if (from != State::attacking || !mStepOver) {
    endCombo();
    mIsHideWeaponAttack = false;
  }
  if (std::exchange(states.mHurtToAttack, false)) {
    applyAttack(true);
    if (!states.is(State::idle)) return;
  }
  runOn();
  if (states.is(State::idle)) CharacterBase::onIdle(from);
}

void Player::onPreJump() {
  CharacterBase::onPreJump();
  endCombo();
  mIsHideWeaponAttack = mIsSkillAttack = false;
}

// --- her animations

void Player::onAnimStart(const std::string& animation) {
  CharacterBase::onAnimStart(animation);
  appearance.onAnimStart(animation);
  // She hangs in the air while she strikes there.
  if (!mAirAttackList.empty() && animation == mAirAttackList.front()->ani && states.is(State::attacking))
    motion.mZKAttack = true;
}

void Player::onAnimComplete(const std::string& animation) {
  if (animation == "death_origin") {
    if (isDead()) return destroy();
    resetControlState();
    return look.playAnimation(look.mAniName.HurtStand, false);
  }
  if (animation == "exchange_2") {
    if (states.is(State::running)) motion.mMoving = true;
    return;
  }

  const SkillRef cast = mWeaponSkill;
  const bool throwing = mIsHideWeaponAttack && animation == mHideWeaponSkill->ani;
  const bool casting = mIsSkillAttack && SkillBook::isEnd(cast.get(), animation);
  mStepOver = true;
  CharacterBase::onAnimComplete(animation);
  mStepOver = false;
  if (throwing)
    mIsHideWeaponAttack = false;
  else if (casting)
    castEnded();
  else
    comboStepEnded(animation);
}

void Player::onAnimEnd(const std::string& animation) {
  CharacterBase::onAnimEnd(animation);
  doNextFrame([this, animation] {
    if (animation == "exchange_1") dispatcher.send(EVENT_CHANGE_WEAPON_ANIM_ENDED);
    dispatcher.send(EVENT_ON_ANIM_ENDED, animation);
  });
}

void Player::onAnimEvent(const std::string& event) {
  CharacterBase::onAnimEvent(event);
  if (event == "step" && !motion.mStandPlatform) Effect::onRunDust(*this);
}

// --- being hurt, and meeting people

void Player::doHurtEx(Attacker& attacker, const SkillRef& skill, bool judgefly, bool flyright) {
  const double life = stats.mLife;
  CharacterBase::doHurtEx(attacker, skill, judgefly, flyright);
  addGas(1 + EQSkill::getyinu(attacker));
  if (stats.mLife < life) OfferManager::updatePlayLife();  // a blow that was stopped is no wound
}

void Player::onContactBegin(Contact& contact, CollisionBaseEx* other) {
  CharacterBase::onContactBegin(contact, other);
  if (auto* npc = dynamic_cast<NPC*>(other)) meet(*npc);
}

void Player::meet(NPC& npc) {
  if (npcLayerVisible) return;
  if (isDead()) {  // thrown there: they talk when she has risen
    after(1, [this, npc = Weak<NPC>(npc)] {
      if (npc) meet(*npc);
    });
    return;
  }
  npcLayerVisible = true;
  doNextFrame([this, npc = Weak<NPC>(npc)] {
    if (!npc) return void(npcLayerVisible = false);
    talkWithNPC(npc->dlgid);  // stops her, which she must do before she turns
    setRight(npc->pos.x >= getPositionX());
    npc->turnTo(getPositionX());
  });
}

void Player::talkWithNPC(const std::string& dlgid) {
  npcLayerVisible = true;
  stopMove(Way::right);
  doNextFrame([this, dlgid] { field().addNpcLayerDialog(dlgid, [this] { npcLayerVisible = false; }); });
}

}  // namespace game
