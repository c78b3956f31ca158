/*
 * Keeps one weak reference to the running display; without a live one, hud() gives a shared
 * display that does nothing.
 */
#include "game/battle/fighter/hud.h"

namespace game {
namespace {

engine::Weak<Hud>& running() {
  static engine::Weak<Hud> hud;
  return hud;
}

}  // namespace

Hud& hud() {
  static Hud none;
  Hud* shown = running().get();
  return shown ? *shown : none;
}

void useHud(engine::Weak<Hud> hud) { running() = std::move(hud); }

}  // namespace game
