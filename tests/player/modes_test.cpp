/*
 * Checks what a player pays and gets for offers, treasure maps, tower sweeps and trials. The tests
 * put stamina, tickets or a floor into the record, move the fixture's clock by hand and read the
 * outcome through the game's own calls. Refused payments are checked as closely as accepted ones,
 * because they may take nothing.
 */
#include "game/core/gametime.h"
#include "game/player/bag.h"
#include "game/player/currency.h"
#include "game/player/entry.h"
#include "game/player/offers.h"
#include "game/player/tower.h"
#include "game/player/trials.h"
#include "tests/player/fixture.h"

namespace game {
namespace {

using namespace GameDataMgr;
namespace Bag = PackageDataManager;

class ModesTest : public PlayingTest {};

// Reading the board also drops ids without a row and fills the gaps, so a call can draw new
// offers.
Texts board() {
  Texts ids;
  for (const OfferPart::Entry& entry : getOfferRewardInfo()) ids.push_back(entry.id);
  return ids;
}

TEST_F(ModesTest, WithoutStaminaNeitherAttemptNorMapIsTaken) {
  Bag::addItem("39001");
  setItem(ID_TL, 4);
  // An offer and a map cost 5 stamina each: 4 is too little for either, and 10 pays for both and
  // leaves 0.
  EXPECT_EQ(Entry::payOffer("1").lacking, ItemId(ID_TL));
  EXPECT_EQ(Entry::payTreasure("39001").lacking, ItemId(ID_TL));
  EXPECT_EQ(getRemainsOfferTime(), 10);
  EXPECT_EQ(Bag::getNum("39001"), 1);

  setItem(ID_TL, 10);
  EXPECT_TRUE(Entry::payOffer("1"));
  EXPECT_TRUE(Entry::payTreasure("39001"));
  EXPECT_EQ(getVit(), 0);
  EXPECT_EQ(getRemainsOfferTime(), 9);
  EXPECT_EQ(Bag::getNum("39001"), 0);

  // Stamina is enough here, but no attempt and no map is left. A refusal for that reason must
  // leave all 10.
  setItem(ID_TL, 10);
  setRemainsOfferTime(0);
  EXPECT_FALSE(Entry::payOffer("1"));
  EXPECT_FALSE(Entry::payTreasure("39001"));
  EXPECT_EQ(getVit(), 10);
}

TEST_F(ModesTest, TheBoardIsRenewedByTheClockOnce) {
  const double start = Util::getCurTime();
  const Texts first = board();
  EXPECT_FALSE(renewOffers(start));  // its time begins now
  EXPECT_FALSE(renewOffers(start + 7199));
  EXPECT_EQ(board(), first);
  EXPECT_TRUE(renewOffers(start + 7200));
  const Texts second = board();
  EXPECT_NE(second, first);
  EXPECT_FALSE(renewOffers(start + 7201));  // opened again, a second later
  EXPECT_EQ(board(), second);

  // New ones can be bought before that, and its time goes on.
  setOfferRewardStatus(second[0], 2);
  // Buying costs 50 and starts no new period: the next free board still comes 14400 seconds after
  // the start, twice 7200.
  ASSERT_TRUE(buyNewOffers());
  EXPECT_EQ(getMoney(), 50);
  const Texts bought = board();
  for (const OfferPart::Entry& entry : getOfferRewardInfo()) EXPECT_EQ(entry.status, 0);
  setItem(ID_YB, 49);
  EXPECT_EQ(buyNewOffers().lacking, ItemId(ID_YB));
  EXPECT_EQ(board(), bought);
  EXPECT_TRUE(renewOffers(start + 14400));

  // The clock ran ahead when the board was stamped.
  setLastOfferFreshTime(start + 1e6);
  // A stamp in the future would hold the board for more than eleven days, so it is set back to now
  // and the next board is due 7200 seconds later.
  EXPECT_FALSE(renewOffers(start));
  EXPECT_EQ(getNextOfferTime(), start + 7200);
}

TEST_F(ModesTest, TheBoardShowsWhatThereIs) {
  record().offer.info = {{"2", 2}, {"gone", 0}, {"3", 0}};
  const auto& shown = getOfferRewardInfo();
  // The id without a row is gone, and its place is filled with one that isn't on the board yet,
  // here 1 or 4.
  ASSERT_EQ(shown.size(), 3u);
  EXPECT_EQ(shown[0].status, 2);
  EXPECT_EQ(shown[1].id, "3");
  EXPECT_TRUE(shown[2].id == "1" || shown[2].id == "4");
  CfgMgr::install("offerreward.txt", R"({"2":{},"4":{}})");
  EXPECT_EQ(board(), (Texts{"2", "4"}));
  CfgMgr::install("offerreward.txt", "{}");
  EXPECT_TRUE(board().empty());
}

TEST_F(ModesTest, APreviewOfASweepTellsTheMost) {
  setTowerTopHistory(1);
  EXPECT_EQ(getSweepTop(), 1);
  EXPECT_EQ(getSweepPrizes(), (Rewards{{ID_TQ, 15}, {ID_YB, 1}}));  // 2 to 5, and 10
}

TEST_F(ModesTest, AQuestionIsOnlyAboutTheSweepThatItWasAskedFor) {
  setTowerTopHistory(30);
  setTowerSaodangContinue(true);
  Bag::addItem("51003", 5);
  engine::clock().correct(engine::clock().now() + 90);  // the device is late; the game's clock counts
  ASSERT_TRUE(startSweep());
  EXPECT_EQ(sweepRemains(), 500);
  const double begun = getTowerSaodangData()->startTime;
  // Ten floors take 500 seconds, 50 each. After 420 seconds eight are done and the ninth is under
  // way.
  engine::clock().advance(420);
  EXPECT_EQ(getSweptFloor(), 9);
  engine::clock().advance(81);
  settleSweep();
  ASSERT_TRUE(getTowerSaodangData()) << "the next one runs";
  // The start time names the sweep that was asked about. The old one is settled, so neither money
  // nor floor changes; with the new start time the same call takes 80 and moves on ten floors.
  EXPECT_TRUE(settleSweep(80, begun).empty());  // answered too late
  EXPECT_EQ(getMoney(), 100);
  EXPECT_EQ(getTowerLevel(), 11);
  settleSweep(80, getTowerSaodangData()->startTime);
  EXPECT_EQ(getMoney(), 20);
  EXPECT_EQ(getTowerLevel(), 21);
}

TEST_F(ModesTest, TrialsHaveTheirDays) {
  const std::pair<const char*, int> maps[] = {// open on, from Monday
                                              {"611", 0b1111111},
                                              {"612", 0b1100100},
                                              {"623", 0b1001001},
                                              {"632", 0b1010010},
                                              {"643", 0b1111111}};
  // Bit 0 is Monday, where the fixture's clock starts. 0b1100100 has bits 2, 5 and 6, so 612 opens
  // on Wednesday, Saturday and Sunday. The shift binds tighter than the and.
  for (int day = 0; day < 7; ++day, nextDay())
    for (const auto& [map, days] : maps)
      EXPECT_EQ(Trials::isOpenToday(map), bool(days & 1 << day)) << map << " on day " << day + 1;
  EXPECT_EQ(Trials::unlockTag("611"), "sl_jinyan");
  EXPECT_EQ(Trials::unlockTag("643"), "sl_qihun3");
}

}  // namespace
}  // namespace game
