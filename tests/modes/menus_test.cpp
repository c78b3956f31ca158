// The menus that choose a fight, on the game's own layouts: what they pay for, and when.
#include <algorithm>

#include "game/core/tables/cfg_mgr.h"
#include "game/modes/competitoritem.h"
#include "game/modes/modescreens.h"
#include "game/player/achieve.h"
#include "game/player/bag.h"
#include "game/player/competition.h"
#include "game/player/newday.h"
#include "game/player/offers.h"
#include "game/player/results.h"
#include "game/player/stages.h"
#include "game/player/tower.h"
#include "game/ui/obtainlayer.h"
#include "game/ui/screens.h"
#include "game/ui/uiutil.h"
#include "tests/ui/fixture.h"

namespace game {
namespace {

using namespace GameDataMgr;
using engine::Node;

// Opens the menus on a bare scene, without the hub. The place where a fight would load only counts
// arrivals, so fights tells how often a menu really let the player go.
class Menus : public UiTest {
 protected:
  void SetUp() override {
    UiTest::SetUp();
    addModeScreens();
    NewDay::begin();
    // The counter is static, because the callback captures nothing, and so it outlives a test and
    // has to be set back.
    fights = 0;
    Screens::addPlace("app.scenes.LoadScene", [](const ScreenArguments&) { ++fights; });
  }
  Node& open(const char* name, const ScreenArguments& arguments = {}) {
    return *Screens::openOn(*scene, 0, name, arguments);
  }
  // The run after the removal lets the menu go completely before the next one is opened.
  void close(Node& menu) {
    menu.removeFromParent();
    run(0.1);
  }
  // Presses the widget itself instead of touching a point on the screen, so the place of the
  // button plays no part. A wrong name ends this helper only, and the test goes on.
  void click(const char* name) {
    auto* button = dynamic_cast<engine::Widget*>(find(name));
    ASSERT_TRUE(button) << name;
    button->click();
  }
  static inline int fights = 0;
};

TEST_F(Menus, AStartButtonAnswersOnce) {
  CfgMgr::install("treasuremap.txt", R"({"39001":{"scene":"treasure_wood"}})");
  PackageDataManager::addItem("39001", 2);
  const std::pair<const char*, const char*> menus[] = {{"app.layer.OfferLayer", "btn_forward"},
                                                       {"app.layer.TreasureMapLayer", "btn_go"},
                                                       {"app.layer.TowerLayer", "btn_forward"}};
  for (const auto& [name, button] : menus) {
    fights = 0;
    Node& menu = open(name);
    run(0.1);
    // Only the menu of treasure maps has such a node, and there a map is chosen before the start
    // button is pressed.
    if (Node* map = find("map_39001")) tap(*map);
    const int64_t before = getVit();
    click(button);
    click(button);
    EXPECT_EQ(fights, 1) << name;
    // Two presses may cost one payment of 5 at most. A menu that costs no stamina passes as well.
    EXPECT_GE(getVit(), before - 5) << name;
    close(menu);
  }
  // Both presses together used up one offer, and one of the two maps.
  EXPECT_EQ(getRemainsOfferTime(), 9);
  EXPECT_EQ(PackageDataManager::getNum("39001"), 1);

  // Stamina of 2 doesn't pay for an offer. The single fight counted at the end is still the one
  // from the tower, the last menu of the loop.
  setItem(ID_TL, 2);
  open("app.layer.OfferLayer");
  click("btn_forward");
  EXPECT_EQ(getRemainsOfferTime(), 9);
  EXPECT_EQ(fights, 1);
}

TEST_F(Menus, ADrawThatIsLeftIsNone) {
  setCompetitionTicket(true);
  Node& left = open("app.layer.ChallengeLayer");
  // Leaves in the middle of the draw. The later run of 6 seconds is long enough for a whole one,
  // and only then is there a bracket to be found.
  run(2.5);
  close(left);
  EXPECT_TRUE(getCompetitionInfo().empty());

  open("app.layer.ChallengeLayer");
  run(6);
  ASSERT_EQ(getCompetitionRound(), 1);
  // Collects the competitors from the eight places in their order, so that what the player saw
  // drawn is compared with the first round as it was stored.
  Texts shown;
  for (int i = 1; i <= 8; ++i)
    find("c1_" + std::to_string(i))->walk([&](const Node& node) {
      if (const auto* item = dynamic_cast<const CompetitorItem*>(&node)) shown.push_back(item->id());
    });
  EXPECT_EQ(shown, getCompetitionInfo()[0]);
  click("challenge_btn");
  EXPECT_EQ(fights, 1);
}

TEST_F(Menus, ALostFightIsToldRoundByRound) {
  setCompetitionTicket(true);
  initCompetitionInfo(getCompetitionAllBoss());
  createCompetitionResult(false);
  open("app.layer.ChallengeLayer", {{"anim", true}});
  // A place whose fighter isn't told yet has an empty id. The eight of the first round are known
  // at once, then 4, 2 and 1 winners follow: 8, 12, 14, 15.
  const auto known = [&] {
    return std::ranges::count_if(all<CompetitorItem>(), [](auto* item) { return !item->id().empty(); });
  };
  run(0.5);
  EXPECT_EQ(known(), 8);
  run(1.6);
  EXPECT_EQ(known(), 12);
  run(1);
  EXPECT_EQ(known(), 14);
  run(1);
  EXPECT_EQ(known(), 15);
}

TEST_F(Menus, AChampionshipCountsOnce) {
  CfgMgr::install("achieve.txt", R"({"2401":{"type":24,"num":9,"value":1,"fname":""}})");
  // Has to come after the table is installed, so that the achievement is known when the rounds are
  // won.
  initAchieveData();
  setCompetitionMode(2);
  initCompetitionInfo(getCompetitionAllBoss());
  // Three wins lead through the bracket of eight: 8, 4, 2, 1.
  for (int round = 0; round < 3; ++round) Results::endArena(true);
  setCompetitionReward({{"96000", 50}}, 1);
  // The reward is still waiting at the first visit. Coming again must not count the same
  // championship a second time.
  for (int visit = 0; visit < 2; ++visit) {
    Node& menu = open("app.layer.ChallengeLayer");
    run(2);
    EXPECT_EQ(getAchieveProgressByType(24), 1);
    close(menu);
  }
}

// Without a ticket and outside the bracket; whoever loses it isn't asked again.
TEST_F(Menus, TheChampionMayFightOnceMore) {
  setCompetitionMode(2);
  initCompetitionInfo(getCompetitionAllBoss());
  for (int round = 0; round < 3; ++round) Results::endArena(true);
  // With no reward left to hand over, the menu goes on to the extra fight once the rounds have
  // been told.
  setCompetitionReward({});
  open("app.layer.ChallengeLayer", {{"anim", true}});
  run(1.5);
  // The button stays away while the rounds are still being told, and is there two seconds later.
  EXPECT_FALSE(find("challenge_btn")->isVisible());
  run(2);
  ASSERT_TRUE(find("challenge_btn")->isVisible());
  click("challenge_btn");
  EXPECT_EQ(fights, 1);
  EXPECT_EQ(getCompetitor(), "4105");
  // This win lies beyond the three rounds, and still pays. Afterwards the mode has moved on to 4
  // without a ticket being given.
  EXPECT_FALSE(Results::endArena(true).rewards.empty());
  EXPECT_EQ(getCompetitionMode(), 4);
  EXPECT_FALSE(getCompetitionTicket());
}

// Else a drag on the question would lead into a stage that is locked.
TEST_F(Menus, NothingTurnsTheLanternBelowAQuestion) {
  open("app.layer.SubLevelSelect", {{"main", 1}});
  // Pulls 300 to the left, which turns the lantern by one stage, waits for it to settle and reads
  // the number of the stage that is shown.
  const auto drag = [this] {
    touch(engine::Phase::Began, {700, 400});
    touch(engine::Phase::Moved, {400, 400});
    touch(engine::Phase::Ended, {400, 400});
    run(1);
    return dynamic_cast<engine::Text*>(find("levename_num"))->text();
  };
  run(0.5);
  EXPECT_EQ(drag(), "1-2");
  // The question has to lie above the whole menu, so it is hung two levels above the content. The
  // same drag then changes nothing, and the number stays where the first one left it.
  UIUtil::showSelectDlg(*find("contentnode")->parent()->parent(), "?", "a", nullptr, "b", nullptr);
  run(0.5);
  EXPECT_EQ(drag(), "1-2");
}

// Else it would begin the stage beside the one that is shown.
TEST_F(Menus, AThumbThatSlidesOnTheStartButtonOnlyPressesIt) {
  open("app.layer.SubLevelSelect", {{"main", 1}});
  run(0.5);
  // The finger comes up 60 to the right of where it went down. That is still a press and no drag,
  // so stage 1 begins and not its neighbour.
  const engine::Vec2 from = find("btn_go")->worldBox().center(), to = from + engine::Vec2{60, 0};
  touch(engine::Phase::Began, from);
  touch(engine::Phase::Moved, to);
  touch(engine::Phase::Ended, to);
  EXPECT_EQ(fights, 1);
  EXPECT_EQ(StageMgr::getCurrent().sub, 1);
}

TEST_F(Menus, TheRegistrationComesBackWhenTheQuestionAboutMoneyCloses) {
  Node& menu = open("app.layer.ChallengeRegisterLayer");
  UIUtil::askCharge(ID_YB);
  question()->onOK();  // to the shop
  run(1);
  EXPECT_FALSE(question());
  EXPECT_TRUE(menu.isVisible());
}

TEST_F(Menus, TicketsFromTheShopAboveThemAreCounted) {
  const char* const menus[][3] = {{"app.layer.ChallengeRegisterLayer", "51001", "count_left"},
                                  {"app.layer.TowerLayer", "51003", "ticket_num"}};
  for (const auto& [name, ticket, count] : menus) {
    Node& menu = open(name);
    // The tickets arrive while the menu is open, so it has to notice them by itself.
    PackageDataManager::addItem(ticket, 3);
    run(0.1);
    // With three tickets held the text has to begin with "(3/". The number is read from the bag
    // and not assumed to be 3, and what a visit costs is left open.
    const std::string held = "(" + std::to_string(PackageDataManager::getItemNum(ticket)) + "/";
    EXPECT_TRUE(dynamic_cast<engine::Text*>(find(count))->text().starts_with(held)) << name;
    close(menu);
  }
}

TEST_F(Menus, OnePopUpTellsOfAllSweepsThatEndedMeanwhile) {
  setTowerTopHistory(25);
  setTowerSaodangContinue(true);
  PackageDataManager::addItem("51003", 5);
  ASSERT_TRUE(startSweep());
  const auto popUps = [this] { return all<ObtainLayer>().size(); };
  open("app.layer.TowerLayer");
  // Two seconds more than the sweep still needs, so that its end is surely noticed. Each sweep
  // climbs ten floors, from 1 to 11 and on to 21, while the pop-up of the first is used again for
  // the second.
  run(sweepRemains() + 2);
  EXPECT_EQ(getTowerLevel(), 11);
  EXPECT_EQ(popUps(), 1u);
  run(sweepRemains() + 2);
  EXPECT_EQ(getTowerLevel(), 21);
  EXPECT_EQ(popUps(), 1u);

  // She was elsewhere when the last one ended.
  const double left = sweepRemains();
  // A third sweep must be running, else there would be nothing that could end while the menu is
  // closed.
  ASSERT_GT(left, 0);
  scene->removeChildren();
  run(left + 2);
  open("app.layer.TowerLayer");
  run(0.5);
  EXPECT_EQ(popUps(), 1u);
}

TEST_F(Menus, ASweepThatEndsTakesItsQuestionAlong) {
  setTowerTopHistory(1);
  ASSERT_TRUE(startSweep());
  open("app.layer.TowerLayer");
  run(0.5);
  click("bottom_btn");
  ASSERT_TRUE(question());
  // Long enough for the sweep to end by itself while the question is still unanswered. The
  // question has lost its object then and must close, and the floor is won all the same.
  run(51);
  EXPECT_FALSE(question());
  EXPECT_FALSE(getTowerSaodangData());
  EXPECT_EQ(getTowerLevel(), 2);
  EXPECT_EQ(getMoney(), 100);
}

}  // namespace
}  // namespace game
