// What the hub shows new players by itself: guides, gifts at milestones of the story, and a hint of what
// opens next. Each comes once; its mark is set before it is shown.
#include <algorithm>
#include <utility>

#include "engine/system/shell.h"
#include "game/core/identity.h"
#include "game/core/notification.h"
#include "game/core/purchases.h"
#include "game/core/switches.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/stages.h"
#include "game/hub/mainenterscene.h"
#include "game/online/dataeye.h"
#include "game/player/deeds.h"
#include "game/player/lessonmarks.h"
#include "game/player/playerlevel.h"
#include "game/player/profile.h"
#include "game/player/pubevents.h"
#include "game/player/session.h"
#include "game/player/stages.h"
#include "game/ui/colors.h"
#include "game/ui/depths.h"
#include "game/ui/uiutil.h"

namespace game {
using namespace engine;
namespace {

constexpr int kTutorialOver = 3003;

// Opened by something that the story has just unlocked.
struct Milestone {
  int main, sub;  // the newest stage
  int mark;
  const char* battle;  // a trial to begin at once, or none
  const char* tag;
  const char* place;  // "tavern", "offer", "tower", "treasure", "arena"; else the trial's screen
};
constexpr Milestone kMilestones[] = {
    {1, 7, 23, "", "", "tavern"},        {1, 8, 11, "621", "sl_tongqian", ""},
    {1, 10, 12, "611", "sl_jinyan", ""}, {2, 2, 13, "", "", "offer"},
    {2, 4, 14, "", "", "tower"},         {2, 5, 24, "", "", "tower"},
    {2, 6, 15, "", "", "treasure"},      {2, 9, 16, "", "", "arena"},
    {2, 10, 17, "", "sl_qihun", ""},     {3, 2, 18, "", "sl_jinyan", ""},
    {3, 4, 19, "", "sl_cailiao", ""},    {3, 6, 20, "", "sl_tongqian", ""},
    {3, 8, 21, "", "sl_qihun", ""}};

bool mark(int number) {
  if (GameDataMgr::getGuide(number)) return false;
  GameDataMgr::setGuide(number);
  return true;
}

void whenGone(Node& window, MainEnterScene& town, std::function<void()> f) {
  window.atExit(guarded(town, [&town, f = std::move(f)] { town.after(0, f); }));
}

}  // namespace

// A guide keeps every touch: it tells what was tapped.
void MainEnterScene::answerGuides() {
  Notification::addListener(*this, "renwu", [this](const Value&) { goDetailInfoLayer(); });
  Notification::addListener(*this, "duanzao", [this](const Value&) {
    openMenu("app.layer.StrengthAllLayer", {{"id", 1}});
  });
  Notification::addListener(*this, "guanqiaclick", [this](const Value&) {
    openMenu("app.layer.SubLevelSelect", {{"main", 1}});
  });
}

void MainEnterScene::showTabGuide() {
  const StageMgr::Place newest = StageMgr::getNewestStageMainSub();
  RadioMenu::Tab* story = tabBoard->getItem(2);
  if (!story) return;
  if (newest.main == 1 && newest.sub >= 5 && newest.sub <= 10 && tabindex != 2)
    UIUtil::showFinger(*story, 70, 8);  // below the word
  else
    UIUtil::hideFinger(*story);
}

void MainEnterScene::enterPopups() {
  // A record past the tutorial that lacks its last mark would never be saved again.
  const StageMgr::Place newest = StageMgr::getNewestStageMainSub();
  if (!GameDataMgr::allGuideOver() && (newest.main > 1 || newest.sub > 4))
    GameDataMgr::setGuide(kTutorialOver, true);
  if (switches().IS_SDK_TEST) GameDataMgr::setGuide(kTutorialOver);

  bool taken = false;
  const bool names =
      GameDataMgr::record().isAccountbundle && !GameDataMgr::isRename() && !switches().CONFIG_GOV_REVIEW;
  Node* dialog = names ? Screens::openOn(*this, depth::kTopBar, "app.layer.RenameDlg") : nullptr;
  if (dialog) {  // one thing after the other
    whenGone(*dialog, *this, [this] {
      if (!addGuide()) offerPack();
    });
    taken = true;
  } else {
    taken = addGuide();
  }

  checkNotices();
  countBelongings();

  // Who comes out of the tavern without having heard the landlord isn't led in again.
  const bool goesOn =
      std::exchange(GameDataMgr::session().isNeedAutoSub, false) && !PubEvents::isThirdChapterDue();
  const bool tidiesUp = std::exchange(GameDataMgr::session().tidiesUp, false);
  GameDataMgr::session().hasNews = false;
  if (tidiesUp)
    tidyUp();
  else if (!taken)
    goesOn ? goOn() : offerPack();
  announceDeeds();
  GameDataMgr::save();
  Util::orderConfirm();
}

// After what the town has to tell, unless that leads her elsewhere.
void MainEnterScene::tidyUp() {
  Node* top = topWindow();
  if (director().isChanging() || dynamic_cast<BaseLayer*>(top)) return;
  if (top == this) return void(addUILayer("app.layer.PackageItemLayer", {{"from", "BTNPACKAGE"}}));
  whenGone(*top, *this, [this] { tidyUp(); });
}

// The words would hide the title of a dialog, so they wait until it has gone.
void MainEnterScene::announceDeeds() {
  Node* top = topWindow();
  if (top == this || dynamic_cast<BaseLayer*>(top))  // a full screen
    return void(UIUtil::popAchievement(nullptr, this, UIUtil::Place::Hub));
  whenGone(*top, *this, [this] { announceDeeds(); });
}

// Today's gift shows itself over nothing else: it is asked for again when what lies there has gone.
void MainEnterScene::askForGift() {
  Node* top = topWindow();
  if (top == this) return UIUtil::checkCanSignToday();
  whenGone(*top, *this, [this] { askForGift(); });
}

void MainEnterScene::checkNotices() {
  UIUtil::getMailData();
  UIUtil::checkCanSignToday();
  UIUtil::checkHintStateAll();
  UIUtil::checkAchiveReward();
  UIUtil::checkJinJieReward();
  UIUtil::checkLoginPrizeReward();
  UIUtil::checkSingleGift();
}

bool MainEnterScene::addGuide() {
  const auto isNewest = [](int sub) { return StageMgr::isNewest(1, sub); };
  if (!GameDataMgr::allGuideOver()) {
    jumpToTab(2);
    const bool isFirst = (isNewest(1) || isNewest(2)) && !GameDataMgr::getGuide(1003);
    const int guide = isFirst                                       ? 1001
                      : isNewest(3) && !GameDataMgr::getGuide(2004) ? 2001
                      : isNewest(4)                                 ? 3001
                                                                    : 0;
    if (guide) UIUtil::showGuide(guide);
    return true;
  }
  if (isNewest(5) && GameDataMgr::takeGift(GameDataMgr::kPassedLessons)) {
    UIUtil::showGuideRewards(*this, [this] { goDetailInfoLayer(3, 2); });
    return true;
  }
  if (isNewest(6)) {
    if (!GameDataMgr::getGuide(9)) return UIUtil::show30minTili(*this), true;
    if (!GameDataMgr::getGuide(10)) return UIUtil::showQiRiDlg(*this), true;
  }
  return showMilestone();
}

// One at a time, and only while nothing else is open: who is about to go on isn't held up.
void MainEnterScene::offerPack() {
  if (topWindow() != this) return;
  if (StageMgr::isNewest(1, 9) && mark(22) && !PlayerDataManager::getOnsaleStatus("2202")) {
    addUILayer("app.layer.firstrechargeDlg");
    return DataEye::remainsStat("onsale_show_after_1_8");
  }
  static bool IS_MAIN_98DLG_SHOWED = false;
  if (Util::getEnterGameTime() == 2 && !IS_MAIN_98DLG_SHOWED && !PlayerDataManager::getOnsaleStatus("2204")) {
    IS_MAIN_98DLG_SHOWED = true;
    Screens::open("app.layer.Onsale98Dlg");
    return askForGift();
  }
  popCommet();
}

bool MainEnterScene::showMilestone() {
  const auto* found =
      std::ranges::find_if(kMilestones, [](const Milestone& m) { return StageMgr::isNewest(m.main, m.sub); });
  if (found == std::end(kMilestones)) return false;
  const Milestone& m = *found;
  const bool treasure = std::string_view(m.place) == "treasure";
  if (treasure ? !GameDataMgr::takeGift(GameDataMgr::kTreasureMaps) : !mark(m.mark)) return false;
  const std::string cleared = std::to_string(m.main) + "_" + std::to_string(m.sub - 1);
  const auto tell = [counts = *m.battle != 0, cleared](const char* choice) {
    if (counts) DataEye::remainsStat("show_unlockpass_" + std::string(choice) + "click_" + cleared);
  };
  const auto go = [this, &m, tell, treasure] {
    tell("sure");
    const std::string_view place = m.place;
    if (treasure) UIUtil::showBaoZangPrizeDlg(this);
    if (*m.battle) return void(UIUtil::enterTimeLimit(m.battle, m.tag));
    if (place == "tavern") return void(Screens::open("enterPub"));
    if (place == "offer") return addOfferLayer();
    if (place == "tower") return void(addTowerLayer());
    if (treasure) return addTreasureMapLayer();
    if (place == "arena") return addChallengeLayer();
    addTimeLimitMapLayer(m.tag);
  };
  UIUtil::showGNDlg(*this, m.main, m.sub - 1, go, [this, tell, treasure] {
    tell("no");
    if (treasure) UIUtil::showBaoZangPrizeDlg(this);
  });
  return true;
}

// Where a store has pages for reviews.
void MainEnterScene::popCommet(int passed) {
  const StageMgr::Place newest = StageMgr::getNewestStageMainSub();
  if (switches().platform != "ios" && GameDataMgr::getSP() != "taptap") return;
  if (newest.main * 100 + newest.sub <= passed || GameDataMgr::getRecordComment()) return;
  GameDataMgr::recordComment();
  GameDataMgr::session().commetdlg = true;
  shell().alert("", "如果喜欢青岚\n就给青岚个五星评价吧\n青岚会一直陪你走下去。", {"关闭", "前往评论"},
                [](int button) {
                  GameDataMgr::session().commetdlg = false;
                  if (button != 2) return;
                  GameDataMgr::recordCommentTime();
                  UIUtil::jumpToBrowser(CfgMgr::getConfig("store"));
                });
}

// Asks earlier, where the operators permit it.
void MainEnterScene::popCommetEx() {
  constexpr int kEarly = 104;
  if (GameDataMgr::isCanPopupComment()) popCommet(kEarly);
}

void MainEnterScene::showPassTip() {
  constexpr double kSlide = 0.2, kStay = 3;
  static constexpr Vec2 kIn{1280, 580}, kOut{1460, 580};
  constexpr int kSlideTag = 1;
  const StageMgr::Place newest = StageMgr::getNewestStageMainSub();
  const auto stage = [](const auto& place) { return place.main * 100 + place.sub; };
  const Unlock* next = nullptr;
  for (int row = 1; row <= 35; ++row) {
    const Unlock* unlock = CfgMgr::getUnlockCfg().find(row);
    if (!unlock || unlock->icon.empty() || stage(*unlock) < stage(newest)) continue;
    if (!next || stage(*unlock) < stage(*next)) next = unlock;
  }
  if (!next) return;

  Panel& panel = contentNode->addChild(Node::make<Panel>(), -1);  // what she says lies above it
  panel.setName("pass_tip");
  panel.setSize({300, 174});
  panel.setBackground("ui2/mainenter/ui_jiesuo_back.png");
  panel.setAnchor(1, 0.5f);
  panel.setPosition(kIn);
  Label& text = panel.add<Label>(next->main_tips, 20.f, Label::kTextFont);
  text.setColor(kGrey);
  text.setBox(150, 0);
  text.setAnchor(1, 0.5f);
  text.setPosition(288, 77);
  auto& glow = panel.add<Sprite>("#SelectLevel1_1_4Export_000.png");
  glow.setPosition(72, 75);
  glow.setScale(0.26f);
  auto& icon = panel.add<Sprite>("ui2/mainenter/" + next->icon + ".png");
  icon.setPosition(72, 77);
  icon.setScale(0.28f);

  const auto isIn = std::make_shared<bool>(true);
  const auto away = sequence(ease(Ease::Out, engine::moveTo(kSlide, kOut)), call([isIn] { *isIn = false; }));
  panel.run(sequence(delay(kStay), away), kSlideTag);
  panel.onClick([&panel, isIn, away] {
    panel.stopActions(kSlideTag);
    const bool wasIn = std::exchange(*isIn, !*isIn);
    panel.run(wasIn ? away : sequence(ease(Ease::Out, engine::moveTo(kSlide, kIn)), delay(kStay), away),
              kSlideTag);
  });
}

}  // namespace game
