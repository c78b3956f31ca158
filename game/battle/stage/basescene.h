// The one scene of every battle. It keeps the common road, from the walk in to the way out; its mode knows
// what is special (mode.h), its parts do one job each:
//
//   opening    the walk in, the banner, the first talk, the countdown
//   waves      who comes, and when the field is cleared
//   talks      dialogues, and the people who stand about
//   picture    what happens to the view: shaking, slow motion, the dark
//   combo      the count of blows
//   ultimate   room for what fills the whole screen
//   ending     from the last blow or breath to the next scene
//
// How far a fight is says its phase, how it ended its outcome; nothing else does.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "game/battle/control/controllayer.h"
#include "game/battle/role/player.h"
#include "game/battle/stage/battleconfig.h"
#include "game/battle/stage/combo.h"
#include "game/battle/stage/ending.h"
#include "game/battle/stage/fieldscene.h"
#include "game/battle/stage/mode.h"
#include "game/battle/stage/opening.h"
#include "game/battle/stage/talks.h"
#include "game/battle/stage/ultimate.h"
#include "game/battle/stage/waves.h"
#include "game/player/enemies.h"
#include "game/player/offers.h"

namespace game {

struct Stage;

class BaseScene : public FieldScene, public OfferManager::Battle, public NPCUtil::Field {
 public:
  explicit BaseScene(const BattleConfig& config);
  ~BaseScene() override;
  static BaseScene* running();

  void onEnter() override;
  void update(double seconds) override;
  void startMusic() override;
  void close() override { onPause(); }  // the back key

  // --- how far it is
  BattlePhase phase() const { return phase_; }
  Outcome outcome() const { return outcome_; }
  bool decide(Outcome outcome);  // the first one holds: false for any later one
  void setPhase(BattlePhase phase) { phase_ = phase; }
  void openAgain();  // the tower's next floor
  bool isStart() const override { return phase_ >= BattlePhase::Playing; }
  bool isGameOver() const override {
    return phase_ >= BattlePhase::ReliveOffered || player->isDead() || player->hasWon();
  }
  bool isWon() const override { return outcome_ == Outcome::Won || waves.isClearing(); }
  bool isGuiding() const override;
  std::string stageNumber() const override {
    return row ? std::to_string(main) + "_" + std::to_string(sub) : "";
  }
  bool hasVictoryTime() const override { return mode->hasVictoryTime(); }
  std::string getMissionName() const override { return mode->missionName(); }
  bool isPrologue() const { return stageMode == 0; }

  void onPause() override;  // opens the pause menu
  void keepVictory() override;
  void addFlyWordInputLayer();

  // --- what fighters and things on the field ask of it (world/field.h)
  void gameOver(bool win, bool norelive = false) override { ending.gameOver(win, norelive); }
  Actor* addEnemy(engine::New<Actor> fighter, int z = 0) override;
  void addEnemyNumber(int more) override { waves.enemyscount += more; }
  void onEnemyKill(Actor& fallen) override;
  void roleRose() override { ending.roleRose(); }
  void setNPCActive(bool on, std::string_view reason) override;
  void combo(int attackid) override { combo_.hit(attackid); }
  void addHurtTotal(double life) override { mode->addHurtTotal(life); }
  void noteDrop(const Reward& drop) override { combineRewards(dropsGet, {drop}); }
  void onContactEnemyTriggerPre(std::string_view node, std::string_view refreshtag) override {
    waves.onContactEnemyTriggerPre(node, refreshtag);
  }
  void onContactEnemyTrigger(std::string_view node, std::string_view refreshtag) override {
    waves.onContactEnemyTrigger(node, refreshtag);
  }
  bool hasWaves() const override { return outcome_ == Outcome::Open && !waves.isClearing(); }
  bool isTalking() const override { return talks.isTalking(); }
  void afterTalk(std::function<void()> f) override { talks.afterTalk(std::move(f)); }
  void addNpcLayerDialog(std::string_view id, std::function<void()> end = nullptr) override;
  void jumpToDream(int type, std::function<void()> back = nullptr) override;
  void addBlackMask() override { picture.addBlackMask(); }
  void removeBlackMask() override { picture.removeBlackMask(); }

  // --- what a bounty asks of it, and a talk of the people on it
  int playerAttr() const override;
  double playerLife() const override;
  int obstacles() const override { return obstacCanHits; }
  int steals() const override { return stealTimes; }
  double fought() const override { return mGameDurationTime; }
  NPCUtil::Npc* npc(std::string_view id) override { return talks.people.npc(id); }
  std::vector<NPCUtil::Npc*> npcs() override { return talks.people.npcs(); }
  double left() override { return camera().x; }

  BattleConfig cfg;
  std::unique_ptr<BattleMode> mode;
  const Stage* row = nullptr;  // of a story's stage
  int stageMode = 1;           // 0 the first stage, 1 plain, 2 defend, 3 escort, 4 side by side
  ControlLayer* ctrlLayer = nullptr;
  Player* player = nullptr;
  engine::Weak<CharacterBase> gm;  // a helper, paid for in the tavern
  Rewards dropsGet;
  double mGameDurationTime = 0;  // seconds of fighting
  int relieveTimesCount = 0;
  int obstacCanHits = 0, obstacNoHits = 0, stealTimes = 0;

  Waves waves{*this};
  Talks talks{*this};
  Combo combo_{*this};
  Ultimate ultimate{*this};
  Opening opening{*this};
  Ending ending{*this};

 protected:
  void applyPauses() override;

 private:
  void addPlayer();
  void addControls();
  void listen();
  bool click(bool pressed, int code, int skill);
  void warmMusic(double seconds);  // it swells when enemies come
  BattlePhase phase_ = BattlePhase::Entering;
  Outcome outcome_ = Outcome::Open;
  Reasons held_;  // everybody but her, and who comes meanwhile
  double checkAchieveTimeGap = 0;
  double heat_ = 1;  // of the music
};

void addBattleScreens();  // the scenes and screens of this room by name, and its effects; once at start

}  // namespace game
