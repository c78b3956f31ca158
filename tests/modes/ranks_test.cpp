// The rankings: what they show of other players, and what reaching a realm gives.
#include <algorithm>

#include "engine/widget/scroll.h"
#include "game/modes/modescreens.h"
#include "game/modes/ranks/ranklayeritem.h"
#include "game/online/savesync.h"
#include "game/player/realms.h"
#include "game/player/stages.h"
#include "game/ui/screens.h"
#include "game/ui/util/covers.h"
#include "tests/ui/answers.h"
#include "tests/ui/fixture.h"

namespace game {
namespace {

using namespace GameDataMgr;
using engine::Value;

// Each realm begins where the one before ends. The 500 that SetUp scores lies between 100 and 900,
// so the player stands in the second realm, and the rewards of 10 and 20 are due but not the 30.
constexpr const char* kTable = R"({
  "1": {"level": 1, "name": "初境", "need1": 0, "need2": 100, "reward": "91000*10"},
  "2": {"level": 2, "name": "听风", "need1": 100, "need2": 900, "reward": "91000*20"},
  "3": {"level": 3, "name": "踏雪", "need1": 900, "need2": 9999, "reward": "91000*30"}})";

class Ranks : public UiTest {
 protected:
  void SetUp() override {
    UiTest::SetUp();
    addModeScreens();
    CfgMgr::install("rankcfg.txt", kTable);
    StageMgr::setStarAndScore(1, 1, 3, 500);
    service_.emplace();
    // What the service answers from now on. A test replaces it before the request that should get
    // something else.
    service_->next = answer("\"沈青舟\"");
  }
  void TearDown() override {
    service_.reset();
    UiTest::TearDown();
  }
  // The name goes into the text as it is, so the caller brings the quotes and the escapes along.
  static std::string answer(const std::string& name) {
    return R"({"error_code":1,"result":[{"id":1,"uuid":"7","name":)" + name + R"(,"value":50}]})";
  }
  engine::Node& open() { return *Screens::openOn(*scene, 0, "app.layer.RankLayer"); }
  void click(const char* name) { dynamic_cast<engine::Widget*>(find(name))->click(); }
  size_t rows() { return all<RankLayerItem>().size(); }
  std::string text(const char* name) { return dynamic_cast<engine::Text*>(find(name))->text(); }

  std::optional<Answers> service_;
};

TEST_F(Ranks, ARealmPaysOnceAlsoWhenOneLeavesBeforeTheChestOpens) {
  const int64_t coin = getCoin();
  EXPECT_EQ(getDueRealms(), (std::vector{1, 2}));
  engine::Node& layer = open();
  // The layer goes away before the chest opens, and the 10 of the first realm are there all the
  // same.
  run(0.7);  // the chest begins to shake
  layer.removeFromParent();
  EXPECT_EQ(getCoin(), coin + 10);
  EXPECT_EQ(session().arrived, (Rewards{{"91000", 10}}));

  open();
  run(0.7);
  // The second visit pays the second realm only: 10 + 20 = 30.
  EXPECT_EQ(getCoin(), coin + 30);
  // The first two are paid already, the third isn't reached, and the eighth isn't in the table.
  for (const int realm : {1, 2, 3, 8}) EXPECT_FALSE(claimRealm(realm)) << realm;
  EXPECT_EQ(getCoin(), coin + 30);
}

TEST_F(Ranks, OnlyTheNewestAnswerIsShown) {
  open();  // asks for the first list
  // Without a network the request for h3 fails at once, while the first answer is still on its
  // way. When that one arrives it belongs to a list nobody looks at any more, so it must not fill
  // the rows.
  engine::setNetwork(0, 0);
  click("h3");  // fails before the first answer is there
  engine::setNetwork(1, 1);
  run(0.2);
  EXPECT_EQ(rows(), 0u);
  EXPECT_TRUE(find("noinfo_tips")->isVisible());
  click("h3");
  run(0.2);
  EXPECT_EQ(rows(), 1u);
}

TEST_F(Ranks, AListThatStaysKeepsItsName) {
  open();
  run(0.2);
  ASSERT_EQ(rows(), 1u);
  service_->next = "rubbish";
  tap(*find("tab_2"));
  run(0.2);
  EXPECT_EQ(rows(), 1u);
  // The answer for the other tab can't be read, so the old row stays, and the heading must still
  // be the one that belongs to it.
  EXPECT_EQ(text("txt_index3"), "战力值");
}

TEST_F(Ranks, OthersAreShownAndNeverStored) {
  // Takes what is due beforehand, so that no chest changes the player's own record while it is
  // compared.
  for (const int realm : getDueRealms()) claimRealm(realm);
  service_->next = answer(R"("一\n二 )" + std::string(5000, 'x') + "\"");
  open();
  run(0.2);
  ASSERT_EQ(rows(), 1u);
  RankLayerItem& row = *all<RankLayerItem>()[0];
  // The line break becomes a space and the rest is cut: 4 characters and 56 times x make 60.
  EXPECT_EQ(row.cfg.data.name, "一 二 " + std::string(56, 'x'));
  EXPECT_LT(find("name")->worldBox().width, 200);

  SaveRecord other;
  other.userId = "7";
  other.nickName = "沈\n青舟";
  other.asset["91000"] = 1e9;
  service_->next = Value(Value::Map{{"error_code", 1}, {"data", "\"" + nf::pack(other) + "\""}}).write();
  // The record as it was before the other player's was fetched. It has to be the same at the end,
  // without the other's coins, name or number.
  const Value own = record().write();
  row.cfg.callback(row);
  EXPECT_TRUE(UIUtil::isLoading());
  run(0.2);
  EXPECT_FALSE(UIUtil::isLoading());
  engine::Node* profile = find("ShowUserInfoDlg");
  ASSERT_TRUE(profile);
  EXPECT_TRUE(std::ranges::any_of(all<engine::Text>(), [](auto* text) { return text->text() == "沈 青舟"; }));
  profile->removeFromParent();
  run(0.1);
  EXPECT_EQ(record().write(), own);
}

}  // namespace
}  // namespace game
