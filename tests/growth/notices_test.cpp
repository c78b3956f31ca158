// What a battle or a book has brought, told one after the other.
#include "engine/widget/widget.h"
#include "game/growth/growthscreens.h"
#include "game/ui/util/lvlups.h"
#include "game/ui/util/toasts.h"
#include "tests/ui/fixture.h"

namespace game {
namespace {

using engine::Value;

class Notices : public UiTest {
 protected:
  void SetUp() override {
    UiTest::SetUp();
    if (IsSkipped()) return;
    addGrowthScreens();
  }
  std::string textOf(const char* name) {
    auto* text = dynamic_cast<engine::Text*>(find(name));
    return text ? text->text() : "";
  }
  void sure() {
    auto* button = dynamic_cast<engine::Button*>(find("btn_sure"));
    ASSERT_TRUE(button);
    button->click();
    run(0.05);
  }
};

TEST_F(Notices, OneAfterTheOtherAndTheNewestLevelAlone) {
  using namespace UIUtil;
  pushLvlUpDialog(kNewSkill, Value::Map{{"skillId", "41002"}});
  pushLvlUpDialog(kLevelRose, Value::Map{{"lvstart", 1}, {"lvend", 2}});
  pushLvlUpDialog(kLevelRose, Value::Map{{"lvstart", 1}, {"lvend", 3}});
  pushLvlUpDialog(kRankRose, Value::Map{{"flstart", 1}, {"flend", 2}});
  pushLvlUpDialog(kNewSkill, Value::Map{{"skillId", "41003"}});
  popLvlupDlg(nullptr, {kNewSkill});  // the others wait
  run(0.1);
  EXPECT_TRUE(find("info_desc"));
  sure(), sure();
  EXPECT_FALSE(find("btn_sure"));
  popLvlupDlg();
  run(0.1);
  back();  // meant for what lay there before
  run(0.5);
  EXPECT_EQ(textOf("lvl_txt"), "3");
  CfgMgr::install("achieve.txt", R"({"21":{"name":"甲"}})");
  pushAchievement("21");
  EXPECT_FALSE(popAchievement()) << "the words would hide the number";
  back();  // the key presses the only button that there is
  run(0.1);
  EXPECT_TRUE(find("icon_to"));
  sure();
  EXPECT_FALSE(find("btn_sure"));
  EXPECT_TRUE(popAchievement());
}

}  // namespace
}  // namespace game
