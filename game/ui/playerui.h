// How the rules speak to the player: toasts, questions, announcements and shortcuts, drawn by this room.
#pragma once

namespace game {

void bindPlayerUi();  // once, at start

}  // namespace game
