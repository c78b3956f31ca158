/*
 * Builds a fighter from his table row and his placement, drives his parts once a frame, and
 * answers what the rest of the fight asks of him. The constructor only sets values; init() does
 * the work, and its order counts: the numbers come before the bars that show them, and the
 * skeleton before the changes for single models. In a frame the will decides first, then motion,
 * timers, damage and buffs move on. Fighters he calls are held weakly, so each walk over them goes
 * through callees(), which leaves out those already gone.
 */
#include "game/battle/fighter/character.h"

#include <bit>

#include "engine/base/log.h"
#include "engine/base/random.h"
#include "game/battle/fighter/effects.h"
#include "game/battle/fighter/enemy.h"
#include "game/battle/world/jyskillview.h"
#include "game/core/nodeeffects.h"
#include "game/core/notification.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/player/session.h"

namespace game {
using namespace engine;
namespace {

constexpr float kFlat = 6.4f;

// The empty row is static, so the reference kept in mModel stays valid for an unknown model too;
// its fields then hold their defaults.
const Character& modelOf(const ItemId& id) {
  static const Character none;
  if (const Character* row = CfgMgr::getCharacter().find(id)) return *row;
  logOnce("no character " + id.text());
  return none;
}

// A name that isn't found is passed over. The second argument is null because no cast is running
// while he is being set up.
void runByName(std::string_view function, CharacterBase& c) {
  if (const AttackFunction* f = attackFunctions().find(function)) (*f)(c, nullptr);
}

}  // namespace

// --- construction

CharacterBase::CharacterBase(Placement where, Enemy row)
    : data(std::move(row)),
      mModel(modelOf(data.model)),
      placement(std::move(where)),
      mWidth(float(mModel.width)),
      mHeight(float(mModel.height)),
      mCamp(data.ally ? CAMP_FRIEND : placement.camp) {
  mTag = TAG_CHARACTER;
  mCaller = placement.caller;
  qteHide = data.ally;
  buffs.nobuff = placement.nobuff;
  look.mAniName = AniNames(mModel);
  motion.mXSpeed = motion.mMoveSpeed = motion.mJumpMoveSpeed = data.mvsp;
  motion.mGSpeed = data.mvspg;
  motion.mJumpSpeed = data.jumpsp;
  motion.mFlyMode = mModel.movetype == 1;
}

CharacterBase::~CharacterBase() = default;

void CharacterBase::init() {
  setPosition(placement.pos);
  CollisionBaseEx::init();
  motion.moveArea = &add<MoveTrigger>(*this, Size{mWidth, 10}, placement.pos);
  setGroundPos(placement.pos.y);
  // Must come before showRank(), which gives stats.mLife to the boss's bar as its full length.
  initStats();

  mSkillList = onGetSkillList();
  mStandUpSkill = SkillBook::loadSkill(data.standattack);
  mDecision = onGetDecision();
  initShow();
  look.setShadowVisible(!motion.mFlyMode);
  if (!placement.isnpc) onEnterStage();

  showRank();
  if (data.ally) look.showFriendMark();
  // Type 4 skills are never cast: their functions run this once, and onGetSkillList() leaves them
  // out of his list.
  for (const int id : data.jyskills) {
    const SkillRef skill = SkillBook::loadSkill(id);
    if (!skill || skill->type != 4) continue;
    for (const AttackFunction* f : skill->functions) (*f)(*this, nullptr);
  }
  if (data.dunhp > 0) createShield();
  // Last, because it may change the skeleton's atlas, which needs look.mAni from initShow().
  applyModel();
}

void CharacterBase::initStats() {
  stats.mDamage = data.ak;
  stats.mMaxLife = stats.mLife = data.hp;
  stats.mDefense = data.df;
  stats.mDefensePer = data.dfp;
  // The same df is kept twice, once as defence and once negated as added hurt: 0.2 gives mHurtAdd
  // -0.2.
  stats.mHurtAdd = -data.df;
  stats.mCrit = data.bj;
  stats.mCritPer = data.bjp;
  stats.mSuckBlood = data.xx;
  stats.mHurtBack = data.fs;
  // A 4 is replaced in his own copy of the row, so the table keeps it for the next fighter. The
  // draw is made even when the placement names an element, which then wins on the next line.
  if (data.attr == 4) data.attr = int(dice().whole(1, 3));  // each draws his own
  stats.mAttr = stats.mDttr = placement.attr.value_or(data.attr);
  stats.mAttrLv = stats.mDttrLv = data.attrlv;
}

BodyRef CharacterBase::onCreateBody() {
  if (placement.nobody) return nullptr;
  // Movetype 3 flies only as far as the body's kind goes; motion.mFlyMode is set for movetype 1
  // alone.
  const bool flies = motion.mFlyMode || mModel.movetype == 3;
  // The first match counts: a bystander stays one in any camp, and a friend who flies still gets
  // the role's kind, not the flying enemy's.
  const BodyKind& kind = placement.isnpc       ? kind::bystander
                         : mCamp != CAMP_ENEMY ? kind::role
                         : flies               ? kind::flyingEnemy
                                               : kind::enemy;
  const BodyRef body =
      world().role(placement.pos, {mWidth, placement.flat ? kFlat : mHeight}, kind.options());
  // The physics world must not pull him down; his vertical speed is kept in motion (vg0, mGSpeed).
  body->setGravityScale(0);
  return body;
}

// The order is attacks, skills, then special skills. An id that doesn't load is left out, so the
// list may be shorter than the row's, or empty.
std::vector<SkillRef> CharacterBase::onGetSkillList() {
  std::vector<SkillRef> all;
  for (const auto* ids : {&data.attack, &data.skill})
    for (const int id : *ids)
      if (SkillRef skill = SkillBook::loadSkill(id)) {
        skill->power = skill->kind == 4;
        all.push_back(std::move(skill));
      }
  for (const int id : data.jyskills)
    if (SkillRef skill = SkillBook::loadSkill(id); skill && skill->type != 4) {
      skill->isJY = true;
      all.push_back(std::move(skill));
    }
  return all;
}

// Three cases end in the plain Decision: a wooden figure, a name without a maker, and a maker that
// returns none. update() and the hurt code use mDecision without a check, so this must not return
// null.
std::unique_ptr<Decision> CharacterBase::onGetDecision() {
  const DecisionMaker* make = placement.isWood ? nullptr : decisions().find(mModel.decision);
  std::unique_ptr<Decision> will = make ? (*make)(*this, data) : nullptr;
  return will ? std::move(will) : std::make_unique<Decision>(*this);
}

void CharacterBase::initShow() {
  // Files given by the placement win over the model's. A model without a spine also goes this way,
  // with whatever the placement holds, even if that is empty.
  if (!placement.skeleton.json.empty() || mModel.spine.empty()) return look.initShow(placement.skeleton);
  look.initShow({mModel.spine + ".json", mModel.spine + ".atlas", {}, {}});
}

void CharacterBase::showRank() {
  const auto withHim = [] { return sequence(delay(0.5), fadeIn(0.12)); };  // not before he is seen
  if (isBoss() || isElite()) hud().initBossUIView(*this, data);
  if (isBoss()) {
    BossBloodBar& bar = addChild(make<BossBloodBar>(stats.mLife, 1), 10);
    bar.setPosition(0, mHeight + 14);
    bar.setScale(0.4f);
    bar.setNormal(GameDataMgr::isCalcDamage());
    bar.setVisible(data.model != "12027");
    bar.setOpacity(0);
    bar.run(withHim());
    hpView = bar;
    // The listener captures this; onExit() has to remove it before he is gone.
    Notification::addListener(*this, "begin_calc_dmg", [this](const Value&) { beginCalcDmg(); });
  }
  if (!data.jyskills.empty()) {
    Node& skills = addChild(make<JYSkillView>(data.jyskills), 2);
    // Over a boss the icons stand 30 higher, clear of the bar set at mHeight + 14.
    skills.setPosition(0, mHeight + (hpView ? 42 : 12));
    skills.setOpacity(0);
    skills.run(withHim());
    jyView = skills;
  }
}

// Until now the blows only emptied his bar: what is left of it is added to his life.
void CharacterBase::beginCalcDmg() {
  hud().setBossHpBarNormal(true);
  if (hpView) {
    hpView->setNormal(true);
    // loseLife() spares a boss's life until damage counts, so the rest of the bar comes on top: a
    // life of 1000 with 300 left on the bar becomes 1300.
    stats.mLife += std::abs(hpView->getRemainHp());
  }
  GameDataMgr::setJJCMaxDmg(int64_t(stats.mLife));
}

void CharacterBase::createShield() {
  mDun =
      &add<Shield>(*this, Shield::Settings{.width = 60, .height = 120, .maxHP = data.dunhp, .offsetx = 70});
}

void CharacterBase::applyModel() {
  const std::string& id = data.model.text();
  if (id == "12023" || id == "12040") runByName("dsBubingInit", *this);
  if (id == "14007") runByName("spearBossAddSpear", *this);
  if (data.df >= 1) buffs.addBuff("2025");  // no blow goes through: each takes 1, and nothing burns him
  if (id == "12031" || id == "12032" || id == "12033") buffs.addBuff("2026");
  if (id == "12036") {  // grows with its level, and its weapon with it
    constexpr float kSizes[] = {0.5f, 0.6f, 0.65f, 0.7f, 0.75f, 0.8f, 0.85f, 0.9f, 0.95f, 1};
    // Clamped because it indexes ten sizes: level 3 gives 0.65 and the atlas ending in _3, level 0
    // counts as 1 and level 12 as 10.
    const int level = std::clamp(data.lv, 1, 10);
    setScale(kSizes[level - 1]);
    if (look.mAni) look.mAni->setAtlas(1, mModel.spine + "_" + std::to_string(level) + ".atlas");
  }
}

void CharacterBase::onExit() {
  look.removeTraceShadow();
  Notification::removeAllObservers(*this);
  CollisionBaseEx::onExit();
}

// --- one frame

void CharacterBase::update(double seconds) {
  status.updateEffect(seconds);
  // Dead, held or afraid, he decides nothing, but all the rest of the frame still runs, so that
  // his falls, timers and buffs go on.
  if (!isDead() && isActive() && buffs.info[buff::kj] <= 0) mDecision->update(seconds);
  status.updateInvincible(seconds);
  states.mRunTime += seconds;
  motion.update(seconds);
  updateSkillTimers(seconds);
  damage.update(seconds);
  buffs.update(seconds);
  EQSkill::update(*this, seconds);
}

// A timer may begin others, or kill its owner, which ends them all.
void CharacterBase::updateSkillTimers(double seconds) {
  if (timers_.empty()) return;
  // The list is moved out before the walk, so a timer that calls addSkillRuntime() pushes into an
  // empty list and not into the one being walked. If clearSkillRuntime() runs meanwhile, the count
  // differs: the remaining timers are dropped without an update, and timers_ keeps just what was
  // begun after the clearing.
  const int cleared = timersCleared_;
  auto walk = std::exchange(timers_, {});
  std::erase_if(walk, [&](const auto& t) { return timersCleared_ != cleared || !t->update(seconds); });
  if (timersCleared_ != cleared) return;
  // Timers begun during the walk go behind the old ones and get their first update in the next
  // frame.
  for (auto& begun : timers_) walk.push_back(std::move(begun));
  timers_ = std::move(walk);
}

void CharacterBase::setActive(bool on, std::string_view reason) {
  if (on)
    held_.drop(reason);
  else if (held_.add(reason) && !isDead())
    look.stopTalk(), onHeld();
  // Each callee hands the same reason on to his own callees, so dropping that reason later frees
  // them again and leaves other reasons in force.
  for (CharacterBase* callee : callees()) callee->setActive(on, reason);
}

void CharacterBase::onHeld() {
  states.forceStay();
  look.playAnimation(look.mAniName.Stay, true);
}

void CharacterBase::setRight(bool right) {
  mIsRight = right;
  look.setRight(right);
}

void CharacterBase::putAt(Vec2 point) {
  setBodyPosition(point);
  setPosition(point);
}

void CharacterBase::onContactBegin(Contact&, CollisionBaseEx* other) {
  if (other) motion.onContactBegin(*other);
}
void CharacterBase::onContactEnd(Contact&, CollisionBaseEx* other) {
  if (other) motion.onContactEnd(*other);
}
void CharacterBase::onPreSolve(Contact& contact, CollisionBaseEx* other) {
  if (other) motion.onPreSolve(contact, *other);
}

// --- what he is

Rect CharacterBase::getBodyRect() const {
  // His position is the middle of his feet: at x 100 with a width of 40 the rectangle runs from 80
  // to 120.
  const Vec2 at = getPosition();
  return {at.x - mWidth / 2, at.y, mWidth, mHeight};
}

Rect CharacterBase::getWorldRect() const {
  const Vec2 at = field().toScreen(getPosition());
  return {at.x - mWidth / 2, at.y, mWidth, mHeight};
}

// A partner counts as seen wherever he is. Others have a margin of their own width on both sides:
// with width 50, x may go from -50 to just under the screen's width plus 50. With isQte the height
// doesn't matter.
bool CharacterBase::isInScreen(bool isQte) const {
  if (isPartner()) return true;
  const Vec2 at = field().toScreen(getPosition());
  if (at.x < -mWidth || at.x >= kScreen.width + mWidth) return false;
  return isQte || (at.y + mHeight >= 0 && at.y < kScreen.height);
}

// Here the flat amount is added before the share: 100 with at 20 and atp 0.5 makes 180. The two
// maxima below add it after: 1000 with mhpp 0.2 and mhp 50 makes 1250.
double CharacterBase::getDamage() const {
  return (stats.mDamage + buffs.info[buff::at]) * (1 + buffs.info[buff::atp]);
}
double CharacterBase::getMaxLife() const {
  return wholePart(stats.mMaxLife * (1 + buffs.info[buff::mhpp]) + buffs.info[buff::mhp]);
}
double CharacterBase::getMaxMP() const {
  return wholePart(stats.mMaxMagic * (1 + buffs.info[buff::maxmpp]) + buffs.info[buff::maxmp]);
}

void CharacterBase::updateBuffInfoIfNeeded() {
  // The flag is lowered as it is read, so one change in place costs one new sum, however many hits
  // ask.
  if (!std::exchange(buffs.needUpdateBuff, false)) return;
  updateBuffInfo();
}

// endAilment() also stops actionContinue, so harm that runs through it has to be started after
// this call, or it is stopped at once.
void CharacterBase::showAilment(Ailment ailment, double seconds) {
  endAilment();  // he bears one at a time
  const auto wound = ailment == Ailment::Fire ? Effect::Wound::Fire : Effect::Wound::Poison;
  ailment_ = Effect::show(*this, wound, seconds, true);
}

void CharacterBase::endAilment() {
  actionContinue.stop();
  if (ailment_) ailment_->removeFromParent();
}

// No wound, no burn and no arrow on its way takes the victory.
void CharacterBase::outlive() {
  constexpr double kFalling = 6;  // seconds in which the last enemy has gone
  if (isDead()) return;
  status.stopBleed();
  endAilment();
  status.openInvincible(kFalling);
}

float CharacterBase::getHueAngle() const {
  const size_t element = size_t(std::max(0, stats.mAttr));
  const Skill* skill = mWeaponSkill ? CfgMgr::getSkillConfig(mWeaponSkill->id) : nullptr;
  // A weapon's hue list may be shorter than the elements: with three entries, element 3 is past
  // the end and takes the common hue.
  return skill && skill->hue.size() > element ? float(skill->hue[element]) : Util::elementHue(stats.mAttr);
}

Vec2 CharacterBase::getHiddenWeaponPosition() const {
  const std::optional<Vec2> hand = look.mAni ? look.mAni->bone("zuoshou") : std::nullopt;
  return hand ? Vec2{-hand->x, hand->y} : Vec2{};  // he is drawn looking left
}

// --- those he called

CharacterBase* CharacterBase::callEnemy(std::string_view enemy, Vec2 pos, double life) {
  auto made = RoleBuilder::createEnemy(enemy, {.pos = pos, .caller = *this});
  if (!made) return nullptr;
  // What a friend calls fights for the friends, and so isn't counted among the enemies below.
  if (mCamp == CAMP_FRIEND) {
    made->setCamp(CAMP_FRIEND);
    made->look.showFriendMark();
  }
  auto* callee = asFighter(field().addEnemy(std::move(made)));
  if (!callee) return nullptr;
  if (callee->getCamp() == CAMP_ENEMY) field().addEnemyNumber(1);
  // A life of zero or less means 1000 seconds. The timer belongs to the callee, not the caller.
  callee->after(life > 0 ? life : 1000, [callee] { callee->death.doDie(); });
  mCallees.push_back(callee);
  return callee;
}

// Being a copy, it may be walked while a callee's death or removal changes mCallees.
std::vector<CharacterBase*> CharacterBase::callees() const {
  std::vector<CharacterBase*> all;
  for (const auto& callee : mCallees)
    if (callee) all.push_back(callee.get());
  return all;
}

void CharacterBase::onCalleeDead(CharacterBase& callee) {
  // This also sweeps out entries whose fighter has gone. Once he is dead himself, the list stays
  // as it is.
  if (!isDead()) std::erase_if(mCallees, [&](const auto& c) { return !c || c.get() == &callee; });
}

void CharacterBase::removeAllCallees() {
  for (CharacterBase* callee : callees()) callee->removeFromParent();
  mCallees.clear();
}

// --- the fight's people

CharacterBase* asFighter(Actor* actor) { return dynamic_cast<CharacterBase*>(actor); }
// The cast turns a null actor into a null fighter, so whoever calls these has to check the result.
CharacterBase* globalRole() { return asFighter(field().role.get()); }
CharacterBase* globalConvoy() { return asFighter(field().convoy.get()); }
CharacterBase* globalDefend() { return asFighter(field().defend.get()); }

namespace {

std::vector<CharacterBase*> fighters(const std::vector<Actor*>& actors) {
  std::vector<CharacterBase*> all;
  for (Actor* actor : actors)
    if (CharacterBase* c = asFighter(actor)) all.push_back(c);
  return all;
}

}  // namespace

std::vector<CharacterBase*> enemysOfField() { return fighters(field().enemysNow()); }
std::vector<CharacterBase*> friendsOfField() { return fighters(field().friendsNow()); }

uint64_t fightHash() {
  uint64_t hash = world().hash();
  // Every step multiplies what came before, so the order of the values counts as well as the
  // values.
  const auto add = [&](uint64_t v) { hash = (hash ^ v) * 0x100000001b3; };
  const auto addFighter = [&](const CharacterBase* c) {
    if (!c) return;
    // The bits are taken, not a rounded number, so the smallest drift between two runs shows.
    for (const double v : {c->stats.mLife, c->stats.mMagic, c->motion.vg0, c->motion.vx0})
      add(std::bit_cast<uint64_t>(v));
    // State and direction share one number: state 3 looking right gives 7, looking left 6.
    add(uint64_t(c->states.getMoveState()) * 2 + c->isRight());
    add(c->buffs.list().size());
  };
  add(dice().state());
  addFighter(globalRole());
  for (const CharacterBase* c : enemysOfField()) addFighter(c);
  for (const CharacterBase* c : friendsOfField()) addFighter(c);
  return hash;
}

}  // namespace game
