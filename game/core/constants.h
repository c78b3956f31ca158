// Numbers and names that several rooms share.
#pragma once
#include "engine/base/geometry.h"

namespace game {

// What the loading screen leads to.
enum SceneId {
  SCENE_ID_MISSION = 1,
  SCENE_ID_BATTLE = 2,
  SCENE_ID_PUB = 3,
  SCENE_ID_CUT = 4,
  SCENE_ID_TRAIN = 5
};

// What the battle controls send. Compared for equality: "up" is 9, no single bit.
enum TouchEvent {
  EVENT_TOUCH_NONE = 0,
  EVENT_TOUCH_LEFT = 1,
  EVENT_TOUCH_RIGHT = 2,
  EVENT_TOUCH_JUMP = 4,
  EVENT_TOUCH_DOWN = 8,
  EVENT_TOUCH_UP = 9,
  EVENT_TOUCH_SWITCH_WEAPONS = 16,
  EVENT_TOUCH_SKILL = 32,
  EVENT_TOUCH_HIDDEN_WEAPON = 64,
  EVENT_TOUCH_ATTACK = 128,
  EVENT_TOUCH_GESTURE_NONE = 241,
  EVENT_TOUCH_GESTURE_UP = 242,
  EVENT_TOUCH_GESTURE_DOWN = 243,
  EVENT_TOUCH_GESTURE_LEFT = 244,
  EVENT_TOUCH_GESTURE_RIGHT = 245,
  EVENT_TOUCH_EQUIPMENT = 256,
  EVENT_TOUCH_PAUSE_BUTTON = 256,
};

// The number of the button that sends an event, from 1; 0 for none.
constexpr int ButtonMapId(int event) {
  constexpr int buttons[] = {EVENT_TOUCH_LEFT,          EVENT_TOUCH_RIGHT,          EVENT_TOUCH_JUMP,
                             EVENT_TOUCH_DOWN,          EVENT_TOUCH_SWITCH_WEAPONS, EVENT_TOUCH_SKILL,
                             EVENT_TOUCH_HIDDEN_WEAPON, EVENT_TOUCH_ATTACK,         EVENT_TOUCH_EQUIPMENT};
  for (int i = 0; i < 9; ++i)
    if (buttons[i] == event) return i + 1;
  return 0;
}

inline constexpr engine::Color COLOR_TEXT_WHITE{255, 255, 255, 255};
inline constexpr engine::Color COLOR_TEXT_BLACK{0, 0, 0, 255};

}  // namespace game
