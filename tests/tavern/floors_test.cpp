// Through the tavern on foot: its ways, its people, and that the controls always come back.
#include <gtest/gtest.h>

#include <algorithm>

#include "game/battle/skill/hurtarea.h"
#include "game/core/constants.h"
#include "game/player/bag.h"
#include "game/player/clothes.h"
#include "game/player/kongfu.h"
#include "game/player/lessonmarks.h"
#include "game/player/stages.h"
#include "game/tavern/pubscene.h"
#include "game/tavern/pubscenemanager.h"
#include "game/tavern/tavernscreens.h"
#include "game/ui/pubbaselayer.h"
#include "game/ui/uiscreens.h"
#include "tests/battle/owncontent.h"
#include "tests/engine/byhand.h"

using namespace game;
using engine::New;
using engine::Node;
using engine::Vec2;

namespace game {
void addBattleScreens();
}

namespace {

// Each test walks through a running PubScene, with time moved on by run(). floor() asks for the
// running scene anew at each call, so it follows a change of floor. Pointers to the player or to a
// guest belong to one scene: take them again after a change instead of keeping them.
class FloorsTest : public testing::Test, protected ByHand {
 protected:
  void SetUp() override {
    // The skip leaves SetUp at once and the test body is not run, but TearDown still is. So
    // TearDown has to work with no scene at all.
    if (!OwnContent::isBuilt()) GTEST_SKIP() << "the content is not built";
    GameDataMgr::skipAllGuide();
    addUiScreens();
    addBattleScreens();
    addTavernScreens();
    // Stands in for the loading screen. The scene asked for is noted in left, and the tavern is
    // built on the spot. Any other goal builds nothing, so a test can see where she was headed
    // without that scene being there.
    Screens::addPlace("app.scenes.LoadScene", [this](const ScreenArguments& to) {
      left = int(to["scene"].integer());
      if (left != SCENE_ID_PUB) return;
      New<Node> made = Screens::make("app.scenes.PubScene", to);
      // Ownership moves in one step: release() gives the node up, the cast finds the Scene in it,
      // and the new holder hands it to the director.
      engine::director().replace(New<engine::Scene>(dynamic_cast<engine::Scene*>(made.release())));
    });
    enter();
  }
  void TearDown() override {
    PubEventManager::clear();
    engine::director().clear();
    // Both counts come after the clearing, so every test here also checks that the tavern leaves
    // no node and no body behind.
    EXPECT_EQ(engine::director().nodes(), 0);
    EXPECT_EQ(engine::world().bodies(), 0);
  }
  // A whole new visit. Tests call it a second time when something that is settled on coming in,
  // such as who is there or what she wears, has been changed.
  void enter() {
    Screens::open("enterPub");
    engine::director().frame();
    quiet();
  }
  // Nobody begins to talk by himself.
  void quiet() {
    // The events are dropped before the second passes, so nobody can begin to talk during it. By
    // its end she has walked a little way in, which the checks of her place allow for.
    PubEventManager::clear();
    run(1);
  }
  static PubScene& floor() { return *PubScene::running(); }
  // Null when nobody with that id is on the floor. Several tests use just that as their answer.
  static PubRoleBase* npc(int id) {
    for (PubRoleBase* one : floor().npcs())
      if (one->id == id) return one;
    return nullptr;
  }
  static Vec2 wayTo(int id) {
    // The middle of the way's height, but no higher than she can walk, and five lower still so
    // that she is inside. With a way at y 200, 100 high, and a limit of 230: min(250, 230) - 5 =
    // 225. With a limit of 300 it would be 245.
    for (const MapPlace& way : floor().sceneData.trigger)
      if (way.id == std::to_string(id))
        return {way.pos.x, std::min(way.pos.y + way.size.height / 2, floor().limitAreaEndY) - 5};
    ADD_FAILURE() << "no way " << id;
    return {};
  }
  // Putting her into the way is enough to set it off. The time covers the change and her first
  // steps on the new floor, and the clearing afterwards silences whoever would greet her there.
  void take(int way) {
    floor().player->putAt(wayTo(way));
    run(2.5);
    PubEventManager::clear();
  }
  int left = 0;  // the scene that the loading screen was to lead to
  OwnContent content_;
};

}  // namespace

