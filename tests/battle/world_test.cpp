// What lies on a field: whom it notices, what it costs, what it gives.
#include "game/battle/fighter/monsterspear.h"
#include "game/battle/skill/spawn.h"
#include "game/battle/world/battlethings.h"
#include "game/battle/world/dropitem.h"
#include "game/battle/world/ground.h"
#include "game/battle/world/obstacle.h"
#include "game/battle/world/portal.h"
#include "game/battle/world/trapbanci.h"
#include "game/battle/world/traps.h"
#include "game/battle/world/trigger.h"
#include "game/player/bag.h"
#include "game/player/offers.h"
#include "game/player/profile.h"
#include "game/ui/util/drops.h"
#include "tests/battle/onfield.h"
#include "tests/engine/byhand.h"

namespace game {
namespace {

using namespace engine;

// A heroine who is her own finder and notes what is done to her, so a test can read how much was
// collected without the real animations.
struct Hero : CharacterBase, Finder {
  using CharacterBase::CharacterBase;
  Finder* finder() override { return this; }
  int64_t withBonus(const ItemId& id, int64_t num) const override {
    // Whole numbers, rounded down: 100 becomes 125, but 1 stays 1.
    return id == "91000" ? num * 5 / 4 : num;
  }
  bool takesFromAfar() const override { return afar; }
  // True at the first call and false from then on, as exchange sets told while it returns the old
  // value.
  bool tellsFullBag() override { return !std::exchange(told, true); }
  void collectAnimation(const ItemId&, int64_t) override { ++collected; }
  void addGas(double quantity) override { gas += quantity; }
  bool afar = false, told = false;
  int collected = 0;
  double gas = 0;
};

class FieldTest : public OnField, protected ByHand {
 protected:
  // A field that moves its own world on at each update and writes down the calls to the stage,
  // waves, dreams and drops, instead of acting on them.
  struct Place : Ground {
    Place() { setUpdates(true); }
    void update(double seconds) override { world().step(seconds); }
    bool hasWaves() const override { return true; }
    // While talks is set, f is kept until the test calls later itself. There is room for one, so a
    // second would replace the first.
    void afterTalk(std::function<void()> f) override { talks ? void(later = std::move(f)) : f(); }
    void onContactEnemyTrigger(std::string_view node, std::string_view) override {
      called.emplace_back(node);
    }
    void jumpToDream(int type, std::function<void()>) override { dreams.push_back(type); }
    void noteDrop(const Reward& drop) override { drops.push_back(drop); }
    std::string getMissionName() const override { return "1-1"; }
    bool talks = false;
    std::function<void()> later;
    std::vector<std::string> called;
    std::vector<int> dreams;
    Rewards drops;
  };

  void SetUp() override {
    OnField::SetUp();
    if (IsSkipped()) return;
    SkillBook::addSkills();
    // Skills and things are made known before the field and the hero exist, since the tests use
    // both at once.
    bindBattleThings();
    place = &scene->add<Place>();
    ground = place;
    useField(place);
    hero = &place->add<Hero>(Placement{.pos = {0, 100}, .camp = CAMP_FRIEND, .isWood = true}, row("0"));
    hero->setRight(true);
    place->role = hero;
    run(0.1);
  }
  using ByHand::run;
  // Puts her there without walking, so she touches nothing on the way. The short run lets the
  // world notice her new place.
  void go(float x, float y = 100) {
    hero->putAt({x, y});
    run(0.05);
  }
  Trap& trap(const char* code, Vec2 pos = {500, 100}) {
    MapPlace at;
    at.id = code, at.pos = pos;
    return place->addChild(makeTrap(at));
  }
  void strike(CharacterBase& who, float ahead = 60) {
    SkillBook::onLineAttack(who, {ahead, 60}, {ahead, 60}, 0.05, 60);
    run(0.2);
  }
  // Holds for fighters who began with a life of 10000.
  double lost(const CharacterBase& c) const { return 10000 - c.stats.mLife; }

