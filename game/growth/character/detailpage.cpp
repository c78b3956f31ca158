/*
 * Fades a page out over a quarter of a second when the bag comes in, and back when it goes; a fade
 * still running is stopped first.
 */
#include "game/growth/character/detailpage.h"

namespace game {
using namespace engine;

void DetailPage::giveWay(bool on) {
  stopActions();
  run(fadeTo(0.25, on ? 0 : 255));
}

}  // namespace game