TEST_F(FloorsTest, ASetThatStrikesByItselfSparesTheGuests) {
  // The piece is put on by the first id that addItem gives back for it.
  for (const char* piece : {"230080111", "230110111", "230190111", "230200111", "230210111"})
    GameDataMgr::setCurDecorIdByIndex(1, PackageDataManager::addItem(piece)[0]);
  // She was already in the tavern from SetUp without these pieces, so she comes in once more with
  // them on.
  enter();
  // Two seconds, looked at after every thirtieth of a second, because an area that hurts may be
  // gone again long before the end.
  for (int frame = 0; frame < 60; ++frame) {
    run(1.0 / 30);
    for (Node* one : floor().enemyLayer()->children()) ASSERT_FALSE(dynamic_cast<HurtArea*>(one));
  }
}

TEST_F(FloorsTest, UpDownAndOut) {
  // Takes the place where she comes in and the way she faces. The last check wants her to have
  // moved forward from there: facing left from 2200 and standing at 2120, (2120 - 2200) * -1 = 80,
  // which is above zero.
  const auto stands = [](float x, float y, bool right) {
    const Player& her = *floor().player;
    EXPECT_NEAR(her.getPositionX(), x, 170);  // she has walked in
    EXPECT_NEAR(her.getPositionY(), y, 8);
    EXPECT_EQ(her.isRight(), right);
    EXPECT_GT((her.getPositionX() - x) * (right ? 1 : -1), 0);
  };
  stands(200, 160, true);
  take(PUB_TRIGGER_ID_NEXTFLOOR);
  ASSERT_EQ(PubSceneManager::floor(), 2);
  stands(200, 160, true);
  take(PUB_TRIGGER_ID_NEXTFLOOR);
  ASSERT_EQ(PubSceneManager::floor(), 3);
  take(PUB_TRIGGER_ID_PREFLOOR);
  ASSERT_EQ(PubSceneManager::floor(), 2);
  // Coming down she enters at the far end and faces left, while coming up she entered at 200 and
  // faced right.
  stands(2200, 180, false);
  take(PUB_TRIGGER_ID_PREFLOOR);
  ASSERT_EQ(PubSceneManager::floor(), 1);
  stands(1440, 230, false);
  EXPECT_TRUE(PubSceneManager::isInPub());
  // The way out leads to a scene that is not built here, so what tells of it is left and the
  // manager's own state.
  take(PUB_TRIGGER_ID_EXIT);
  EXPECT_EQ(left, SCENE_ID_MISSION);
  EXPECT_FALSE(PubSceneManager::isInPub());
}

TEST_F(FloorsTest, WhatLedHerUpDoesNotLeadHerDownAgain) {
  // This key stays down through the change of floor, so on the second floor she goes on walking
  // left, towards the stairs down. The other key is held as well when she gets there.
  engine::director().key("a", true);
  floor().player->putAt(wayTo(PUB_TRIGGER_ID_NEXTFLOOR));
  run(0.2);
  engine::director().key("w", true);  // only now does she see that there are stairs
  run(2.5);
  // The floor alone would prove little if she had stopped short. The next check shows that she did
  // reach the stairs and still was not taken down.
  EXPECT_EQ(PubSceneManager::floor(), 2);
  EXPECT_LT(floor().player->getPositionX(), 100);  // where the stairs are that lead down
  // The director is shared by the tests, so held keys are let go before the next one begins.
  for (const char* key : {"a", "w"}) engine::director().key(key, false);
}

