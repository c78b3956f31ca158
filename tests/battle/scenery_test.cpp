// The layers of a field, and the camera that moves them.
#include "game/battle/stage/camera.h"
#include "game/battle/stage/sceneutil.h"
#include "tests/engine/stage.h"

using namespace game;
using engine::Vec2;

namespace {

MapItem thing(float x) {
  MapItem item;
  item.pos = {x, 0};
  item.id = 200001;
  item.src = "none.png";
  return item;
}

// Looks where the test says, so the camera can be tried without a fighter.
struct Person : Actor {
  bool isRight() const override { return right; }
  bool right = true;
};

}  // namespace

class Scenery : public Stage {
 protected:
  SceneMap map;
  engine::Node& layer(size_t i) { return *scene->children().at(i); }
};

TEST_F(Scenery, LayersLagBehindOrGoWithTheWorld) {
  map.layers.resize(2);
  map.layers[0].pos = map.layers[1].pos = {100, 50};
  map.layers[0].so = Vec2{0.5f, 0};
  SceneUtil scenery(*scene, map);
  scenery.updateScene({1000, 300});
  // With a factor of 0.5 the layer goes half as far as the camera: 100 - 1000 * 0.5 = -400. The
  // factor 0 for y leaves it at its own 50.
  EXPECT_EQ(layer(0).position(), Vec2(-400, 50));
  EXPECT_EQ(layer(1).position(), Vec2(-1000, -300));  // without a factor its own place doesn't count
}

TEST_F(Scenery, ThingsAreMadeWhenTheyComeNear) {
  map.layers.resize(1);
  // The limit itself still counts as near: from 0 the thing at 5120 is made and the one at 5121
  // isn't. One step to the right brings the second, and it stays when the camera goes back.
  map.layers[0].items = {thing(4 * 1280), thing(4 * 1280 + 1)};
  SceneUtil scenery(*scene, map);
  scenery.updateScene({0, 0});
  EXPECT_EQ(layer(0).children().size(), 1u);
  scenery.updateScene({1, 0});
  scenery.updateScene({0, 0});
  EXPECT_EQ(layer(0).children().size(), 2u);
}

TEST_F(Scenery, CloudsThatHaveLeftComeBackFromTheOtherEnd) {
  map.size = {3000, 720};
  map.layers.resize(1);
  map.layers[0].ss = {-2, 0};
  map.layers[0].items = {thing(-639)};
  SceneUtil scenery(*scene, map);
  scenery.updateScene({0, 0});
  // One update moves the cloud by -2, from -639 to -641. That is out of sight, so the map's width
  // of 3000 is added and it stands at 2359.
  EXPECT_FLOAT_EQ(layer(0).children()[0]->x(), 3000 - 641);
}

class CameraTest : public Stage {
 protected:
  // Ten seconds of frames, long enough for the glide to come to rest.
  void settle() {
    for (int i = 0; i < 600; ++i) camera.follow(1 / 60.0);
  }
  Field field;
  Camera camera{field};
};

TEST_F(CameraTest, SheStandsLeftOrRightAsSheLooks) {
  Person& person = scene->add<Person>();
  person.setPosition(2000, 100);
  camera.followRect = {0, 0, 5000, 720};
  camera.setFocusObject(person);
  settle();
  // Looking right she has 500 of the picture behind her, so the camera rests at 2000 - 500.
  // Looking left she stands at 780, which again leaves 500 behind her in a picture of 1280.
  EXPECT_NEAR(camera.cameraNode.x, 1500, 1);
  person.right = false;
  camera.follow(1 / 60.0);
  EXPECT_GT(camera.cameraNode.x, 1450);  // it glides
  settle();
  EXPECT_NEAR(camera.cameraNode.x, 2000 - 780, 1);
  person.setPosition(4900, 100);
  settle();
  // Her place alone would ask for 4900 - 780 = 4120, but the picture must end where followRect
  // ends, at 5000.
  EXPECT_NEAR(camera.cameraNode.x, 5000 - 1280, 1);
  EXPECT_NEAR(camera.cameraNode.y, 0, 1);
}

TEST_F(CameraTest, ALongFrameDoesNotThrowItBeyondItsAim) {
  Person& person = scene->add<Person>();
  person.setPosition(2000, 100);
  camera.followRect = {0, 0, 5000, 720};
  camera.setFocusObject(person);
  // A single frame of three seconds has to end exactly on the aim; a step that grew with the time
  // unchecked would shoot past it.
  camera.follow(3);
  EXPECT_FLOAT_EQ(camera.cameraNode.x, 1500);
}
