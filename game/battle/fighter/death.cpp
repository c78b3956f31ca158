/*
 * Carries a fighter from the loss of his life to his removal, or to a second life as a friend. A
 * kill event leads to onDead(), which stops what he was doing, starts the fall and tells the
 * others; destroy() then pays the reward and takes him away, or lets him rise. mDie keeps the
 * first half from running twice, destroyed_ the second, and onDead() clears destroyed_ so that a
 * risen fighter can end again. Much of it runs on timers, so values that may change in between are
 * copied or read late on purpose.
 */
#include "game/battle/fighter/death.h"

#include "engine/base/random.h"
#include "game/battle/fighter/character.h"
#include "game/battle/fighter/effects.h"
#include "game/battle/fighter/registry.h"
#include "game/core/audio.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/modes.h"
#include "game/player/buffs.h"
#include "game/player/deeds.h"
#include "game/player/offers.h"
#include "game/ui/util/drops.h"

namespace game {
using namespace engine;

// Sets no mDie itself: onDead() does that, and would return at once if it were already set.
void Death::doDie() {
  if (mDie) return;
  me.stats.mLife = 0;
  me.states.doEvent(Do::kill);
}

void Death::doRelive() { me.states.doEvent(Do::relive); }

void Death::fellOff() {
  if (mDie) return me.contactWithGround(false);
  // Must be set before doDie(), since fall() reads it to skip the last flight.
  fellOff_ = me.getCamp() == CAMP_ENEMY;
  doDie();
  if (fellOff_) return;
  me.damage.moveBars(-me.getMaxLife());
  if (me.isPlayer()) hud().setEnabled(false);
  me.after(0.3, [this] { me.contactWithGround(false); });
}

void Death::onDead() {
  if (mDie) return;
  // Comes before the buffs are cleared below, because the offers are told of their sums.
  if (me.isBoss()) tellOffers();
  mDie = true;
  destroyed_ = false;  // a new life ends
  me.motion.mMoving = false;
  me.states.endCast();
  me.clearSkillRuntime();
  me.look.stopTalk();
  if (me.jyView) me.jyView->setVisible(false);
  me.mDecision->stopChanging();
  me.status.die();
  me.buffs.clearShortBuff();

  fall();
  // A second way to the end, should the last animation not bring it; if destroy() has already run,
  // it returns at once. mCanRelive still holds here, as fall() calls destroy() no sooner than the
  // next frame.
  if (me.getCamp() == CAMP_ENEMY && !me.damage.mCanRelive) me.after(5, [this] { me.destroy(); });

  AudioUtil::playSoundListWidthGap(me.mModel.sddie);
  for (const std::string& name : me.mModel.dieeffect)
    if (const DieEffect* effect = dieEffects().find(name)) (*effect)(me);
  for (CharacterBase* callee : me.callees()) callee->death.doDie();
  me.mCallees.clear();
  if (CharacterBase* caller = me.mCaller.get(); caller && !caller->isDead()) caller->onCalleeDead(me);
  tellKill();
}

void Death::tellOffers() const {
  const BuffSum& sum = me.buffInfo();
  const OfferManager::Dead dead{.boss = true,
                                .hp = sum[buff::hp],
                                .hpp = sum[buff::hpp],
                                .xr = sum[buff::xr],
                                .ms = sum[buff::ms],
                                .msp = sum[buff::msp]};
  OfferManager::checkLiuxueDead(dead);
  OfferManager::checkXuruoDead(dead);
  OfferManager::checkJS(dead);
  OfferManager::checkBossDead(dead);
}

void Death::tellKill() {
  field().onEnemyKill(me);
  if (me.getCamp() != CAMP_ENEMY) return;
  did(me.isElite() ? Deed::EliteFell : Deed::EnemyFell);
}

// He vanishes, bursts, or is knocked away; the end of his last animation destroys him.
void Death::fall() {
  const Character& model = me.mModel;
  const AniNames& names = me.look.mAniName;
  // Read before the flag is cleared; one who is to rise doesn't burst for it.
  const bool bursts = me.damage.mCanBlast && !me.damage.mCanRelive;
  me.damage.mCanBlast = false;
  // Waits a frame because onDead() still has callees and the kill to deal with after fall()
  // returns.
  const auto vanish = [this] { me.doNextFrame([this] { me.destroy(); }); };
  if (!me.look.mAni || model.dietype == 3 || fellOff_) return vanish();
  if (me.motion.mFlyMode || model.movetype == 2) return me.look.playAnimation(names.HurtFly, false);

  me.look.setShadowVisible(false);
  // movetype 3 bursts whatever the flags say; dietype 2 bursts when asked to, or when it has no
  // animation for flying.
  if (model.movetype == 3 || (model.dietype == 2 && (bursts || !me.look.has(names.HurtFly)))) {
    Effect::onDieBlast(me);
    me.look.mAniHolder->setVisible(false);
    return vanish();
  }
  const auto random = [] { return float(dice().real()); };
  // Backwards and up: facing 1 with 0.5 drawn twice gives {-250, 1040}.
  me.motion.setKeepMove(0, {-me.facing() * (200 + 100 * random()), 1000 + 80 * random()});
  me.motion.mHutrFly = true;
  me.look.playAnimation(names.HurtFly, false);
  if (!names.HurtFall.empty()) me.look.addAnimation(names.HurtFall, true);
}

void Death::destroy() {
  if (destroyed_) return;
  mDie = destroyed_ = true;
  // Kept aside because rise() clears the flag long before the timer below asks.
  const bool rises = me.damage.mCanRelive;
  // The camp is read when the time comes: rise() has made him a friend by then, so one who rises
  // yields nothing.
  me.after(0.3, [this] {
    if (me.getCamp() == CAMP_ENEMY) reward();
  });
  me.after(0.8, [this, rises] {
    // Sent before leave(), while he still has his place in the scene.
    me.dispatcher.send(EVENT_DEAD);
    if (!rises) leave();
  });
  if (rises) return rise();
  me.run(fadeOut(0.8));
  Effect::onDestroy(me);
}

void Death::rise() {
  // Full life and the new camp come before the relive event; with mCanRelive cleared, the next
  // death is final unless it is set again.
  me.stats.mLife = me.getMaxLife();
  me.damage.mCanRelive = false;
  me.setCamp(CAMP_FRIEND);
  hud().removeBossHpView(me);  // no blow on a friend hides whom she fights
  // Who held a post on the other side goes with her.
  if (const DecisionMaker* follows = decisions().find("PatrolDecision");
      follows && me.mModel.decision == "HoldDecision")
    me.mDecision = (*follows)(me, me.data);
  me.mDecision->reset();
  doRelive();
  me.look.showFriendMark();
  if (me.jyView) me.jyView->setVisible(true);
}

void Death::reward() {
  if (CharacterBase* role = globalRole()) role->addKill(me.data.id, me.data.exp);
  did(Deed::EnemyBeaten);
  if (me.isBoss()) did(Deed::BossBeaten);
  me.dropItem();
}

void Death::leave() {
  me.buffs.clearAllBuff();
  me.destroyBody();
  hud().removeBossHpView(me);
  // Last, since the parent may hold the only ownership: nothing may touch him afterwards.
  me.removeFromParent();  // with his shield and his bar
}

void Death::dropItem() {
  const Field& f = field();
  if (f.isGuiding() || !me.parent()) return;
  GameDataMgr::DropRequest request;
  if (f.mBattleType == BattleType::None) {
    // No coin, no drop at all, even from a boss.
    if (me.data.coin == 0) return;  // a shadow: who calls them anew and anew would be a spring of copper
    request = {.index = me.isBoss() ? 2 : 1, .main = f.main, .sub = f.sub};
  } else if (f.mBattleType == BattleType::TimeLimitMap && f.mLimitType == TrialKind::Copper) {
    const TimeLimitMap* map = CfgMgr::getTimeLimitMap().find(f.timeLimitId);
    if (!map) return;
    request = {.index = 7, .id = map->reward};
  } else {
    return;
  }
  Vec2 pos{me.getPositionX(), me.getGroundPos()};
  // Ground beyond the area's end is drawn back inside: 640 with an end at 600 becomes 550.
  if (pos.y > f.limitAreaEndY) pos.y = f.limitAreaEndY - 50;
  UIUtil::addDropItem(request, pos, *me.parent());
  // Luck that was bought: so many chances in ten for as much again.
  if (happens(0.1 * PlayerBuffManager::getDropRatioPlus())) UIUtil::addDropItem(request, pos, *me.parent());
}

}  // namespace game
