// Results and small effects.
#pragma once
#include <functional>
#include <string_view>

#include "game/core/reward.h"
#include "game/ui/dialogsurelayer.h"
#include "game/ui/screens.h"

namespace game::UIUtil {

void showObtains(const Rewards& rewards);  // only shows; who calls has granted them
// The same for a rank in the tournament. Without one, for the victory over whoever waits behind it.
void showRank(const Rewards& rewards, int rank = 0, std::function<void()> closed = nullptr,
              bool bright = false);
// `type` 3 and 4 are battles for materials.
engine::Node* showTimeLimitResult(engine::Node& target, const ScreenArguments& result);
DialogSureLayer& cailiaoLimitReult(engine::Node& target, int64_t num, std::function<void()> surefunc);
void showHintDlg(const ScreenArguments& settings);  // "content", and "btnStr" for "surefunc"
void flyParticleEffect(std::string_view file, engine::Node& parent, engine::Vec2 from, engine::Vec2 to,
                       double seconds = 1.5, std::function<void()> done = nullptr);
void showUploadHint();

}  // namespace game::UIUtil
