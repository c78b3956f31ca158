// A scene without a fight: people walk, stand and talk as tables/cutscene.json says (cutplayer.h plays it),
// then it leads on. Whoever has won the stage behind it may skip it.
#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "game/battle/stage/fieldscene.h"
#include "game/battle/stage/people.h"

namespace game {

struct CutStory;

class CutScene : public FieldScene, public NPCUtil::Field {
 public:
  explicit CutScene(const CutStory& story);
  void onEnter() override;
  void startMusic() override;
  std::string getMissionName() const override { return "cutscene"; }

  // --- what its steps ask for
  void talk(const std::string& dialogue, double aside, std::function<void()> next);
  void addToSky(const std::string& particles);  // somewhere
  People people{*this};

  // --- what a dialogue asks for
  NPCUtil::Npc* npc(std::string_view id) override { return people.npc(id); }
  std::vector<NPCUtil::Npc*> npcs() override { return people.npcs(); }
  double left() override { return camera().x; }

 private:
  void addPeople();
  void lookRound();
  void showSceneName();
  void addSkip();
  void enterScreen();
  void leave(const std::string& way);
  const CutStory& story_;
  bool isLeaving_ = false;
};

}  // namespace game
