/*
 * Holds a fighter's buffs and the sum of what they change. addBuff() renews, stacks or creates
 * one; update() passes time to them, ends those that have run out and fires the periodic ones. An
 * ending marks the buff dead, runs its remove effect and then sweeps the dead from the list. After
 * the list changes, the sum is built anew from what is left, so a buff's values needn't be
 * subtracted.
 */
#include "game/battle/fighter/buff.h"

#include "game/battle/fighter/character.h"
#include "game/core/notification.h"
#include "game/core/tables/cfg_mgr.h"

namespace game {

namespace buff {
namespace {

// Numbers first, then flags: a name's index here is cast to its Field, so the order must match
// that of the enum.
constexpr std::string_view kNames[] = {
#define FIELD(name) #name,
    BUFF_NUMBERS(FIELD) BUFF_FLAGS(FIELD)
#undef FIELD
};

}  // namespace

// An unknown name gives the length of kNames, which the constructor of HeldBuff takes for no
// field.
Field byName(std::string_view name) {
  return Field(std::find(std::begin(kNames), std::end(kNames), name) - std::begin(kNames));
}

std::string_view nameOf(Field field) { return field < kFields ? kNames[field] : std::string_view(); }

}  // namespace buff

namespace {

constexpr int kRenews = 0, kStacks = 1;  // what a second one of the same id does; else it stands beside it

// Sixty sixtieths are a second, whatever the rounding says.
bool hasReached(double value, double goal) { return value > goal - 1e-6; }

}  // namespace

void BuffSum::add(const BuffSum& other, int stacks) {
  // Three stacks of a number 5 add 15, but a flag is added once, however many stacks there are.
  for (size_t i = 0; i < buff::kFields; i++)
    values_[i] += other.values_[i] * (i < buff::kFirstFlag ? stacks : 1);
}

HeldBuff::HeldBuff(std::string_view bid) : id(bid), row(CfgMgr::getBuff().find(bid)) {
  if (!row) return;
  type_ = row->type;
  totalTime_ = row->totalTime;
  totalCount_ = row->totalCount;
  gap = row->gap;
  showIcon = row->showicon == 1;
  for (const KeyValue& entry : row->cts) {
    const Affix* affix = CfgMgr::getCitiao().find(entry.key);
    if (!affix) continue;
    // Names that are no field set the buff's own stacks, their limit or its duration; a totalTime
    // found here replaces the table's.
    if (const buff::Field field = buff::byName(affix->ckey); field != buff::kFields)
      values[field] = entry.value;
    else if (affix->ckey == "cnums")
      cnums = int(entry.value);
    else if (affix->ckey == "maxNums")
      maxNums = int(entry.value);
    else if (affix->ckey == "totalTime")
      totalTime_ = entry.value;
  }
}

bool HeldBuff::pass(double seconds) {
  // A buff that counts ends by its uses, one that is timed by its seconds; time ends no other
  // kind.
  if (type_ == BUFF_TYPE_COUNT) return count_ >= totalCount_;
  if (type_ != BUFF_TYPE_TIME) return false;
  time_ += seconds;
  return hasReached(time_, totalTime_ + longer_);
}

HeldBuff& Buffs::addBuff(std::string_view id) {
  // Whoever is refused still gets a buff to hold, but it stays out of buffList and of the sum. The
  // next refusal replaces it, so the reference isn't for keeping.
  if (nobuff || info[buff::onehurt] > 0 || EQSkill::isImmune(me, id)) {
    blank_ = std::make_shared<HeldBuff>("1000");
    return *blank_;
  }
  std::shared_ptr<HeldBuff> held;
  for (const auto& buff : buffList) {
    if (buff->isDie || buff->id != id || !buff->row) continue;
    // For one that stacks, the comparison adds 1 or 0, so cnums stops at maxNums.
    if (buff->row->fugai == kRenews)
      buff->renew();
    else if (buff->row->fugai == kStacks)
      buff->cnums += buff->cnums < buff->maxNums;
    else
      continue;
    held = buff;
    break;
  }
  if (!held) {
    held = std::make_shared<HeldBuff>(id);
    if (!held->row) {  // nobody wrote it
      blank_ = held;
      return *blank_;
    }
    // Counted before the effect runs; updateBuffInfo() below starts from zero, so nothing counts
    // twice.
    info.add(held->values, held->cnums);  // whom it stuns can't run on while it begins
    if (const BuffEffect* effect = buffEffects().find(held->row->skfun); effect && effect->add)
      effect->add(me);
    buffList.push_back(held);
  }
  me.updateBuffInfo();
  EQSkill::checkGuhua(me, *held);
  return *held;
}

HeldBuff* Buffs::getBuff(std::string_view id) const {
  for (const auto& buff : buffList)
    if (!buff->isDie && buff->id == id) return buff.get();
  return nullptr;
}

void Buffs::removeBuff(std::string_view id) {
  // end() erases from buffList, so the walk goes over a copy, whose shared pointers also keep the
  // buffs alive until it is done.
  const auto now = buffList;
  for (const auto& buff : now)
    if (buff->id == id) end(*buff);
}

void Buffs::end(HeldBuff& buff) {
  if (buff.isDie) return;
  finish(buff);
  clearBuff();
}

void Buffs::addCount(HeldBuff& buff) {
  if (buff.use()) end(buff);
}

void Buffs::finish(HeldBuff& buff) {
  // Set before the effect runs: should that end the same buff again, end() finds it dead and
  // returns.
  buff.isDie = true;
  if (!buff.row) return;
  if (const BuffEffect* effect = buffEffects().find(buff.row->skfun); effect && effect->remove)
    effect->remove(me);
}

void Buffs::clearBuff() {
  std::erase_if(buffList, [](const auto& buff) { return buff->isDie; });
  me.updateBuffInfo();
}

void Buffs::clearShortBuff() {
  // An effect may end others on the way, hence the copy and the test of isDie. The list is swept
  // and summed once after the walk.
  const auto now = buffList;
  for (const auto& buff : now)
    if (!buff->isForever() && !buff->showIcon && !buff->isDie) finish(*buff);
  clearBuff();
}

void Buffs::clearAllBuff() {
  const auto now = buffList;
  for (const auto& buff : now)
    if (!buff->isDie) finish(*buff);
  clearBuff();
}

void Buffs::updateBuffInfo() {
  info = {};
  for (const auto& buff : buffList)
    if (!buff->isDie) info.add(buff->values, buff->cnums);
  // A negative msp is scaled: -0.4 with a jsde of 0.5 becomes -0.2.
  if (info[buff::jsde] > 0 && info[buff::msp] < 0) info[buff::msp] *= info[buff::jsde];
  needUpdateBuff = false;
  EQSkill::updateZFAdd(me);
  me.status.showPace();
  if (me.isPlayer()) Notification::postNotification("UPDATE_BUFF");
}

void Buffs::update(double seconds) {
  walk_ = buffList;  // an effect may change the list, or end them all
  for (const auto& buff : walk_) {
    if (buff->isDie) continue;
    if (buff->pass(seconds)) {
      end(*buff);
      continue;
    }
    // The duration has already run on in pass(); what stands still here is the time to the next
    // beat.
    if (buff->gap <= 0 || !me.isActive()) continue;  // nothing burns or heals while somebody speaks
    buff->gapTime += seconds;
    if (!hasReached(buff->gapTime, buff->gap)) continue;
    // What ran over is dropped: 0.52 of a gap of 0.5 begins again at 0, not at 0.02.
    buff->gapTime = 0;
    if (!buff->row || me.isDead()) continue;
    if (const BuffPeriod* period = buffPeriods().find(buff->row->gapfun)) (*period)(me, *buff);
  }
  // Lets go of the buffs that ended during the walk.
  walk_.clear();
}

}  // namespace game
