/*
 * Plays a battle by feeding touches and keys to the director. TrialPlayer decides about every 0.15
 * s: it taps talk away, then goes by the battle's phase to fight, gather drops or let go of all
 * keys. The helpers only name the keys they want; hold() compares them with held_, the one record
 * of what is down, and sends the changes, so no key may go to the director past it. TrialReader
 * just taps talk away, and the functions at the end attach these nodes to a running battle or
 * scene.
 */
#include "game/battle/stage/trialplayer.h"

#include <cmath>
#include <set>

#include "engine/app/play.h"
#include "engine/base/random.h"
#include "engine/scene/director.h"
#include "game/battle/stage/basescene.h"
#include "game/battle/world/dropitem.h"
#include "game/player/achieve.h"
#include "game/player/currency.h"
#include "game/ui/npclayer.h"

namespace game {
using namespace engine;
namespace {

// She stops walking up or down within kDepth, but strikes from within the wider kLane, so the
// first blows may fall before she is quite level.
constexpr float kReach = 130, kDepth = 24, kLane = 60;
constexpr double kThought = 0.15, kBite = 3, kPage = 0.5;  // seconds between two decisions, bites, taps
constexpr double kThrift = 1000;  // … where food costs money: one a fight is enough
constexpr double kHungry = 0.4;   // of her life
constexpr int kGuards = 2;        // of the stages' modes
constexpr float kBeside = 200;
constexpr Vec2 kScroll{640, 60}, kFood{75, 390}, kSkip{640, 360};

// Down and up in the same call, so that no finger stays on the screen.
void tap(Vec2 at, int finger = 0) {
  for (const Phase phase : {Phase::Began, Phase::Ended}) director().touch(phase, finger, at);
}

class TrialReader : public Node {
 public:
  void init() override { setUpdates(true); }
  void update(double seconds) override {
    if ((left_ -= seconds) > 0) return;
    left_ = kPage;
    bool talks = false;
    // The search ends before the tap, since a tap may change the tree that is being walked.
    director().running()->walk([&](Node& node) { talks |= dynamic_cast<NPCLayer*>(&node) != nullptr; });
    if (talks) tap(kScroll, 9);  // with a finger that the play doesn't use
  }

 private:
  double left_ = 0;
};

class TrialPlayer : public Node {
 public:
  explicit TrialPlayer(bool stands) : stands_(stands) {}
  void init() override { setUpdates(true); }

  void update(double seconds) override {
    // Counted on each update, before the pause for thought, so the wait between two meals runs in
    // full.
    hunger_ -= seconds;
    if ((thought_ -= seconds) > 0) return;
    thought_ = kThought;
    auto* battle = BaseScene::running();
    if (!battle) return;
    if (battle->isTalking()) tap(kScroll);
    if (const Node* page = battle->child("app.layer.GuideLayer"))
      if (auto* read = dynamic_cast<Widget*>(page->child("btn_understood"))) read->click();
    // Whoever stands still has read talk and guide by now, and never presses a key.
    if (stands_) return;
    if (battle->ultimate.isRunning()) return tap(kScroll);
    if (battle->phase() == BattlePhase::VictoryCountdown) return collect(*battle);
    if (battle->phase() != BattlePhase::Playing || battle->isTalking()) return hold({});
    // Outside a guided fight food needs twice its price in hand: at a cost of 50 that is 100
    // coins.
    const bool isLesson = battle->isPrologue() && battle->waves.enemyscount <= 0,
               canPay = battle->isGuiding() || GameDataMgr::getCoin() >= 2 * GameDataMgr::getAddHpCost();
    if ((battle->playerLife() < kHungry || isLesson) && canPay && hunger_ <= 0) {
      hunger_ = battle->isGuiding() ? kBite : kThrift;
      tap(kFood);
    }
    fight(*battle);
  }

  // held_ goes with this node, so whatever is still down must be released now.
  void onExit() override { hold({}); }

 private:
  using Keys = std::set<std::string>;

  template <class T>
  static T* nearest(const BaseScene& battle, const std::vector<T*>& all) {
    // Compares distance along x alone; the dead are passed over, the first of two equals stays,
    // and null means that nobody is left.
    T* found = nullptr;
    const auto way = [&](const T& one) { return std::abs(one.position().x - battle.player->getPositionX()); };
    for (T* one : all)
      if (!one->isDead() && (!found || way(*one) < way(*found))) found = one;
    return found;
  }

