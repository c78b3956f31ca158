// The hub on the game's own layouts: what lies on it, and what it offers.
#include <cmath>
#include <set>

#include "engine/system/store.h"
#include "game/hub/controlcenter.h"
#include "game/hub/mainenterscene.h"
#include "game/player/competition.h"
#include "game/player/lessonmarks.h"
#include "game/player/newday.h"
#include "game/player/playerlevel.h"
#include "game/player/results.h"
#include "game/player/session.h"
#include "game/player/stages.h"
#include "game/ui/basedlg.h"
#include "game/ui/csbloader.h"
#include "tests/ui/fixture.h"

namespace game {
namespace {

using engine::director;
using engine::Node;

// The fixture for tests of the whole hub scene and of its parts. Menus are told apart from merely
// hidden ones by counting the live objects, and layouts are measured by their boxes in the world.
class Hub : public UiTest {
 protected:
  // The constructor adds one and the destructor takes one away, so made tells how many menus are
  // alive at this moment. A menu that is still fading out counts until it is destroyed, which is
  // why the tests run a little before they look. SetUp doesn't reset the number, so each test
  // needs the tree of the one before to be gone.
  struct Menu : MainEnterSceneLayer {
    Menu() { ++made; }
    ~Menu() override { --made; }
    static inline int made = 0;
  };
  // A second type to be opened under a name of its own. It adds to the same counter as Menu, so
  // one of each gives 2.
  struct OtherMenu : Menu {};

