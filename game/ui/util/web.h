// Ways out of the game: the network, pages in the browser, the system's own toast, and the operator's notice.
#pragma once
#include <string_view>

#include "engine/scene/node.h"

namespace game::UIUtil {

bool checkNetwork();  // tells the player when there is none
void showPlatformToast(std::string_view text);
void jumpToWeb(std::string_view address);
void jumpToBrowser(std::string_view address);
// Tasks count these once they open.
void showComic();
void showReader();  // the novel: its page, or the game's own reader where there is none
void showMusic();
void showTieba();
// What the operators have to say; where they say nothing the other text, if there is one.
void showGameNotice(engine::Node& target, std::string_view otherwise = "");
void showHelp(engine::Node& target, int z);  // for who is lost, with the number that the service knows him by

}  // namespace game::UIUtil
