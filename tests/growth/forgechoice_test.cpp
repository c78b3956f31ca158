/*
 * Plays the choices of the forge without a screen: turn to a page, tap a piece, then tap what is
 * to be used on it. Each request answers with an empty text when it is accepted and with the
 * reason when it is not, hence the many comparisons with "". The page comes first, because it
 * decides what is listed and what a tap may take. Some tests change the bag behind the choice's
 * back to see that it follows.
 */
#include "game/growth/forge/forgechoice.h"

#include <algorithm>

#include "game/player/bag.h"
#include "tests/player/fixture.h"

using namespace game;
namespace Bag = game::PackageDataManager;

class ForgeChoiceTest : public PlayingTest {
 protected:
  void SetUp() override {
    PlayingTest::SetUp();
    for (const char* id : {"211010111-1", "211010111-2"}) Bag::addItem(id);
    Bag::addItem("33001", 20);
    Bag::addItem("31102", 3);
    // Two souls of the same kind, told apart only by their numbers: one to work on, one to use up.
    soul = Bag::addItem("341010001")[0];
    other = Bag::addItem("341010001")[0];
  }
  void open(int page) {
    choice.turnTo(page);
    EXPECT_EQ(choice.tap(sword), "");
  }

  const ItemId sword = "211050111-1", spare = "211010111-1";
  ItemId soul, other;
  ForgeChoice choice;
};

TEST_F(ForgeChoiceTest, MaterialsBelongToOnePiece) {
  choice.turnTo(ForgeChoice::kStrengthen);
  EXPECT_NE(choice.show(ForgeChoice::kUsed), "");  // nothing to use them on
  EXPECT_EQ(choice.side(), ForgeChoice::kPieces);
  open(ForgeChoice::kStrengthen);
  // One call does both: it turns to the materials and takes the first of them.
  EXPECT_EQ(choice.addNext(), "");
  EXPECT_EQ(choice.side(), ForgeChoice::kUsed);
  EXPECT_EQ(choice.listed()[0], ItemId("33001"));
  EXPECT_EQ(choice.tap(spare), "");
  EXPECT_EQ(choice.tap(spare), "");  // a second tap adds nothing
  EXPECT_EQ(choice.units(), (std::vector<ItemId>{"33001", spare}));
  EXPECT_NE(choice.tap(sword), "");
  EXPECT_NE(choice.tap(GameDataMgr::record().curClothes), "");  // worn
  Bag::setLock("211010111-2", true);
  EXPECT_NE(choice.tap("211010111-2"), "");
  choice.show(ForgeChoice::kPieces);
  EXPECT_NE(choice.tap(spare), "");  // it is material already
  // The lock only keeps a piece from being used up; it may still be worked on. Choosing it drops
  // the materials meant for the sword.
  EXPECT_EQ(choice.tap("211010111-2"), "");
  EXPECT_TRUE(choice.units().empty());
}

TEST_F(ForgeChoiceTest, NoMoreThanThePieceNeeds) {
  open(ForgeChoice::kStrengthen);
  std::string why;
  // The thirteenth call is refused and ends the loop; 30 is only a bound in case no refusal comes.
  int taps = 0;
  while (taps < 30 && why.empty()) why = choice.addNext(), ++taps;
  EXPECT_EQ(choice.units().size(), 12u);  // 300 in steps of 25
  EXPECT_TRUE(choice.growth().isFull());
  EXPECT_EQ(choice.step("33001", -1), "");
  EXPECT_EQ(choice.unitsOf("33001"), 11);
  // A step by hand is cut to the stock: 11 + 99 ends at 20.
  EXPECT_EQ(choice.step("33001", 99), "");
  EXPECT_EQ(choice.unitsOf("33001"), 20);  // there are no more
}

TEST_F(ForgeChoiceTest, SocketAndSlotAreForgottenWithThePiece) {
  // Opens socket 2 and leaves it empty; socket 1 stays closed.
  Bag::setXQData(sword, 2, 0);
  open(ForgeChoice::kGems);
  EXPECT_NE(choice.show(ForgeChoice::kUsed), "");
  EXPECT_NE(choice.chooseSocket(1), "");  // not drilled
  EXPECT_EQ(choice.chooseSocket(2), "");
  EXPECT_EQ(choice.tap("31102"), "");
  EXPECT_EQ(choice.picked(), ItemId("31102"));
  choice.show(ForgeChoice::kPieces);
  EXPECT_EQ(choice.tap(spare), "");
  EXPECT_EQ(choice.socket(), 0);
  EXPECT_TRUE(choice.picked().empty());

  open(ForgeChoice::kSouls);
  EXPECT_EQ(choice.socket(), 0);
  EXPECT_EQ(choice.chooseSlot(), "");
  EXPECT_EQ(choice.tap(soul), "");
  Bag::setQHData(sword, soul, soul);  // bound from elsewhere meanwhile
  choice.refresh();
  EXPECT_FALSE(choice.isSlotChosen());
  EXPECT_EQ(choice.side(), ForgeChoice::kPieces);
  choice.turnTo(ForgeChoice::kGems);
  EXPECT_TRUE(choice.piece().empty());
}

TEST_F(ForgeChoiceTest, WhatEachPageLists) {
  // Exactly one match is wanted, so an id listed twice fails too.
  const auto lists = [this](const ItemId& id) { return std::ranges::count(choice.listed(), id) == 1; };
  choice.turnTo(ForgeChoice::kAdvance);
  EXPECT_FALSE(lists(sword));
  EXPECT_NE(choice.tap(sword), "");
  // The sword is listed for advancing only once its growth is full.
  Bag::addExp(sword, 300);
  EXPECT_TRUE(lists(sword));
  choice.turnTo(ForgeChoice::kCombine);
  EXPECT_TRUE(lists("31102"));
  EXPECT_FALSE(lists(sword));
  choice.turnTo(ForgeChoice::kStrengthen);
  EXPECT_EQ(choice.tap(soul), "");
  EXPECT_EQ(choice.show(ForgeChoice::kUsed), "");
  EXPECT_TRUE(lists(other));
  EXPECT_FALSE(lists("33001"));
  // A page number beyond the range ends at kCombine.
  choice.turnTo(99);
  EXPECT_EQ(choice.page(), ForgeChoice::kCombine);
}

TEST_F(ForgeChoiceTest, TheOlderForgeTakesTheFiveCheapest) {
  for (int i = 3; i < 9; ++i) Bag::addItem(ItemId("211010111-" + std::to_string(i)));
  GameDataMgr::record().package["211010111-3"].pj = 2;
  open(ForgeChoice::kStrengthen);
  EXPECT_EQ(choice.fillUp(), "");
  EXPECT_EQ(choice.units().size(), 5u);
  EXPECT_EQ(choice.units()[0], ItemId("33001"));
  EXPECT_FALSE(choice.unitsOf("211010111-3"));
}
