// Short messages over the running scene, and the achievements that wait to be announced.
#pragma once
#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "engine/scene/node.h"

namespace game::UIUtil {

// While the newest toast shows the same text nothing new comes, and no callback either.
void toast(std::string_view message, std::function<void()> onExit = nullptr,
           std::optional<engine::Vec2> at = {}, double duration = 1.5, bool sound = true);
void toastNoSound(std::string_view message, std::function<void()> onExit = nullptr,
                  std::optional<engine::Vec2> at = {}, double duration = 1.5);
void picToast(std::string_view picture, std::optional<engine::Vec2> at = {});
// While this screen is open, both come up there if nobody says where: elsewhere they would hide what it
// shows.
void toastsAt(engine::Node& screen, engine::Vec2 place);

// Where achievements may be announced; each row of the table lists its places.
enum class Place { Any = 0, Battle, Won, Lost, Hub, Character, Forge, Tavern, Shop, Stages, SignIn };
void pushAchievement(std::string_view id);
void forgetAchievements();  // of a player who has left
// One after the other, in the order of their ids; none while the scene changes. False when nothing was shown.
bool popAchievement(std::function<void()> onFinished = nullptr, engine::Node* host = nullptr,
                    Place place = Place::Any);

}  // namespace game::UIUtil
