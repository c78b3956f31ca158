// Something that is off as long as anybody has a reason for it: the game is paused, the controls are hidden,
// a fighter stands still.
#pragma once
#include <set>
#include <string>
#include <string_view>

namespace game {

class Reasons {
 public:
  bool add(std::string_view reason) {  // true when it is the first one
    return reasons_.emplace(reason).second && reasons_.size() == 1;
  }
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