TEST_F(FloorsTest, OneChangeAtATimeAndOnlyToAFloorThatThereIs) {
  // Three requests that must start nothing: below the first floor, above the third, and to the
  // floor where she already is.
  PubSceneManager::changeFloor(PUB_TRIGGER_ID_PREFLOOR);
  PubSceneManager::changeFloorDirect(4);
  PubSceneManager::changeFloorDirect(1);
  EXPECT_FALSE(engine::director().isChanging());
  // This one starts a change. The three after it come while it is under way and must be dropped,
  // not kept for later: she ends on the third floor and is still in the tavern.
  PubSceneManager::changeFloorDirect(3);
  PubSceneManager::changeFloorDirect(2);
  PubSceneManager::changeFloor(PUB_TRIGGER_ID_PREFLOOR);
  PubSceneManager::exitPub();
  run(3);
  EXPECT_EQ(PubSceneManager::floor(), 3);
  // The floor she came from is the first. The second was asked for but never entered.
  EXPECT_EQ(PubSceneManager::lastFloor(), 1);
  EXPECT_TRUE(PubSceneManager::isInPub());
  ASSERT_TRUE(floor().player);
  // From the first floor to the third she arrives at the left end, as on any way up.
  EXPECT_NEAR(floor().player->getPositionX(), 280, 100);
}

TEST_F(FloorsTest, TablesStandInTheWay) {
  Player& her = *floor().player;
  const MapItem& table = floor().sceneData.furniture.front();
  // Straight below the table, so that walking up leads her right against it.
  her.putAt({table.pos.x, 80});
  her.applyMove(Way::up);
  run(2);
  // From 80 she has to pass 140, which shows that she walked at all. The check after it shows that
  // the table stopped her.
  EXPECT_GT(her.getPositionY(), 140);
  EXPECT_LT(her.getPositionY(), table.pos.y);  // so that she is seen before it
  her.stopMove(Way::up);
}

TEST_F(FloorsTest, NobodyFightsHere) {
  // Each key is let go before the next is pressed, so that no two act together. The name of the
  // key is printed when one of them does stir her.
  for (const char* key : {"j", "k", "i", "space"}) {
    engine::director().key(key, true);
    run(0.1);
    EXPECT_TRUE(floor().player->states.is(State::idle)) << key;
    engine::director().key(key, false);
  }
}

TEST_F(FloorsTest, APanelHidesTheControlsAsLongAsItIsOpen) {
  constexpr const char* kPanel = "app.layer.PubEatLoverLayer";
  PubRoleBase* waiter = npc(PUB_ROLE_ID_WAITER);
  ASSERT_TRUE(waiter);
  // Nobody knows it.
  Screens::add(kPanel, [](const ScreenArguments&) { return nullptr; });
  // The waiter counts as busy from the moment he is asked. When his panel can't be made he has to
  // become free by himself, or he would never answer again.
  waiter->doJob();
  EXPECT_TRUE(waiter->isBusy());
  run(1);
  EXPECT_FALSE(waiter->isBusy());

  int made = 0;
  // Registered under the same name, this maker takes the place of the one before, and it counts
  // how often it is asked.
  Screens::add(kPanel, [&](const ScreenArguments&) -> New<Node> {
    ++made;
    return Node::make<PubBaseLayer>();
  });
  waiter->doJob();
  run(1);
  EXPECT_EQ(made, 1);
  EXPECT_TRUE(waiter->isBusy());
  floor().onBack();  // the back key closes it
  run(0.1);
  EXPECT_FALSE(waiter->isBusy());
  // With the panel gone the key must move her again: half a second has to bring her more than 50
  // further.
  Player& her = *floor().player;
  const float x = her.getPositionX();
  engine::director().key("d", true);
  run(0.5);
  engine::director().key("d", false);
  EXPECT_GT(her.getPositionX(), x + 50);

  waiter->doJob();
  run(1);
  // She is put into the way directly, so this asks whether a change of floor works while a panel
  // is open, not whether the keys do.
  take(PUB_TRIGGER_ID_NEXTFLOOR);  // with the panel open
  EXPECT_EQ(PubSceneManager::floor(), 2);

  take(PUB_TRIGGER_ID_PREFLOOR);
  const int before = made;
  // He is looked up again, since waiter belonged to the scene that she has left. His panel does
  // not open at once, and the change begins before it would, so the count must stay as it was.
  npc(PUB_ROLE_ID_WAITER)->doJob();  // who leaves meanwhile isn't followed by his panel
  PubSceneManager::changeFloorDirect(2);
  run(2);
  EXPECT_EQ(made, before);
}