  void SetUp() override {
    UiTest::SetUp();
    NewDay::begin();
    Screens::add<Menu>("app.layer.Menu");
    Screens::add<OtherMenu>("app.layer.OtherMenu");
  }
  // Makes a new hub the running scene, also when another hub is running already. The short run
  // lets the replacement happen before running() is asked, and a reference from an earlier call
  // must not be used after the next one.
  MainEnterScene& enter() {
    director().replace(Node::make<MainEnterScene>());
    run(0.1);
    return *MainEnterScene::running();
  }
  // A name that isn't found fails the test but gives an empty box, so the test goes on and reports
  // its other findings instead of following a null pointer.
  engine::Rect boxOf(std::string_view name) {
    const Node* found = find(name);
    EXPECT_TRUE(found) << name;
    return found ? found->worldBox() : engine::Rect();
  }
};

TEST_F(Hub, TheBackButtonClosesTheNewestMenu) {
  MainEnterScene& hub = enter();
  hub.openMenu("app.layer.Menu");
  run(0.5);
  hub.openMenu("app.layer.OtherMenu");
  run(0.5);
  // openMenu leaves the first menu alive below the second, unlike addUILayer, which lets the new
  // screen take the place of the old one.
  ASSERT_EQ(Menu::made, 2);
  hub.topbar->goBack();
  run(0.2);  // its picture fades away
  EXPECT_EQ(Menu::made, 1);
  EXPECT_TRUE(hub.topbar->hasLayers());
  back();  // the key does the same
  run(0.2);
  EXPECT_EQ(Menu::made, 0);
  EXPECT_FALSE(hub.topbar->hasLayers());
}

TEST_F(Hub, TownPanelTellsWhereSomethingWaits) {
  auto& panel = scene->add<ControlCenter>(nullptr);
  // The mark is taken to be the last child of its button, so a child that is added after it would
  // be read instead. The short run gives the panel time to notice what changed in the player's
  // data.
  const auto waits = [&](const char* button) {
    run(0.05);
    return panel.child(button)->children().back()->isVisible();
  };
  // Stage 9 of chapter 5 is enough for the tower but not for the arena button. That one wakes with
  // the first stage of chapter 6 and sleeps again once no competitions are left.
  StageMgr::setSubUnLock(5, 9);
  EXPECT_FALSE(waits("vs"));
  EXPECT_TRUE(waits("tower"));
  StageMgr::setMainUnlock(6);
  StageMgr::setSubUnLock(6, 1);
  EXPECT_TRUE(waits("vs"));
  GameDataMgr::setCompetitionLeftCount(0);
  EXPECT_FALSE(waits("vs"));
}

TEST_F(Hub, ADialogAboveAMenuClosesFirst) {
  MainEnterScene& hub = enter();
  Screens::openOn(hub, 0, "app.layer.Menu");
  // A weak reference turns false when the dialog is destroyed, where a plain pointer would dangle
  // and could not be asked.
  const engine::Weak<Node> dialog(hub.addUILayer("app.layer.ShowUserInfoDlg"));
  run(0.5);
  const Node* button = find("btn_back");
  tap(*button);
  // The tap has already closed the dialog. The second touch follows with no time between, and must
  // not go through to the menu below, so one menu is still alive afterwards.
  for (const engine::Phase phase : {engine::Phase::Began, engine::Phase::Ended})  // a double click
    engine::director().touch(phase, 0, button->worldBox().center());
  run(0.1);
  EXPECT_FALSE(dialog);
  EXPECT_EQ(Menu::made, 1);
  EXPECT_TRUE(hub.addUILayer("app.layer.ShowUserInfoDlg")) << "the same can be opened at once";
  // Closes the dialog that was just opened. Without this the next back() would find the dialog,
  // and the check of the locked bar would say nothing about the menu.
  back();
  hub.setTopBarType(1);  // a draw can't be left
  back();
  EXPECT_EQ(Menu::made, 1);
  // With this type the bar leads back again, so the same button that was refused a moment ago
  // closes the menu, and then hides because nothing is left to close.
  hub.setTopBarType(2);
  tap(*button);
  run(0.2);
  EXPECT_EQ(Menu::made, 0);
  EXPECT_FALSE(button->isVisible());
}

// The tutorial darkens all but a circle round each of these points.
TEST_F(Hub, ButtonsStandWhereGuidesPoint) {
  MainEnterScene& hub = enter();
  hub.openMenu("app.layer.Menu");
  run(0.5);
  // Name, expected centre and the distance that is still allowed. A centre at (65, 671) lies about
  // 1.4 from the first point and passes with its limit of 2. Whoever moves a button in a layout
  // has to move the guide's point with it.
  const std::tuple<const char*, engine::Vec2, float> points[] = {{"btn_back", {64, 670}, 2},
                                                                 {"card_1", {194, 365}, 12},
                                                                 {"btn_juese", {68, 55}, 12},
                                                                 {"btn_duanzao", {177, 53}, 14}};
  for (const auto& [name, point, off] : points) {
    const engine::Vec2 away = boxOf(name).center() - point;
    EXPECT_LE(std::hypot(away.x, away.y), off) << name;
  }
}

TEST_F(Hub, TheHeadMakesRoomForTheBackButton) {
  MainEnterScene& hub = enter();
  const engine::Rect back = boxOf("btn_back");
  // Counts the pictures of the bar that can be seen and touch the rectangle of the back button.
  // The background lies under everything and is left out, as are the direct children of the
  // button, which belong there.
  const auto inItsPlace = [&] {
    int seen = 0;
    hub.topbar->walk([&](const Node& node) {
      const bool isPicture = dynamic_cast<const engine::Sprite*>(&node) && node.name() != "top_bar_bg";
      const bool isOfBack = node.parent() && node.parent()->name() == "btn_back";
      seen += isPicture && !isOfBack && node.isSeen() && node.worldBox().intersects(back);
    });
    return seen;
  };
  // Something has to stand there while no menu is open, else the zero below would prove nothing.
  EXPECT_GT(inItsPlace(), 0);
  hub.openMenu("app.layer.Menu");
  run(0.5);
  EXPECT_EQ(inItsPlace(), 0);
}

TEST_F(Hub, AThumbFindsTheStamina) {
  int opened = 0;
  // The comma counts the opening and then hands over a plain menu as the layer, so the test needs
  // no real dialog for stamina.
  Screens::add("app.layer.TiliDlg", [&](const ScreenArguments&) { return ++opened, Node::make<Menu>(); });
  MainEnterScene& hub = enter();
  // One tap lies 20 below the centre of the narrow bar, one 40 above it. Closing everything
  // between them keeps the first layer from catching the second tap, so both have to open one.
  for (const float off : {-20.f, 40.f}) {
    tap(boxOf("tiao").center() + engine::Vec2{0, off});
    hub.closeAll();
  }
  EXPECT_EQ(opened, 2);
}

TEST_F(Hub, KeepsOneScreenThatWasOpenedByName) {
  MainEnterScene& hub = enter();
  const Node* first = hub.addUILayer("app.layer.Menu");
  // Asking for the name that is already open gives back the same node instead of a second one, so
  // the count stays at 1 until the other menu takes its place.
  EXPECT_EQ(hub.addUILayer("app.layer.Menu"), first);
  hub.addUILayer("app.layer.OtherMenu");
  run(0.2);  // the first one fades away
  EXPECT_EQ(Menu::made, 1);
  hub.addUILayer("app.layer.NotBuiltYet");  // takes nothing away
  run(0.1);
  EXPECT_EQ(Menu::made, 1);
}

// Tabs lie below every dialog, menus above the one that leads to them.
TEST_F(Hub, TheWayFromATaskEndsWhereThePlayerSeesIt) {
  struct Tasks : BaseDlg {
    Tasks() : BaseDlg("") {}
  };
  addHubScreens();
  Screens::add<Tasks>("app.layer.TasKDlg");
  Screens::add<Menu>("app.layer.TreasureMapLayer");
  MainEnterScene& hub = enter();
  // Opens the list of tasks, waits until it stands, follows the task and waits for what that opens
  // or closes.
  const auto go = [&](const char* counter) {
    hub.addUILayer("app.layer.TasKDlg");
    run(0.5);
    goTask(counter);
    run(0.5);
  };
  const auto isOpen = [&] { return hub.child("app.layer.TasKDlg") != nullptr; };
  // This task and the next lead to tabs: the list closes and LASTINDEX names the tab. The third
  // leads to a menu, which opens while the list stays.
  go("10006");
  EXPECT_FALSE(isOpen());
  EXPECT_EQ(engine::store().text("LASTINDEX"), "1");
  go("10025");
  EXPECT_FALSE(isOpen());
  EXPECT_EQ(engine::store().text("LASTINDEX"), "2");
  go("10005");
  const Node *tasks = hub.child("app.layer.TasKDlg"), *maps = hub.child("app.layer.TreasureMapLayer");
  ASSERT_TRUE(tasks && maps);
  // An equal z is enough here, but a lower one would hide the map behind the list.
  EXPECT_GE(maps->z(), tasks->z());
  // The list is still open below the map, so asking for it by name has to bring it to the top, not
  // just find it.
  hub.addUILayer("app.layer.TasKDlg");  // by the button of the bar, which lies above both
  EXPECT_EQ(hub.topWindow()->name(), "app.layer.TasKDlg");
}

// It lies above the screens that are opened by name.
TEST_F(Hub, NoTitleOfADialogReachesUnderTheBar) {
  MainEnterScene& hub = enter();
  constexpr float kRims = 12;  // both are ragged
  const float bar = boxOf("top_bar_bg").bottom();
  int titles = 0;
  // Opened over the bar, or where there is none.
  const std::set<std::string> above = {"InviteGiftDlg.csb",      "LoginGiftDlg.csb", "CollectDlg.csb",
                                       "DreamdivinationDlg.csb", "MusicEnjoy.csb",   "ReaderLayer.csb"};
  // Goes through the layouts as they are on disk, so a new one is checked without being named
  // here. One that is meant to cover the bar has to be added to the set above.
  for (const std::string& file : engine::files().list("ui2")) {
    if (!file.ends_with(".csb") || above.contains(file)) continue;
    const Node& layout = hub.addChild(CsbLoader::createNode("ui2/" + file));
    for (const char* part : {"contentnode/plate", "contentnode/btn_close"}) {
      const Node* node = layout.find(part);
      if (!node) continue;
      // Counts parts and not files, so a layout with both a plate and a close button adds two. The
      // check at the end keeps the test from passing when the paths no longer match anything.
      ++titles;
      EXPECT_LE(node->worldBox().top(), bar + kRims) << file << " " << part;
    }
  }
  EXPECT_GT(titles, 10);
}

TEST_F(Hub, OffersAnotherPackEachTimeUntilAllAreBought) {
  enter();
  // The picture of the button tells which pack is offered. The cast gives null for a missing
  // button too, so no button and no offer both read as empty.
  const auto offered = [&] {
    const auto* button = dynamic_cast<ControlButton*>(find("btn_onsale"));
    return button ? button->settings().normal : "";
  };
  std::string last = offered();
  ASSERT_FALSE(last.empty());
  // Eight rounds are more than the four packs below, so an offer has to differ from the last one
  // also when the packs come round again.
  for (int i = 0; i < 8; ++i) {
    gameDispatcher(EVENT_UPDATE_UI, engine::Value::Map{{"tag", "btn"}});
    EXPECT_NE(offered(), last);
    last = offered();
  }
  // Buying alone changes nothing on the screen. The button is looked at again when the event
  // arrives.
  for (const char* pack : {"2201", "2202", "2203", "2204"}) PlayerDataManager::recordOnsaleStatus(pack);
  gameDispatcher(EVENT_UPDATE_UI, engine::Value::Map{{"tag", "btn"}});
  EXPECT_EQ(offered(), "");
}

TEST_F(Hub, GreetsWithTodaysGiftUnlessSomethingIsOpen) {
  Screens::add<Menu>("app.layer.SignInDlg");
  MainEnterScene& hub = enter();
  const auto greet = [] { gameDispatcher("signInnotice", engine::Value::Map{{"num", 1}}); };
  // The one menu counted after the first greeting is this one itself, so the greeting opened
  // nothing.
  Node* open = Screens::openOn(hub, 0, "app.layer.OtherMenu");
  greet();
  EXPECT_EQ(Menu::made, 1);
  open->removeFromParent();
  run(0.1);
  // Two notices in a row open one dialog, and the session remembers that it was shown.
  greet(), greet();
  EXPECT_EQ(Menu::made, 1);
  EXPECT_TRUE(GameDataMgr::session().isSignPoped);
}

TEST_F(Hub, OffersOnePackAtATimeAndNoneToWhoGoesOn) {
  // The packs and the choice of stages share one counter, so the test sees how many opened,
  // whichever they were.
  for (const char* pack : {"app.layer.firstrechargeDlg", "app.layer.Onsale98Dlg", "app.layer.SubLevelSelect"})
    Screens::add<Menu>(pack);
  engine::store().set("enter_game_time", 2);
  for (int stage = 1; stage <= 8; ++stage) StageMgr::unLockNext(1, stage);
  GameDataMgr::session().isNeedAutoSub = true;
  enter();
  EXPECT_FALSE(GameDataMgr::getGuide(22));
  // Each entry replaces the scene and with it the menus of the one before, so the count is of this
  // entry alone. Guide 22 is still open after the first entry and done after the second.
  for (const bool isFirst : {true, false}) {
    enter();
    EXPECT_EQ(Menu::made, 1) << isFirst;
    EXPECT_TRUE(GameDataMgr::getGuide(22));
  }
  enter();
  EXPECT_EQ(Menu::made, 0);
}

// Where the story waits for a talk, or is told, the great button still leads somewhere.
TEST_F(Hub, TheGreatButtonAlwaysLeadsOn) {
  int chapter = 0, tavern = 0;
  Screens::add("app.layer.SubLevelSelect", [&](const ScreenArguments& arguments) {
    chapter = int(arguments["main"].integer());
    return Node::make<Menu>();
  });
  Screens::addPlace("enterPub", [&](const ScreenArguments&) { ++tavern; });
  // Setting chapter to 0 first makes a 0 afterwards mean that no choice of stages was opened.
  // Whatever greets the player on entry is closed, else it would catch the tap on the great
  // button.
  const auto press = [&] {
    chapter = 0;
    enter().closeAll();
    run(0.5);
    tap(*find("btn_start"));
  };
  // Wins every stage of the first two chapters, so the story stands at the beginning of the third.
  for (int main = 1; main <= 2; ++main)
    for (int stage = 1; stage <= StageMgr::getSubTotal(); ++stage) Results::winStage(main, stage, 60, 0, 0);
  GameDataMgr::setGuide(17);
  press();
  EXPECT_EQ(tavern, 1) << "the third chapter begins there";
  EXPECT_EQ(chapter, 0);
  // The unlocked chapter is now 7, and the button has to open the one that kLastChapter names.
  StageMgr::setMainUnlock(7);
  StageMgr::setSubUnLock(3, 1);
  StageMgr::setSubUnLock(7, 1);
  press();
  EXPECT_EQ(chapter, StageMgr::kLastChapter);
}

// Such a record would never be saved again.
TEST_F(Hub, EndsATutorialThatWasLeftBehind) {
  // No guide is marked as done although four stages of the first chapter are, as when a tutorial
  // was broken off. Entering the hub has to finish the guides and send the record.
  record().guides.clear();
  for (int stage = 1; stage <= 4; ++stage) StageMgr::unLockNext(1, stage);
  enter();
  EXPECT_TRUE(GameDataMgr::allGuideOver());
  EXPECT_GT(net.uploads, 0);
}

}  // namespace
}  // namespace game
