// What the screens ask of the web service, of the statistics and of the account's platform.
#pragma once

namespace game {

void bindStartService();  // once, at start

}  // namespace game