TEST_F(FloorsTest, SheStandsStillUnderWhateverWindowIsOpen) {
  Player& her = *floor().player;
  auto& window = floor().add<Node>();
  // A plain node that listens for the back key is already a window to the floor. It needs no
  // special class to hold her still.
  window.listenBack([&window] { window.removeFromParent(); });
  run(0.1);
  const float x = her.getPositionX();
  engine::director().key("d", true);
  run(0.5);
  // Exactly equal: not a single step may have been made.
  EXPECT_EQ(her.getPositionX(), x);
  floor().onBack();
  run(0.5);  // the key is still down
  EXPECT_GT(her.getPositionX(), x + 50);
  engine::director().key("d", false);
}

TEST_F(FloorsTest, TheNearestWhoHasSomethingToSayAnswers) {
  PubRoleBase *waiter = npc(PUB_ROLE_ID_WAITER), *usher = npc(PUB_ROLE_ID_USHER);
  ASSERT_TRUE(waiter && usher);
  // Down and up follow each other with no frame between, so the shortest tap must count too. Then
  // a moment passes for the answer.
  const auto press = [] {
    engine::director().key("j", true);
    engine::director().key("j", false);
    run(0.1);
  };
  press();
  EXPECT_FALSE(waiter->isBusy());  // he is far away
  floor().player->putAt(waiter->position() + Vec2{60, 0});
  run(0.1);
  // The usher now stands right where she is, and the waiter about 60 away. Taking the nearest
  // first and asking afterwards would end at the usher, so the silent ones have to be left out
  // before distances are compared.
  usher->setBodyPosition(floor().player->getPosition());  // he strolls past, and has nothing to tell
  run(0.1);
  press();
  EXPECT_TRUE(waiter->isBusy());
}

TEST_F(FloorsTest, AFingerThatSlidesOffTheButtonIsAnsweredOnce) {
  PubSceneManager::changeFloorDirect(2);
  run(3);
  floor().player->putAt(npc(PUB_ROLE_ID_STORYTELLER)->position());
  run(0.5);
  Vec2 finger{1180, 100};
  engine::director().touch(engine::Phase::Began, 1, finger);
  // 19 moves of 20 each, from 1180 down to 800, in about three quarters of a second. Time runs
  // between them, so the floor has every chance to answer the same finger twice.
  for (; finger.x > 800; finger.x -= 20) {
    engine::director().touch(engine::Phase::Moved, 1, finger);
    run(0.04);
  }
  engine::director().touch(engine::Phase::Ended, 1, finger);
  run(0.5);
  EXPECT_FALSE(floor().isFree());
  // One step back must be enough to free the floor. Had the finger been answered twice, a second
  // window would still be open.
  floor().onBack();  // his novel
  run(0.1);
  EXPECT_TRUE(floor().isFree());
}

TEST_F(FloorsTest, TheGuestFromUpstairsLeadsHerToTheFloorThatSheNames) {
  // She is not there on every visit, so up to 50 are tried.
  for (int visits = 0; visits < 50 && !npc(PUB_ROLE_ID_GM); ++visits) enter();
  ASSERT_TRUE(npc(PUB_ROLE_ID_GM));
  npc(PUB_ROLE_ID_GM)->doJob();
  // Time for her words to be written out and for the buttons of her answers to appear.
  run(3);
  auto* third = floor().find<ControlButton>("floors/answer3");
  ASSERT_TRUE(third);
  third->click();
  run(3);
  EXPECT_EQ(PubSceneManager::floor(), 3);
}

