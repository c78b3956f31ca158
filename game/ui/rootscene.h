// What every playable scene does: stamina that comes back, the back key, the notice of a blocked account, and
// the layers that lie on it.
#pragma once
#include "engine/scene/director.h"
#include "game/ui/screens.h"

namespace game {

class BaseLayer;

class RootScene : public engine::Scene {
 public:
  static RootScene* running();  // none while another kind of scene runs

  void init() override;  // a scene that overrides these calls them too
  void onEnter() override;
  void onTransitionFinished() override;
  void update(double seconds) override;
  void addFrameEvent() { setUpdates(true); }  // without it no stamina comes back while the scene runs

  virtual void startMusic() {}  // called on entering; in one store's packages when the scene has come in
  virtual void updateTire();    // stamina that the time brought
  virtual void close() {}       // the back key, when no window lies on the scene
  void onBack() override;       // unless a guide has switched it off
  engine::Dispatcher& dispatcher() { return dispatcher_; }

  // --- the layers
  // Opens a screen by name above the scene; a scene may keep one at a time.
  virtual engine::Node* addUILayer(std::string_view name, const ScreenArguments& arguments = {});
  // A full screen that hides the one before it until it is closed.
  BaseLayer& pushLayer(engine::New<BaseLayer> layer, int z = 0);

  // --- what screens ask of the scene below them; each scene answers what it knows
  virtual bool addToTopBar(BaseLayer&) { return false; }  // its back button closes the newest of them
  virtual engine::Node* topBar() { return nullptr; }      // the hub's, which also shows the player's money
  virtual bool pressBackButton() { return false; }        // that of the top bar; false without one
  virtual bool isInPub() const { return false; }
  virtual bool isGuiding() const { return false; }
  virtual std::string stageNumber() const { return ""; }  // "1_2" while a story's stage runs
  virtual void onPause() {}
  virtual void keepVictory() {}  // the game may be closed before she has been told of it

  // Enemies wait while a shop or a question about money is open. Each pause takes a resume of its own: a
  // question that closes over an open shop doesn't set them loose.
  void pauseAllEnemy();
  void resumeAllEnemy();

 protected:
  virtual void holdEnemies(bool /*on*/) {}

 private:
  int count = 0, pulseCount = 0, netCheckCount = 0;  // frames
  int enemyPauses_ = 0;
  engine::Dispatcher dispatcher_{this};
};

}  // namespace game
