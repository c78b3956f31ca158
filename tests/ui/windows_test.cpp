// Whose turn it is when the back key comes, and what it does there.
#include "game/player/lessonmarks.h"
#include "game/ui/itemtip.h"
#include "game/ui/numselectdlg.h"
#include "game/ui/uiutil.h"
#include "tests/ui/fixture.h"

namespace game {
namespace {
using namespace engine;

using Windows = UiTest;

// Watches that each back press shuts one window and leaves all the others. The list below runs
// from the last to close to the first, which isn't the order of opening: `late` is made after
// `exit` and still outlasts it.
TEST_F(Windows, TheInnermostGoesFirstAlone) {
  Node& dialog = scene->addChild(Node::make<NumSelectDlg>(NumSelectDlg::Settings{}), depth::kUILayer);
  Node& tip = dialog.add<ItemTip>(Vec2{640, 360});
  Node& question = UIUtil::ask({.content = "?"}, &dialog);
  UIUtil::showObtains({{"91000", 5}});
  Node& reward = *scene->topWindow();
  UIUtil::promptExit(*scene);
  // A second exit question would need a back press of its own, and the loop below would then find
  // `late` still open.
  UIUtil::promptExit(*scene);  // asked once
  Node& exit = *this->question();
  UIUtil::showObtains({{"91000", 5}});
  Node& late = *scene->children().back();  // lies below the question all the same
  run(0.6);                                // until the rewards can have been read

  std::vector<Weak<Node>> open{dialog, tip, question, reward, late, exit};
  while (!open.empty()) {
    back();
    EXPECT_FALSE(open.back()) << open.size();
    open.pop_back();
    for (const Weak<Node>& below : open) EXPECT_TRUE(below) << open.size();
    EXPECT_EQ(scene->closed, 0);
  }
  // With every window gone the press reaches the scene itself, so `closed` goes from 0 to 1.
  back();
  EXPECT_EQ(scene->closed, 1);
}

TEST_F(Windows, QuestionsWithoutACloseButtonWantAnAnswer) {
  const struct {
    const char* what;
    std::function<void()> ask;
    // Whether the question is still there after one back press.
    bool stays;
  } questions[] = {
      {"plain", [] { UIUtil::ask({.content = "?"}); }, false},
      {"paid", [&] { UIUtil::promptJieSuo(*scene, 5, nullptr); }, false},
      {"hard mode", [] { UIUtil::ask({.type = "OPEN_HARD_MODE"}); }, true},
      {"an update", [] { UIUtil::ask({.type = "HOTUPDATE"}); }, true},
      {"chests", [&] { UIUtil::cailiaoLimitReult(*scene, 2, nullptr); }, true},
      {"a choice", [&] { UIUtil::showSelectDlg(*scene, "?", "左", nullptr, "右", nullptr); }, true},
      {"a guide", [] { UIUtil::skipGuideDlg(nullptr, nullptr); }, true},
  };
  for (const auto& q : questions) {
    q.ask();
    back();
    EXPECT_EQ(question() != nullptr, q.stays) << q.what;
    // Those that stay are closed by hand, so that question() finds nothing old in the next round.
    if (question()) question()->onclose();
  }
  EXPECT_EQ(scene->closed, 0);
}

TEST_F(Windows, WhatIsClosedCanBeOpenedAtOnce) {
  // A closed question that still counted as open would make the next round's ASSERT_TRUE fail.
  for (int i = 0; i < 3; ++i) {
    UIUtil::promptExit(*scene);
    ASSERT_TRUE(question());
    back();
    EXPECT_FALSE(question());
  }
  UIUtil::askUpgradePackage1();
  run(2.3);
  EXPECT_FALSE(question()) << "fades by itself";
  UIUtil::askUpgradePackage1();
  EXPECT_TRUE(question());
}

TEST_F(Windows, NothingClosesUnderACoverOrAGuide) {
  UIUtil::ask({.content = "?"});
  UIUtil::showLoading();
  back();
  EXPECT_TRUE(question());
  UIUtil::hideLoading();
  // The same question outlives both hindrances. Touch has to be allowed again for the last press,
  // which shows that it could be closed all along.
  GameDataMgr::setCanTouchKeyBack(false);
  back();
  EXPECT_TRUE(question());
  GameDataMgr::setCanTouchKeyBack(true);
  back();
  EXPECT_FALSE(question());
}

}  // namespace
}  // namespace game