  Place* place = nullptr;
  Hero* hero = nullptr;
};

TEST_F(FieldTest, HillsJoinTheKeyPoints) {
  using Points = std::vector<Vec2>;
  const Points slope = game::Ground::hills({{0, 100}, {64, 36}});
  // A stretch of 64 is cut in two, with its middle point halfway down at 68. The flat 100 below is
  // cut in three, which makes four points.
  ASSERT_EQ(slope.size(), 3u);
  EXPECT_NEAR(slope[1].x, 32, 1e-3);
  EXPECT_NEAR(slope[1].y, 68, 1e-3);
  EXPECT_EQ(game::Ground::hills({{0, 50}, {100, 50}}).size(), 4u);
  EXPECT_EQ(game::Ground::hills({{0, 50}, {20, 80}}), (Points{{0, 50}, {20, 80}})) << "too near for a wave";
  EXPECT_TRUE(game::Ground::hills({{0, 50}}).empty());
}

TEST_F(FieldTest, LeavesShakeWhereTheyAreSeen) {
  Node& group = place->add<Node>();
  group.setPosition(400, 50);
  auto made = Node::make<LeafShake>(Vec2{100, 30}, "town/willow.png");
  made->setAnchor(0.5f, 0);
  made->setScale(0.5f);
  const LeafShake& leaves = group.addChild(std::move(made));
  EXPECT_NEAR(leaves.body()->position().x, 500, 0.1);
  // The group at 50 and the leaves at 30 make 80. The anchor is at their foot and they are drawn
  // at half size, so the middle of the body lies a quarter of the full height above that.
  EXPECT_NEAR(leaves.body()->position().y, 80 + leaves.height() / 4, 0.1);
}

TEST_F(FieldTest, TrapsTakeTheirShareOfLife) {
  struct {
    const char* code;
    Vec2 stand;  // from the trap's point
    double seconds, loses;
  } cases[] = {
      {"16001", {}, 3, 100},           // spikes: once, however long he stands there
      {"16011", {}, 0.5, 100},         // poison: at once …
      {"16011", {}, 8, 500},           // … and four times more
      {"16021", {}, 0.9, 0},           // the fissure glows first
      {"16021", {}, 2, 200},           //
      {"16041", {}, 2, 100},           // the plank
      {"16051", {-141, -79}, 1, 200},  // the lion's breath, at its left
      {"16051", {-141, 20}, 4, 0},     // and not behind it
      {"16051", {200, -79}, 4, 0},    {"16001", {0, -60}, 1, 0},
  };
  for (const auto& c : cases) {
    trap(c.code);
    std::vector<CharacterBase*> victims;
    // One of each camp stands in the same place, for a trap hurts friend and enemy alike.
    for (const Camp camp : {CAMP_FRIEND, CAMP_ENEMY}) {
      victims.push_back(&add(row(), camp, 500 + c.stand.x));
      victims.back()->putAt(Vec2{500, 100} + c.stand);
    }
    run(c.seconds);
    for (const CharacterBase* victim : victims)
      EXPECT_EQ(lost(*victim), c.loses)
          << c.code << " after " << c.seconds << " s at " << c.stand.x << ", " << c.stand.y;
    // Clears trap and victims before the next case. The hero stays, as the fixture goes on
    // pointing to her.
    for (const auto& node : place->childrenNow())
      if (node && node.get() != hero) node->removeFromParent();
  }
}

TEST_F(FieldTest, OnlyTheLastTrapGoesOnHurting) {
  trap("16011", {500, 100});
  go(500);
  run(2.2);
  go(900);
  // Hurt at once and after one and two seconds: three of the five times.
  EXPECT_EQ(lost(*hero), 300);
  go(500);  // five more from now on, in place of the two that were left
  run(8);
  // 300 from before and 500 from the second step into it. Had the two that were left gone on as
  // well, it would be 1000.
  EXPECT_EQ(lost(*hero), 800);
  hero->status.openInvincible(10);
  go(900);
  go(500);
  run(2);
  EXPECT_EQ(lost(*hero), 800);
}

TEST_F(FieldTest, NoTrapHurtsWhoHasToListen) {
  trap("16021");
  go(500);
  run(1.5);
  ASSERT_EQ(lost(*hero), 200);
  hero->setActive(false);
  run(10);
  // Ten seconds at the trap without a loss while she is inactive; once she is active again it must
  // go on hurting her.
  EXPECT_EQ(lost(*hero), 200);
  hero->setActive(true);
  run(4);
  EXPECT_GT(lost(*hero), 200);
}

// The trap lies at 200 and she stands at 100, so her leap carries her across its height. What
// counts is where she stands on the ground, as the second half shows.
TEST_F(FieldTest, WhoJumpsPassesOverTrapsFurtherBack) {
  trap("16001", {500, 200});
  go(500);
  hero->doJump(false);
  run(2);
  EXPECT_EQ(lost(*hero), 0);
  go(500, 200);
  EXPECT_EQ(lost(*hero), 100);
}

TEST_F(FieldTest, FiveBlowsBreakAPlank) {
  // Looks for the plank itself among the children, since it stays there for a while after it is
  // broken.
  const auto lies = [&] {
    for (Node* node : place->children())
      if (dynamic_cast<TrapBanciStaticTrigger*>(node)) return true;
    return false;
  };
  trap("16041");
  enemy(500);
  run(1);
  ASSERT_TRUE(lies());
  ASSERT_EQ(place->hurtedTraps.size(), 1u);
  go(350);
  for (int i = 0; i < 4; ++i) strike(*hero, 80);
  run(3);
  EXPECT_TRUE(lies()) << "four don't";
  // The fifth blow is given directly, so that the count can be read before any time passes. The
  // sixth hits a plank that is broken but still lies there, and may not be counted again.
  place->hurtedTraps[0]->beHurted(hero);
  EXPECT_EQ(GameDataMgr::getGrandCollectData().at("d5"), 1);
  place->hurtedTraps[0]->beHurted(hero);
  EXPECT_EQ(GameDataMgr::getGrandCollectData().at("d5"), 1) << "it is broken already";
  run(3);
  EXPECT_FALSE(lies());
}

TEST_F(FieldTest, BrokenPlanksLeaveLootInTheStory) {
  place->main = place->sub = 1;
  for (const auto type : {BattleType::None, BattleType::Arena}) {
    place->mBattleType = type;
    // Twenty planks, because a single one need not leave anything; the check asks for some loot in
    // the story and none in the arena.
    for (int plank = 0; plank < 20; ++plank) {
      auto& lying = place->add<TrapBanciStaticTrigger>(Vec2{900, 100});
      for (int blow = 0; blow < 5; ++blow) lying.beHurted(nullptr);
    }
    int loot = 0;
    // Each item is removed when counted, or those of the first round would be found again in the
    // second.
    for (const auto& node : place->childrenNow())
      if (auto* item = dynamic_cast<DropItem*>(node.get())) ++loot, item->removeFromParent();
    EXPECT_EQ(loot > 0, type == BattleType::None);
  }
}

TEST_F(FieldTest, APlankPushesAsideWhoStandsBelow) {
  place->limitAreaBeginY = 36, place->limitAreaEndY = 150;
  trap("16041", {500, 90});
  // Below, level with and above the plank at 90. From each she must end up beyond its right end,
  // without being pushed past the upper limit of the field.
  for (const float y : {50.f, 90.f, 140.f}) {
    go(510, y);
    run(1);
    EXPECT_GT(hero->getPositionX(), 600) << "from " << y;
    EXPECT_LE(hero->getPositionY(), 151) << "not over the rim";
  }
  // Now she runs against it from the right and gets no further. Still running, she then leaps and
  // comes down on the other side.
  hero->motion.moveLRTag = Way::left;
  hero->doRun(false);
  run(1);
  EXPECT_GT(hero->getPositionX(), 600);
  hero->doJump(false);
  run(1);
  EXPECT_LT(hero->getPositionX(), 400) << "she jumps over it";
}

TEST_F(FieldTest, ObstaclesBarTheWayUntilTheRoleBreaksThem) {
  struct Battle : Node, OfferManager::Battle {
    // Two on the field, so breaking one isn't enough for the offer pushed below.
    int obstacles() const override { return 2; }
  };
  OfferManager::clear();
  OfferManager::pushConditon(1018);
  OfferManager::setBattle(&scene->add<Battle>());
  // Weak, so each becomes empty when its obstacle is gone. The one at 900 must never do so.
  Weak<Trap> barrels = trap("1700110"), fixed = trap("170010", {900, 100});
  go(350);
  hero->motion.moveLRTag = Way::right;
  hero->doRun(true);
  run(1);
  EXPECT_LT(hero->getPositionX(), 440);
  hero->motion.doStay();
  for (int i = 0; i < 4; ++i) strike(enemy(440));
  EXPECT_TRUE(barrels) << "others don't break it";
  for (int i = 0; i < 2; ++i) strike(*hero);
  EXPECT_TRUE(barrels);
  // The third blow of her own. If the four by others had counted, the barrels would be gone
  // already.
  strike(*hero);
  EXPECT_FALSE(barrels);
  go(840);
  for (int i = 0; i < 8; ++i) strike(*hero);
  EXPECT_TRUE(fixed);
  EXPECT_FALSE(OfferManager::isFinish(1018)) << "one of two";
}

TEST_F(FieldTest, SpearsKeepTheirOwnersBuffWhileOneStands) {
  CharacterBase& boss = enemy(1500);
  boss.buffs.addBuff("2022");
  std::vector<Weak<MonsterSpear>> spears;
  // Three spears that bear three blows each. She goes to 450 and then to 750, 50 before the first
  // and the second.
  for (const float x : {500.f, 800.f, 1100.f})
    spears.push_back(place->add<MonsterSpear>(boss, Vec2{x, 100}, Size{100, 150}, 3));
  for (int i = 0; i < 2; ++i) {
    go(450 + 300 * float(i));
    for (int blow = 0; blow < 3; ++blow) {
      // Asked before each blow, so a spear that falls after one or two fails here.
      EXPECT_TRUE(spears[i]) << blow << " blows";
      strike(*hero);
    }
    EXPECT_FALSE(spears[i]);
  }
  EXPECT_TRUE(boss.buffs.getBuff("2022"));
  EXPECT_EQ(MonsterSpear::of(boss).size(), 1u);
  for (int blow = 0; blow < 4; ++blow) strike(enemy(1000));
  EXPECT_TRUE(spears[2]) << "his own people don't harm it";
  // The third falls without her, by three direct calls, and the buff must go with the last spear.
  for (int blow = 0; blow < 3; ++blow) spears[2]->struck();
  run(0.1);
  EXPECT_FALSE(boss.buffs.getBuff("2022"));

  Weak<MonsterSpear> last = place->add<MonsterSpear>(boss, Vec2{800, 100});
  // The other way round: the spear doesn't outlive its owner, though nobody has struck it.
  boss.death.doDie();
  run(0.1);
  EXPECT_FALSE(last);
}

TEST_F(FieldTest, TheRightOneCallsTheNextWaveOnce) {
  const auto line = [&](const char* id, const char* tag = "") {
    MapArea area;
    area.id = id, area.refreshtag = tag, area.pos = {500, 0}, area.size = Size{10, 720};
    place->add<Trigger>(area);
  };
  // Goes over the line at 500, past it and back onto it, so one crossing touches it twice and a
  // line that called twice would show. The call comes with a delay, for which the last run waits.
  const auto cross = [&](CharacterBase& who) {
    for (const float x : {300.f, 500.f, 700.f, 500.f}) who.putAt({x, 100}), run(0.1);
    run(1.2);
  };
  line("11");
  cross(enemy(300));
  EXPECT_TRUE(place->called.empty());
  CharacterBase& convoy = add(row(), CAMP_FRIEND, 300);
  // From here on it is the escorted one who has to cross; the hero's own crossing must call
  // nothing.
  place->convoy = convoy;
  cross(*hero);
  EXPECT_TRUE(place->called.empty()) << "she escorts somebody";
  cross(convoy);
  EXPECT_EQ(place->called, std::vector<std::string>{"11"});

  place->convoy = nullptr;
  place->talks = true;
  line("12");
  cross(*hero);
  // The crossing isn't lost: the wave is called after the talk, without her touching the line
  // again.
  EXPECT_EQ(place->called.size(), 1u) << "not while somebody talks";
  place->later();
  run(1.2);
  EXPECT_EQ(place->called.back(), "12");

  place->talks = false;
  go(300);
  line("13");
  // From 300 to 900 in one jump, so she never touches the line at 500. Being beyond it must be
  // enough.
  go(900);
  run(1.2);
  EXPECT_EQ(place->called.back(), "13") << "she rises beyond it";

  line("100", "REFRESHTAG_THIEF");
  cross(*hero);
  // The line with the thief's tag adds nothing to the three calls for 11, 12 and 13.
  EXPECT_EQ(place->called.size(), 3u) << "a thief is no wave";
}

TEST_F(FieldTest, PortalsTakeWhoStandsOnThem) {
  struct {
    Vec2 stand;
    bool taken;
  } cases[] = {{{59, 0}, true}, {{60, 0}, false}, {{0, 23}, true}, {{0, -24}, false}};
  // The stands lie on either side of the edge: 59 along the field is in and 60 is out, 23 up is in
  // and 24 down is out.
  for (const auto& c : cases) {
    place->dreams.clear();
    Weak<Portal> portal = place->add<Portal>(Vec2{500, 100}, 2);
    go(500 + c.stand.x, 100 + c.stand.y);
    run(0.6);
    EXPECT_TRUE(place->dreams.empty()) << "it appears";
    run(0.6);
    EXPECT_EQ(place->dreams, c.taken ? std::vector{2} : std::vector<int>()) << c.stand.x << ", " << c.stand.y;
    // A portal that takes her is used up; one that doesn't stays and is removed here, before the
    // next case.
    EXPECT_EQ(!portal, c.taken);
    if (portal) portal->removeFromParent();
  }
}

TEST_F(FieldTest, DropsAreTakenWhenTheyHaveLanded) {
  UIUtil::scatter({{"91000", 100}}, {0, 100}, *place);
  run(0.5);
  EXPECT_EQ(GameDataMgr::getItem("91000"), 0);
  run(0.3);
  // 100 with a quarter more. The note for the result has to give the same 125, not what was
  // scattered.
  EXPECT_EQ(GameDataMgr::getItem("91000"), 125) << "with her bonus";
  EXPECT_EQ(place->drops, (Rewards{{"91000", 125}}));
}

TEST_F(FieldTest, AFullBagLeavesWhatNeedsACell) {
  while (!PackageDataManager::isFull()) PackageDataManager::addItem("211010111", 1);
  // Frees one cell and fills it with a 31101. The bag is full again, but one more of that kind
  // needs no new cell.
  PackageDataManager::discardItem(PackageDataManager::getPackge().begin()->first);
  PackageDataManager::addItem("31101", 1);
  ASSERT_TRUE(PackageDataManager::isFull());
  const auto lay = [&](const char* id) {
    DropItem& item = place->add<DropItem>(Reward{id, 1}, Vec2{500, 50});  // a lane lower, as most fall
    item.setCanTake(true);
    return Weak<DropItem>(item);
  };
  auto sword = lay("211020111"), gem = lay("31101"), other = lay("31201");
  go(500);
  run(0.5);
  EXPECT_TRUE(sword && other);
  EXPECT_TRUE(scene->child("bag_offer")) << "she is told why they stay";
  for (const float x : {700.f, 500.f, 700.f, 500.f}) go(x);
  run(0.5);
  // The attempts between 700 and 500 must not lift or shift it.
  EXPECT_EQ(sword->y(), 50) << "where it fell, however often she tries";
  EXPECT_FALSE(gem) << "it joins those of its kind";
  EXPECT_EQ(PackageDataManager::getNum("31101"), 2);
  hero->afar = true;
  go(2000);
  EXPECT_TRUE(sword && other);
  // Room for both at last. She stands 1500 away and doesn't move, so they have to come by
  // themselves.
  PackageDataManager::addMax(6);
  run(0.3);
  EXPECT_FALSE(sword || other) << "she takes them from afar";
  // The gem, the sword and the other one, each noted and collected once in spite of the many
  // attempts.
  EXPECT_EQ(place->drops.size(), 3u);
  EXPECT_EQ(hero->collected, 3);
}

TEST_F(FieldTest, SoulsAndBoxesGiveOnce) {
  place->add<LifeGas>(Vec2{500, 130}, 2);
  place->add<Box>(Reward{"32001", 5}, Vec2{500, 100});
  go(500);
  // She comes back to 500 after both have been taken, and nothing may be given a second time.
  for (const float x : {800.f, 500.f, 900.f}) go(x), run(0.5);
  EXPECT_EQ(hero->gas, 2);
  EXPECT_EQ(PackageDataManager::getNum("32001"), 5);
  // The box's reward alone; the soul went into her gas and is no drop.
  EXPECT_EQ(place->drops.size(), 1u) << "the result page lists it";
  // Remembered under the name that Place gives as its mission.
  EXPECT_TRUE(GameDataMgr::isGetBox("1-1"));
}

}  // namespace
}  // namespace game
