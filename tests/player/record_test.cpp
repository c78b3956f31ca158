#include "engine/system/saver.h"
#include "game/player/achieve.h"
#include "game/player/bag.h"
#include "game/player/clothes.h"
#include "game/player/competition.h"
#include "game/player/currency.h"
#include "game/player/fighting.h"
#include "game/player/newday.h"
#include "game/player/offers.h"
#include "game/player/playerlevel.h"
#include "game/player/results.h"
#include "game/player/rewards.h"
#include "game/player/stages.h"
#include "game/player/tower.h"
#include "tests/player/fixture.h"

using namespace game;
using namespace game::GameDataMgr;
using engine::Value;

class RecordTest : public PlayerTest {};

TEST_F(RecordTest, AnEmptyRecordIsANewSave) {
  const SaveRecord r = SaveRecord::read(Value::map());
  EXPECT_EQ(r.tireCycle, 300);
  EXPECT_EQ(r.packageMax, 100);
  EXPECT_EQ(r.curWeapons, ItemId("211050111-1"));
  EXPECT_EQ(r.curSkills[2], "41003");
  EXPECT_EQ(r.offer.RemainsOfferTime, 10);
}

TEST_F(RecordTest, WhatIsWrittenIsReadAgain) {
  SaveManager::upgradeData();
  record().nickName = "青岚";
  StageMgr::setStarAndScore(1, 1, 2, 345);
  PackageDataManager::setXQData("211050111-1", 1, 31101);
  GameDataMgr::setTowerSaodangData(10, 20, 3, {{"91000", 7}});
  record().DayCharge.claimed[9] = 1;
  record().competitionInfo.info = {Texts(8, "1"), Texts(4, "2")};
  const Value written = record().write();
  const SaveRecord again = SaveRecord::read(*Value::parse(written.write()));
  EXPECT_EQ(again.write(), written);
  EXPECT_EQ(again.stage.stages.at("A0101").attr, record().stage.stages.at("A0101").attr);
  EXPECT_EQ(again.package.at("211050111-1").xqids, (std::vector<int64_t>{31101, -1, -1}));
  EXPECT_EQ(again.towerSaodangData->prizeTotal, (Rewards{{"91000", 7}}));
}

TEST_F(RecordTest, UnknownMembersComeBack) {
  const Value stored = *Value::parse(R"({"future":{"a":[1,2]},"package":{"31101":{"num":3,"shine":5}}})");
  const Value written = SaveRecord::read(stored).write();
  EXPECT_EQ(written["future"], stored["future"]);
  EXPECT_EQ(written.path("package.31101.shine").integer(), 5);
}

TEST_F(RecordTest, NonsenseDoesNoHarm) {
  const char* nonsense = R"({
    "asset":[1,2],"packageMax":-5,"package":{"../x":{"num":1},"31101":{"num":1e300},"31103":7,"211050111-1":{"xqids":"?"}},
    "curWeapons":{"a":1},"curClothes":"31101","curDecors":["230010111-1",5,null,"230010111-2","x"],"skills":"none",
    "nickName":123,"curtowerlv":1e9,"towerhistory":"57","competitionInfo":{"info":[["1","2"]],"mode":-1},
    "stage":{"newest":"Z","A0101":{"status":99,"attr":[9,0,2]},"A1":5,"evil":1},"offer":[],"guides":{"3003":1},
    "eventPointData":7,"DayCharge":{"10":55},"sound":"maybe","vitTime":"soon"})";
  const SaveRecord r = SaveRecord::read(*Value::parse(nonsense));
  EXPECT_EQ(r.packageMax, 1);
  EXPECT_TRUE(r.asset.empty());
  EXPECT_FALSE(r.package.contains("../x"));
  EXPECT_EQ(r.package.at("31101").num, int64_t(1e15));
  EXPECT_EQ(r.curWeapons, ItemId("211050111-1"));
  EXPECT_EQ(r.curClothes, ItemId("220010110-1"));
  EXPECT_EQ(r.curDecors, (std::array<ItemId, 3>{"230010111-1", kNoItem, kNoItem}));
  EXPECT_EQ(r.nickName, "123");
  EXPECT_EQ(r.curtowerlv, 100);
  EXPECT_EQ(r.towerhistory, 57);
  EXPECT_TRUE(r.competitionInfo.info.empty());
  EXPECT_EQ(r.competitionInfo.mode, 1);
  EXPECT_EQ(r.stage.newest, "A0101");
  EXPECT_EQ(r.stage.stages.at("A0101").attr, (std::vector<uint8_t>{3, 1, 2}));
  EXPECT_EQ(r.DayCharge.claimed[9], 1);
  EXPECT_TRUE(r.sound);
  GameDataMgr::setRecord(r);
  SaveManager::upgradeData();  // and can be played
  EXPECT_EQ(GameDataMgr::getCoin(), 1000);
}

