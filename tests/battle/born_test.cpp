// How fighters come into being: from their rows, on their side, with those they call.
#include "game/battle/fighter/enemy.h"
#include "game/core/notification.h"
#include "tests/battle/onfield.h"

using namespace game;

// Puts a ground of its own under the fighters, one that accepts newcomers and counts what it is
// told, so that calls for help can be followed to their end.
class BornTest : public OnField {
 protected:
  struct Open : Ground {  // somebody can come
    Actor* addEnemy(engine::New<Actor> fighter, int) override {
      return full ? nullptr : &addChild(std::move(fighter));
    }
    void addEnemyNumber(int more) override { toKill += more; }
    bool full = false;
    int toKill = 0;
  };
  void SetUp() override {
    OnField::SetUp();
    // A skip in the base's SetUp leaves just that function, so the rest has to be stopped here.
    if (IsSkipped()) return;
    // The old ground goes, and ground, open and the field in use must all mean the new one;
    // otherwise fighters would be added to one ground and called onto another.
    ground->removeFromParent();
    open = &scene->add<Open>();
    ground = open;
    useField(open);
  }
  Open* open = nullptr;
};

TEST_F(BornTest, EachDrawsAnElementOfHisOwn) {
  const Enemy* row = nullptr;
  for (const Enemy& each : CfgMgr::getEnemyInfo())
    if (each.attr == 4) row = &each;
  ASSERT_TRUE(row);
  std::set<int> drawn;
  // If the three elements are equally likely, thirty draws miss one of them about once in 64,000
  // runs.
  for (int i = 0; i < 30; ++i) {
    const auto c = RoleBuilder::createEnemy(row->id, {});
    drawn.insert(c->stats.mAttr);
    EXPECT_EQ(c->stats.mDttr, c->stats.mAttr);
  }
  EXPECT_EQ(drawn, (std::set<int>{1, 2, 3}));
  // The draw must not be written back into the table, or later fighters of this row would all
  // share it.
  EXPECT_EQ(row->attr, 4);
  EXPECT_EQ(RoleBuilder::createEnemy(row->id, {.attr = 0})->stats.mAttr, 0);
  EXPECT_FALSE(RoleBuilder::createEnemy("nobody", {}));
}

TEST_F(BornTest, TheHardTableServesTheStoryAlone) {
  const std::string id = CfgMgr::getEnemyInfo().begin()->id;
  const double plain = CfgMgr::getEnemyInfo().find(id)->hp, hard = CfgMgr::getHardEnemyInfo().find(id)->hp;
  // With equal values the loop below would pass whichever table was read.
  ASSERT_NE(plain, hard);
  for (const auto& [mode, place, life] : {std::tuple{1, 1, plain}, {2, 1, hard}, {2, 2, plain}}) {
    GameDataMgr::setGameMode(mode);
    GameDataMgr::setGamePlace(place);
    EXPECT_EQ(RoleBuilder::createEnemy(id, {})->stats.mMaxLife, life);
  }
}

TEST_F(BornTest, WhoIsCalledStandsByHisCallerAndFallsWithHim) {
  CharacterBase &friendly = hero(), &foe = enemy();
  CharacterBase* ally = friendly.callEnemy("12001010", {500, 100});
  // The 2 is his time in seconds, which runs out in the 2.1 s below although he and his caller are
  // inactive by then.
  CharacterBase* other = foe.callEnemy("12001010", {500, 100}, 2);
  ASSERT_TRUE(ally && other);
  EXPECT_EQ(ally->getCamp(), CAMP_FRIEND);
  EXPECT_EQ(other->getCamp(), CAMP_ENEMY);
  // Both calls succeeded, but the friend's ally doesn't add to what has to be killed.
  EXPECT_EQ(open->toKill, 1);
  foe.setActive(false);
  EXPECT_FALSE(other->isActive());
  run(2.1);
  EXPECT_TRUE(other->isDead()) << "his time is over";
  EXPECT_TRUE(foe.callees().empty());
  friendly.death.doDie();
  EXPECT_TRUE(ally->isDead());

  // A full field refuses the fighter: the caller gets null and keeps no entry for him.
  open->full = true;
  EXPECT_FALSE(foe.callEnemy("12001010", {500, 100}));
  EXPECT_TRUE(foe.callees().empty());
}

TEST_F(BornTest, ABossGainsWhatIsLeftOfHisBarWhenBlowsBeginToCount) {
  GameDataMgr::setCalcDamage(false);
  Enemy data = row("14001");
  data.type = 3;
  CharacterBase& boss = add(data, CAMP_ENEMY);
  // While damage isn't counted, the 300 leave mLife alone but are missing from his bar. The 700
  // left of it are added later: 10000 + 700 = 10700.
  boss.damage.subtractLife(300);
  EXPECT_EQ(boss.stats.mLife, 10000);
  GameDataMgr::setCalcDamage(true);
  Notification::postNotification("begin_calc_dmg");
  EXPECT_EQ(boss.stats.mLife, 10700);
  EXPECT_EQ(GameDataMgr::getJJCMaxDmg(), 10700);
}
