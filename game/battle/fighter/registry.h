// What tables call by name and code has written: attack functions, effects, buffs, decisions. The rooms above
// fill these at start, before the first fighter is made; a record keeps the function itself. Unknown names
// are left out in play; the content's builder refuses them.
#pragma once
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace game {

class Attacker;
class CharacterBase;
class Decision;
struct Enemy;
class HeldBuff;
struct SkillRecord;

template <class F>
class Registry {
 public:
  void add(std::string_view name, F f) { entries_.insert_or_assign(std::string(name), std::move(f)); }
  const F* find(std::string_view name) const {  // stays where it is
    auto found = entries_.find(name);
    return found == entries_.end() ? nullptr : &found->second;
  }
  std::vector<std::string> names() const {
    std::vector<std::string> all;
    for (const auto& [name, f] : entries_) all.push_back(name);
    return all;
  }

 private:
  std::map<std::string, F, std::less<>> entries_;
};

// Run at the event of an attack. The attacker may be a thrown thing; the target may be missing.
using AttackFunction = std::function<void(Attacker&, CharacterBase*)>;
Registry<AttackFunction>& attackFunctions();
// Strikes the range of a record of type 1. The skills' room sets it together with its functions; may be none.
using RangeAttack = std::function<void(Attacker&, const std::shared_ptr<SkillRecord>&)>;
RangeAttack& rangeAttack();
// Looks that a slowing or a bleeding brings along, for so many seconds.
using StatusFunction = std::function<void(CharacterBase& target, Attacker&, double seconds)>;
Registry<StatusFunction>& statusFunctions();
// Shown at a hit.
using HitEffect = std::function<void(Attacker&, CharacterBase& target, const SkillRecord&)>;
Registry<HitEffect>& hitEffects();
using DieEffect = std::function<void(CharacterBase&)>;
Registry<DieEffect>& dieEffects();

// What a buff does to its owner's looks and state, from its beginning to its end.
struct BuffEffect {
  std::function<void(CharacterBase&)> add, remove;
};
Registry<BuffEffect>& buffEffects();
using BuffPeriod = std::function<void(CharacterBase&, HeldBuff&)>;
Registry<BuffPeriod>& buffPeriods();

using DecisionMaker = std::function<std::unique_ptr<Decision>(CharacterBase&, const Enemy&)>;
Registry<DecisionMaker>& decisions();

}  // namespace game
