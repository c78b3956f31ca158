// How players tell others of the game.
#pragma once
#include <string_view>

namespace game::UIUtil {

// The day's tasks count both.
void shareToSocial();  // the game itself
void shareText(std::string_view text);
void copyStr2Sys(std::string_view text);  // to the clipboard

}  // namespace game::UIUtil
