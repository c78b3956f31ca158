// The first evening: lessons led by a finger, and the gifts that come with them.
#include "engine/system/shell.h"
#include "game/core/audio.h"
#include "game/hub/firstgifts.h"
#include "game/hub/mainenterscene.h"
#include "game/player/bag.h"
#include "game/player/currency.h"
#include "game/player/forge.h"
#include "game/player/forgework.h"
#include "game/player/newday.h"
#include "game/player/stages.h"
#include "game/player/weapons.h"
#include "game/ui/basedlg.h"
#include "game/ui/lessontable.h"
#include "game/ui/npclayer.h"
#include "game/ui/uiutil.h"
#include "tests/ui/fixture.h"

namespace game {
namespace {

using engine::director;
using engine::Node;
namespace Bag = PackageDataManager;

// With the game's own tables: what a lesson gives must do for what it teaches.
class Lessons : public UiTest {
 protected:
  void SetUp() override {
    UiTest::SetUp();
    if (IsSkipped()) return;
    // Drops the tables that the base class has set up, so that the lessons read the real ones.
    CfgMgr::clear();
    Screens::add<GuidePrizeDlg1>("app.layer.GuidePrizeDlg1");
    NewDay::begin();
  }
  void TearDown() override {
    UiTest::TearDown();
    CfgMgr::clear();
  }
  // Replacing the whole scene is like coming back to the hub: only what the record holds is
  // carried over.
  void enter() {
    director().replace(Node::make<MainEnterScene>());
    run(0.5);
  }
};

// The game may end before anything was pressed.
TEST_F(Lessons, GiveTheirGiftWithItsMarkAndOnce) {
  for (int stage = 1; stage <= 4; ++stage) StageMgr::unLockNext(1, stage);
  enter();
  EXPECT_TRUE(find("btn_sure"));
  // Mark and gift are both there while the dialog is still open, so leaving now neither loses the
  // gift nor brings it twice.
  EXPECT_TRUE(GameDataMgr::getGuide(8));
  EXPECT_TRUE(Bag::hasItem("212070211-1"));
  const int64_t all = Bag::getCount();
  for (int i = 0; i < 2; ++i) enter();
  EXPECT_FALSE(find("btn_sure"));
  EXPECT_EQ(Bag::getCount(), all);
}

// Else who lets the smith's lesson fail again and again grows rich by it.
TEST_F(Lessons, HandOutWhatIsPractisedWithOnce) {
  // Without its mark the lesson counts as not yet seen and can be shown.
  record().guides.clear();
  const int64_t copper = GameDataMgr::getCoin();
  for (int i = 0; i < 2; ++i) {
    UIUtil::showGuide(2001);
    run(1.5);
    while (!all<NPCLayer>().empty()) back(), run(0.5);
    run(5);
    // The sum is the same after both rounds: the first one pays 40000, the second nothing.
    EXPECT_EQ(GameDataMgr::getCoin(), copper + 40000);
    EXPECT_FALSE(UIUtil::isGuideShown());
  }
}

TEST_F(Lessons, TakeNoStaminaForATrialThatIsNotThere) {
  const int64_t stamina = GameDataMgr::getVit();
  // There is no trial 699, so the entry must fail before the price is taken.
  UIUtil::enterTimeLimit("699", "sl_cailiao");
  EXPECT_EQ(GameDataMgr::getVit(), stamina);
}

TEST_F(Lessons, WaitForTheDialogThatIsOpen) {
  auto& dialog = scene->add<BaseDlg>("ui2/HintInfoDlg.csb");
  // The lesson is asked for while the dialog is open; its talk may appear only after the dialog
  // has gone.
  UIUtil::showGuide(1001);
  run(1);
  EXPECT_TRUE(all<NPCLayer>().empty());
  dialog.exit();
  run(0.2);
  EXPECT_EQ(all<NPCLayer>().size(), 1u);
}

TEST_F(Lessons, LetThePlayerGoWhenAButtonIsMissing) {
  int ended = 0;
  record().guides.clear();
  UIUtil::showGuide(1003, [&] { ++ended; });
  // After two seconds the lesson is still looking for its button, after four it has given up. It
  // then counts as done, calls its end function once and sends the record off.
  run(2);
  EXPECT_TRUE(UIUtil::isGuideShown());
  run(2);
  EXPECT_FALSE(UIUtil::isGuideShown());
  EXPECT_EQ(ended, 1);
  EXPECT_TRUE(GameDataMgr::getGuide(1003)) << "or it would come again and again";
  EXPECT_GT(net.uploads, 0);
}

TEST_F(Lessons, LetNoTapThroughBeforeTheyBegin) {
  auto& button = scene->addChild(Node::make<engine::Button>("#btn-red.png"));
  button.setPosition(640, 360);
  int pressed = 0;
  button.onClick([&] { ++pressed; });
  UIUtil::showGuide(2003);
  // No time passes between the request and this tap, so the lesson must hold back touches from the
  // moment it is asked for.
  tap(button);
  EXPECT_EQ(pressed, 0);
}

TEST_F(Lessons, CountNoTapUntilTheScreenIsDark) {
  auto& button = scene->addChild(Node::make<engine::Button>("#btn-red.png"));
  button.setName("btn_back");
  button.setPosition(64, 670);
  int pressed = 0, told = 0;
  button.onClick([&] { ++pressed; });
  Notification::addListener(button, "fanhui", [&](const engine::Value&) { ++told; });
  UIUtil::showGuide(2003);
  run(1.2);
  // Four taps bring the talk to its end. The tap on the button 0.2 seconds later comes too early;
  // after 0.6 seconds more it counts, but only on the button itself.
  for (int i = 0; i < 4; ++i) tap({640, 60});
  run(0.2);
  tap(button);
  EXPECT_EQ(told, 0);
  run(0.6);
  tap({640, 360});
  EXPECT_EQ(told, 0);
  tap(button);
  EXPECT_EQ(told, 1);
  EXPECT_EQ(pressed, 0) << "the screen does it when it hears of it";
  run(0.1);
  EXPECT_FALSE(UIUtil::isGuideShown());
}

// Four stones, one by one, and each must find room.
TEST_F(Lessons, GiveEnoughForWhatTheyTeach) {
  for (int stage = 1; stage <= 3; ++stage) GameDataMgr::handleRewards(GuideData::gifts(stage));
  const ItemId sword("211070211-2"), stone("33005");
  ASSERT_EQ(Bag::getNum(stone), 4);
  // Three stones must leave the sword below its highest level, or the fourth would have nothing
  // left to raise.
  EXPECT_LT(Bag::getEquipLevelByAddExp(sword, 3 * GameDataMgr::getEatSubExp(stone)),
            GameDataMgr::getEquipMaxLevel(sword));
  EXPECT_TRUE(Forge::strengthen(sword, {4, stone}).ok);
  // Inlaying needs an open socket, so the first one is opened and left empty here.
  Bag::setXQData(sword, 1, 0);
  EXPECT_TRUE(Forge::inlay(sword, 1, "31101").ok);
  const auto advanced = Forge::advance(sword);
  EXPECT_TRUE(advanced.ok) << advanced.why << advanced.lacking.text();
}

// Where a store has pages for it, a player is asked for a review once; earlier only where that is permitted.
TEST_F(Lessons, AskForOneReview) {
  // Answers at once with the second button and counts how often it was asked.
  struct Phone : engine::Shell {
    void alert(const std::string&, const std::string&, std::vector<std::string>,
               std::function<void(int)> answer) override {
      ++asked;
      answer(1);
    }
    int asked = 0;
  };
  auto made = std::make_unique<Phone>();
  // The shell takes over ownership below, so the count is read through this reference. It holds
  // until another shell is set at the end.
  const Phone& phone = *made;
  engine::setShell(std::move(made));
  const std::string platform = std::exchange(switches().platform, "ios");
  for (int stage = 1; stage <= 6; ++stage) StageMgr::unLockNext(1, stage);
  auto& hub = scene->add<MainEnterScene>();
  hub.popCommetEx();
  EXPECT_EQ(phone.asked, 0);
  GameDataMgr::setCanPopupComment(true);
  for (int i = 0; i < 2; ++i) hub.popCommetEx();
  EXPECT_EQ(phone.asked, 1);
  // Platform and shell are shared by the whole program and must be put back for the tests that
  // follow.
  switches().platform = platform;
  engine::setShell(std::make_unique<engine::Shell>());
}

// A tap completes a line that is still being written; the next one goes on.
TEST_F(Lessons, AreTalkedAboutLineByLine) {
  int ended = 0, below = 0;
  // Lies beneath the talk and counts the touches that get through to it.
  scene->listenTouch({.began = [&](const engine::Touch&) { return ++below, true; }});
  const size_t lines = CfgMgr::getSession("60011")->items.size();
  scene->add<NPCLayer>(NPCLayer::Options{.id = "60011", .endFunc = [&] { ++ended; }, .noremove = true});
  run(0.5);
  tap({640, 360});  // it is still coming
  run(0.6);
  // Each line takes two taps, one to complete it and one to go on. The end must come with the very
  // last tap, not sooner, which is why it is checked before each one.
  for (size_t taps = 0; taps < 2 * lines; ++taps) {
    EXPECT_EQ(ended, 0) << taps;
    tap({640, 360});
  }
  EXPECT_EQ(ended, 1);
  EXPECT_EQ(below, 0);
  // Once the talk has ended, a further tap goes to what lies below and doesn't call the end
  // function again.
  tap({640, 360});
  EXPECT_EQ(ended, 1);
  EXPECT_EQ(below, 1);
}

TEST_F(Lessons, GiveTheMusicBackHoweverATalkEnds) {
  audio::setMusicVolume(0.8);
  // Once the talk is cut off while it is still coming in, once when it has long been there.
  for (const double heard : {0.3, 2.0}) {
    auto& talk = scene->add<NPCLayer>(NPCLayer::Options{.id = "60011"});
    run(heard);
    EXPECT_LT(audio::musicVolume(), 0.8);
    talk.removeFromParent();
    // No time runs between the removal and this check, so the volume must be back at once and not
    // fade in.
    EXPECT_EQ(audio::musicVolume(), 0.8);
  }
  scene->add<NPCLayer>(NPCLayer::Options{.id = "60011", .canskip = true});
  run(1.05);
  tap(*find("btn_skip"));
  run(1.5);
  EXPECT_EQ(audio::musicVolume(), 0.8);

  // Two at once: the last one gives it back, whichever that is.
  for (const bool firstEndsFirst : {true, false}) {
    // The second talk starts when the music is already low. If it took that volume for the
    // player's own, the music would stay low after both have gone.
    Node* talks[] = {&scene->add<NPCLayer>(NPCLayer::Options{.id = "60011"}), nullptr};
    run(0.5);
    talks[1] = &scene->add<NPCLayer>(NPCLayer::Options{.id = "60012"});
    run(0.5);
    talks[firstEndsFirst ? 0 : 1]->removeFromParent();
    EXPECT_LT(audio::musicVolume(), 0.8);
    talks[firstEndsFirst ? 1 : 0]->removeFromParent();
    EXPECT_EQ(audio::musicVolume(), 0.8);
  }
}

}  // namespace
}  // namespace game