TEST_F(FloorsTest, TheNovelOpensWhereItWasClosed) {
  // The place is opened and closed four times without reading on. If closing lost one percent each
  // time, 37 would have become 33 at the end.
  GameDataMgr::record().novelData = {.chapter = 2, .per = 37};
  GameDataMgr::record().userId = "1";
  for (int evening = 0; evening < 4; ++evening) {
    Node* novel = Screens::openOn(floor(), 1, "app.layer.ReaderLayer");
    run(0.5);
    novel->removeFromParent();
  }
  EXPECT_EQ(GameDataMgr::record().novelData.per, 37);
  // A fresh record with another id must begin at the first chapter, so nothing of the last
  // reader's place may be kept outside the record.
  GameDataMgr::setRecord({});  // somebody else
  GameDataMgr::record().userId = "2";
  Screens::openOn(floor(), 1, "app.layer.ReaderLayer");
  EXPECT_EQ(GameDataMgr::record().novelData.chapter, 1);
}

TEST_F(FloorsTest, WhoWasSentAwayIsntThere) {
  ASSERT_TRUE(npc(PUB_ROLE_ID_USHER));
  // The state is read when a floor gets its people. Those who are already there stay, and the next
  // visit goes by it.
  GameDataMgr::setPubNpcState("10012", PUB_NPC_STATE_FORBIDDEN);
  EXPECT_TRUE(npc(PUB_ROLE_ID_USHER));  // until she comes again
  enter();
  EXPECT_FALSE(npc(PUB_ROLE_ID_USHER));
}

TEST_F(FloorsTest, TheKeeperIsAwayUntilTheStoryFindsHim) {
  // Leaves her on the floor that it asked about, so a plain npc() right after it looks at that
  // same floor.
  const auto isOn = [](int floor, int id) {
    PubSceneManager::changeFloorDirect(floor);
    run(3);
    return bool(npc(id));
  };
  EXPECT_FALSE(isOn(2, PUB_ROLE_ID_BOSS));
  EXPECT_TRUE(npc(PUB_ROLE_ID_DEBUGER));  // minds his counter
  EXPECT_FALSE(isOn(3, PUB_ROLE_ID_DEBUGER));
  // This victory makes the two change places: the keeper comes to the second floor and the one at
  // his counter goes up to the third.
  StageMgr::setStarAndScore(2, 10, 1, 900);
  enter();
  EXPECT_TRUE(isOn(2, PUB_ROLE_ID_BOSS));
  EXPECT_FALSE(npc(PUB_ROLE_ID_DEBUGER));
  EXPECT_TRUE(isOn(3, PUB_ROLE_ID_DEBUGER));
}

TEST_F(FloorsTest, SheStandsStillWhileSomebodyTellsHerSomething) {
  PubRoleBase* usher = npc(PUB_ROLE_ID_USHER);
  const PubEvent* event = CfgMgr::getPubEventInfo().find("1007");
  ASSERT_TRUE(usher && event);
  Player& her = *floor().player;
  // She is already walking when the talk begins, so the talk has to stop a move under way as well
  // as refuse the new key.
  her.applyMove(Way::right);
  PubEventManager::beginEvent(engine::Weak<PubHost>(usher), *event);
  const float x = her.getPositionX();
  engine::director().key("d", true);
  run(8);  // the text is there, and its answers
  EXPECT_NEAR(her.getPositionX(), x, 1);
  // He turns to face her: to the right exactly when she stands to the right of him.
  EXPECT_EQ(usher->isRight(), her.getPositionX() > usher->x());
  take(PUB_TRIGGER_ID_NEXTFLOOR);  // something carries her off
  EXPECT_FALSE(PubEventManager::isInEvent());
  EXPECT_EQ(PubSceneManager::floor(), 2);
  engine::director().key("d", false);
}
