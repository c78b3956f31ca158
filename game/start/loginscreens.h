// Update, title page, settings and the dialogs about the account, by name.
#pragma once

namespace game {

void addLoginScreens();  // once, at start

}  // namespace game
