// What her things are worth in a fight: weapon, clothes, level, a full set of decorations; and her life,
// magic and gas while it goes on.
#include "game/battle/fighter/hud.h"
#include "game/battle/role/eqskill.h"
#include "game/battle/role/player.h"
#include "game/battle/skill/runtime.h"
#include "game/core/gametime.h"
#include "game/core/notification.h"
#include "game/core/schools.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/items.h"
#include "game/player/bag.h"
#include "game/player/buffs.h"
#include "game/player/fighting.h"
#include "game/player/playerlevel.h"
#include "game/player/skills.h"
#include "game/player/weapons.h"

namespace game {
using namespace engine;
namespace {

constexpr int kByChance = 1, kAllTheTime = 2;  // how a set's skill is set off
constexpr int kAuraSkill = 31004;

// By school: a buff of its own, and the chances that its blows stun or are fierce. The page of its skills
// tells them.
struct Nature {
  const char* buff;
  double dizzRate, fierceRate;
};
constexpr Nature kNatures[] = {{"4001", 0, 0}, {"4002", 0, 0.05}, {"", 0.02, 0}, {"", 0, 0}};
static_assert(std::size(kNatures) == School::Last);

double lifeOf(const GameDataMgr::Attributes& worn) { return worn.life + PlayerDataManager::getMaxLife(); }

}  // namespace

void Player::initWeaponSkill() {
  const GameDataMgr::Attributes worn = GameDataMgr::getPlayerAttr();
  stats.mMaxLife = lifeOf(worn);
  stats.mDamage = worn.damage;
  stats.mDefense = worn.defence;
  stats.mDefensePer = worn.defenceRate;
  stats.mCrit = worn.critDamage;
  stats.mCritPer = worn.critChance;
  stats.mHurtAdd = -worn.defence;

  const ItemId weapon = GameDataMgr::getCurWeapons(), clothes = GameDataMgr::getCurClothes();
  stats.mAttr = GameDataMgr::getEquipQHAttr(weapon);
  stats.mAttrLv = PackageDataManager::getSoulLevel(PackageDataManager::getQHData(weapon));
  stats.mDttr = GameDataMgr::getEquipQHAttr(clothes);
  stats.mDttrLv = PackageDataManager::getSoulLevel(PackageDataManager::getQHData(clothes));
}

// Its attack, defence, life and critical are among her attributes.
void Player::initTrinketAdd() {
  const DecorationSet* set = GameDataMgr::fullDecorationSet();
  if (!set) return;
  stats.mAttackAdd += set->attackadd;
  stats.mHurtBack += set->r_dmg;
  stats.mSuckBlood += set->get_hp;
  mCanReliveTime += set->re_self;
  mReliveEnemyRate += set->re_enemy;
}

void Player::initTrinketSkill() {
  mAttackAddSkill = {};
  const DecorationSet* set = GameDataMgr::fullDecorationSet();
  if (!set || !set->skill) return;
  if (set->tritype == kByChance) mAttackAddSkill = {SkillBook::loadSkill(set->skill), set->trirate};
  if (set->tritype == kAllTheTime && !placement.nobuff)  // in the tavern it is only seen
    addSkillRuntime(std::make_unique<SkillRuntime>(*this, SkillBook::loadSkill(set->skill)));
  if (set->skill == kAuraSkill) appearance.continuityDmgBuffAni();
}

void Player::installEquipment() {
  Powers::install(*this);
  carryStrengths();
  gameAddListener(DATA_EVENT_REFRESH_ROLEBUFF, *this, [this](const Value&) { carryStrengths(); });
  const Nature& nature = kNatures[pID];
  if (*nature.buff) buffs.addBuff(nature.buff);
  stats.dizzRate = nature.dizzRate;
  stats.fierceRate = nature.fierceRate;
}

// Those of the record, as long as they run there: a dream in the middle of a fight may add or take one.
void Player::carryStrengths() {
  const auto carried = PlayerBuffManager::getPlayerBuffData();
  const auto held = buffs.list();
  for (const auto& buff : held)
    if (ItemId(buff->id).isBuff() && !carried.contains(buff->id)) buffs.end(*buff);
  for (const auto& [id, bought] : carried) buffs.addBuff(id).renew(Util::getCurTime() - bought.startTime);
}

// --- life

void Player::resetHp() {
  stats.mMaxLife = lifeOf(GameDataMgr::getPlayerAttr());
  stats.mLife = getMaxLife();
  hud().reset();
}

void Player::addHP() {
  const double heal = std::floor(std::floor(getMaxLife() / 2) * (1 + Powers::baihua(*this)));
  stats.mLife = std::min(stats.mLife + heal, getMaxLife());
  hud().changeHp(heal);
  backBloodAnimate();
  updateHpView();
}

void Player::updateHpView() {
  const bool little = stats.mLife <= getMaxLife() * 0.2;
  if (little || mLittleLife) hud().hpButtonTips(little);  // again and again: while it cools it doesn't listen
  mLittleLife = little;
}

// --- magic

void Player::addMp(double change) {
  stats.mMagic = std::max(0.0, std::min(stats.mMagic + change, getMaxMP()));
  hud().changeMp();
  updateSkillBtn();
  EQSkill::zhongqiUpdate(*this);
}

void Player::resetMp() { addMp(getMaxMP()); }

void Player::updateBuffInfo() {
  const double life = getMaxLife(), magic = getMaxMP();
  CharacterBase::updateBuffInfo();
  if (life != getMaxLife() || magic != getMaxMP()) {  // what she ate has worn off
    stats.mLife = std::min(stats.mLife, getMaxLife());
    stats.mMagic = std::min(stats.mMagic, getMaxMP());
    Notification::postNotification("UPDATE_ROLEINFO_UI");
    hud().setCurHP(stats.mLife);
    hud().changeMp();
  }
  updateSkillBtn();
}

void Player::updateSkillBtn() {
  const Texts skills = GameDataMgr::getCurSkills();
  const bool any = canUseSkill(), ranling = Powers::hasRanling(*this);
  for (size_t i = 0; i < skills.size(); ++i) {
    const Skill* row = CfgMgr::getSkillConfig(skills[i]);
    const double cost = row ? row->level(GameDataMgr::getSkillLv(skills[i])).nlcost : 0;
    hud().setSkillEnable(int(i) + 1,
                         any && (ranling ? Powers::checkRanling(*this, cost).can : cost < stats.mMagic));
  }
}

// --- gas, and what fallen enemies bring

void Player::addGas(double quantity) {
  Notification::postNotification("UPDATE_GAS", quantity);
  appearance.gasTint();
}

void Player::addKill(const std::string&, double exp) {
  ++killCount;
  PlayerDataManager::onExpAdd(int64_t(exp * (1 + buffInfo()[buff::expp])), 1);
}

int64_t Player::withBonus(const ItemId& id, int64_t num) const {
  // Copper, then the three kinds of materials.
  constexpr buff::Field kMaterials[] = {buff::cl1, buff::cl2, buff::cl3};
  const int64_t number = id.number();
  double share = 0;
  if (id == ItemId(GameDataMgr::ID_TQ)) share = buffInfo()[buff::goldp];
  if (number >= 32001 && number <= 32009) share = buffInfo()[kMaterials[(number - 32001) / 3]];
  return share ? int64_t(std::floor(double(num) * std::max(0.0, 1 + share) + 1e-6)) : num;
}

bool Player::takesFromAfar() const { return eq && eq->lingyu; }
bool Player::tellsFullBag() { return Powers::tellsFullBag(*this); }
void Player::onCopperTaken(int64_t num) { EQSkill::checkMzgAdd(*this, num); }

}  // namespace game
