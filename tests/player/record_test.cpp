/*
 * Checks that a player's record survives being written, read, upgraded and spoilt.
 * SaveRecord::read turns a parsed Value into a record and write turns it back, so many tests go
 * round that circle and compare. The later tests go through SaveManager and real files in the
 * fixture's folder, where initData replaces the record in memory only if a file could be read. Old
 * forms, unknown members and values out of range each have a test, because a change to the members
 * can break any of them unnoticed.
 */
#include "engine/system/saver.h"
#include "game/core/identity.h"
#include "game/player/bag.h"
#include "game/player/clothes.h"
#include "game/player/competition.h"
#include "game/player/currency.h"
#include "game/player/fighting.h"
#include "game/player/forge.h"
#include "game/player/newday.h"
#include "game/player/offers.h"
#include "game/player/playerlevel.h"
#include "game/player/record_members.h"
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
  // A member that isn't stored keeps its default from the struct, so an empty map is enough for a
  // new save.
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
  // The way leads through text and not only through Value, so the parser has to bring back the
  // same numbers and names, too.
  const SaveRecord again = SaveRecord::read(*Value::parse(written.write()));
  EXPECT_EQ(again.write(), written);
  EXPECT_EQ(again.stage.stages.at("A0101").attr, record().stage.stages.at("A0101").attr);
  // Only place 1 was set; the others are filled with -1 up to three.
  EXPECT_EQ(again.package.at("211050111-1").xqids, (std::vector<int64_t>{31101, -1, -1}));
  EXPECT_EQ(again.towerSaodangData->prizeTotal, (Rewards{{"91000", 7}}));
}

// What a struct can be made of, one thing for each of its members.
struct Anything {
  // Needs no body, because it is only named inside requires, where nothing runs. It converts to a
  // member's whole type, so an array counts as one member.
  template <class T>
  operator T() const;
};
template <class Part, class... Some>
constexpr size_t membersOf() {
  // Tries one initializer more each time until the braces refuse it. A struct of two members takes
  // none, one and two, but not three, so the answer is 2. This works for aggregates only.
  if constexpr (requires { Part{Some{}..., Anything{}}; })
    return membersOf<Part, Some..., Anything>();
  else
    return sizeof...(Some);
}
// Takes the place of a reader or writer in members() and counts the calls, one for each name.
struct Named {
  void operator()(std::string_view, auto&, Limits = {}) { ++count; }
  size_t count = 0;
};

// A member that record_members.h doesn't name would be lost whenever the game is closed.
TEST_F(RecordTest, EveryMemberIsStored) {
  const auto check = []<class... Parts>(Parts... parts) {
    const auto one = [](auto part) {
      Named named;
      members(named, part);
      EXPECT_EQ(named.count, membersOf<decltype(part)>()) << typeid(part).name();
    };
    (one(parts), ...);
  };
  // This list is kept by hand: a new part has to be added here, or its members are not compared.
  check(AccountPart(), SettingsPart(), StorePart(), BagPart(), BagItem(), WornPart(), TitlePart(),
        GuidePart(), StagePart(), StageRecord(), ChapterRecord(), TowerPart(), TowerPart::Sweep(),
        ArenaPart(), ArenaPart::Competition(), DailyPart(), DailyPart::Login(), DailyPart::Signed(),
        TaskPart(), AchievePart(), AchievePart::Progress(), ShopPart(), ShopPart::Offered(), OfferPart(),
        OfferPart::Board(), TavernPart(), FriendsPart(), BuffPart(), BuffPart::Timed());
}

// A later version's members, marked by "x", at every depth.
TEST_F(RecordTest, UnknownMembersComeBack) {
  const std::string stored = R"({
    "x":{"a":[1,2]},"package":{"31101":{"num":3,"x":5},"31103":{"num":1,"x":6}},"skills":[{"id":"41001","lv":2,"x":7}],
    "stage":{"A0101":{"status":2,"attr":[1],"x":8},"A1":{"status":1,"x":9},"C0101":{"status":1}},
    "offer":{"info":[{"id":"1","x":10},{"id":"2","x":11}],"x":12},"towerSaodangData":{"needTime":5,"x":13},
    "taskData":{"95001":{"state":1,"x":14}},"competitionInfo":{"x":15},"NewBieLoginGiftData":[{"state":2},{"state":1,"x":16}],
    "flagInfo":[{"name":"a","x":17},{"name":"b","x":18}]})";
  setRecord(SaveRecord::read(*Value::parse(stored)));
  const Value written = record().write();
  // An x in a list belongs to its element, and C0101 must come back as a whole entry.
  for (const char* path :
       {"x", "package.31101.x", "skills.0.x", "stage.A0101.x", "stage.A1.x", "stage.C0101", "offer.info.0.x",
        "offer.info.1.x", "offer.x", "towerSaodangData.x", "taskData.95001.x", "competitionInfo.x",
        "NewBieLoginGiftData.1.x", "flagInfo.0.x", "flagInfo.1.x"})
    EXPECT_EQ(written.path(path), Value::parse(stored)->path(path)) << path;
  EXPECT_EQ(SaveRecord::read(written).write().write(), written.write());

  // What is unknown lives and dies with its owner: the last 31103 takes its x along, and the offer
  // that moves up to place 0 keeps its 11.
  PackageDataManager::consumeItem("31103", 1);
  record().offer.info.erase(record().offer.info.begin());
  const Value later = record().write();
  EXPECT_FALSE(later["package"].has("31103"));
  EXPECT_EQ(later.path("offer.info.0.x").integer(), 11);
}

