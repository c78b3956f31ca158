// The character screen and its bag, played by hand: each tap ends in the record, or tells why not.
#include "game/growth/bag/detailequipinfo.h"
#include "game/growth/bag/detailmatinfo.h"
#include "game/growth/character/detailinfolayer.h"
#include "game/growth/growthscreens.h"
#include "game/player/bag.h"
#include "game/player/baglist.h"
#include "game/player/clothes.h"
#include "game/player/skills.h"
#include "game/player/weapons.h"
#include "game/ui/util/covers.h"
#include "tests/ui/fixture.h"

using namespace game;
using namespace engine;
namespace Bag = game::PackageDataManager;

// Three pieces are put in the bag before the screen opens, since the tests choose among them. The
// tests then work by node names: a piece in the bag is found by its own id.
class CharacterTest : public UiTest {
 protected:
  void SetUp() override {
    UiTest::SetUp();
    // A skip in the base class ends only its own SetUp, so this one has to stop by itself before
    // it touches the scene.
    if (IsSkipped()) return;
    addGrowthScreens();
    for (const char* id : {"211050111-1", "220010110-1", "211010111-1"}) Bag::addItem(id);
    screen = &scene->add<DetailInfoLayer>(ScreenArguments{{"index", 2}});
    run(0.1);
  }
  // The walk goes through the whole scene, but the first match is kept. Null means that no such
  // node is visible, which is how the tests check that a button is hidden.
  template <class T = Node>
  T* seen(std::string_view name) {  // the first of that name
    T* found = nullptr;
    scene->walk([&](Node& node) {
      if (auto* wanted = dynamic_cast<T*>(&node); !found && wanted && node.name() == name && node.isSeen())
        found = wanted;
    });
    return found;
  }
  // The assertion leaves only this helper: after a missing button the test itself goes on. The 0.6
  // seconds let the screen answer before the next step looks at it.
  void press(std::string_view name) {
    Node* node = seen(name);
    ASSERT_TRUE(node) << name;
    tap(*node);
    run(0.6);
  }

  DetailInfoLayer* screen = nullptr;
};

TEST_F(CharacterTest, AnotherWeapon) {
  const ItemId old = GameDataMgr::getCurWeapons();
  press("slot_2");
  ASSERT_TRUE(seen("btn_dazao"));
  EXPECT_FALSE(seen("btn_xiexia"));
  press("btn_genghuan");
  EXPECT_FALSE(seen("DetailEquipInfo"));
  press(old.text());
  EXPECT_FALSE(seen("btn_genghuan")) << "it is worn already";
  press("211010111-1");
  press("btn_genghuan");
  EXPECT_EQ(GameDataMgr::getCurWeapons(), ItemId("211010111-1"));
  EXPECT_FALSE(seen("PackageItemLayer"));
  EXPECT_EQ(seen<IconEquipItem>("slot_2")->id, ItemId("211010111-1"));
}

// Dialogs outside this room know the request by its name only.
TEST_F(CharacterTest, AGiftIsPutOnAtOnce) {
  gameDispatcher("NOTICE_DETAILINFO_EQUIP_SELECT", Value::Map{{"id", "211010111-1"}});
  EXPECT_EQ(GameDataMgr::getCurWeapons(), ItemId("211010111-1"));
}

TEST_F(CharacterTest, AJewelOnAndOff) {
  // Without a number behind the dash the bag chooses one, so the id has to be taken from the
  // answer.
  const ItemId jade = Bag::addItem("230010111")[0];
  press("btn_shipin2");
  press(jade.text());
  press("btn_genghuan");
  EXPECT_EQ(GameDataMgr::getCurDecorIdByIndex(2), jade);
  press("slot_4");
  press("btn_xiexia");
  // An empty place for a jewel holds the id "-1", not an empty one.
  EXPECT_EQ(GameDataMgr::getCurDecorIdByIndex(2), ItemId("-1"));
  EXPECT_TRUE(seen("btn_shipin2"));
}

TEST_F(CharacterTest, SellingALockedPieceIsNotPossible) {
  Bag::addItem("31101", 3);
  press("btn_package");
  press("btn_sell_2");
  press("checkbox_sell");
  auto* bag = seen<PackageItemLayer>("PackageItemLayer");
  // Units are counted here, not rows: the three of 31101 count as three.
  EXPECT_EQ(bag->selectedUnits(), 4);
  press("btn_sell");
  // The piece is locked while the question is open, so the sale has to look at the locks again
  // when the answer comes. The locked piece stays, the rest is sold.
  Bag::setLock("211010111-1", true);  // before the answer
  auto* question = seen<DialogSureLayer>("DialogSureLayer");
  ASSERT_TRUE(question);
  question->onOK();
  run(0.1);
  EXPECT_TRUE(Bag::hasItem("211010111-1"));
  EXPECT_FALSE(Bag::hasItem("31101"));
  EXPECT_EQ(GameDataMgr::getCoin(), 1015);
  EXPECT_EQ(bag->selectedUnits(), 0);
}