// Puts something else in the place of every tenth value.
static Value spoil(const Value& v) {
  static const Value junk[] = {Value(),       Value(true), Value(-1),    Value(1e300),
                               Value(0.5),    Value("-1"), Value("x*#"), Value(std::string(5000, 'z')),
                               Value::list(), Value::map()};
  if (engine::dice().whole(1, 10) == 1) return junk[engine::dice().whole(0, 9)];
  Value out = v;
  if (v.isList())
    for (Value& item : out.mutableItems()) item = spoil(item);
  if (v.isMap())
    for (auto& [key, item] : out.mutableEntries()) item = spoil(item);
  return out;
}

TEST_F(RecordTest, SpoiltRecordsCanBePlayed) {
  NewDay::begin();
  for (const char* id : {"211010111", "220010110", "230010111", "341010001", "31101"})
    PackageDataManager::addItem(id);
  initCompetitionInfo(getCompetitionAllBoss());
  setTowerSaodangData(10, 20, 3, {{"91000", 7}});
  getOfferRewardInfo();
  const Value good = record().write();
  for (int i = 0; i < 300; ++i) {
    setRecord(SaveRecord::read(spoil(good)));
    NewDay::begin();
    calcFighting();
    getCompetitor();
    getCurClothePng();
    settleSweep();
    Results::winStage(1, 1, 60, 10, 20);
    PlayerDataManager::addExp(500);
    handleRewards({{"91000", 1}, {"211010111", 1}, {"93000", 5}});
    recoverVit();
    EXPECT_FALSE(record().write().write().empty());
  }
}

TEST_F(RecordTest, HiddenWeaponsOfOldRecordsAreTwoMembers) {
  const auto old = Value::parse(R"({"hiddenWeapons":{"1":{"id":"501","num":0,"lv":0},"501":3}})");
  const SaveRecord r = SaveRecord::read(*old);
  ASSERT_EQ(r.hiddenWeapons.size(), 1u);
  EXPECT_EQ(r.hiddenWeapons[0].id, ItemId("501"));
  EXPECT_EQ(r.hiddenWeaponLvs.at("501"), 3);
  EXPECT_EQ(SaveRecord::read(r.write()).hiddenWeaponLvs.at("501"), 3);
}

TEST_F(RecordTest, SavesOnlyAfterTheTutorialAndOnlyOnceASecond) {
  engine::store().set("DATAFILENAME", "u1.cfg");
  record().guides.clear();
  GameDataMgr::save();
  GameDataMgr::saveNow();
  GameDataMgr::writeNow();
  EXPECT_FALSE(SaveManager::initData());
  EXPECT_EQ(net.changes + net.uploads, 0);
  GameDataMgr::saveNow(true);
  EXPECT_EQ(net.uploads, 1);

  GameDataMgr::skipAllGuide();
  engine::clock().advance(5);
  for (int i = 0; i < 2; ++i) {
    GameDataMgr::addCoin(10);
    GameDataMgr::writeWhenDue();
  }
  EXPECT_TRUE(SaveManager::initData());
  EXPECT_EQ(GameDataMgr::getCoin(), 10);
  GameDataMgr::addCoin(20);
  engine::clock().advance(1);
  GameDataMgr::writeWhenDue();
  EXPECT_TRUE(SaveManager::initData());
  EXPECT_EQ(GameDataMgr::getCoin(), 30);
  EXPECT_EQ(record().saveTag, 3);
}

TEST_F(RecordTest, OnlyAGoodFileReplacesTheRecord) {
  engine::store().set("DATAFILENAME", "../../u1.cfg");
  GameDataMgr::addCoin(10);
  GameDataMgr::savePaid();
  GameDataMgr::addCoin(10);
  GameDataMgr::savePaid();
  std::string file;
  for (const auto& entry : std::filesystem::recursive_directory_iterator(folder_))
    if (entry.path().extension() == ".save") file = std::filesystem::relative(entry.path(), folder_).string();
  EXPECT_EQ(file, "u1cfg.save");

  ASSERT_TRUE(engine::files().write(file, engine::files().readWritable(file).substr(0, 100)));
  EXPECT_TRUE(SaveManager::initData());
  EXPECT_EQ(GameDataMgr::getCoin(), 10);  // the copy before
  ASSERT_TRUE(engine::files().write(file + ".old", "x"));
  record().nickName = "present";
  EXPECT_FALSE(SaveManager::initData());
  EXPECT_EQ(record().nickName, "present");
}

TEST_F(RecordTest, ABuildReadsWhatItsKeySealed) {
  engine::files().setSearchPath({folder_.string()});
  ASSERT_TRUE(engine::files().write("settings.json", R"({"recordKey": "own"})"));
  engine::store().set("DATAFILENAME", "u1.cfg");
  ASSERT_TRUE(engine::Saver("u1.cfg", "own").save(R"({"nickName":"old"})"));
  EXPECT_TRUE(SaveManager::initData());
  EXPECT_EQ(record().nickName, "old");
  ASSERT_TRUE(engine::files().write("settings.json", R"({"recordKey": "another"})"));
  EXPECT_FALSE(SaveManager::initData());
  engine::files().setSearchPath({});
}