TEST_F(RecordTest, StoredFormsOfOtherVersions) {
  const SaveRecord r = SaveRecord::read(*Value::parse(R"({
    "statusAchieveValue":{"10":1,"2":1},"skills":{"10":{"id":"c"},"2":{"id":"b"},"1":{"id":"a"}},
    "curSkills":{"3":"41009","1":"41007"},"flag":{"12":"b","3":"a"},
    "stage":{"A0101":{"attr":"312"},"A0102":{"attr":[3,1,2]}},"package":{"31101":{"new":true,"islk":1}},
    "competitionInfo":{"info":[["1","2","3","4","5","6","7","8"],[["1","3"],["5","7"]],[["1","5"]],["1"]]}})"));
  // Keys of a map that stands for a list count from 1, so 2 and 10 fill places 1 and 9, and the
  // gaps between are 0.
  EXPECT_EQ(r.statusAchieveValue, (std::vector<int>{0, 1, 0, 0, 0, 0, 0, 0, 0, 1}));
  ASSERT_EQ(r.skills.size(), 3u);
  // Keys are sorted as numbers. As text, 10 would come before 2 and give acb.
  EXPECT_EQ(r.skills[0].id + r.skills[1].id + r.skills[2].id, "abc");
  // Key 2 is missing, so the middle place keeps its default. The flags below have no fixed places
  // and close their gaps instead.
  EXPECT_EQ(r.curSkills, (std::array<std::string, 3>{"41007", "41002", "41009"}));
  EXPECT_EQ(r.flag, (Texts{"a", "b"}));
  EXPECT_EQ(r.stage.stages.at("A0101").attr, r.stage.stages.at("A0102").attr);
  const Value written = r.write();
  EXPECT_EQ(written.path("stage.A0101.attr").write(), "[3,1,2]");
  // The old first round is a flat list of eight and becomes four pairs; the rounds after it are
  // pairs already and stay as they are.
  EXPECT_EQ(written.path("competitionInfo.info").write(),
            R"([[["1","2"],["3","4"],["5","6"],["7","8"]],[["1","3"],["5","7"]],[["1","5"]],["1"]])");
  EXPECT_EQ(written.path("package.31101").write(), R"({"num":1,"new":1,"islk":1,"pjlimit":1})");
}