TEST_F(CharacterTest, AnOpenBagShowsWhatArrives) {
  press("btn_package");
  press("btn_sell_2");
  press("211010111-1");
  Bag::addItem("31101", 3);
  run(0.1);
  EXPECT_TRUE(seen("31101"));
  EXPECT_EQ(seen<PackageItemLayer>("PackageItemLayer")->selectedUnits(), 1) << "the choice stays";
}

TEST_F(CharacterTest, WhatSheHasSeenInTheBagIsNewNoMore) {
  // Sixty pieces push 31101 out of the visible part of the list, so that merely opening the bag
  // doesn't show it.
  for (int i = 0; i < 60; ++i) Bag::addItem("211010111");
  Bag::addItem("31101");
  // Each look opens a new bag, turns to a tab unless it is 0, and closes the bag again.
  const auto look = [this](int tab) {
    auto& bag = scene->add<PackageItemLayer>(ScreenArguments());
    if (tab) bag.jumptoTab(tab);
    run(0.6);
    bag.removeFromParent();
  };
  look(0);
  EXPECT_FALSE(Bag::getItemIsNew(BagList::all().front()));
  EXPECT_TRUE(Bag::getItemIsNew("31101")) << "it lies far below";
  look(BagList::kMaterials);
  EXPECT_FALSE(Bag::getItemIsNew("31101"));
}

TEST_F(CharacterTest, ALargeBagBuildsOnlyWhatIsSeen) {
  // Counts the nodes of a newly opened bag. What was added stays, so the second call has the first
  // 30 pieces as well as its own 500.
  const auto nodes = [&](int pieces) {
    for (int i = 0; i < pieces; ++i) Bag::addItem("211010111");
    auto& bag = scene->add<PackageItemLayer>(ScreenArguments());
    run(0.6);
    int count = 0;
    bag.walk([&](Node&) { ++count; });
    // A row that has no node yet must still be open to choice by its id.
    bag.autoClick("211010111-1");  // far below
    EXPECT_EQ(bag.getSelectMainId(), ItemId("211010111-1"));
    bag.removeFromParent();
    return count;
  };
  const int few = nodes(30);
  // Far more pieces may cost at most a fifth more nodes, so the count can't grow with the bag.
  EXPECT_LT(nodes(500), few * 1.2);
}

TEST_F(CharacterTest, ASkillThatSheHasYetToLearnIsNotRaised) {
  // Only 41001 is learnt; 41002 can be looked at, but offers no button to raise it.
  GameDataMgr::addSkill("41001");
  press("skill_slot1");
  EXPECT_TRUE(seen("btn_qh"));
  press("choice_41002");
  EXPECT_FALSE(seen("btn_qh"));
}

// Effects that can't be read don't keep her from moving, nor the next demonstration.
TEST_F(CharacterTest, ASkillWithoutItsPictures) {
  // Both names lead to nothing, so loading can only fail; the loading cover must go all the same.
  CfgMgr::install("skill.txt", R"({"41001":{"res":["missing","gone"],"data":[{}]}})");
  screen->roleShowSkill("41001");
  EXPECT_TRUE(UIUtil::isLoading());
  run(2);
  EXPECT_FALSE(UIUtil::isLoading());
}

TEST_F(CharacterTest, APieceThatIsNotOnesOwn) {
  SaveRecord other;
  // The piece exists only in the other record. Of its two stones the first is shown, while 777
  // gets no line.
  other.package["211050111-9"] = {.pj = 3, .pjlimit = 3, .xqids = {31101, 777}};
  auto& popup =
      scene->add<DetailEquipInfo>(ScreenArguments({{"id", "211050111-9"}, {"gdata", other.write()}}));
  run(0.5);
  for (const char* hidden : {"btn_genghuan", "btn_dazao", "btn_xiexia", "bindlock", "info_xq2"})
    EXPECT_FALSE(seen(hidden)) << hidden;
  EXPECT_TRUE(seen("info_xq1"));
  Notification::postNotification("genghuan");  // a guide's tap reaches a button that isn't there
  EXPECT_TRUE(popup.isSeen());
}
