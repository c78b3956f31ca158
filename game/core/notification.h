// Three carriers of named events between parts that do not know each other. A name belongs to one of them:
// what is sent on one is not heard on another.
//
//   Notification      handlers held by their listener, removed by it or gone with it
//   gameDispatcher    heard by nodes of the running scene
//   EventMgr          one dispatcher for the whole run; names without regard to case
#pragma once
#include <functional>
#include <string_view>

#include "engine/base/value.h"
#include "engine/scene/events.h"
#include "engine/scene/node.h"

namespace game {

namespace Notification {
using Handler = std::function<void(const engine::Value&)>;
void addListener(const engine::Watched& listener, std::string_view name, Handler handler);
void removeObserver(const engine::Watched& listener, std::string_view name);
void removeAllObservers(const engine::Watched& listener);
bool postNotification(std::string_view name, const engine::Value& payload = {});  // whether anybody heard
}  // namespace Notification

void gameAddListener(std::string_view name, engine::Node& node, std::function<void(const engine::Value&)> f);
void gameDispatcher(std::string_view name, const engine::Value& payload = {});

engine::Dispatcher& EventMgr();

inline constexpr const char* EVENT_KEY_TIRE = "EVENT_KEY_TIRE";
inline constexpr const char* GB_EVENT_GAME_WIN = "GB_EVENT_GAME_WIN";
inline constexpr const char* GB_EVENT_LIFE_GAS_QTE_FINISHED = "GB_EVENT_LIFE_GAS_QTE_FINISHED";
inline constexpr const char* GB_EVENT_ON_BUY_SUCCESS = "ON_BUY_SUCCESS";
inline constexpr const char* GB_EVENT_CARD_BUY_SUCCESS = "GB_EVENT_CARD_BUY_SUCCESS";
inline constexpr const char* EVENT_LOGIN_FAIL = "EVENT_LOGIN_FAIL";
inline constexpr const char* EVENT_GET_INFO_SUCESS = "EVENT_GET_INFO_SUCESS";
inline constexpr const char* EVENT_GET_PLATFORM_KEY_BACK = "EVENT_GET_PLATFORM_KEY_BACK";
inline constexpr const char* EVENT_NEW_DAY = "EVENT_NEW_DAY";  // while the player is in the hub
inline constexpr const char* EVENT_UPDATE_UI = "EVENT_UPDATE_UI";
inline constexpr const char* UI_EVENT_ON_KEY_BACK_CLICKED = "UI_EVENT_ON_KEY_BACK_CLICKED";
inline constexpr const char* UI_EVENT_ON_LAYER_CLOSED = "UI_EVENT_ON_LAYER_CLOSED";
inline constexpr const char* UI_EVENT_REFRESH_BASE = "UI_EVENT_REFRESH_BASE";
inline constexpr const char* UI_EVENT_REFRESH_PACKAGE = "UI_EVENT_REFRESH_PACKAGE";
inline constexpr const char* UI_EVENT_REFRESH_PACKAGE_COUNT = "UI_EVENT_REFRESH_PACKAGE_COUNT";
inline constexpr const char* DATA_EVENT_REFRESH_ROLEBUFF = "DATA_EVENT_REFRESH_ROLEBUFF";

}  // namespace game
