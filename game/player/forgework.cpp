/*
 * Does the work of the forge: strengthening, advancing, drilling, inlaying, binding souls,
 * combining gems and raising skills. Each job reads its price first, then builds one Transaction
 * from needs, costs and a mark that holds the change, and commits it. growth and nextStep only
 * look ahead and spend nothing. The order within a job matters, since the commit can use up or
 * change the pieces from which experience, price and gem were read.
 */
#include "game/player/forgework.h"

#include <algorithm>
#include <cmath>

#include "engine/base/clock.h"
#include "engine/base/random.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/growth.h"
#include "game/core/tables/items.h"
#include "game/core/tables/skills.h"
#include "game/core/tables/story.h"
#include "game/player/achieve.h"
#include "game/player/bag.h"
#include "game/player/clothes.h"
#include "game/player/deeds.h"
#include "game/player/forge.h"
#include "game/player/skills.h"
#include "game/player/weapons.h"
#include "game/player/wearing.h"

namespace game::Forge {
namespace {

using namespace GameDataMgr;
namespace Bag = PackageDataManager;

constexpr int kCopperPerExp = 60, kCopperPerSoulExp = 61;  // rows of the constants

bool isAtTop(const ItemId& id, double more = 0) {
  if (id.isSoul()) return Bag::getSoulLevelByAddExp(id, more) >= getSoulMaxLevel();
  return Bag::getEquipLevelByAddExp(id, more) >= GameDataMgr::getEquipMaxLevel(id);
}

// Answers -2 for a socket that the piece doesn't have, -1 for an undrilled one, 0 for an empty one
// and otherwise the gem's number, so one comparison is enough for callers.
int64_t socketOf(const ItemId& id, int socket) {
  const auto sockets = Bag::getXQData(id);
  return socket >= 1 && size_t(socket) <= sockets.size() ? sockets[size_t(socket - 1)] : -2;
}

// What advancing adds to the worn weight must be borne.
double missingStrength(const ItemId& id) {
  if (!isEquiped(id)) return 0;
  // Above 0 means too weak. If advancing adds 8 and the worn pieces weigh 95 of 100, the answer is
  // 8 - 5 = 3.
  const double more = getEquipWeightByLvlandJP(id, getEquipLv(id), Bag::getPJ(id) + 1) - getEquipWeight(id);
  return more - (getEquipWeightLimit() - getEquipWeightAll());
}

// Experience at which a level begins and that it takes, as the piece's grade or the soul has it.
struct Span {
  double begin = 0, length = 0;
};
Span spanOf(const ItemId& id, int level) {
  if (id.isSoul()) {
    const Equip* row = CfgMgr::getSoulInfo().find(id.base());
    return row ? Span{row->qhsjjy1.at(level), row->qhsjjy.at(level)} : Span{};
  }
  const EquipLevel* row = getEquipLevelUpDataByLvlandJp(id, level);
  return row ? Span{row->expall, row->exp} : Span{};
}

// What every strengthening asks for.
void needStrengthening(Transaction& work, const ItemId& id, const std::vector<ItemId>& units) {
  work.need(Bag::hasItem(id) && id.isPiece(), "请选择要强化的装备!")
      .need(!isAtTop(id), "当前装备已经是最高等级了哦!")
      .need(!units.empty(), "选择的强化材料数量不足!")
      .need(std::ranges::none_of(units, [&](const ItemId& unit) { return unit == id || isEquiped(unit); }),
            "选择的强化材料数量不足!")
      .need(std::ranges::none_of(units, Bag::isLock), "物品状态锁定中!不能选择哦!")
      .count(Deed::Strengthened);
  // Each entry is paid as one, so three of the same stone must be listed three times.
  for (const ItemId& unit : units) work.cost(unit, 1);
}

Reward priceOfExp(const ItemId& id, double exp) {
  const Constant* copper = CfgMgr::getConstNumber(id.isSoul() ? kCopperPerSoulExp : kCopperPerExp);
  // Fractions are cut off: 12.5 experience at 3 each costs 37.
  return {ID_TQ, int64_t(exp * (copper ? copper->num : 0))};
}

Step nextStepOf(const ItemId& id) {
  const auto isThere = [](const Reward& cost) { return Bag::getNum(cost.id) >= cost.num; };
  if (isAtTop(id)) {
    if (isEquipPjMax(id) || missingStrength(id) > 0) return Step::None;
    if (!std::ranges::all_of(getJJMatById(id), isThere)) return Step::FindMaterial;
    return getItem(ID_TQ) < advanceCost(id).num ? Step::FindCopper : Step::Advance;
  }
  double stones = 0;
  // Only stones count as food here, with all that she has: 3 stones of 100 against 350 missing
  // lead to FindStones.
  for (const ItemId& stone : Bag::getFilterResultByType({Bag::TYPE_MAT_EXP}))
    stones += getEatSubExp(stone) * double(Bag::getNum(stone));
  const double missing = growth(id, {}).missing;
  if (stones < missing) return Step::FindStones;
  return getItem(ID_TQ) < priceOfExp(id, missing).num ? Step::FindCopper : Step::Strengthen;
}

}  // namespace

double eatenExp(const std::vector<ItemId>& units) {
  double exp = 0;
  for (const ItemId& unit : units) exp += getEatSubExp(unit);
  return exp;
}

Reward strengthenCost(const ItemId& id, const std::vector<ItemId>& units) {
  return priceOfExp(id, eatenExp(units));
}

Strengthened strengthen(const ItemId& id, const std::vector<ItemId>& units) {
  // Read before the commit, which uses up the units that this experience comes from.
  double exp = eatenExp(units);
  const double factor = double(engine::dice().whole(10, 12)) / 10;
  const Reward price = strengthenCost(id, units);
  Transaction work("qianghua");
  needStrengthening(work, id, units);
  work.cost(price.id, price.num);
  // The bonus is left off when the plain experience already reaches the top. The price rests on
  // the plain sum, so 100 experience at a factor of 1.2 adds 120 and is paid as 100.
  if (!isAtTop(id, exp)) exp *= factor;
  work.mark([&](SaveRecord&) { Bag::addExp(id, exp); });
  return {work.commit(), factor};
}

Growth growth(const ItemId& id, const std::vector<ItemId>& units) {
  Growth g;
  if (!Bag::hasItem(id) || !id.isPiece()) return g;
  g.exp = eatenExp(units);
  g.top = GameDataMgr::getEquipMaxLevel(id);
  const auto levelWith = [&](double more) {
    return id.isSoul() ? Bag::getSoulLevelByAddExp(id, more) : Bag::getEquipLevelByAddExp(id, more);
  };
  // Capped first, because std::clamp below needs a lower bound that doesn't exceed the upper.
  g.level = std::min(levelWith(0), g.top);
  g.reached = std::clamp(levelWith(g.exp), g.level, g.top);
  const double exp = Bag::getExp(id);
  const auto share = [&](double has, int level) {
    const Span span = spanOf(id, level);
    // The top level and a missing row count as full; the second test also keeps the division below
    // from a length of 0.
    if (level >= g.top || span.length <= 0) return 100.0;
    return std::clamp((has - span.begin) / span.length * 100, 0.0, 100.0);
  };
  const Span last = spanOf(id, g.reached);
  // Counted from the experience held now, without the units: 250 in a level that runs from 200 to
  // 300 leaves 50. The end is that of the level reached, so units that gain a level raise it.
  g.missing = g.isTop() ? 0 : std::max(0.0, last.begin + last.length - exp);
  // After a gained level the bar starts from 0, as the old share belongs to the level left behind.
  g.percent = g.reached > g.level ? 0 : share(exp, g.level);
  g.after = share(exp + g.exp, g.reached);
  if (g.reached == g.level) return g;
  const auto gain = [&](double (*value)(const ItemId&, int)) {
    return std::max(0.0, value(id, g.reached) - value(id, g.level));
  };
  if (id.kind() == Bag::TYPE_WEAPON) g.attack = gain(getWeaponDamageByLvl);
  if (id.kind() == Bag::TYPE_CLOTHE) g.life = gain(getClothesQXByLvl), g.defence = gain(getClothesGDByLvl);
  return g;
}

bool holdsTreasure(const std::vector<ItemId>& units) {
  return std::ranges::any_of(
      units, [](const ItemId& unit) { return unit.isEquip() && Bag::getEquipLimitPJById(unit) > 5; });
}

Reward levelCost(const ItemId& id) {
  const EquipLevel* row = id.isEquip() ? getEquipLevelUpData(id) : nullptr;
  // The price belongs to the piece's level, so it is the same for one unit as for ten. Souls get
  // 0.
  return row ? Reward{row->type == 1 ? ID_TQ : ID_YB, row->num} : Reward{ID_TQ, 0};
}

Transaction::Outcome strengthenPlainly(const ItemId& id, const std::vector<ItemId>& units) {
  // No dice here, and fractions are dropped: 100.7 experience adds 100.
  const double exp = std::floor(eatenExp(units));
  const Reward price = levelCost(id);
  Transaction work("qianghua");
  needStrengthening(work, id, units);
  return work.cost(price.id, price.num).mark([&](SaveRecord&) { Bag::addExp(id, exp); }).commit();
}

void doubleExp(const ItemId& id, double exp) {
  if (!Bag::hasItem(id)) return;
  Transaction("qianghua").mark([&](SaveRecord&) { Bag::addExp(id, exp); }).commit();
}

Reward advanceCost(const ItemId& id) {
  const EquipLevel* row = getEquipLevelUpData(id);
  return row ? Reward{row->typejj == 1 ? ID_TQ : ID_YB, row->numjj} : Reward{};
}

Transaction::Outcome advance(const ItemId& id, bool mindsWeight) {
  // Callers that don't mind the weight get 0, which passes the test below. The message rounds up,
  // so 2.3 missing is told as 3.
  const double missing = mindsWeight ? missingStrength(id) : 0;
  const Reward price = advanceCost(id);
  Transaction work("jinjie");
  work.need(Bag::hasItem(id) && id.isEquip() && !price.id.empty(), "请先选择要进阶的装备!")
      .need(isAtTop(id),
            "当前装备未达到" + std::to_string(GameDataMgr::getEquipMaxLevel(id)) + "级,不能进阶哦!")
      .need(!isEquipPjMax(id), "这件装备已到顶阶。")
      .need(missing <= 0, "升阶后负重不够,还需" + std::to_string(int64_t(std::ceil(missing))) + "点负重")
      .count(Deed::Advanced);
  // Before the price: nobody should buy money for an advance that lacks material. What is locked isn't there.
  for (const Reward& material : getJJMatById(id)) {
    // Names the missing material only while the needs above hold; otherwise the commit answers
    // with theirs.
    if (work.check() && Bag::getNum(material.id) < material.num) return {.lacking = material.id};
    work.cost(material.id, material.num);
  }
  return work.cost(price.id, price.num).mark([&](SaveRecord&) { Bag::addPJ(id); }).commit();
}

Drilled drill(const ItemId& id, int socket, const ItemId& stone) {
  const Material* row = stone.kind() == Bag::TYPE_MAT_DIGHOLE ? CfgMgr::getMaterial().find(stone) : nullptr;
  const Reward price = getDigHoleCost(socket);
  // Rolled once, before the commit: with a dk of 30, rolls up to 30 hit.
  const bool hit = row && double(engine::dice().whole(1, 100)) <= row->dk;
  Transaction work("dakong");
  work.need(row && socketOf(id, socket) == -1, "材料不足哦!").cost(price.id, price.num).cost(stone, 1);
  // A hit writes 0, drilled and empty. A miss leaves the socket undrilled, though the stone is
  // still among the costs.
  if (hit) work.mark([&](SaveRecord&) { Bag::setXQData(id, socket, 0); });
  const auto outcome = work.commit();
  return {outcome, outcome.ok && hit};
}

Transaction::Outcome inlay(const ItemId& id, int socket, const ItemId& gem) {
  const Reward price = getGemXQCost(gem).up;
  return Transaction("xiangqian")
      .need(socketOf(id, socket) == 0 && gem.kind() == Bag::TYPE_MAT_GEM, "你还没有选择需要镶嵌的槽位哦!")
      .cost(price.id, price.num)
      .cost(gem, 1)
      .mark([&](SaveRecord&) { Bag::setXQData(id, socket, gem.number()); })
      .commit();
}

std::string whyNotTakeGem(const ItemId& id, int socket, bool mindsWeight) {
  const int64_t gem = socketOf(id, socket);
  if (gem <= 0) return "你还没有选择需要镶嵌的槽位哦!";
  const Material* row = CfgMgr::getMaterial().find(gem);
  // Gems make a piece lighter, so taking one out adds its weight again. With 96 worn, a limit of
  // 100 and a gem of 6 it is refused; landing exactly on the limit is allowed.
  const double more =
      mindsWeight && isEquiped(id) && row ? std::abs(row->fz) : 0;  // what the gem took off its weight
  return more > 0 && getEquipWeightAll() + more > getEquipWeightLimit() ? "超出人物负重上限，无法卸下!" : "";
}

Transaction::Outcome takeGem(const ItemId& id, int socket, bool mindsWeight) {
  // May be made from -2, -1 or 0. `why` is filled then, and neither a price nor a gem goes into
  // the work.
  const ItemId gem(socketOf(id, socket));
  const Reward price = getGemXQCost(gem).down;
  const std::string why = whyNotTakeGem(id, socket, mindsWeight);
  Transaction work("qianghua_xiexia", "unload");
  work.need(why.empty(), why);
  if (why.empty()) work.cost(price.id, price.num).give(gem);
  return work.mark([&](SaveRecord&) { Bag::setXQData(id, socket, 0); }).commit();
}

Transaction::Outcome bindSoul(const ItemId& id, const ItemId& soul) {
  const Reward price = getSoulCost(soul).up;
  return Transaction("qihun")
      .need(id.isEquip() && Bag::hasItem(id) && Bag::hasItem(soul) && soul.isSoul() && !Bag::isQHBinded(soul),
            "你还没有选择器魂的槽位哦!")
      .need(!Bag::getQHData(id).isSoul(), "先卸下原来的器魂。")
      .cost(price.id, price.num)
      .mark([&](SaveRecord&) { Bag::setQHData(id, soul, soul); })
      .commit();
}

// A clock that was put back must not hold the soul for longer than it would have had to wait.
double soulWait(const ItemId& id) {
  const ItemId soul = Bag::getQHData(id);
  // With 3600 seconds to wait, a clock 600 behind the binding gives 3000; without std::abs it
  // would be 4200.
  return std::max(0.0, getSoulCost(soul).time - std::abs(engine::clock().now() - Bag::getQHTime(soul)));
}

Reward soulPrice(const ItemId& id) {
  const UpDown cost = getSoulCost(Bag::getQHData(id));
  // The price falls evenly with the wait: with half the time left, 60 becomes 30. Fractions are
  // cut off, so the last moments cost nothing.
  const double share = cost.time > 0 ? std::min(soulWait(id) / cost.time, 1.0) : 0;
  return {cost.down.id, int64_t(double(cost.down.num) * share)};
}

Transaction::Outcome takeSoul(const ItemId& id) {
  const ItemId soul = Bag::getQHData(id);
  const Reward price = soulPrice(id);
  Transaction work("qianghua_xiexia");
  work.need(soul.isSoul(), "你还没有选择器魂的槽位哦!").room();
  if (price.num > 0) work.cost(price.id, price.num);
  return work.mark([&](SaveRecord&) { Bag::setQHData(id, "0", soul); }).commit();
}

Transaction::Outcome combine(const ItemId& gem) {
  const Reward price = getGemCombineCost(gem);
  const bool isGem = gem.kind() == Bag::TYPE_MAT_GEM && !isGemHighest(gem);
  Transaction work("hecheng", "assemble");
  work.need(isGem, "你还没有选择宝石哦!")
      .need(Bag::getNum(gem) >= getGemNeedCountCfg(), "宝石数量不够哦!")
      .cost(price.id, price.num)
      .cost(gem, getGemNeedCountCfg())
      .count(Deed::Combined);
  // getGemNextId has no fitting answer for other items or for the highest gem, so nothing is given
  // then.
  if (isGem) work.give(getGemNextId(gem));
  return work.commit();
}

Step nextStep() {
  const OwnPieces own;  // what was lent to her goes back
  const ItemId weapon = getCurWeapons(), clothes = getCurClothes();
  const auto isBetter = [&](const ItemId& id) {
    // Clothes are compared whatever their school, a weapon only if it is of the school held now.
    return (id.kind() == Bag::TYPE_CLOTHE || id.school() == weapon.school()) && Wearing::compare(id) > 0;
  };
  if (std::ranges::any_of(Bag::getFilterResultByType({Bag::TYPE_WEAPON, Bag::TYPE_CLOTHE}), isBetter))
    return Step::Wear;
  // The smaller value wins, so the order of the values in Step decides which piece's step is
  // suggested.
  return std::min(nextStepOf(weapon), nextStepOf(clothes));
}

Reward skillCost(std::string_view skill) {
  const Skill* row = CfgMgr::getSkillConfig(skill);
  const int next = getSkillLv(skill) + 1;
  // An empty price is the sign for an unknown skill or one with no level left, and raiseSkill
  // relies on it. A skill at level 3 asks for level 4, which is data[3].
  if (!row || next > row->top || size_t(next) > row->data.size()) return {};
  const SkillLevel& level = row->data[size_t(next - 1)];
  return {level.cost, level.num};
}

Transaction::Outcome raiseSkill(std::string_view skill) {
  const Reward price = skillCost(skill);
  return Transaction("skill_lvlup")
      .need(getSkill(skill) && !price.id.empty(), "这门武学已到顶层。")
      .cost(price.id, price.num)
      .mark([&](SaveRecord&) {
        lvUpSkill(skill);
        // Asked after lvUpSkill, so it looks at the level beyond the new one. An empty price means
        // that the skill has just reached its top, and the count below is taken with the raise
        // done.
        if (!skillCost(skill).id.empty()) return;
        did(Deed::SkillMastered);
        reached(Feat::TopSkills, getSkillFullLevelCount());
      })
      .commit();
}

}  // namespace game::Forge
