#include "game/battle/world/traps.h"

#include <cstdlib>

#include "game/battle/world/groundtraps.h"
#include "game/battle/world/obstacle.h"
#include "game/battle/world/trapbanci.h"
#include "game/battle/world/traplion.h"
#include "game/core/tables/cfg_mgr.h"

namespace game {
using namespace engine;
namespace {

template <class T>
New<Trap> make(Vec2 pos) {
  return Node::make<T>(pos);
}

constexpr std::pair<std::string_view, New<Trap> (*)(Vec2)> kinds[] = {
    {"16001", make<TrapDici>},  {"16011", make<TrapDushui>}, {"16021", make<TrapLiefeng>},
    {"16041", make<TrapBanci>}, {"16051", make<TrapLion>},
};

}  // namespace

New<Trap> makeTrap(const MapPlace& place) {
  for (const auto& [code, make] : kinds)
    if (place.id == code) return make(place.pos);
  const std::string code = place.id + "    ";
  const Obstacle* row = CfgMgr::getObstacleConfig(code.substr(0, 5));
  if (!row) return nullptr;
  return Node::make<TrapObstacle>(*row, place.pos, code[5] == '1', std::atoi(code.substr(6, 3).c_str()));
}

}  // namespace game
