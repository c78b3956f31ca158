// The screen through which every change between the big scenes passes: a picture, a few lines of the novel, a
// tip and a bar, while the next scene's things are fetched. Opened as "app.scenes.LoadScene" with the scene
// to go to ("scene", a SceneId) and what that one is opened with (see loadplan.h).
#pragma once
#include <string>

#include "engine/scene/director.h"
#include "engine/widget/widget.h"
#include "game/core/constants.h"
#include "game/player/preload.h"
#include "game/start/loadplan.h"
#include "game/ui/screens.h"

namespace game {

class LoadScene : public engine::Scene {
 public:
  explicit LoadScene(engine::Value cfg);
  void init() override;
  void update(double seconds) override;
  void enterGame();

  // Where a SceneId leads to; empty for none.
  static std::string targetOf(int scene);

 private:
  void tryWeapon();
  std::string pictureKey();
  void layout(const struct LoadingScene& row, bool dressUp);
  void showExcerpt(const std::string& key);
  void loadNext();
  void loaded();
  bool isPrologue() const { return scene_ == SCENE_ID_BATTLE && main_ == 1 && sub_ == 0; }
  void skipFun();
  void askToGoOn();

  engine::Value cfg_;
  int scene_ = 0, main_ = 0, sub_ = 0;
  Util::BattleType type_ = Util::BattleType::None;
  bool isPicLeft_ = false, isTapPending_ = false, isEntering_ = false;
  LoadPlan plan_;
  size_t count_ = 0, phase_ = 0, phaseLeft_ = 0, quarters_ = 0;
  double shown_ = 0;  // percent, runs after the count evenly
  double rest_ = 0;   // seconds that its picture still asks for
  engine::Node *node_novel = nullptr, *node_percent = nullptr;
  engine::Text* txt_progress = nullptr;
  engine::LoadingBar* bar_ = nullptr;
};

void addStartScenes();  // logo and loading, once at start

}  // namespace game
