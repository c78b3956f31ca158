// The end of a fighter, and that it comes once a life.
#include "game/player/achieve.h"
#include "game/ui/util/drops.h"
#include "tests/battle/onfield.h"

using namespace game;

class DeathTest : public OnField {
 protected:
  // Keeps count of the kills and the experience credited to the role, so that a death credited
  // twice shows.
  struct Role : CharacterBase {
    using CharacterBase::CharacterBase;
    void addKill(const std::string&, double exp) override { ++kills, gained += exp; }
    int kills = 0;
    double gained = 0;
  };
  void SetUp() override {
    OnField::SetUp();
    // A skip in the base's SetUp returns from that function only, so it has to be asked for here
    // before the field is used.
    if (IsSkipped()) return;
    GameDataMgr::initAchieveData();
    role = &ground->add<Role>(Placement{.isWood = true}, row("0"));
    ground->role = role;
  }
  // How often a fighter says that he is gone.
  int& watch(CharacterBase& c) {
    // All watched fighters share the one counter, which is never set back within a test.
    c.dispatcher.add(EVENT_DEAD, [this](const engine::Event&) { ++gone; });
    return gone;
  }
  SkillRef deadly() {
    SkillRef skill = blow();
    // A thousand times the plain blow of 100, far more than the 10000 life of a fighter.
    skill->per = 1000;
    return skill;
  }
  Role* role = nullptr;
  int gone = 0;
};

TEST_F(DeathTest, OneLifeDiesOnce) {
  struct Way {
    const char* what;
    std::function<void(CharacterBase&)> kill;
  };
  const Way ways[] = {
      {"by a blow", [this](CharacterBase& c) { c.doHurtEx(*role, deadly(), false, true); }},
      {"by a wound", [](CharacterBase& c) { c.status.bleed(1, 1e6); }},
      {"over the line", [](CharacterBase& c) { c.death.fellOff(); }},
      {"by a blow, then over the line",
       [this](CharacterBase& c) {
         c.doHurtEx(*role, deadly(), false, true);
         run(0.1);
         c.death.fellOff();
       }},
      {"by his summoner", [](CharacterBase& c) { c.death.doDie(), c.death.doDie(); }},
      {"sent away twice", [](CharacterBase& c) { c.death.doDie(), c.destroy(), c.destroy(); }},
  };
  // Every counter below runs on through all the ways, so each must equal the number of lives ended
  // so far. A death counted twice would also upset the ways after it.
  int died = 0;
  for (const Way& way : ways) {
    SCOPED_TRACE(way.what);
    Enemy data = row();
    data.exp = 7;
    // Turns empty once the fighter is destroyed, which tells a removed body from one that is
    // merely dead.
    engine::Weak<CharacterBase> c = &add(data, CAMP_ENEMY);
    watch(*c);
    ++died;
    way.kill(*c);
    run(10);
    EXPECT_FALSE(c);
    EXPECT_EQ(ground->kills, died);
    EXPECT_EQ(role->kills, died);
    EXPECT_EQ(gone, died);
    EXPECT_EQ(GameDataMgr::getAchieveProgressByType(3), died);
  }
  EXPECT_EQ(role->gained, 7 * died);
}

TEST_F(DeathTest, WhoRisesAsAFriendLivesAnew) {
  role->mReliveEnemyRate = 1;
  CharacterBase& c = enemy();
  watch(c);
  c.doHurtEx(*role, deadly(), false, true);
  EXPECT_TRUE(c.isDead());
  // Time enough for him to die, lie and rise again; the same object lives on, so the reference c
  // stays good.
  run(6);
  EXPECT_FALSE(c.isDead());
  EXPECT_EQ(c.getCamp(), CAMP_FRIEND);
  EXPECT_EQ(c.stats.mLife, 10000);
  EXPECT_EQ(role->callees(), std::vector<CharacterBase*>{&c});
  EXPECT_EQ(role->kills, 0);  // he is nobody's prey
  // His first death was announced even though it earned the role no kill. The second life ends
  // with an announcement of its own, which makes 2 below.
  EXPECT_EQ(gone, 1);

  engine::Weak<CharacterBase> weak = c;
  role->death.doDie();  // whoever he called falls with him
  EXPECT_TRUE(c.isDead());
  run(6);
  EXPECT_FALSE(weak);
  EXPECT_EQ(gone, 2);
}

TEST_F(DeathTest, LeavesWhatTheKindOfBattleGives) {
  struct Things : BattleThings {
    engine::Node* addPickUp(engine::Node&, const Reward&, engine::Vec2 at) override {
      ++dropped, lowest = std::min(lowest, at.y);
      return nullptr;
    }
    int dropped = 0;
    float lowest = 1e6;
  } things;
  UIUtil::bindBattleThings(&things);
  // Counts afresh for each kind of enemy and battle. Not each of the twenty has to leave
  // something; the test asks for more than none, or for none at all.
  const auto drops = [&](const Enemy& who = row()) {
    things.dropped = 0;
    for (int i = 0; i < 20; i++) add(who, CAMP_ENEMY).dropItem();
    run(3);
    return things.dropped;
  };
  ground->main = ground->sub = 1;
  EXPECT_GT(drops(), 0);
  const Enemy* shadow = CfgMgr::getEnemyInfo().find("2011");
  ASSERT_TRUE(shadow);
  EXPECT_EQ(drops(*shadow), 0) << "they are called without end";
  ground->mBattleType = BattleType::Tower;
  EXPECT_EQ(drops(), 0);
  // The bound object lives on this test's stack, so the binding mustn't outlast it.
  UIUtil::bindBattleThings(nullptr);
}
