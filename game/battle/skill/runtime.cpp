/*
 * Turns frame time into counted beats and lets each beat strike or heal, until both counts are
 * used up and update returns false.
 */
#include "game/battle/skill/runtime.h"

#include <cmath>

#include "game/battle/skill/spawn.h"

namespace game {

using namespace engine;

bool SkillRuntime::Beat::pass(double seconds, double gap) {
  gathered += seconds;
  // With a gap of 0.5 and frames of 0.3 seconds, the second frame reaches 0.6, beats and keeps
  // 0.1.
  if (gathered <= gap) return false;
  gathered -= gap;
  ++done;
  return true;
}

bool SkillRuntime::update(double seconds) {
  const SkillRecord& s = *skill_;
  bool goesOn = false;
  if ((s.fixed > 0 || s.per > 0) && !hurt_.isOver(s.htime)) {
    goesOn = true;
    // A stretch from 100 to 300 gives a rectangle 200 wide, its middle 200 ahead.
    if (hurt_.pass(seconds, s.hgap))
      SkillBook::onRectAttack(me, {.from = me.ahead({float(s.hxstart + s.hxend) / 2, me.mHeight / 2}),
                                   .size = {std::abs(float(s.hxend - s.hxstart)), me.mHeight},
                                   .skill = skill_})
          .selfhurtdir = true;
  }
  if ((s.addlifeper > 0 || s.addlifefixed > 0) && !heal_.isOver(s.addlifetime)) {
    goesOn = true;
    if (heal_.pass(seconds, s.addlifegap))
      me.damage.addLife(std::trunc(s.addlifefixed + me.getMaxLife() * s.addlifeper));
  }
  return goesOn;
}

}  // namespace game
