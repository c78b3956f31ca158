// How the rules tell what happened. While a transaction is applied, messages wait until all of it is done and
// saved, and equal ones are told once. A listener that fails stops nobody.
#pragma once
#include <string_view>

#include "engine/base/value.h"

namespace game::tell {

void dispatch(std::string_view name, engine::Value data = {});  // heard by nodes of the scene
void post(std::string_view name, engine::Value data = {});      // heard on the observer bus

// Messages wait while one of these lives. The outermost sends them when it is told to; where it ends before,
// something failed on the way, and they are dropped.
class Later {
 public:
  Later();
  ~Later();
  Later(const Later&) = delete;
  Later& operator=(const Later&) = delete;
  void send();  // once, as the last step

 private:
  bool holds_ = true;
};

}  // namespace game::tell