TEST_F(RecordTest, NonsenseDoesNoHarm) {
  const char* nonsense = R"({
    "asset":[1,2],"packageMax":-5,"package":{"../x":{"num":1},"31101":{"num":1e300},"31103":7,"211050111-1":{"xqids":"?"}},
    "curWeapons":{"a":1},"curClothes":"31101","curDecors":["230010111-1",5,null,"230010111-2","x"],"skills":"none",
    "nickName":123,"curtowerlv":1e9,"towerhistory":"57","competitionInfo":{"info":[["1","2"]],"mode":-1},
    "stage":{"newest":"Z","A0101":{"status":99,"attr":[9,0,2]},"A1":5,"evil":1},"offer":[],"guides":{"3003":1},
    "eventPointData":7,"DayCharge":{"10":55},"sound":"maybe","vitTime":"soon"})";
  const SaveRecord r = SaveRecord::read(*Value::parse(nonsense));
  // Numbers are brought into their range: -5 becomes 1, 1e300 becomes 1e15 and floor 1e9 becomes
  // 100. A value of the wrong kind, such as a list for the map of assets, gives the default.
  EXPECT_EQ(r.packageMax, 1);
  EXPECT_TRUE(r.asset.empty());
  EXPECT_FALSE(r.package.contains("../x"));
  EXPECT_EQ(r.package.at("31101").num, int64_t(1e15));
  EXPECT_EQ(r.curWeapons, ItemId("211050111-1"));
  EXPECT_EQ(r.curClothes, ItemId("220010110-1"));
  // Each place stands for itself: the 5 and the null leave theirs empty and move nothing up. What
  // comes after the third is dropped.
  EXPECT_EQ(r.curDecors, (std::array<ItemId, 3>{"230010111-1", kNoItem, kNoItem}));
  EXPECT_EQ(r.nickName, "123");
  EXPECT_EQ(r.curtowerlv, 100);
  EXPECT_EQ(r.towerhistory, 57);
  EXPECT_TRUE(r.competitionInfo.info.empty());
  EXPECT_EQ(r.competitionInfo.mode, 1);
  EXPECT_EQ(r.stage.newest, "A0101");
  // These go from 1 to 3, so 9 becomes 3 and 0 becomes 1.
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
  // The value goes with all that is in it. The root can be hit as well, so read must also take a
  // record that isn't a map.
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
  // Called for its effect: it fills the board, so that there are offers to spoil.
  getOfferRewardInfo();
  const Value good = record().write();
  for (int i = 0; i < 300; ++i) {
    // Each round starts from the good record again, and the seeded dice bring the same 300 rounds
    // in each run.
    setRecord(SaveRecord::read(spoil(good)));
    const std::string written = record().write().write();
    // One reading mends the record, so what is written after it must come back unchanged.
    EXPECT_TRUE(SaveRecord::read(*Value::parse(written)).write().write() == written) << written;
    // Most of what follows checks no result; it is enough that the calls return on such a record.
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

TEST_F(RecordTest, PiecesOfOldRecordsFeedTheForge) {
  CfgMgr::install("equip_soul_ids.txt", R"({"211050111":["1","5#9","0","3"]})");
  setRecord(
      SaveRecord::read(*Value::parse(R"({"package":{"211050111-1":{"pj":1},"211050111-2":{"exp":7}}})")));
  SaveManager::upgradeData();
  // The second entry of the row, 5#9, is worth 5, and 5 less a fifth is 4.
  EXPECT_EQ(getEatSubExp("211050111-1"), 4);  // a fifth is lost
  EXPECT_EQ(PackageDataManager::getExp("211050111-2"), 7);
}

TEST_F(RecordTest, HiddenWeaponsOfOldRecordsAreTwoMembers) {
  const auto old = Value::parse(R"({"hiddenWeapons":{"1":{"id":"501","num":0,"lv":0},"501":3}})");
  const SaveRecord r = SaveRecord::read(*old);
  // The old map held two things: a weapon under 1 and the bare level 3 under 501. An entry that is
  // a map becomes a weapon, a number becomes a level.
  ASSERT_EQ(r.hiddenWeapons.size(), 1u);
  EXPECT_EQ(r.hiddenWeapons[0].id, ItemId("501"));
  EXPECT_EQ(r.hiddenWeaponLvs.at("501"), 3);
  EXPECT_EQ(SaveRecord::read(r.write()).hiddenWeaponLvs.at("501"), 3);
}

TEST_F(RecordTest, SavesOnlyAfterTheTutorialAndOnlyOnceASecond) {
  Util::setDataFileName("u1.cfg");
  // With no guide done, nothing is written or uploaded, and initData finds no file. Only
  // saveNow(true) uploads all the same.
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
  // The clock stands still between the two turns, so only the first is written, and loading brings
  // back 10 coins and not 20.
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

TEST_F(RecordTest, AFullDiskOnlyDelays) {
  Util::setDataFileName("u1.cfg");
  // A folder under the file's own name makes the writes fail. The dot of u1.cfg is dropped in that
  // name.
  std::filesystem::create_directory(folder_ / "u1cfg.save");  // nothing can be written there
  GameDataMgr::addCoin(10);
  for (int i = 0; i < 2; ++i) GameDataMgr::writeNow();
  EXPECT_EQ(ui.toasts.size(), 1u) << "she hears of it, once a minute";
  std::filesystem::remove(folder_ / "u1cfg.save");
  // The coins were still in memory, so the next write that succeeds brings them to the disk.
  GameDataMgr::writeNow();
  EXPECT_TRUE(SaveManager::initData());
  EXPECT_EQ(GameDataMgr::getCoin(), 10);
}

TEST_F(RecordTest, OnlyAGoodFileReplacesTheRecord) {
  // Dots and slashes are dropped from the name, so the file can't leave the folder.
  Util::setDataFileName("../../u1.cfg");
  GameDataMgr::addCoin(10);
  GameDataMgr::savePaid();
  // Two saves are needed: the second leaves the first behind as the .old copy, with 10 coins where
  // the new file has 20.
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
  // With both files unreadable, loading gives up and leaves the record in memory as it was.
  EXPECT_FALSE(SaveManager::initData());
  EXPECT_EQ(record().nickName, "present");
}

TEST_F(RecordTest, ABuildReadsWhatItsKeySealed) {
  // The settings are found through the search path, so it has to lead to the folder that the test
  // writes into.
  engine::files().setSearchPath({folder_.string()});
  ASSERT_TRUE(engine::files().write("settings.json", R"({"recordKey": "own"})"));
  Util::setDataFileName("u1.cfg");
  ASSERT_TRUE(engine::Saver("u1.cfg", "own").save(R"({"nickName":"old"})"));
  EXPECT_TRUE(SaveManager::initData());
  EXPECT_EQ(record().nickName, "old");
  // The key is looked up again for this load, so the file that opened a moment ago doesn't open
  // now.
  ASSERT_TRUE(engine::files().write("settings.json", R"({"recordKey": "another"})"));
  EXPECT_FALSE(SaveManager::initData());
  // The search path is shared by the whole process; later tests must not find this folder in it.
  engine::files().setSearchPath({});
}
