// A scene with a field on which people stand and fight: its layers, which go with the camera, its ground and
// its physical world. Battles, cut scenes and the training ground are such.
//
// In each frame: what lies on the layers is put where the camera was, the camera moves on, the world steps;
// then whoever stands there has his turn.
#pragma once
#include <memory>
#include <string_view>
#include <vector>

#include "game/battle/stage/camera.h"
#include "game/battle/stage/phase.h"
#include "game/battle/stage/picture.h"
#include "game/battle/stage/sceneutil.h"
#include "game/battle/world/field.h"
#include "game/core/tables/maps.h"
#include "game/ui/rootscene.h"

namespace game {

class FieldScene : public RootScene, public Field {
 public:
  void onEnter() override;
  void onExit() override;  // nodes with their bodies first, then the world
  void update(double seconds) override;
  void onLeaving() override;  // whoever stands there keeps still while the next scene comes in

  // --- off and on. Each reason holds by itself; what nobody holds runs
  void pauseGame(std::string_view reason) override;
  void resumeGame(std::string_view reason) override;
  bool isPausedGame() const { return pauses_.any(); }
  bool isStill() const { return isPausedGame() || enemiesHeld_; }  // nobody fights now
  void holdEnemies(bool on) override;
  // In the time of the fight: it waits while that stands still.
  engine::Timer later(double seconds, std::function<void()> f) {
    return mainLayer_->after(seconds, std::move(f));
  }

  engine::Node* mainLayer() override { return mainLayer_; }
  engine::Node* enemyLayer() override { return enemyLayer_; }
  engine::Vec2 camera() const override { return camera_.cameraNode; }
  void shakeScene(double seconds, float range) override { picture.shakeScene(seconds, range); }
  void slowAct(double rate, double seconds) override { picture.slowAct(rate, seconds); }
  void focusViewWidthScaleGap(engine::Node& fallen) override { picture.focusViewWidthScaleGap(fallen); }
  void setFreeCamera() override { camera_.unlock(); }
  void playSkillAni(std::string_view animation, bool loop) override { picture.playSkillAni(animation, loop); }
  void addSkillAni(std::string_view animation, bool loop) override { picture.addSkillAni(animation, loop); }
  void addBlindEffct() override { picture.addBlindEffct(); }
  void removeBlindEffct() override { picture.removeBlindEffct(); }
  std::vector<engine::Vec2> getRelivePositions() const override { return sceneData.relive; }

  SceneMap sceneData;
  std::unique_ptr<SceneUtil> scenery;
  Camera camera_{*this};
  Picture picture{*this};

  void newBorder();                    // closes the field at its ends
  engine::Node& addWorldLayer(int z);  // one of its own that goes with the world

 protected:
  void noteEntry() const;      // one more, and for the statistics what she carries
  void setMap(SceneMap map);   // before the scene is entered
  virtual void applyPauses();  // one has come or gone

 private:
  void buildField();
  engine::Node *mainLayer_ = nullptr, *enemyLayer_ = nullptr;
  std::vector<engine::Node*> worldLayers_;
  Reasons pauses_;
  bool enemiesHeld_ = false;
};

}  // namespace game