  // Over whatever is in the way.
  Keys walk(const BaseScene& battle, Vec2 way, float near) {
    const float x = battle.player->getPositionX();
    // Stuck is less than 1 of way since the last look, with a direction held. The right side of &&
    // is skipped otherwise, so x_ keeps the place where she last walked.
    const bool isStuck =
        (held_.contains("d") || held_.contains("a")) && std::abs(x - std::exchange(x_, x)) < 1;
    Keys keys;
    if (std::abs(way.x) > near) keys.insert(way.x > 0 ? "d" : "a");
    if (std::abs(way.y) > kDepth) keys.insert(way.y > 0 ? "w" : "s");
    // A held space is left out, so it goes up for one decision and can be pressed anew at the
    // next.
    if (isStuck && std::abs(way.x) > near && !held_.contains("space")) keys.insert("space");
    return keys;
  }

  void fight(const BaseScene& battle) {
    const CharacterBase* enemy = nearest(battle, enemysOfField());
    if (!enemy) {
      const Vec2 here{battle.player->getPositionX(), battle.player->getGroundPos()};
      std::optional<Vec2> goal = battle.mode->goal();
      // He waits beside whom he guards, not where they come from.
      if (const CharacterBase* ward = battle.stageMode == kGuards ? globalDefend() : nullptr)
        goal = ward->getPosition() + Vec2{kBeside, 0};
      // Without a goal she runs to the right; the 1000 is measured from her anew each time and is
      // never used up.
      return hold(goal ? walk(battle, *goal - here, kDepth) : walk(battle, {1000, 0}, 0));
    }
    const Vec2 way{enemy->getPositionX() - battle.player->getPositionX(),
                   enemy->getGroundPos() - battle.player->getGroundPos()};
    const bool faces = battle.player->isRight() == (way.x > 0);
    // With her back to the foe the nearness is 0, so she goes on towards him and turns by it.
    Keys keys = walk(battle, way, faces ? kReach : 0);
    // Facing him she strikes from under 169 (130 * 1.3), otherwise from under 65. At 150 she still
    // walks, being over 130 away, and strikes meanwhile.
    if (std::abs(way.x) < (faces ? kReach * 1.3f : kReach / 2) && std::abs(way.y) < kLane) {
      // What made her let go, a blow or a talk, asks for the key to be pressed anew.
      if (!held_.contains("j") || !battle.player->states.is(State::idle)) keys.insert("j");
      const char* skills[] = {"k", "l", "u", "i"};
      if (luck_.whole(0, 9) < 3) keys.insert(skills[luck_.whole(0, 3)]);
    }
    if (battle.player->states.is(State::idle)) hold({});  // what was held before the ultimate is pressed anew
    hold(std::move(keys));
  }

  // Nobody is left: takes what they dropped, then doesn't wait.
  void collect(BaseScene& battle) {
    std::vector<DropItem*> drops;
    for (Node* thing : battle.enemyLayer()->children())
      if (auto* drop = dynamic_cast<DropItem*>(thing)) drops.push_back(drop);
    // Within kDepth both ways walk() names no key, and she stands there until the drop counts as
    // dead or has left the layer.
    if (const DropItem* drop = nearest(battle, drops))
      return hold(walk(battle, drop->position() - battle.player->getPosition(), kDepth));
    hold({});
    tap(kSkip);
  }

  // From {d, j} to {d, k} this releases j, presses k and leaves d alone; releases go first.
  void hold(std::set<std::string> keys) {
    for (const std::string& key : held_)
      if (!keys.contains(key)) director().key(key, false);
    for (const std::string& key : keys)
      if (!held_.contains(key)) director().key(key, true);
    held_ = std::move(keys);
  }

  const bool stands_;
  std::set<std::string> held_;
  double thought_ = 0, hunger_ = 0;
  float x_ = 0;
  // The seed is fixed, so each new player starts with the same draws.
  Random luck_{7};
};

}  // namespace

void fightOn(BaseScene& battle) { battle.add<TrialPlayer>(false); }
void standStill(BaseScene& battle) { battle.add<TrialPlayer>(true); }

void addFightWord() {
  // The same fight, the same number: drawn or not.
  Play::addReader("fight", [](const std::string&) {
    return BaseScene::running() ? Value(std::to_string(fightHash())) : Value();
  });
  Play::addCommand("fight", [](const std::string&) {
    if (BaseScene* battle = BaseScene::running()) fightOn(*battle);
  });
  Play::addCommand("read", [](const std::string&) {
    if (Scene* scene = director().running()) scene->add<TrialReader>();
  });
  Play::addCommand("dream", [](const std::string& type) {
    if (BaseScene* battle = BaseScene::running()) battle->jumpToDream(int(Value(type).integer()), nullptr);
  });
  Play::addCommand("gas", [](const std::string&) {
    if (BaseScene* battle = BaseScene::running()) battle->player->addGas(100);
  });
}

}  // namespace game
