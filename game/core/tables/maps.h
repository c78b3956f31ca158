// A field of battle, a cut scene's stage or a tavern's floor, as its map file draws it. Points of the 1280 x
// 720 screen, y upwards; a fighter's y on the ground is its depth. Read anew by every scene.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/base/geometry.h"
#include "game/core/tables/row.h"

namespace game {

struct MapPicture {  // one part of a group, below "map/"
  std::string src, animTag;
  engine::Vec2 pos, scale{1, 1}, anchor{0.5f, 0.5f};
};

struct MapItem {
  engine::Vec2 pos;
  int id = 0;  // row of SceneAnimate, or a thing that the builder knows
  std::string src, userdata, animTag;
  std::vector<MapPicture> children;
  int zOrder = 0;
  std::optional<engine::Vec2> scale, anchor;
  std::optional<double> rotation, alpha;
  std::optional<engine::Color> color;
  bool flipx = false, flipy = false;
};

struct MapLayer {
  engine::Vec2 pos;                // only with `so`
  std::optional<engine::Vec2> so;  // share of the camera's way: 0 stays on the screen, 1 goes with the world
  engine::Vec2 ss;                 // drift, points a frame
  int zOrder = 0;
  bool effect = false;
  std::string userdata;  // "rain1", "rain2"
  std::vector<MapItem> items;
};

struct MapPlatform {
  engine::Vec2 from, to;
  int id = 0;  // 1 lets fighters through and shakes, 2 shakes
  std::string src;
  engine::Vec2 pos, scale{1, 1};
};

struct MapPlatforms {
  int zOrder = 0;
  engine::Vec2 speedOffset{1, 1};
  std::vector<MapPlatform> children;
};

struct MapPlace {  // somebody or something at its place; the id is text because some are codes of digits
  std::string id;
  engine::Vec2 pos;
  engine::Size size;
  bool flipx = false;
  Rewards after{}, until{};  // a tavern's guest: chapter and stage that bring him, and that take him away
  std::string figure{};      // who stands there while another tells the talk of that id
};

struct MapEffects {
  int zOrder = 0;
  std::vector<MapPlace> children;
};

struct MapGround {
  std::vector<engine::Vec2> posdata;
  int number = 1;  // passes over the points
};

struct MapSegment {
  engine::Vec2 from, to;
};

struct MapArea {
  std::string id;  // node of enemies; a thief's chance
  std::string refreshtag;
  engine::Vec2 pos;
  std::optional<engine::Size> size;  // makes it a trigger
  bool hasItem = false;
  std::vector<MapPlace> item;                   // enemies that stand there from the start
  std::vector<std::vector<MapPlace>> children;  // groups; the next comes when the field is empty
  std::vector<MapPlace> traps, zones;
};

struct SceneMap {
  engine::Size size;
  std::vector<MapLayer> layers;
  std::vector<MapPlatforms> platform;
  int roleLayer = 0;
  engine::Vec2 initPos{-60, 500};
  float limitBeginY = 0, limitEndY = 250;
  std::vector<MapEffects> effect;
  int collectOrder = 0;
  std::vector<MapPlace> collect;  // life to pick up
  std::vector<MapGround> extCollider;
  int enemyOrder = 0;
  std::vector<MapArea> enemy;
  std::vector<MapPlace> npc;
  std::vector<MapSegment> prison;
  std::optional<MapSegment> death;
  std::vector<engine::Vec2> relive;

  // Taverns.
  std::vector<MapPlace> guests, trigger, barrir, animationfront, animationback;
  std::vector<std::vector<engine::Vec2>> landform;
  std::vector<MapPlace> cats;      // where one can be stroked
  std::vector<MapItem> furniture;  // stands among the people: she walks behind it and before it
};

SceneMap readSceneMap(const engine::Value& map);

}  // namespace game
