// How far a fight has come, and how it ended. Everything else that is asked about its course is worked out
// from these two.
#pragma once
#include <set>
#include <string>
#include <string_view>

namespace game {

enum class BattlePhase {
  Entering,   // the walk in, the banner, the talk, the guide
  Countdown,  // three, two, one
  Playing,
  VictoryCountdown,  // won; a while to pick up what lies there
  ReliveOffered,
  Over,
};

enum class Outcome { Open, Won, Lost };  // the first one holds

// Something that is off as long as anybody has a reason for it.
class Reasons {
 public:
  bool add(std::string_view reason) { return reasons_.emplace(reason).second && reasons_.size() == 1; }
  bool drop(std::string_view reason) {  // true when it was the last one
    auto found = reasons_.find(reason);
    if (found == reasons_.end()) return false;
    reasons_.erase(found);
    return reasons_.empty();
  }
  bool any() const { return !reasons_.empty(); }
  bool has(std::string_view reason) const { return reasons_.contains(reason); }

 private:
  std::set<std::string, std::less<>> reasons_;
};

}  // namespace game
