#include "game/battle/stage/trialplayer.h"

#include <cmath>
#include <set>

#include "engine/app/play.h"
#include "engine/base/random.h"
#include "engine/scene/director.h"
#include "game/battle/stage/basescene.h"
#include "game/player/achieve.h"
#include "game/player/currency.h"

namespace game {
using namespace engine;
namespace {

constexpr float kReach = 130, kDepth = 24;
constexpr double kThought = 0.15, kBite = 3;  // seconds between two decisions, two bites
constexpr double kHungry = 0.4;               // of her life
constexpr Vec2 kScroll{640, 60}, kFood{75, 390};

class TrialPlayer : public Node {
 public:
  void init() override { setUpdates(true); }

  void update(double seconds) override {
    hunger_ -= seconds;
    if ((thought_ -= seconds) > 0) return;
    thought_ = kThought;
    const auto* battle = BaseScene::running();
    if (!battle) return;
    if (battle->isTalking()) tap(kScroll);
    if (battle->phase() != BattlePhase::Playing || battle->isTalking()) return hold({});
    const bool isLesson = battle->isPrologue() && battle->waves.enemyscount <= 0,
               canPay = battle->isGuiding() || GameDataMgr::getCoin() >= GameDataMgr::getAddHpCost();
    if ((battle->playerLife() < kHungry || isLesson) && canPay && hunger_ <= 0) {
      hunger_ = kBite;
      tap(kFood);
    }
    fight(*battle);
  }

  void onExit() override { hold({}); }

 private:
  static const CharacterBase* nearest(const BaseScene& battle) {
    const CharacterBase* found = nullptr;
    const auto way = [&](const CharacterBase& one) {
      return std::abs(one.getPositionX() - battle.player->getPositionX());
    };
    for (const CharacterBase* enemy : enemysOfField())
      if (!enemy->isDead() && (!found || way(*enemy) < way(*found))) found = enemy;
    return found;
  }

  void fight(const BaseScene& battle) {
    const CharacterBase* enemy = nearest(battle);
    const float x = battle.player->getPositionX();
    const bool isStuck =
        (held_.contains("d") || held_.contains("a")) && std::abs(x - std::exchange(x_, x)) < 1;
    if (!enemy) return hold(isStuck ? std::set<std::string>{"d", "space"} : std::set<std::string>{"d"});
    const Vec2 way = enemy->getPosition() - battle.player->getPosition();
    const bool faces = battle.player->isRight() == (way.x > 0);
    std::set<std::string> keys;
    if (std::abs(way.x) > kReach || !faces) keys.insert(way.x > 0 ? "d" : "a");
    if (std::abs(way.y) > kDepth && !enemy->isJumping()) keys.insert(way.y > 0 ? "w" : "s");
    if (std::abs(way.x) < kReach * 1.3f && faces) {
      keys.insert("j");
      const char* skills[] = {"k", "l", "u", "i"};
      if (luck_.whole(0, 9) < 3) keys.insert(skills[luck_.whole(0, 3)]);
    } else if (isStuck) {
      keys.insert("space");
    }
    hold(std::move(keys));
  }

  static void tap(Vec2 at) {
    for (const Phase phase : {Phase::Began, Phase::Ended}) director().touch(phase, 0, at);
  }

  void hold(std::set<std::string> keys) {
    for (const std::string& key : held_)
      if (!keys.contains(key)) director().key(key, false);
    for (const std::string& key : keys)
      if (!held_.contains(key)) director().key(key, true);
    held_ = std::move(keys);
  }

  std::set<std::string> held_;
  double thought_ = 0, hunger_ = 0;
  float x_ = 0;
  Random luck_{7};
};

}  // namespace

void fightOn(BaseScene& battle) { battle.add<TrialPlayer>(); }

void addFightWord() {
  Play::addCommand("fight", [](const std::string&) {
    if (BaseScene* battle = BaseScene::running()) fightOn(*battle);
  });
  Play::addCommand("gas", [](const std::string&) {
    if (BaseScene* battle = BaseScene::running()) battle->player->addGas(100);
  });
}

}  // namespace game
