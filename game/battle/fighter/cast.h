// One cast of an attack, from its beginning to its end, however it ends: finished, stunned, frozen, dead, or
// followed by another. What it changed of its caster is undone then.
#pragma once
#include <functional>
#include <vector>

#include "game/battle/fighter/skillrecord.h"

namespace game {

class Cast {
 public:
  int skillcount = 0;  // events so far, for attacks in several steps

  // Runs once, when the cast ends.
  void atEnd(std::function<void()> undo) { undo_.push_back(std::move(undo)); }
  void end();  // the newest first

 private:
  std::vector<std::function<void()>> undo_;
};

}  // namespace game
