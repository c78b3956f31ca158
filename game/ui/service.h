// How far new players get, as the hub tells it.
#pragma once
#include "game/online/dataeye.h"

namespace game {

struct UiService {
  void remainsStat(std::string_view step) { DataEye::remainsStat(step); }
};
inline UiService uiService() { return {}; }

}  // namespace game
