/*
 * Runs one timed swipe: the field is paused behind a dark layer until a touch ends or the seconds
 * run out, and the owner, if it still exists, hears the result.
 */
#include "game/battle/control/qte.h"

#include <utility>

#include "game/battle/world/field.h"

namespace game {
using namespace engine;

void QTE::init() {
  bg = &add<ColorLayer>(Color{0, 0, 0, 255}, 128.0);
  bg->setVisible(false);
  listenTouch({.began = [this](const Touch&) { return active; },
               .ended =
                   [this](const Touch& touch) {
                     if (active) unActiveQTE(isSuccess((touch.point - touch.start).length()));
                   }});
}

void QTE::activeQTE(double seconds) {
  active = true;
  bg->setVisible(true);
  field().pauseGame("swipe");
  act.stop();
  act = run(sequence(delay(seconds), call([this] { unActiveQTE(false); })));
}

void QTE::unActiveQTE(bool result) {
  // The swipe and the clock both end here; whichever comes second finds active false, so the game
  // resumes and the owner hears once.
  if (!std::exchange(active, false)) return;
  act.stop();
  bg->setVisible(false);
  field().resumeGame("swipe");
  if (!role) return;
  result ? role->qteSuccess() : role->qteFail();
}

}  // namespace game
